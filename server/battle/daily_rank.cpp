// The daily rank (10, 11, 1, push 12): six places that are fought for anew each day. Its points are
// those of the points shop.
#include <cstdlib>

#include "base/type_of.h"
#include "net/protocol/ranking_messages.h"
#include "server/battle/versus.h"
#include "server/battle/versus_numbers.h"
#include "server/goods/shops.h"
#include "server/persons/residents.h"

namespace server {

struct DailyRank : Record {
  // From 1; 0 for an account without a place.
  int placeOf(int account) const { return holders.indexOf(account) + 1; }

  int day = 0;
  List<int> holders = New;  // accounts, from the first place on; the places behind them are open
  FIELDS(DailyRank, day, holders)
};

// The fight that 11 has granted and 1 may start.
struct DailyRankGrant : Record {
  int day = 0, opponent = 0;
  FIELDS(DailyRankGrant, day, opponent)
};

namespace {

constexpr const char* kDailyRankName = "daily rank";
constexpr const char* kNoRankTriesLeft = "该回合挑战次数已消耗完。";

const versus::DailyRankNumbers& rankNumbers() { return *versus::versusNumbers().dailyRank; }

int pointsOfPlace(int place) { return kDailyPlaces + 1 - place; }

// The residents of a realm take turns, day by day.
DailyRank& todaysRank() {
  DailyRank& rank = worldRecord<DailyRank>();
  if (!isPastDay(rank.day)) return rank;
  rank.day = today();
  rank.holders = New;
  for (const int realm : rankNumbers().realmOfPlace) {
    const std::vector<Account> some = residents(realm, realm);
    if (!some.empty()) rank.holders.add(some[size_t(today()) % some.size()].id());
  }
  return rank;
}

bool standsAbove(const DailyRank& rank, int place, int account) {
  const int own = rank.placeOf(account);
  return place != 0 && (own == 0 || place < own);
}

WS_GetN_RankStateRC describeDailyRank(Call& c) {
  const DailyRank& rank = todaysRank();
  WS_GetN_RankStateRC reply;
  reply.dicRole = New;
  for (const int account : rank.holders) {
    const versus::Standing standing = versus::standingOf(account);
    const Ptr<RoleBaseC> row = New;
    row->nickName = Account(account).nick();
    row->id = toText(account);
    row->x = standing.exp;
    row->b = standing.bodyExp;
    row->rank_idx = rank.placeOf(account);
    reply.dicRole.set(row->rank_idx, row);
  }
  reply.nowIdx = rank.placeOf(c.id());
  reply.rankScore = shops::points(c);
  reply.uRankTimes = c.daily(kDailyRankName).left(rankNumbers().tries);
  return reply;
}

WS_DayStartRankRC grantRankFight(Call& c, const WS_DayStartRankC& ask) {
  DailyRank& rank = todaysRank();
  const int own = rank.placeOf(c.id());
  const int lowest = std::min(rank.holders.count() + 1, kDailyPlaces);
  if (c.daily(kDailyRankName).left(rankNumbers().tries) == 0) refuse(kNoRankTriesLeft);
  if (own == 1) refuse("你已经是第一名了。");
  const int place = ask.o_idx != 0 ? ask.o_idx : own != 0 ? own - 1 : lowest;
  if (place < 1 || place > lowest) refuse(kBadRequest);
  if (!standsAbove(rank, place, c.id())) refuse("只能挑战名次比你高的人。");
  if (const Text why = versus::whyBusy(c); !why.empty()) refuse(why);

  WS_DayStartRankRC reply;
  reply.day = ask.day;
  reply.roleID = toText(c.id());
  if (place > rank.holders.count()) {
    c.daily(kDailyRankName).add();
    rank.holders.add(c.id());
    reply.addScore = pointsOfPlace(place);
    shops::givePoints(c, reply.addScore);
    reply.error = format("第{0}名无人把守，你不战而得。", place);
    return reply;
  }
  DailyRankGrant& grant = c.accountRecord<DailyRankGrant>();
  grant.day = today();
  grant.opponent = rank.holders[place - 1];
  reply.o_roleID = toText(grant.opponent);
  return reply;
}

// The try is counted here, so that a grant which never reached him costs none.
Ptr<MB_RecData> startRankFight(Call& c, const WS_DayStartRankRC& ask) {
  DailyRankGrant& grant = c.accountRecord<DailyRankGrant>();
  if (grant.day != today() || ask.o_roleID != toText(grant.opponent))
    refuse("请先选择挑战的名次。");
  const int place = todaysRank().placeOf(grant.opponent);
  if (!standsAbove(todaysRank(), place, c.id())) refuse("名次已经变动，请重新挑战。");
  c.daily(kDailyRankName).use(rankNumbers().tries, kNoRankTriesLeft);
  grant.day = 0;
  c.report("排位");
  return versus::startForReply({.left = c.id(),
                                .right = grant.opponent,
                                .type = MB_RecTypeE::Rank,
                                .outcome = kDailyRankName,
                                .data = toText(place)});
}

void bookRankFight(const versus::Result& result) {
  if (!result.isLeftWin) return;
  DailyRank& rank = todaysRank();
  Account winner(result.left);
  const int own = rank.placeOf(result.left), place = rank.placeOf(result.right);
  // Somebody else has been quicker, or the day is over: he gets the points that he fought for.
  if (!standsAbove(rank, place, result.left)) {
    const int points = pointsOfPlace(std::atoi(result.data.c_str()));
    shops::givePoints(winner, points);
    return winner.toast(format("名次已经变动，你获得了{0}积分。", points));
  }
  rank.holders[place - 1] = result.left;
  if (own != 0) rank.holders[own - 1] = result.right;
  else if (rank.holders.count() < kDailyPlaces) rank.holders.add(result.right);
  WS_RankWinResultC push;
  push.WinIdx = place;
  push.addSocre = pointsOfPlace(place);
  shops::givePoints(winner, push.addSocre);
  winner.pushToAccount(kRankWinResult, push);
}

const Feature kDailyRank("daily rank", [] {
  on(kGetN_RankState, describeDailyRank);
  on(kDayStartRank, {.tipIn = "error"}, grantRankFight);
  on(kGetBattleDate, startRankFight);
  versus::onEnd(kDailyRankName, bookRankFight);
});

}  // namespace
}  // namespace server
