// Invite codes. An account gets its own once it has an outside identity, and can redeem one.
#include "core/random.h"
#include "net/protocol/gift_messages.h"
#include "server/accounts/gifts.h"
#include "server/call.h"
#include "server/community/chat.h"

namespace server {
namespace {

constexpr int kLowestInviteCode = 100000, kInviteCodesEnd = 1000000;

int ownerOfInviteCode(int code) {
  return sqlNumber("SELECT account FROM invite_codes WHERE code = ?", code);
}

WS_GenYQM_AdsRC ownInviteCode(Call& c) {
  WS_GenYQM_AdsRC reply;
  reply.need_bd = !sqlRow("SELECT 1 FROM accounts WHERE id = ? AND identity IS NOT NULL", c.id());
  if (reply.need_bd) return reply;
  reply.yqm = sqlNumber("SELECT code FROM invite_codes WHERE account = ?", c.id());
  if (reply.yqm != 0) return reply;
  do {
    reply.yqm = chance::next(kLowestInviteCode, kInviteCodesEnd);
  } while (ownerOfInviteCode(reply.yqm) != 0);
  sql("INSERT INTO invite_codes VALUES (?, ?)", c.id(), reply.yqm);
  Seat(c.id()).give("灵石", numbers<GiftNumbers>("gifts").ownCodeStones);
  return reply;
}

void redeemInviteCode(Call& c, const WS_UseYQM_AdsC& ask) {
  const GiftNumbers& n = numbers<GiftNumbers>("gifts");
  if (sqlRow("SELECT 1 FROM invited WHERE account = ?", c.id())) refuse("你已经填写过邀请码了。");
  if (ask.yqm < kLowestInviteCode || ask.yqm >= kInviteCodesEnd) refuse("邀请码是6个数字。");
  c.daily("invite tries").use(n.inviteTriesPerDay, "今天试得太多了，零点以后再来。");
  const int inviter = ownerOfInviteCode(ask.yqm);
  if (inviter == 0) return c.failAndCommit("没有这个邀请码。");
  if (inviter == c.id()) refuse("不可以填写自己的邀请码。");
  sql("INSERT INTO invited VALUES (?, ?)", c.id(), inviter);
  for (const int account : {c.id(), inviter}) Seat(account).give("灵石", n.inviteStones);
  chat::tell(Account(inviter), format("{0}填写了你的邀请码。", c.nick()));
}

const Feature kInvitations("invitations", [] {
  schema("invitations",
         {"CREATE TABLE invite_codes (account INTEGER PRIMARY KEY, code INTEGER UNIQUE)",
          "CREATE TABLE invited (account INTEGER PRIMARY KEY, inviter INTEGER)"});
  on(kGenYQM_Ads, ownInviteCode);
  on(kUseYQM_Ads, redeemInviteCode);
  // `server invite 乙` answers that player's code.
  onTestOrder("invite", [](Account&, const Text& nick) {
    return toText(sqlNumber(
        "SELECT code FROM invite_codes JOIN accounts ON id = account WHERE nick = ?", nick));
  });
});

}  // namespace
}  // namespace server
