/*
 * Checks gifts, invitations, error reports and the levels that jade brings, by asking the server
 * as a player and reading replies, pushes, goods and stored rows. The tests move the clock with
 * pass to reach daily and seasonal limits. A restart between a claim and its repetition shows that
 * the claim was stored and not just kept in memory. Jade given through earn also raises the level,
 * so it has to come before the checks that depend on a level.
 */
#include "net/protocol/gift_messages.h"
#include "net/protocol/login_messages.h"
#include "net/protocol/room_messages.h"
#include "net/protocol/sect_messages.h"
#include "net/protocol/service_messages.h"
#include "net/protocol/state_messages.h"
#include "promo/rules/sign_in_gifts.h"
#include "server/accounts/cards.h"
#include "server/accounts/privileges.h"
#include "server/frame/start_up.h"
#include "server/persons/cultivation.h"
#include "server/sects/sects.h"
#include "tests/server/server_test.h"

namespace server {
namespace {

class ServerGifts : public ServerTest {
 protected:
  // The base class goes first, because play needs a running world.
  void SetUp() override {
    ServerTest::SetUp();
    he = &play("甲");
  }
  void earn(int jade) {
    seated(*he, [&](Seat& seat) { seat.giveJade(jade); });
  }
  // With isPre the request only describes the festival; the gift can still be claimed afterwards.
  Text festivalText() { return he->ask(kFreeFS_GetJieRi, R"({"isPre":true})")->s; }

  TestClient* he = nullptr;
};

TEST_F(ServerGifts, SigningInGoesRoundOnceADayAndSurvivesAGap) {
  List<int> jade = New;
  for (int i = 0; i < 8; ++i) {
    const double before = countOf(*he, "仙玉");
    ASSERT_TRUE(he->ask(kFreeFS_QianDao)->isSuc);
    jade.add(int(countOf(*he, "仙玉") - before));
    EXPECT_TRUE(jade.last() >= 3 && jade.last() <= 10);
    // The eighth claim, i = 7, gets the gift of index 0 again. The five-day gap after i = 2 is
    // followed by index 3, so missed days neither skip a gift nor reset the round.
    EXPECT_EQ(jade.last(), signInDays()[i % 7]->goods.get("仙玉"));
    if (i == 0) restart();
    EXPECT_TRUE(refusal(*he, kFreeFS_QianDao).has("已经签到"));
    pass(i == 2 ? 5 * kDay : kDay);
  }
  EXPECT_EQ(countOf(*he, "虚空石"), 3);
}

TEST_F(ServerGifts, TheCardsGiftNeedsARunningCardAndCountsByLevel) {
  EXPECT_TRUE(refusal(*he, kFreeFS_GetYueKa).has("神秘商人"));
  seated(*he, [](Seat& seat) { cards::extend(seat, cards::Card::Month, 1); });
  EXPECT_TRUE(he->ask(kFreeFS_GetYueKa)->isSuc);
  EXPECT_EQ(countOf(*he, "灵石"), 20);
  EXPECT_EQ(countOf(*he, "淬体丹"), 6);
  restart();
  refusal(*he, kFreeFS_GetYueKa);
  // The jade raises his level, and the gift can then be taken once more on the same day.
  earn(1500);
  EXPECT_TRUE(he->ask(kFreeFS_GetYueKa)->isSuc);
  refusal(*he, kFreeFS_GetYueKa);
  // The card was given for one day, so the refusal is again the one for having no card.
  pass(kDay);
  EXPECT_TRUE(refusal(*he, kFreeFS_GetYueKa).has("神秘商人"));
}

TEST_F(ServerGifts, AYearHasTwentyFourFestivalsAndEachPaysOnce) {
  EXPECT_TRUE(festivalText().has("【小寒】") && !festivalText().has("已经领过"));
  int claims = 0;
  // From 6 January to the next 1 January: the winter solstice runs over the year's end.
  for (int day = 0; day <= 360; day += 6, pass(6 * kDay)) {
    // A refusal here means that the current festival is already claimed. Six days between asks are
    // short enough to step over none.
    if (!he->ask(kFreeFS_GetJieRi)->isSuc) continue;
    ++claims;
    EXPECT_FALSE(he->pushes(kGM_Add_Gift).empty());
    EXPECT_TRUE(he->pushes(kFreeFlushGoods4Game).empty()) << "the client would book it twice";
    EXPECT_TRUE(festivalText().has("已经领过"));
  }
  EXPECT_EQ(claims, 24);
  // The loop's step also runs after its last ask, so 61 * 6 = 366 days have passed and the first
  // festival has come round.
  EXPECT_TRUE(he->ask(kFreeFS_GetJieRi)->isSuc) << "小寒 of the next year";
  restart();
  refusal(*he, kFreeFS_GetJieRi);
}

TEST_F(ServerGifts, TheAncestorsGiftsAreRefusedOnAnotherSave) {
  seated(*he, [](Seat& seat) {
    cards::extend(seat, cards::Card::Year, 365);
    // The second save is a copy of his own. With the card and the jade in place, only the choice
    // of save is left as a cause for the refusals.
    seat.createSave(SaveDataE::YueKa_Son, *G_Fun::getObFromJosn<SaveData>(seat.saveText()), 1);
  });
  earn(9000);
  he->state.save = SaveDataE::YueKa_Son;
  for (const Text& tip : {refusal(*he, kFreeFS_QianDao), refusal(*he, kFreeFS_GetYueKa),
                          refusal(*he, kFreeFS_GetJieRi)}) {
    EXPECT_TRUE(tip.has("上界")) << tip;
  }
  EXPECT_EQ(he->ask(kFreeGetPD_Base)->vip_rate, 1) << "no privilege holds in the other world";
  EXPECT_EQ(countOf(*he, "奇缘石"), 0);
}

TEST_F(ServerGifts, TwentyVideosADayArePaid) {
  for (int i = 0; i < 20; ++i) ASSERT_TRUE(he->ask(kBuy4Ads)->isUnShowBanner);
  EXPECT_TRUE(refusal(*he, kBuy4Ads).has("20次"));
  EXPECT_EQ(countOf(*he, "仙玉"), 20);
  // The stone is paid once a day and not for each video; the first video of the next day brings
  // the second one.
  EXPECT_EQ(countOf(*he, "虚空石"), 1);
  const Text before = storedState();
  EXPECT_TRUE(he->ask(kBuy4GetAdsTime)->isSuc);
  // Asking for the time must succeed without writing anything.
  EXPECT_TRUE(storedState() == before);
  pass(kDay);
  EXPECT_TRUE(he->ask(kBuy4Ads)->isSuc);
  EXPECT_EQ(countOf(*he, "虚空石"), 2);
}

TEST_F(ServerGifts, TheGroupAndAFriendPayOnceAndPushNothing) {
  play("乙");
  // His own name, a player who does not exist, and no name at all.
  for (const char* ask : {R"({"name":"甲"})", R"({"name":"丙"})", "{}"}) {
    const auto reply = he->ask(kRecommendFriend, ask);
    EXPECT_TRUE(!reply->isSuc && !reply->failedTips.empty()) << ask;
  }
  // Both replies name the stones paid, and their sum must match the bag.
  const double paid = he->ask(kRecommendFriend, R"({"name":"乙"})")->num + he->ask(kJiaQun)->num;
  EXPECT_TRUE(he->pushes(kFreeFlushGoods4Game).empty());
  EXPECT_FALSE(he->ask(kRecommendFriend, R"({"name":"乙"})")->isSuc);
  EXPECT_FALSE(he->ask(kJiaQun)->isSuc);
  EXPECT_EQ(paid, 80);
  EXPECT_EQ(countOf(*he, "灵石"), paid);
}

TEST_F(ServerGifts, OnlyATestIsPaidForServicesThatDontExist) {
  closeWorld();
  // Options not named here keep their defaults. The player he belongs to the closed world, so new
  // ones do the asking.
  openWorld({.database = ":memory:", .time = kStart});
  TestClient& real = play("丙");
  play("丁");
  for (const Text& tip : {refusal(real, kBuy4Ads), refusal(real, kUI_BangDingQQ, R"({"uid":"a"})"),
                          refusal(real, kAddRole4YJ_Times, R"({"type":"广告","num":1})")}) {
    EXPECT_TRUE(tip.has("本服务器")) << tip;
  }
  EXPECT_FALSE(real.ask(kRecommendFriend, R"({"name":"丁"})")->isSuc);
  EXPECT_FALSE(real.ask(kJiaQun)->isSuc);
}

TEST_F(ServerGifts, AnInviteCodeNeedsAnIdentityAndIsRedeemedOnceByAnother) {
  EXPECT_TRUE(he->ask(kGenYQM_Ads)->need_bd);
  he->ask(kUI_BangDingQQ, R"({"uid":"a"})");
  WS_UseYQM_AdsC code, wrong;
  code.yqm = he->ask(kGenYQM_Ads)->yqm;
  // Differs from the real code whatever number that is.
  wrong.yqm = code.yqm == 123456 ? 654321 : 123456;
  EXPECT_EQ(he->ask(kGenYQM_Ads)->yqm, code.yqm);
  EXPECT_TRUE(refusal(*he, kUseYQM_Ads, code).has("自己"));

  TestClient& guest = play("乙");
  // Five wrong tries use up the day, so even the right code is refused until the next one.
  for (int i = 0; i < 5; ++i) EXPECT_FALSE(guest.ask(kUseYQM_Ads, wrong)->isSuc);
  EXPECT_TRUE(refusal(guest, kUseYQM_Ads, code).has("太多"));
  pass(kDay);
  EXPECT_TRUE(guest.ask(kUseYQM_Ads, code)->isSuc);
  refusal(guest, kUseYQM_Ads, code);
  EXPECT_EQ(countOf(guest, "灵石"), 20);
  EXPECT_EQ(countOf(*he, "灵石"), 50 + 20 + 20);
}

TEST_F(ServerGifts, AReferrerIsAnotherPlayerAndASixthCodeIsRefused) {
  WS_UI_GetCanBD_C ask;
  // No id, his own, and one that no player has.
  for (const int id : {0, he->id(), 999999}) {
    ask.tj_id = id;
    refusal(*he, kUI_GetCanBD, ask);
  }
  ask.tj_id = play("乙").id();
  EXPECT_TRUE(he->ask(kUI_GetCanBD, ask)->isSuc);
  for (int i = 0; i < 5; ++i) EXPECT_TRUE(he->ask(kUI_GetYZM, R"({"phone":"1"})")->isSuc);
  refusal(*he, kUI_GetYZM, R"({"phone":"1"})");
}

TEST_F(ServerGifts, ErrorReportsAreBoundedInSizeAndNumber) {
  WS_ReportErrorC report;
  report.setting = std::string(300000, 'x');
  refusal(*he, kReportError, report);
  report.setting = "{}";
  for (int day = 0; day < 35; ++day, pass(kDay)) {
    for (int i = 0; i < 3; ++i) ASSERT_TRUE(he->ask(kReportError, report)->isSuc);
    ASSERT_FALSE(he->ask(kReportError, report)->isSuc);
  }
  // 35 days of 3 reports make 105 accepted ones, yet 100 rows remain.
  transact([] { EXPECT_EQ(sqlNumber("SELECT count(*) FROM error_reports"), 100); });
}

TEST_F(ServerGifts, ANewLevelCountsFromItsMomentAndSpendingKeepsIt) {
  seated(*he, [](Seat& seat) { seat.player().m_uB_ZhiZi = 40; });
  // Starts the count, so that the next ask covers exactly one hour.
  he->ask(kFreeGetPD_Base);
  pass(kHour);
  const double plainHour = he->ask(kFreeGetPD_Base)->add;
  ASSERT_GT(plainHour, 0);
  pass(kHour);
  transact([&] { Account(he->id()).giveJade(10); });  // without loading his save
  // The jade arrived at the end of this hour, which therefore counts at the plain rate. Only the
  // following hour is multiplied by 1.1, although the 10 jade are spent by then.
  EXPECT_NEAR(he->ask(kFreeGetPD_Base)->add, plainHour, 1e-6);
  seated(*he, [](Seat& seat) { seat.takeJade(10); });
  pass(kHour);
  const auto report = he->ask(kFreeGetPD_Base);
  EXPECT_NEAR(report->add, plainHour * 1.1, 1e-6);
  EXPECT_EQ(report->vip_rate, 1.1);
  EXPECT_EQ(he->ask(kUI_GetLeiChong)->m_oLC, 10);
}

TEST_F(ServerGifts, TheTopLevelHasMorePointsAndItsDailyExtras) {
  earn(9000);
  seated(*he, [](Seat& seat) { seat.player().setXDL(0); });
  pass(2 * kHour);
  EXPECT_EQ(countOf(*he, "行动力"), 9);
  for (int day = 1; day <= 2; ++day) {
    he->ask(kFreeGetPD_Base);
    // The second ask on the same day must add neither stones nor score.
    he->ask(kFreeGetPD_Base);
    EXPECT_EQ(countOf(*he, "奇缘石"), 3 * day);
    seated(*he, [&](Seat& seat) { EXPECT_EQ(privileges::score(seat), 10 * day); });
    pass(kDay);
  }
  // Two hours brought 9 points, so two days would bring far more than 60 without an upper limit.
  EXPECT_EQ(countOf(*he, "行动力"), 60);
  seated(*he, [](Seat& seat) { EXPECT_THROW(privileges::takeScore(seat, 21), Refusal); });
}

TEST_F(ServerGifts, TheTopLevelDoublesAnErrandsContribution) {
  ASSERT_TRUE(he->ask(kZM_Join, R"({"zm_id":1})")->isSuc);
  seated(*he, [](Seat& seat) {
    sects::doErrandsWithoutGoods(seat, 1);
    const int plain = sects::needMember(seat).contribution;
    // With a contribution of zero the doubled sum below would hold without proving anything.
    ASSERT_GT(plain, 0);
    seat.giveJade(9000);
    sects::doErrandsWithoutGoods(seat, 1);
    EXPECT_EQ(sects::needMember(seat).contribution, plain + 2 * plain);
  });
}

TEST_F(ServerGifts, EachLevelImprovesSomethingAndWorsensNothing) {
  const LeiChongData& levels = LeiChongData::GI();
  EXPECT_EQ(levels.getD(9)->lv, 0);
  for (int lv = 0; lv < levels.getMaxD()->lv; ++lv) {
    // One jade below the upper level's threshold must still fall into level lv, which ties the two
    // rows together.
    const auto upper = levels.getNextD(lv), lower = levels.getD(upper->to - 1);
    ASSERT_EQ(lower->lv, lv);
    int gains = 0;
    for (const auto& [name, line] : upper->dic) {
      EXPECT_GE(upper->getV(name), lower->getV(name)) << name << lv;
      EXPECT_TRUE(line.time_s != "倍" || line.num <= 2) << name << lv;
      // Adds 1 for each line that is better than on the level below.
      gains += upper->getV(name) > lower->getV(name);
    }
    EXPECT_GT(gains, 0) << lv;
  }
}

}  // namespace
}  // namespace server
