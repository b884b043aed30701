#include "server/battle/challenges.h"

#include <algorithm>
#include <cstdlib>

#include "base/type_of.h"
#include "core/random.h"
#include "net/protocol/duel_messages.h"
#include "server/battle/versus.h"
#include "server/battle/versus_numbers.h"
#include "trade/rules/ed_cs.h"

namespace server::challenges {

struct Challenger : Record {
  int points = 0;
  int day = 0;  // of the opponents
  List<int> opponents = New;
  FIELDS(Challenger, points, day, opponents)
};

namespace {

using versus::ChallengeNumbers;
using versus::versusNumbers;

constexpr const char *kSparringName = "sparring", *kChallengeName = "challenge";
constexpr int kMostBoughtAtOnce = 99;

void payForWin(const versus::Result& result, const char* what, int gained) {
  if (!result.isLeftWin) return;
  Account winner(result.left);
  const int sum = winner.accountRecord<Challenger>().points += gained;
  winner.toast(format("{0}胜利，获得{1}挑战积分，现有{2}分。", what, gained, sum));
}

int drawSparringPartner(const Account& player) {
  const int nearest = versusNumbers().sparring->nearest;
  const std::vector<Row> rows =
      sql("SELECT account FROM standings WHERE account != ?1 ORDER BY abs(power - ?2), account "
          "LIMIT ?3",
          player.id(), versus::standingOf(player.id()).power, nearest);
  if (rows.empty()) refuse("没有可以切磋的人。");
  return rows[size_t(chance::next(0, int(rows.size())))].integer(0);
}

// The strongest first. Near the top there are fewer, and none for the first.
List<int> drawOpponents(const Account& player) {
  const ChallengeNumbers& rules = *versusNumbers().challenge;
  const int above = versus::powerRankOf(player.id()) - 1;
  const int weeksPlayed =
      (now() - sqlNumber("SELECT created FROM accounts WHERE id = ?", player.id())) / (7 * kDay);
  const int skipped = std::min(weeksPlayed * rules.placesPerWeek, rules.mostPlaces);
  List<int> drawn = New;
  for (const Row& row : sql("SELECT account FROM standings ORDER BY power DESC, account "
                            "LIMIT ? OFFSET ?",
                            std::clamp(above, 0, rules.amongPlaces),
                            std::max(above - skipped - rules.amongPlaces, 0))) {
    drawn.add(row.integer(0));
  }
  while (drawn.count() > rules.opponents) drawn.removeAt(chance::next(0, drawn.count()));
  return drawn;
}

WS_FreeHD_TiaoZhan_ListRC listOpponents(Call& c) {
  Challenger& own = c.accountRecord<Challenger>();
  if (own.day != today() || own.opponents.empty()) {
    own.day = today();
    own.opponents = drawOpponents(c);
  }
  WS_FreeHD_TiaoZhan_ListRC reply;
  for (const int account : own.opponents) {
    const Ptr<HD_PD_TZ_D> row = New;
    row->name = Account(account).nick();
    row->pd_id = account;
    row->FT = versus::standingOf(account).power;
    reply.list.add(row);
  }
  return reply;
}

void challengeOpponent(Call& c, const WS_FreeHD_TiaoZhanC& ask) {
  const Challenger& own = c.accountRecord<Challenger>();
  c.daily(kChallengeName).use(1, "今天已经挑战过了，零点以后再来。");
  if (own.day != today() || !own.opponents.has(ask.id)) refuse("此人不在你今天的挑战名单上。");
  versus::start(
      {.left = c.id(), .right = ask.id, .type = MB_RecTypeE::PK, .outcome = kChallengeName});
  c.report("挑战", 1, Account(ask.id).nick());
}

WS_FreeHD_TZ_BuyRC buyForChallengePoints(Call& c, const WS_FreeHD_TZ_BuyC& ask) {
  const Ptr<TZ_ScoreD> offer = ED_CS::getTZ_Score(ask.name);
  if (!offer || ask.num < 1 || ask.num > kMostBoughtAtOnce) refuse(kBadRequest);
  int& balance = c.accountRecord<Challenger>().points;
  if (balance < offer->score * ask.num) refuse("积分不足。");
  balance -= offer->score * ask.num;
  c.give(offer->name, ask.num);
  WS_FreeHD_TZ_BuyRC reply;
  reply.score = balance;
  return reply;
}

const Feature kChallenges("challenges", [] {
  versus::onEnd(kSparringName, [](const versus::Result& result) {
    payForWin(result, "切磋", versusNumbers().sparring->points);
  });
  versus::onEnd(kChallengeName, [](const versus::Result& result) {
    payForWin(result, "挑战", versusNumbers().challenge->points);
  });

  on(kFreeHD_GetZDL_Rank, [](Call& c) {
    WS_FreeHD_GetZDL_RankRC reply;
    reply.rank_num = versus::powerRankOf(c.id());
    reply.rank_times = c.daily(kSparringName).left(versusNumbers().sparring->perDay);
    return reply;
  });
  on(kFreeHD_TiaoZhan_List, listOpponents);
  on(kFreeHD_TiaoZhan, challengeOpponent);
  on(kFreeHD_TZ_ScoreInfo, [](Call& c) {
    WS_FreeHD_TZ_ScoreInfoRC reply;
    reply.score = points(c);
    return reply;
  });
  on(kFreeHD_TZ_Buy, buyForChallengePoints);

  // `server challenge-points 30` adds so many.
  onTestOrder("challenge-points", [](Account& account, const Text& count) {
    account.accountRecord<Challenger>().points += std::atoi(count.c_str());
    return Text();
  });
});

}  // namespace

void spar(Call& c) {
  const versus::SparringNumbers& rules = *versusNumbers().sparring;
  c.daily(kSparringName).use(rules.perDay, "今日切磋次数已用完。");
  c.takeActionPoints(rules.actionPoints);
  const int partner = drawSparringPartner(c);
  versus::start(
      {.left = c.id(), .right = partner, .type = MB_RecTypeE::QC_PK, .outcome = kSparringName});
  c.report("切磋", 1, Account(partner).nick());
}

int points(Account& account) { return account.accountRecord<Challenger>().points; }

}  // namespace server::challenges
