// The weekly lists of activities (3000). A week is closed at the midnight that ends it; its prizes
// wait until their winners come.
#include "community/rules/weekly_ranks.h"

#include <cmath>

#include "base/page.h"
#include "base/type_of.h"
#include "net/protocol/ranking_messages.h"
#include "server/accounts/cards.h"
#include "server/community/chat.h"
#include "server/goods/shops.h"
#include "server/persons/residents.h"

namespace server {
namespace {

// Ties an activity's list to the deed that fills it and to the residents who compete there.
struct WeeklyList : Record {
  Text deed;              // what scores in it
  int firstResident = 0;  // the row of the residents' table that leads it
  // What the best and the last resident do in a whole week; the others lie evenly between.
  int mostDeeds = 0, fewestDeeds = 0;
  FIELDS(WeeklyList, deed, firstResident, mostDeeds, fewestDeeds)
};

// assets/server/weekly_ranks.json
struct WeeklyTerms : Record {
  int fullScore = 0, plainScore = 0;  // of a deed, with and without a card or a bound identity
  int residentsInAList = 0;
  Dic<Text, Ptr<WeeklyList>> lists;  // by activity
  FIELDS(WeeklyTerms, fullScore, plainScore, residentsInAList, lists)
};

// The rank sent to a player who has no score in the week.
constexpr int kNoWeeklyPlace = 1000;

const WeeklyTerms& weeklyTerms() { return numbers<WeeklyTerms>("weekly_ranks"); }

int scoreOfOneDeed(Account& account) {
  // Either a card or a bound identity is enough; the account is queried only if there is no card.
  const bool isFavoured =
      cards::hasAny(account) ||
      sqlRow("SELECT 1 FROM accounts WHERE id = ? AND identity IS NOT NULL", account.id());
  return isFavoured ? weeklyTerms().fullScore : weeklyTerms().plainScore;
}

// One deed may feed several activities, so the loop doesn't stop at the first match. `scored_at`
// moves with each addition: among equal scores, the one reached earlier ranks higher.
void scoreWeeklyDeed(Seat& seat, const Deed& deed) {
  for (const auto& [activity, list] : weeklyTerms().lists) {
    if (list->deed != deed.name || deed.count < 1) continue;
    sql("INSERT INTO weekly_scores VALUES (?1, ?2, ?3, ?4, ?5) ON CONFLICT (week, activity, account) "
        "DO UPDATE SET score = score + ?4, scored_at = ?5",
        thisWeek(), activity, seat.id(), toInt(deed.count) * scoreOfOneDeed(seat), exactNow());
  }
}

// Brings the residents' scores to what they are when this part of the week has passed.
void scoreResidents(int week, const Text& activity, double part) {
  const WeeklyTerms& terms = weeklyTerms();
  const WeeklyList& list = *terms.lists[activity];
  std::vector<Account> left = residents();
  size_t next = size_t(list.firstResident);
  for (int i = 0; i < terms.residentsInAList && !left.empty(); ++i) {
    // Falls by a constant ratio, not a constant step: from 100 deeds to 25 over three residents
    // gives 100, 50, 25.
    const double deeds = list.mostDeeds * std::pow(double(list.fewestDeeds) / list.mostDeeds,
                                                   double(i) / (terms.residentsInAList - 1));
    // `left` shrinks with each pick, so the index is wrapped again every time.
    next %= left.size();
    // REPLACE overwrites the row of the same week, activity and account, so this can be repeated
    // at will without adding up. The score is worked out from the whole week's deeds, not from the
    // last one. The place `i` stands in for `scored_at` and keeps residents with equal scores in
    // their order.
    sql("REPLACE INTO weekly_scores VALUES (?, ?, ?, ?, ?)", week, activity, left[next].id(),
        toInt(std::ceil(std::round(deeds) * part)) * terms.plainScore, i);
    left.erase(left.begin() + std::ptrdiff_t(next));
    // The erase has already moved the following resident to `next`, so the step skips 12: after
    // row 0 comes row 13.
    next += 12;  // so that realms are mixed
  }
}

// Above 0, so that every resident has begun.
double partOfWeekPassed() {
  // Whole days left after today plus the rest of today. On a weekday of 7 just the time until
  // midnight remains; on a weekday of 1, right after midnight, it is the full seven days and the
  // part would be 0. The tiny minimum then makes `ceil` in `scoreResidents` give one deed.
  const int secondsLeft = (7 - weekdayOf(now())) * kDay + midnightAfter(now()) - now();
  return std::max(1 - secondsLeft / (7.0 * kDay), 1e-6);
}

// Account and score.
std::vector<Row> weeklyPlaces(int week, const Text& activity, int first, int count) {
  return sql(
      "SELECT account, score FROM weekly_scores WHERE week = ? AND activity = ? "
      "ORDER BY score DESC, scored_at, account LIMIT ? OFFSET ?",
      week, activity, count, first);
}

WS_DR_GetListRC listWeeklyScores(Call& c, const WS_DR_GetListC& ask) {
  if (!weeklyTerms().lists.has(ask.type)) refuse(kBadRequest);
  const int week = thisWeek();
  // Has to come before the count below: the residents' rows may not exist yet, and they belong to
  // the pages.
  scoreResidents(week, ask.type, partOfWeekPassed());
  const Page page(ask.page,
                  sqlNumber("SELECT COUNT(*) FROM weekly_scores WHERE week = ? AND activity = ?",
                            week, ask.type));
  WS_DR_GetListRC reply;
  reply.page = page.number;
  reply.needMy = ask.needMy;
  for (const Row& row : weeklyPlaces(week, ask.type, page.first, Page::kRows)) {
    Ptr<WS_DR_GetListRC_One> one = New;
    one->id = row.integer(0);
    one->n = Account(one->id).nick();
    one->score = row.integer(1);
    reply.list.add(one);
  }
  if (!ask.needMy) return reply;
  reply.rank = kNoWeeklyPlace;
  if (const auto own = sqlRow("SELECT score, scored_at FROM weekly_scores "
                              "WHERE week = ? AND activity = ? AND account = ?",
                              week, ask.type, c.id())) {
    reply.score = own->integer(0);
    // The negated score makes a plain "less than" on the three values match the order of
    // `weeklyPlaces`. With a score of 50, somebody with 60 compares as -60 < -50 and counts as
    // ahead. Both places must keep the same order.
    reply.rank = 1 + sqlNumber(
                         "SELECT COUNT(*) FROM weekly_scores WHERE week = ? AND activity = ? "
                         "AND (-score, scored_at, account) < (?, ?, ?)",
                         week, ask.type, -reply.score, own->real(1), c.id());
  }
  return reply;
}

// Takes in any week before the current one, so a week left open by a missed midnight is closed at
// the next. On a midnight within a week there is nothing to select.
void closeEndedWeeks() {
  for (const Row& list :
       sql("SELECT DISTINCT week, activity FROM weekly_scores WHERE week < ?", thisWeek())) {
    const int week = list.integer(0);
    const Text activity = list.text(1);
    // Brings the residents to their full week, whatever part of it was last written when a player
    // looked at the list.
    scoreResidents(week, activity, 1);
    int place = 0;
    for (const Row& row : weeklyPlaces(week, activity, 0, weeklyRanks::kPaidPlaces)) {
      ++place;
      // A resident keeps his place but gets no prize, so the players behind him don't move up.
      if (Account(row.integer(0)).isResident()) continue;
      sql("INSERT INTO weekly_prizes VALUES (?, ?, ?)", row.integer(0), activity, place);
    }
  }
  // Deleted after the prizes are stored, since the places are read from these rows.
  sql("DELETE FROM weekly_scores WHERE week < ?", thisWeek());
}

// The client asks for its growth at every entry, when its save is ready for pushes.
void payWeeklyPrizes(Call& c) {
  if (c.kind() != SaveDataE::YueKa_FS) return;
  // Taking the rows out as they are read means that a prize is paid once. A player can have
  // several, one for each activity and week, and gets a message for each.
  for (const Row& prize :
       sql("DELETE FROM weekly_prizes WHERE account = ? RETURNING activity, place", c.id())) {
    const int place = prize.integer(1);
    const int stones = weeklyRanks::getLS(place), points = weeklyRanks::getScore(place);
    c.give("灵石", stones);
    if (points > 0) shops::givePoints(c, points);
    chat::postTo(
        c, {.text = format("你在每周{0}榜排第{1}名，获得灵石{2}{3}。", prize.text(0), place, stones,
                           points > 0 ? Text("、积分") + points : Text(""))});
  }
}

const Feature kWeeklyRanks("weekly ranks", [] {
  // UNIQUE (week, activity, account) carries both the upsert of `scoreWeeklyDeed` and the REPLACE
  // of `scoreResidents`; without it they would add rows. The index follows the order in
  // `weeklyPlaces`.
  schema("weekly ranks",
         {"CREATE TABLE weekly_scores (week INTEGER, activity TEXT, account INTEGER, "
          "score INTEGER, scored_at REAL, UNIQUE (week, activity, account))",
          "CREATE INDEX weekly_scores_by_place ON weekly_scores "
          "(week, activity, score DESC, scored_at, account)",
          "CREATE TABLE weekly_prizes (account INTEGER, activity TEXT, place INTEGER)",
          "CREATE INDEX weekly_prizes_by_account ON weekly_prizes (account)"});
  on(kDR_GetList, {.needs = Needs::Account}, listWeeklyScores);
  hooks::onDeed.add(scoreWeeklyDeed);
  hooks::atMidnight.add(closeEndedWeeks);
  hooks::afterCultivation.add(payWeeklyPrizes);
});

}  // namespace
}  // namespace server
