/*
 * Counts entries to the summit, tells a player's Dao age and runs the purses of points with their
 * shop. The age isn't stored: it follows from the time since the account was created, and it
 * decides the player's group. Points come in through `givePoints` and go out through the shop,
 * both on the same account record. Whether somebody is on the summit is read from his live
 * connection.
 */
#include "server/community/summit.h"

#include "base/type_of.h"
#include "community/rules/contest_rules.h"
#include "community/rules/total_rank.h"
#include "data/explains_data.h"
#include "data/manage_explains.h"
#include "net/protocol/contest_messages.h"
#include "net/protocol/entry_messages.h"
#include "server/battle/versus.h"
#include "server/community/contest_lists.h"
#include "server/frame/connection.h"
#include "server/goods/bag.h"

namespace server::summit {

struct SummitPurses : Record {
  Dic<Text, int> points = New;  // by `contestRules::purseOf`
  FIELDS(SummitPurses, points)
};

namespace {

int birthOf(const Account& account) {
  return sqlNumber("SELECT created FROM accounts WHERE id = ?", account.id());
}

// Whole game days; the division drops the day that has begun.
int gameDaysOf(const Account& account) { return (now() - birthOf(account)) / kSecondsPerGameDay; }

// Both refusals come before the daily count, so a player who is turned away loses no entry. This
// handler doesn't place him on the summit: `isThere` goes by the connection.
void enterSummit(Call& c) {
  if (isThere(c)) refuse("你已经在虚空之巅了。");
  if (const Text why = versus::whyBusy(c); !why.empty()) refuse(why);
  const int most = contests::contestNumbers().summitEntries;
  c.daily("summit").use(most, format("每人每天只能进入{0}次。", most));
  c.report("虚空之巅");
}

WS_XK_GetDaoLingRC tellDaoAge(Call& c) {
  WS_XK_GetDaoLingRC reply;
  // For a player too young for a group, `idx` keeps its default.
  if (const Ptr<TotalRankOneD> group = groupOf(c)) reply.idx = group->idx;
  reply.birthT = birthOf(c);
  // The cast comes before the division and keeps the fraction of a year, which `listedAge` drops.
  reply.year = float(gameDaysOf(c)) / kGameDaysPerYear;
  return reply;
}

WS_XK_GetScoreRC tellPoints(Call& c, const WS_XK_GetScoreC& ask) {
  if (contestRules::purseName(ask.idx).empty()) refuse(kBadRequest);
  WS_XK_GetScoreRC reply;
  reply.score = c.accountRecord<SummitPurses>().points.get(contestRules::purseOf(ask.idx));
  return reply;
}

WS_XK_Buy4ScoreRC buyForSummitPoints(Call& c, const WS_XK_Buy4ScoreC& ask) {
  const int count = bag::checkedCount(ask.num);
  const Ptr<explainsData> e = ME::ManageExplains::GI()->getDicExplains().get(ask.name);
  // An unknown item leaves the purse empty.
  const Text purse = e ? e->Score4XK_Idx.get(0) : Text();
  // An item priced below 1 is refused, as it would otherwise cost nothing or even add points.
  if (contestRules::purseName(purse).empty() || e->Score4XK_Num < 1) refuse("该物品不能兑换。");
  bag::needAncestor(c);
  // A reference into the record, so the subtraction below is what gets kept. Four items at 30
  // points need 120.
  int& points = c.accountRecord<SummitPurses>().points.need(purse);
  if (points < count * e->Score4XK_Num) refuse("积分不足。");
  points -= count * e->Score4XK_Num;
  c.give(e->name, count);
  WS_XK_Buy4ScoreRC reply;
  reply.score = points;
  return reply;
}

const Feature kSummit("summit", [] {
  on(kXK_Enter, enterSummit);
  on(kXK_GetDaoLing, tellDaoAge);
  on(kXK_GetScore, tellPoints);
  on(kXK_Buy4Score, buyForSummitPoints);
});

}  // namespace

bool isThere(const Account& account) {
  const Connection* session = sessionOf(account.id());
  return session && session->port == Port::Other && session->state.save == SaveDataE::YueKa_FS;
}

void refuseChangeOfGear(const Account& account) {
  if (isThere(account)) refuse("虚空之巅中无法改变技能和装备。");
}

Ptr<TotalRankOneD> groupOf(const Account& account) {
  return TotalRank::GI().getD4Day(gameDaysOf(account));
}

int listedAge(const Account& account, int idx) {
  const Ptr<TotalRankOneD> group = TotalRank::GI().getIdxD(idx);
  if (!group || !account.isResident()) return gameDaysOf(account) / kGameDaysPerYear;
  constexpr int kWidestSpread = 2400;  // for the group without an end
  // A resident's age stays inside his group and is fixed by his id. For a group from year 100 to
  // 400 the spread is 300, and id 7 gives 7 * 97 = 679, 679 % 300 = 79, so 179 years. The lower
  // bound of 1 keeps the remainder from dividing by zero when a group spans less than a year.
  const int years = std::min((group->toDay - group->fromDay) / kGameDaysPerYear, kWidestSpread);
  return group->fromDay / kGameDaysPerYear + account.id() * 97 % std::max(years, 1);
}

void givePoints(Account& account, int idx, int points) {
  // Without this a result of zero would still write a line to his log.
  if (points == 0) return;
  const Text purse = contestRules::purseOf(toText(idx));
  account.accountRecord<SummitPurses>().points.need(purse) += points;
  account.log(format("你获得了{0}点{1}积分。", points, contestRules::purseName(purse)));
}

}  // namespace server::summit
