// Binding a phone or an outside identity. This server sends no text messages and gets no proof of
// an identity, so both work only under --test; `server outbox` prints the last code "sent".
#include "base/type_of.h"
#include "core/random.h"
#include "net/protocol/login_messages.h"
#include "server/call.h"

namespace server {
namespace {

constexpr int kCodesPerAccount = 5, kTriesPerCode = 5, kCodeSeconds = 10 * kMinute;
constexpr int kLongestBoundName = 64;
constexpr int kStonesForIdentity = 50;

// The last code that an account has been sent.
struct PhoneCode : Record {
  Text phone;
  int code = 0, expires = 0, triesLeft = 0;
  // Nothing here resets this count, so the limit holds for the account and not for a day or a
  // phone number.
  int codesSent = 0;
  FIELDS(PhoneCode, phone, code, expires, triesLeft, codesSent)
};

void checkBindable(const Text& name, const char* withoutTest) {
  if (!isTest()) refuse(withoutTest);
  if (name.empty() || name.length() > kLongestBoundName) refuse(kBadRequest);
}

// Both sending and binding ask this, because the number may be bound elsewhere between the two.
// The keys of the phones table hold the same rule: one phone for an account, one account for a
// phone.
void checkPhoneIsFree(Call& c, const Text& phone) {
  checkBindable(phone, "本服务器不发短信。不绑定手机也能交易。");
  if (sqlRow("SELECT 1 FROM phones WHERE account = ?", c.id())) refuse("你已经绑定过手机了。");
  if (sqlRow("SELECT 1 FROM phones WHERE phone = ?", phone)) refuse("这个号码已经绑定了别的账号。");
}

void checkReferrer(Call& c, int id) {
  const std::optional<Account> referrer = Account::find(id);
  if (!referrer || referrer->isResident()) refuse("没有这个ID的道友。");
  if (id == c.id()) refuse("不能填自己的ID。");
}

WS_UI_GetYZM_RC sendPhoneCode(Call& c, const WS_UI_GetYZM_C& ask) {
  checkPhoneIsFree(c, ask.phone);
  PhoneCode& sent = c.accountRecord<PhoneCode>();
  // The sixth request is refused. Each code before that replaces the last one and brings a fresh
  // set of tries.
  if (++sent.codesSent > kCodesPerAccount) refuse("验证码的次数已经用完了。");
  sent.phone = ask.phone;
  // The upper end is exclusive, so the code runs from 100000 to 999999 and has six digits without
  // padding.
  sent.code = chance::next(100000, 1000000);
  sent.expires = now() + kCodeSeconds;
  sent.triesLeft = kTriesPerCode;
  WS_UI_GetYZM_RC reply;
  reply.phone = ask.phone;
  return reply;
}

void bindPhone(Call& c, const WS_UI_BangDingPhoneC& ask) {
  checkPhoneIsFree(c, ask.phone);
  if (ask.tj_id != 0) checkReferrer(c, ask.tj_id);
  PhoneCode& sent = c.accountRecord<PhoneCode>();
  // The order matters: a try is spent only when the phone matches and the code is still running.
  // From 5, the fifth try leaves 0 and passes; the sixth gives -1 and is refused.
  if (sent.phone != ask.phone || now() >= sent.expires || --sent.triesLeft < 0) {
    refuse("验证码已失效，请重新获取。");
  }
  // A wrong code is committed as a failure, so that the try spent above stays spent.
  if (ask.yzm != sent.code) return c.failAndCommit("验证码错误");
  sql("INSERT INTO phones VALUES (?, ?)", c.id(), ask.phone);
}

void bindIdentity(Call& c, const WS_UI_BangDingQQ_C& ask) {
  checkBindable(ask.uid, "本服务器不绑定第三方账号。不绑定也能交易。");
  if (sqlRow("SELECT 1 FROM accounts WHERE identity = ?", ask.uid)) refuse("它已经绑定过账号了。");
  // The check and the write are one statement: an account that has an identity already matches no
  // row and is refused before the stones are given.
  if (!sqlRow("UPDATE accounts SET identity = ? WHERE id = ? AND identity IS NULL RETURNING id",
              ask.uid, c.id())) {
    refuse("你已经绑定过了。");
  }
  Seat(c.id()).give("灵石", kStonesForIdentity);
}

const Feature kBinding("binding", [] {
  schema("binding", {"CREATE TABLE phones (account INTEGER PRIMARY KEY, phone TEXT UNIQUE)"});
  on(kUI_GetYZM, {.needs = Needs::Account}, sendPhoneCode);
  on(kUI_BangDingPhone, {.needs = Needs::Account}, bindPhone);
  on(kUI_GetCanBD, {.needs = Needs::Account},
     [](Call& c, const WS_UI_GetCanBD_C& ask) { checkReferrer(c, ask.tj_id); });
  on(kUI_BangDingQQ, {.needs = Needs::Account}, bindIdentity);
  onTestOrder("outbox", [](Account& account, const Text&) {
    return toText(account.accountRecord<PhoneCode>().code);
  });
});

}  // namespace
}  // namespace server
