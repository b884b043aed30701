/*
 * Plays adventures through the client protocol, from the offer to whatever ends them: a payment, a
 * purchase, a lesson, a trial or giving up. A choice moves an offered row into one of five slots,
 * where it must run its time before it can be used. The helpers bring a wanted row into the offer
 * and start it, but leave the clock where it was, so each test moves time on itself. Action
 * points, copper and stones are handed out directly on the seat, so that a refusal has only the
 * cause under test.
 */
#include "activities/rules/qi_yu_data.h"
#include "data/manage_explains.h"
#include "net/protocol/adventure_messages.h"
#include "net/protocol/state_messages.h"
#include "net/protocol/trial_messages.h"
#include "server/accounts/cards.h"
#include "server/server_test.h"
#include "server/trials/trial_progress.h"

namespace server {
namespace {

// Rows of the table.
constexpr const char* kGoose = "1";       // one point
// Runs 1200 seconds and pays 5 灵石; the tests below count on both figures.
constexpr const char* kLostShadow = "3";  // two points
constexpr const char* kSmith = "12";
// Sells 淬体丹 for 30000 copper once 1200 seconds have passed.
constexpr const char* kPillSeller = "13";
constexpr const char* kSweeper = "14";   // an insight
constexpr const char* kEmptyBox = "15";  // costs 1,000 copper
constexpr const char* kWetCloud = "18";  // admits to trial 90

class AdventureTest : public ServerTest {
 protected:
  static Text slot(int idx) { return "{\"idx\":" + toText(idx) + "}"; }
  // With isPre the server only tells what the choice would cost and fills no slot.
  static Text choice(const Text& id, int idx, bool isPre = false) {
    WS_QY_ChooseOneC ask;
    ask.id = id;
    ask.idx = idx;
    ask.isPre = isPre;
    return frames::body(ask);
  }
  // Renews the offer until it holds the adventure.
  static void waitFor(TestClient& he, const Text& id) {
    // Points are added on each call, so a test that compares them must read the balance after
    // waiting.
    seated(he, [](Seat& seat) { seat.giveActionPoints(6); });
    // Asking without isFlush only reads the offer, so a row already there costs no stone. After
    // 500 renewals the loop ends silently, and the failure shows at the caller's next request.
    for (int i = 0; i < 500 && !he.ask(kQY_GetChooseList)->dic.has(id); ++i) {
      seated(he, [](Seat& seat) { seat.give("奇缘石", 1); });
      he.ask(kQY_GetChooseList, R"({"isFlush":true})");
    }
  }
  static void begin(TestClient& he, const Text& id, int idx) {
    waitFor(he, id);
    // ASSERT_TRUE leaves only this helper, so after a failure the calling test runs on; the
    // message names the row.
    ASSERT_TRUE(he.ask(kQY_ChooseOne, choice(id, idx))->isSuc) << id.str();
  }
  // Gives the numbers of the filled slots in rising order: "24" means slots 2 and 4, and an empty
  // text means none.
  static Text heldSlots(TestClient& he) {
    Text numbers = "";
    const Ptr<WS_QY_ListRC> list = he.ask(kQY_List);
    for (const char* number : {"0", "1", "2", "3", "4"}) {
      if (list->sel_dic.has(number)) numbers += number;
    }
    return numbers;
  }
};

TEST_F(AdventureTest, TheOfferLastsAnHourAndFitsThePlayer) {
  TestClient& he = play("甲");
  const Ptr<WS_QY_GetChooseListRC> first = he.ask(kQY_GetChooseList);
  ASSERT_EQ(first->dic.count(), 6);
  // Without a 奇缘石 the offer cannot be renewed before its hour is up.
  refusal(he, kQY_GetChooseList, R"({"isFlush":true})");
  pass(3000);
  // 3000 of the 3600 seconds are gone, so 600 remain.
  EXPECT_EQ(he.ask(kQY_GetChooseList)->NextFlushT, 600);
  // With points in hand, a lack of them cannot explain the two refusals that follow.
  seated(he, [](Seat& seat) { seat.giveActionPoints(6); });
  refusal(he, kQY_ChooseOne, choice("40", 0));
  pass(600);
  // The hour is now full, and an id from the old offer no longer counts.
  refusal(he, kQY_ChooseOne, choice(first->dic.keys()[0], 0));

  // The body stands at 120 and 土 is left out, so the two rows named in the loop must stay away.
  // The next test shows that 105 is enough for an element's row to be offered.
  seated(he, [](Seat& seat) {
    seat.player().setBodyZhiZi(120);
    for (const char* element : {"金", "木", "水", "火"}) {
      seat.player().m_oWH_D->m_oZZ_Dic.set(element, 105);
    }
  });
  constexpr int kOffers = 100;
  seated(he, [](Seat& seat) { seat.give("奇缘石", kOffers); });
  int aptitudes = 0;
  for (int i = 0; i < kOffers; ++i) {
    for (const Text& id : he.ask(kQY_GetChooseList, R"({"isFlush":true})")->dic.keys()) {
      const QiYuDataOneD& row = *QiYuData::GI().getD(id);
      ASSERT_TRUE(row.type.has("日常") || row.type.has("炼气")) << row.name.str();
      ASSERT_TRUE(row.name != "炼体★悟道" && row.name != "土★悟道");
      aptitudes += row.isAptitude();
    }
  }
  // 100 offers of 6 rows make 600, of which about 60 should raise an aptitude; the tolerance
  // accepts roughly 36 to 84.
  EXPECT_NEAR(aptitudes / (6.0 * kOffers), 0.1, 0.04);
}

TEST_F(AdventureTest, ARaisedAptitudeIsFollowedByTheElements) {
  TestClient& he = play("甲");
  seated(he, [](Seat& seat) { seat.player().m_oWH_D->m_oZZ_Dic.set("土", 105); });
  // The row is looked up by its name, so the test does not depend on its id in the table.
  const auto isEarth = [](const Ptr<QiYuDataOneD>& row) { return row->name == "土★悟道"; };
  begin(he, QiYuData::GI().getAll().values().find(isEarth)->id, 0);
  pass(600);
  ASSERT_TRUE(he.ask(kQY_GetOne, slot(0))->isSuc);
  // Exactly one push is required before its first element is read.
  ASSERT_EQ(he.pushes(kWH_Flush).count(), 1);
  EXPECT_EQ(he.pushes(kWH_Flush)[0]->m_oWH->m_oZZ_Dic["土"], 106);
}

TEST_F(AdventureTest, TakesItsTimeAndPaysOnce) {
  TestClient& he = play("甲");
  waitFor(he, kLostShadow);
  // Read after waitFor, which hands out points of its own.
  const double points = countOf(he, "行动力");
  ASSERT_TRUE(he.ask(kQY_ChooseOne, choice(kLostShadow, 3))->isSuc);
  EXPECT_EQ(countOf(he, "行动力"), points - 2);
  // Slot 0 is free, so it is the adventure already under way that causes the refusal.
  refusal(he, kQY_ChooseOne, choice(kLostShadow, 0));
  waitFor(he, kGoose);
  // Slot 3 is taken, while -1 and 5 lie outside 0 to 4.
  for (const int idx : {-1, 3, 5}) refusal(he, kQY_ChooseOne, choice(kGoose, idx));
  const List<Text> offer = he.ask(kQY_GetChooseList)->dic.keys();
  // 1199 of the 1200 seconds pass across the restart. The offer must come back in the same order
  // and the slot must have one second left.
  restart(1199);
  EXPECT_EQ(join(he.ask(kQY_GetChooseList)->dic.keys(), " "), join(offer, " "));
  EXPECT_EQ(he.ask(kQY_List)->sel_dic["3"]->need_t, 1);
  refusal(he, kQY_GetOne, slot(3));
  pass(1);
  ASSERT_TRUE(he.ask(kQY_GetOne, slot(3))->isSuc);
  EXPECT_EQ(countOf(he, "灵石"), 5);
  // The first collection emptied the slot, so a second one pays nothing.
  refusal(he, kQY_GetOne, slot(3));

  // With the Month card the adventure must be collectable although no time passes after the
  // choice.
  seated(he, [](Seat& seat) { cards::extend(seat, cards::Card::Month, 30); });
  begin(he, kGoose, 0);
  EXPECT_TRUE(he.ask(kQY_GetOne, slot(0))->isSuc);
}

TEST_F(AdventureTest, IsSpedUpThreeTimesADayWithoutBeingPaid) {
  TestClient& he = play("甲");
  const Text speedUp = R"({"isJiaSu":true,"isAds":true,"isJiaSu4Time":true})";
  for (int i = 0; i < 3; ++i) {
    begin(he, kLostShadow, 0);
    ASSERT_TRUE(he.ask(kQY_GetOne, speedUp)->isSuc);
    // Speeding up pays nothing by itself: the balance is still 0, 5 and 10 from the earlier
    // rounds, and the next request collects the new 5.
    EXPECT_EQ(countOf(he, "灵石"), 5 * i);
    ASSERT_TRUE(he.ask(kQY_GetOne, slot(0))->isSuc);
  }
  begin(he, kLostShadow, 0);
  // The clock has not moved, so this is the fourth attempt on the same day.
  refusal(he, kQY_GetOne, speedUp);
}

TEST_F(AdventureTest, AStrangerAsksBeforeHeTakesCopper) {
  TestClient& he = play("甲");
  waitFor(he, kEmptyBox);
  // The preview names the price and leaves every slot empty.
  EXPECT_TRUE(he.ask(kQY_ChooseOne, choice(kEmptyBox, 0, true))->ok_s.has("1000铜钱"));
  EXPECT_EQ(heldSlots(he), "");
  refusal(he, kQY_ChooseOne, choice(kEmptyBox, 0));
  seated(he, [](Seat& seat) { seat.giveCopper(1000); });
  ASSERT_TRUE(he.ask(kQY_ChooseOne, choice(kEmptyBox, 0))->isSuc);
  // The copper goes at the moment of choosing, not when the adventure ends.
  EXPECT_EQ(countOf(he, "铜钱"), 0);
}

TEST_F(AdventureTest, MerchantsAndGivingUpFreeTheirOwnSlots) {
  TestClient& he = play("甲");
  begin(he, kPillSeller, 1);
  begin(he, kSmith, 2);
  begin(he, kLostShadow, 4);
  const Text pills = R"({"type":"丹药商人","n":"淬体丹"})";
  const Text sword = R"({"type":"装备商人","n":"青钢剑"})";
  // The price comes from the table, so the exact sum can be given later and must leave nothing
  // over.
  const int price = ME::ManageExplains::GI()->getExplainByName("青钢剑")->buyLS4YJ_QY;
  seated(he, [](Seat& seat) { seat.giveCopper(60000); });
  refusal(he, kQY_Buy, pills);
  pass(1200);
  // A merchant's slot pays nothing out; it is freed by buying from him.
  refusal(he, kQY_GetOne, slot(1));
  // Each merchant sells only his own kind of goods, so a sword is not to be had from the pill
  // seller.
  refusal(he, kQY_Buy, R"({"type":"丹药商人","n":"青钢剑"})");
  refusal(he, kQY_Buy, sword);
  ASSERT_TRUE(he.ask(kQY_Buy, pills)->isSuc);
  EXPECT_EQ(countOf(he, "铜钱"), 30000);
  EXPECT_EQ(heldSlots(he), "24");
  // The 30000 copper left would pay for another pill, so it is the departed merchant that makes
  // this fail.
  refusal(he, kQY_Buy, pills);
  seated(he, [&](Seat& seat) { seat.give("灵石", price); });
  ASSERT_TRUE(he.ask(kQY_Buy, sword)->isSuc);
  EXPECT_EQ(countOf(he, "灵石"), 0);
  EXPECT_TRUE(he.pushes(kFreeFlushGoods4Game).last()->isBD);
  EXPECT_EQ(heldSlots(he), "4");
  ASSERT_TRUE(he.ask(kQY_FangQi, slot(4))->isSuc);
  EXPECT_EQ(heldSlots(he), "");
}

TEST_F(AdventureTest, AnInsightTeachesOrCostsExperience) {
  TestClient& he = play("甲");
  const auto insight = [](const Text& art, const Text& person = "甲") {
    return "{\"n\":\"" + art + "\",\"pd_n\":\"" + person + "\"}";
  };
  // Stays in slot 0 throughout, to show that a lesson frees only its own slot, whether won or
  // lost.
  begin(he, kGoose, 0);
  int wins = 0, losses = 0, lossesInARow = 0;
  // Stops as soon as two wins and one loss have been seen. Forty rounds bound the run, and the
  // last check fails if chance did not bring both.
  for (int i = 0; i < 40 && (wins < 2 || losses == 0); ++i) {
    begin(he, kSweeper, 2);
    refusal(he, kQY_LearnGF, insight("回马枪"));
    pass(1800);
    refusal(he, kQY_LearnGF, insight("裁纸刀"));
    refusal(he, kQY_LearnGF, insight("回马枪", "杜板凳"));
    // Tops the experience up to exactly 1000, so that a loss shows as 950 and a win as an
    // unchanged 1000.
    seated(he,
           [](Seat& seat) { seat.giveExperience(JJEnum::炼体, 1000 - seat.player().m_uBodyExp); });
    const bool isWon = he.ask(kQY_LearnGF, insight("回马枪"))->end_s == "成功";
    ++(isWon ? wins : losses);
    lossesInARow = isWon ? 0 : lossesInARow + 1;
    seated(he, [&](Seat& seat) {
      const Ptr<PDWuGongData> art = seat.player().getWGData("回马枪");
      // The art is null until the first win; after that its level equals the number of wins.
      EXPECT_EQ(art ? art->lsLV : 0, wins);
      EXPECT_EQ(seat.player().m_uBodyExp, isWon ? 1000 : 950);
      // The count of failures grows with each loss in a row and a win sets it back to zero.
      EXPECT_EQ(seat.player().m_o_QY_D->getGF_Fail_T("回马枪"), lossesInARow);
    });
    EXPECT_EQ(heldSlots(he), "0");
  }
  EXPECT_TRUE(wins >= 2 && losses > 0);
}

TEST_F(AdventureTest, TheListNamesTheTrialWhereHeTrains) {
  TestClient& he = play("甲");
  // "-1" stands for no trial.
  EXPECT_EQ(he.ask(kQY_List)->wh_fb_name, "-1");
  seated(he, [](Seat& seat) { trials::progressOf(seat).training = "101"; });
  EXPECT_EQ(he.ask(kQY_List)->wh_fb_name, "101");
}

// The adventure works as a ticket: it is refused before its 1200 seconds are over and for another
// trial, and entering uses it up, so leaving does not allow a second visit.
TEST_F(AdventureTest, AdmitsOnceToItsTrial) {
  TestClient& he = play("甲");
  const Text trial = R"({"fb_id":"90"})";
  refusal(he, kFreeFB_Enter, trial);
  begin(he, kWetCloud, 1);
  refusal(he, kFreeFB_Enter, trial);
  pass(1200);
  refusal(he, kFreeFB_Enter, R"({"fb_id":"91"})");
  ASSERT_TRUE(he.ask(kFreeFB_Enter, trial)->isSuc);
  EXPECT_EQ(heldSlots(he), "");
  he.ask(kFreeFB_Left);
  refusal(he, kFreeFB_Enter, trial);
}

}  // namespace
}  // namespace server
