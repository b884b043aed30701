/*
 * Reads and changes what belongs to a player apart from the contents of his saves. An object holds
 * no data but the id, so each getter asks the database or the session table anew, and two objects
 * for one account can't disagree. Records, pushes and the deletion of saves go through the current
 * `Transaction`, so these need one to be running. Jade is a column of the account's row: a change
 * is checked, written, and then pushed as the new balance.
 */
#include "server/frame/account.h"

#include <climits>

#include "core/json.h"
#include "core/time_data.h"
#include "net/protocol/state_messages.h"
#include "server/frame/connection.h"
#include "server/frame/limits.h"
#include "server/frame/transaction.h"

namespace server {
namespace {

// A query that finds no row counts as 0, so 0 can never be a real account's id.
std::optional<Account> accountUnlessZero(int id) {
  if (id == 0) return std::nullopt;
  return Account(id);
}

void pushText(Account& account, const Text& text, int type) {
  WS_FreeFlushTextChatRC body;
  body.text = text;
  body.type = type;
  account.pushToAccount(kFreeFlushTextChat, body);
}

// Call it after the UPDATE: it reads the balance back and sends the total, not the difference.
void pushJade(Account& account, Tell tell) {
  if (tell == Tell::Silent) return;
  WS_FreeFlushXY_RC body;
  body.xy_num = account.jade();
  account.pushToAccount(kFreeFlushXY, body);
}

}  // namespace

std::optional<Account> Account::find(int id) {
  return accountUnlessZero(sqlNumber("SELECT id FROM accounts WHERE id = ?", id));
}

std::optional<Account> Account::named(const Text& nick) {
  return accountUnlessZero(sqlNumber("SELECT id FROM accounts WHERE nick = ?", nick));
}

Account Account::createResident(const Text& nick) {
  return Account(
      sqlNumber("INSERT INTO accounts (nick, is_resident, created) VALUES (?, 1, ?) RETURNING id",
                nick, now()));
}

std::vector<Account> Account::online() {
  std::vector<Account> all;
  for (const int id : onlineAccounts()) all.emplace_back(id);
  return all;
}

Text Account::nick() const {
  const std::optional<Row> row = sqlRow("SELECT nick FROM accounts WHERE id = ?", id_);
  return row ? row->text(0) : Text();
}

void Account::setNick(const Text& nick) {
  sql("UPDATE accounts SET nick = ? WHERE id = ?", nick, id_);
}

bool Account::isResident() const {
  return sqlNumber("SELECT is_resident FROM accounts WHERE id = ?", id_) != 0;
}

bool Account::isOnline() const { return sessionOf(id_) != nullptr; }

// Reads the session's live state, so a request that has just entered another save already sees
// that one here.
std::optional<SaveDataE> Account::currentSave() const {
  const Connection* session = sessionOf(id_);
  return session ? session->state.save : std::nullopt;
}

bool Account::hasSave(SaveDataE kind) const {
  return sqlNumber("SELECT 1 FROM saves WHERE account = ? AND kind = ?", id_, kind) != 0;
}

// The fields are set on the caller's object before it is turned to JSON, since they are stored
// inside that text.
void Account::createSave(SaveDataE kind, SaveData& save, int part) {
  if (!save.m_oPlayer) throw GameError("a new save needs a player");
  const Ptr<TimeData> date = worldDate();
  save.sd_type = kind;
  save.db_id = id_;
  save.m_uYear = date->GetY();
  save.m_uMonth = date->GetM();
  save.m_uDay = date->GetD();
  sql("INSERT INTO saves (account, kind, part, json) VALUES (?, ?, ?, ?)", id_, kind, part,
      G_Fun::getObToJosn(save));
}

void Account::deleteSave(SaveDataE kind) {
  Transaction& transaction = Transaction::current();
  // Removing the row alone would leave a loaded copy and its records in the transaction, so those
  // are dealt with first. Records of the account itself have a key without a kind and stay.
  if (LoadedSave* loaded = transaction.findSave(id_, kind)) loaded->isDeleted = true;
  transaction.forgetRecords({id_, kind});
  sql("DELETE FROM saves WHERE account = ? AND kind = ?", id_, kind);
}

Record& Account::accountRecord(const RecordType& type) {
  return Transaction::current().record({id_}, type);
}

int Account::jade() const { return sqlNumber("SELECT jade FROM accounts WHERE id = ?", id_); }

int Account::jadePaid() const {
  return sqlNumber("SELECT jade_paid FROM accounts WHERE id = ?", id_);
}

void Account::giveJade(int count, Tell tell) {
  // Subtracting avoids an overflow in the test itself: with 2,147,483,000 jade, 647 more is
  // accepted and 648 is refused.
  if (count < 0 || count > INT_MAX - jade()) refuse(kBadRequest);
  if (count == 0) return;
  // Runs before the UPDATE, so a listener that reads `jadePaid` still gets the total without this
  // payment. A payment of 0 has returned by now and isn't announced.
  hooks::beforeJadePaid(*this, count);
  sql("UPDATE accounts SET jade = jade + ?1, jade_paid = jade_paid + ?1 WHERE id = ?2", count, id_);
  pushJade(*this, tell);
  if (tell == Tell::Shown) toast(format("你获得了{0}仙玉", count));
}

void Account::takeJade(int count, Tell tell) {
  if (count < 0) refuse(kBadRequest);
  if (count == 0) return;
  // Checked before the UPDATE, so the balance can't fall below 0.
  if (count > jade()) refuse("仙玉不足。");
  sql("UPDATE accounts SET jade = jade - ? WHERE id = ?", count, id_);
  pushJade(*this, tell);
}

Ptr<F_BaseC> Account::base() {
  // Both cards start with 0, and the listeners fill in what the account really has.
  Ptr<F_BaseC> base = New;
  base->yk_T = make<TimeInfoC>("月卡", 0);
  base->nk_T = make<TimeInfoC>("年卡", 0);
  base->xy = jade();
  hooks::describeAccount(*this, *base);
  return base;
}

Limit Account::daily(const Text& name) { return accountRecord<LimitCounts>().ofToday(name); }

// Listeners change the same number in turn: factors of 1.5 and 2 give 3, and without a listener it
// stays 1.
double Account::rate(const Text& name) {
  double rate = 1;
  hooks::multiplyRate(*this, name, rate);
  return rate;
}

void Account::pushToAccount(WS_Enum id, const Record& body) {
  Transaction::current().push(id_, id, body);
}

void Account::toast(const Text& text) { pushText(*this, text, 1); }
void Account::log(const Text& line) { pushText(*this, line, 0); }

}  // namespace server
