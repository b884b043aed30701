// What comes home from a room: score (605 to 607), what it buys (305), and stones (1003, 1004).
#include <cmath>

#include "base/number.h"
#include "data/manage_explains.h"
#include "net/protocol/ancestor_messages.h"
#include "net/protocol/room_messages.h"
#include "server/accounts/privileges.h"
#include "server/goods/bag.h"
#include "server/other_world/room_store.h"

namespace server::rooms {
namespace {

// Sums of fractions may fall just short of a whole number.
int wholePartOf(double amount) { return toInt(std::floor(amount + 1e-6)); }

void settleIfRunning(int roomId) {
  if (const Room room = get(roomId); !room.isOver) hooks::settleRoom(room);
}

// Residents and the ascended have no descendant.
int powerOfMember(const Member& member) {
  const bool hasDescendant = Account(member.account).hasSave(kDescendant);
  Seat seat(member.account, hasDescendant ? kDescendant : SaveDataE::YueKa_FS);
  return seat.player().getTeamFT();
}

WS_FreeSL_GetScoreRC listScores(Call& c) {
  const int room = needMember(c).room;
  settleIfRunning(room);
  WS_FreeSL_GetScoreRC reply;
  for (const Member& one : members(room)) {
    const Ptr<WS_FreeSL_GetScoreOne> row = New;
    row->id = one.account;
    row->nick = Account(one.account).nick();
    row->zy = one.camp;
    row->score = wholePartOf(one.score);
    row->ft = powerOfMember(one);
    hooks::countPlaces(one, row->place_num);
    reply.dic.add(one.account, row);
  }
  return reply;
}

int scoreWaitingFor(const Account& player) {
  const std::optional<Member> he = memberOf(player);
  return he && !he->isScorePaid && get(he->room).isOver ? wholePartOf(he->score) : 0;
}

WS_FreeSL_LQ_JL_RC collectScore(Call& c) {
  WS_FreeSL_LQ_JL_RC reply;
  reply.add = scoreWaitingFor(c);
  if (reply.add < 1) refuse("没有可以领取的积分。");
  privileges::giveScore(c, reply.add);
  markScorePaid(*memberOf(c));
  return reply;
}

WS_YJ_ScoreExchangeRC exchangeScore(Call& c, const WS_YJ_ScoreExchangeC& ask) {
  bag::needAncestor(c);
  const Ptr<explainsData> item =
      ask.n ? ME::ManageExplains::GI()->getExplainByName(ask.n) : nullptr;
  if (!item || item->Score4YJ < 1) refuse("该物品不能用积分兑换。");
  privileges::takeScore(c, item->Score4YJ * bag::checkedCount(ask.num));
  c.give(item->name, ask.num);
  WS_YJ_ScoreExchangeRC reply;
  reply.nowScore = privileges::score(c);
  return reply;
}

// The element stones kept aside, and the descendant's unbound 灵石.
Dic<Text, double> stonesWaitingFor(Call& c) {
  bag::needAncestor(c);
  Dic<Text, double> stones = New;
  const std::optional<Member> he = memberOf(c);
  if (!he) return stones;
  settleIfRunning(he->room);
  if (!he->isAscended) {
    const Ptr<GoodsInfoData> purse = Seat(c.id(), kDescendant).player().m_dicGoodsNum.get("灵石");
    if (purse && purse->num > purse->bd_num) stones.add("灵石", purse->num - purse->bd_num);
  }
  for (const auto& [name, count] : c.accountRecord<KeptStones>().counts) {
    if (count >= 0.05) stones.add(name, count);  // less would read as "0.0"
  }
  return stones;
}

// Fractions stay behind, and go on growing.
WS_FreeFS_NaQuSonLS_RC fetchStones(Call& c) {
  WS_FreeFS_NaQuSonLS_RC reply;
  for (const auto& [name, waiting] : stonesWaitingFor(c)) {
    const int count = wholePartOf(waiting);
    if (count < 1) continue;
    if (name == "灵石") {
      Seat(c.id(), kDescendant).take(name, std::min<double>(count, waiting), {.unboundOnly = true});
    } else {
      c.accountRecord<KeptStones>().counts[name] -= count;
    }
    c.give(name, count);
    reply.dic.add(name, count);
  }
  if (reply.dic.empty()) refuse("子嗣那里还没有凑满一块的灵石。");
  return reply;
}

const Feature kRoomRewards("room rewards", [] {
  const Handling withoutSave{.needs = Needs::Account};
  on(kFreeSL_GetScore, listScores);
  on(kFreeSL_LQ_JL, withoutSave, collectScore);
  on(kFreeSL_NeedShowLQ, withoutSave, [](Call& c) {
    WS_FreeSL_NeedShowLQ_RC reply;
    reply.lq = scoreWaitingFor(c) > 0;
    return reply;
  });
  on(kYJ_ScoreExchange, exchangeScore);
  on(kFreeFS_GetSonLS, [](Call& c) {
    WS_FreeFS_GetSonLS_RC reply;
    reply.m_oDic = stonesWaitingFor(c);
    return reply;
  });
  on(kFreeFS_NaQuSonLS, fetchStones);
});

}  // namespace
}  // namespace server::rooms
