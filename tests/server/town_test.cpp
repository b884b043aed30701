/*
 * Tests the small daily dealings in town: duel permits, the beggar, searches, the sword wall and
 * the appraisal. Each test sends the requests of one such place and compares goods and pushes with
 * what the answers claim. Limits are tried by asking once too often, and pass(kDay) shows which of
 * them the next day lifts.
 */
#include <set>

#include "net/protocol/ancestor_messages.h"
#include "net/protocol/growth_messages.h"
#include "net/protocol/state_messages.h"
#include "progression/rules/person_growth.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

using TownTest = ServerTest;

TEST_F(TownTest, PermitsGrowDearerThroughTheDayAndTheBeggarTakesOnce) {
  TestClient& he = play("甲");
  const Text buy = R"({"isJD":true})", price = R"({"isJD":true,"isCheck":true})";
  // Permits for 10 and 15 and 10 for the beggar leave 19, which is too little for the next, dearer
  // permit. The price requests in between cost nothing.
  seated(he, [](Seat& seat) { seat.give("灵石", 54); });
  for (int expected : {10, 15}) {
    EXPECT_EQ(he.ask(kFreeFS_JueDouXuKe, price)->ls, expected);
    EXPECT_TRUE(he.ask(kFreeFS_JueDouXuKe, buy)->isSuc);
  }
  EXPECT_TRUE(he.ask(kFreeFS_JueDouXuKe)->isSuc);
  EXPECT_EQ(he.pushes(kFreeFlushLC).first()->add_lc, 1);
  restart();
  refusal(he, kFreeFS_JueDouXuKe);
  EXPECT_EQ(refusal(he, kFreeFS_JueDouXuKe, buy), "灵石不足。");
  EXPECT_EQ(countOf(he, "灵石"), 19);
  EXPECT_EQ(countOf(he, "决斗许可"), 2);
  pass(kDay);
  EXPECT_EQ(he.ask(kFreeFS_JueDouXuKe, price)->ls, 10);
  // A new day has begun, so the refusal comes from the full value and not from having given
  // already.
  seated(he, [](Seat& seat) { seat.player().setLiChang(100); });
  EXPECT_EQ(refusal(he, kFreeFS_JueDouXuKe), "你的正义值已经满了。");
}

TEST_F(TownTest, FiveSearchesADay) {
  TestClient& he = play("甲");
  int sum = 0;
  for (int left = 5; left > 0; --left) {
    EXPECT_EQ(he.ask(kFreeFS_GetTX_T)->t, left);
    const int found = he.ask(kFreeFS_TanXunLS)->add_ls;
    EXPECT_TRUE(found >= 2 && found <= 6) << found;
    sum += found;
  }
  refusal(he, kFreeFS_TanXunLS);
  EXPECT_EQ(countOf(he, "灵石"), sum);
}

TEST_F(TownTest, TheSwordWallGivesAFragmentOrTakesAPoint) {
  TestClient& he = play("甲");
  constexpr int kDays = 45;
  seated(he, [](Seat& seat) { seat.giveActionPoints(kDays); });
  int pointsLost = 0;
  // Measured anew each day, so that points gained overnight don't hide a loss.
  for (int day = 0; day < kDays; ++day) {
    const double before = countOf(he, "行动力");
    EXPECT_TRUE(he.ask(kFreeFS_CanWuJS)->isSuc);
    EXPECT_EQ(he.pushes(kFreeFlushTextChat).count(), 1);
    pointsLost += int(before - countOf(he, "行动力"));
    refusal(he, kFreeFS_CanWuJS);
    pass(kDay);
  }
  EXPECT_EQ(countOf(he, "天元剑法碎片"), kDays - pointsLost);
  // One visit in three should cost a point, about 15 of 45. The wide margin of 12 keeps chance
  // from failing the test.
  EXPECT_NEAR(pointsLost, kDays / 3, 12);
  seated(he, [](Seat& seat) { seat.take("行动力", seat.count("行动力")); });
  // The last pass has begun a new day, so only the lack of points can be the reason.
  refusal(he, kFreeFS_CanWuJS);
}

TEST_F(TownTest, TheAppraisalTellsEachElementOnceAndMakesNoneDearer) {
  TestClient& he = play("甲");
  const auto price = [&](const Text& element) {
    int exp = 0;
    seated(he, [&](Seat& seat) { exp = personGrowth::nextStep(seat.player(), element).fullExp; });
    return exp;
  };
  // Taken before the appraisal, as the price that no element may exceed afterwards.
  const int unappraised = price("木");
  seated(he, [](Seat& seat) { seat.player().m_uX_ZhiZi = 1; });
  const auto first = he.ask(kWH_JianDing);
  ASSERT_EQ(first->m_oDicZZ.count(), 8);
  EXPECT_TRUE(first->avg_num >= 70 && first->avg_num < 100) << "every newcomer is a wonder";
  for (const auto& [element, aptitude] : first->m_oDicZZ) {
    EXPECT_LE(price(element), unappraised) << element;
  }
  restart();
  // An average of 0 marks an appraisal that tells nothing new. The line below makes sure that the
  // values of the first one are still in force.
  EXPECT_EQ(he.ask(kWH_JianDing)->avg_num, 0);
  seated(he, [&](Seat& seat) { EXPECT_EQ(seat.player().GetWH_ZZ("木"), first->m_oDicZZ["木"]); });
}

TEST_F(TownTest, TheAppraisersWordsFollowFromWhatHeHasMeasured) {
  TestClient& he = play("甲");
  std::set<std::pair<int, int>> appraisals;  // the sum of the elements, and the average told
  for (int i = 0; i < 24; ++i) {
    seated(he, [](Seat& seat) {
      seat.player().m_uX_ZhiZi = 40;
      // Forgets the last result, or he would be appraised only once.
      seat.player().m_oWH_D->m_oZZ_Dic.clear();
    });
    const auto appraisal = he.ask(kWH_JianDing);
    int sum = 0;
    for (const auto& [element, aptitude] : appraisal->m_oDicZZ) sum += aptitude;
    appraisals.emplace(sum, appraisal->avg_num);
  }
  int last = 0;
  // The set is sorted by sum, so the average told may never fall from one entry to the next. For
  // equal sums it is sorted by average, which passes as well.
  for (const auto& [sum, average] : appraisals) {
    EXPECT_GE(average, last) << sum;
    last = average;
  }
  // Without this, an average that is always the same would pass the loop.
  EXPECT_LT(appraisals.begin()->second, last);
}

TEST_F(TownTest, WithoutADescendantThereIsNothingToTake) {
  TestClient& he = play("甲");
  const auto list = he.ask(kFreeFS_GetSonLS);
  // Looking succeeds with an empty list; only the taking is refused.
  EXPECT_TRUE(list->isSuc && list->m_oDic.empty());
  refusal(he, kFreeFS_NaQuSonLS);
}

}  // namespace
}  // namespace server
