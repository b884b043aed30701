// From the ticket to the nickname. The login before them is in frame/http_service.cpp.
#include "base/type_of.h"
#include "net/protocol/login_messages.h"
#include "net/protocol/service_messages.h"
#include "server/call.h"
#include "server/frame/connection.h"
#include "server/frame/http_service.h"
#include "server/frame/passwords.h"
#include "server/frame/transaction.h"

namespace server {
namespace {

struct RegionMerge : Record {
  bool isMerged = false;
  FIELDS(RegionMerge, isMerged)
};

// The key alone says who this is: after "重连" the client claims another id.
WS_Login4VerifyRC verifyTicket(Call& c, const WS_Login4VerifyC& ask) {
  const int id = sqlNumber("SELECT id FROM accounts WHERE ticket_hash = ?", hashTicket(ask.key));
  if (id == 0 || (c.id() != 0 && c.id() != id)) refuse("登录已失效，请重新登录。");
  c.connection.state.account = id;
  c.connection.state.ticket = ask.key;
  Transaction::current().afterCommit([&session = c.connection] { session.admit(); });

  Account account(id);
  hooks::afterVerify(account);
  WS_Login4VerifyRC reply;
  reply.id = id;
  reply.nick = account.nick();
  reply.baseC = account.base();
  reply.loginVC = c.ticket();
  return reply;
}

WS_SucResultC registerNickname(Call& c, const WS_RegisterC& ask) {
  // Who has a name already hasn't heard the answer.
  if (!c.nick()) {
    if (isNameTaken(ask.nickName)) refuse({});  // the client says so by itself
    checkNickname(ask.nickName);
    c.setNick(ask.nickName);
  }
  WS_SucResultC reply;
  reply.showS = c.nick();
  return reply;
}

// It comes before the ticket, so the address of the last login stands in for that. All regions
// share their accounts: a merge has nothing to move.
WS_HeBingPreRC mergeRegion(Call& c, const WS_HeBingPreC& ask) {
  if (!sqlRow("SELECT 1 FROM accounts WHERE id = ? AND login_address = ?", ask.id,
              c.connection.address)) {
    refuse("登录已失效，请重新登录。");
  }
  if (!isTest() || ask.dq != kClosedTestRegion) refuse("没有需要合并的大区。");
  RegionMerge& merge = Account(ask.id).accountRecord<RegionMerge>();
  WS_HeBingPreRC reply;
  reply.isHB = ask.isHB && !merge.isMerged;
  merge.isMerged |= ask.isHB;
  reply.isNeedHB = !merge.isMerged;
  return reply;
}

// Answers the next account after the caller's, wrapping to the first. It logs nobody in.
WS_FreeTest_GetNextUidRC nameNextTestAccount(Call& c) {
  WS_FreeTest_GetNextUidRC reply;
  if (!isTest()) return reply;
  reply.uid = toText(sqlNumber(
      "SELECT id FROM accounts WHERE NOT is_resident ORDER BY id <= ?, id LIMIT 1", c.id()));
  return reply;
}

const Feature kAccounts("accounts", [] {
  on(kLogin4Verify, {.needs = Needs::Nothing}, verifyTicket);
  on(kHeBingPre, {.needs = Needs::Nothing}, mergeRegion);
  on(kRegister, {.needs = Needs::Ticket}, registerNickname);
  on(kFreeTest_GetNextUid, {.needs = Needs::Ticket}, nameNextTestAccount);
  on(kPing, {.needs = Needs::Ticket}, [](Call&) {});
});

}  // namespace
}  // namespace server
