/*
 * Tests how a player grows while time passes: each ten minutes are a turn, which adds to the body
 * or the spirit track, faster with pills, until a cap is reached. SetUp() prepares one player and
 * measures the yield of a plain turn through a preview, and the tests express what they expect in
 * multiples of it. Growth reaches the client in replies and in pushes, and growth once reported is
 * not reported again, so the order of requests matters. Action points grow beside it and can be
 * spent on extra turns.
 */
#include "server/persons/cultivation.h"

#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"
#include "net/protocol/state_messages.h"
#include "progression/rules/cultivation.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "server/server_test.h"
#include "trade/rules/prices.h"

namespace server {
namespace {

class ServerCultivation : public ServerTest {
 protected:
  void SetUp() override {
    ServerTest::SetUp();
    he = &play("甲");
    seated(*he, [](Seat& seat) {
      M_PData& pd = seat.player();
      pd.learnFirstArts();
      pd.m_uB_ZhiZi = pd.m_uX_ZhiZi = 40;
      pd.setXDL(15);
    });
    he->ask(kFreeGetPD_Base);
    // Asked for while he owns no pills, so that it is the bare yield. At zero the comparisons
    // below would prove nothing, hence the assertion.
    plain = he->ask(kFreeXL4XDL, R"({"type":"内功","isPre":true})")->add_num;
    ASSERT_GT(plain, 0);
  }
  void setBody(double exp) {
    seated(*he, [&](Seat& seat) { seat.player().setBodyExp(exp); });
  }
  double cap() {
    double cap = 0;
    seated(*he, [&](Seat& seat) { cap = cultivation::capOf(seat.player()); });
    return cap;
  }
  // Gives the value of the latest push, or -1 if there was none.
  double pushedPoints() const {
    const auto pushes = he->pushes(kFreeFlushXDL);
    return pushes.empty() ? -1 : pushes[pushes.count() - 1]->now;
  }

  // Set in SetUp(), since the client does not exist before play(); the fixture does not own it.
  TestClient* he = nullptr;
  double plain = 0;  // a turn without pills
};

TEST_F(ServerCultivation, GrowsATurnInTenMinutesAndReportsItOnce) {
  seated(*he, [](Seat& seat) { seat.give("淬体丹", 3); });
  int strength = 0;
  seated(*he, [&](Seat& s) { strength = cultivation::speedPills(s.player(), "内功")[0].strength; });
  pass(25 * kMinute);
  // Pills are used up in fractions, one for each turn: 25 minutes are 2.5 turns, which leaves 0.5
  // of 3.
  EXPECT_NEAR(countOf(*he, "淬体丹"), 0.5, 1e-9);
  pass(12 * kHour - 25 * kMinute);
  const auto report = he->ask(kFreeGetPD_Base);
  // Twelve hours are 72 turns. Only three of them had a pill, and each pill adds its strength
  // once.
  EXPECT_NEAR(report->add, 72 * plain + 3 * strength, 1e-6);
  EXPECT_EQ(report->m_sLast, "内功");
  EXPECT_EQ(report->yj_rate * report->vip_rate, 1);
  EXPECT_EQ(countOf(*he, "淬体丹"), 0);
  EXPECT_EQ(he->ask(kFreeGetPD_Base)->add, 0);
}

TEST_F(ServerCultivation, IsPushedNowAndThenToWhoeverWatches) {
  pass(2 * kHour);
  const auto pushes = he->pushes(kFreeFlushJJ);
  ASSERT_GE(pushes.count(), 2);
  EXPECT_EQ(pushes.last()->now_b, he->ask(kFreeGetPD_Base)->b);
  EXPECT_EQ(pushes.last()->add_b, 0);
  // At the cap there is nothing left to report, so two more hours must pass without a push.
  setBody(cap());
  he->ask(kFreeGetPD_Base);
  pass(2 * kHour);
  EXPECT_TRUE(he->pushes(kFreeFlushJJ).empty()) << "nothing grows at the cap";
}

TEST_F(ServerCultivation, Only407ChangesTheTrack) {
  pass(kHour);
  EXPECT_EQ(he->ask(kFreeChangeLastXL, R"({"m_sLast":"心法"})")->m_sLast, "心法");
  // The hour passed before the track was changed, so it belongs to the old one although it is
  // reported afterwards. The track named in this request has no effect, as the second report
  // shows.
  const auto before = he->ask(kFreeGetPD_Base, R"({"m_sLast":"内功"})");
  EXPECT_EQ(before->m_sLast, "内功") << "the hour went to the old track";
  pass(kHour);
  const auto after = he->ask(kFreeGetPD_Base, R"({"m_sLast":"内功"})");
  EXPECT_EQ(after->m_sLast, "心法");
  EXPECT_EQ(after->b, before->b);
  EXPECT_GT(after->x, before->x);
  EXPECT_EQ(refusal(*he, kFreeChangeLastXL, R"({"m_sLast":"武技"})"), kBadRequest);
}

TEST_F(ServerCultivation, StopsAtTheCapAndKeepsThePills) {
  // A single point is missing, so growth ends within the first turn. Pills are charged only for
  // the part of the turn that was used, which is why more than 9 of 10 remain after a week.
  setBody(cap() - 1);
  seated(*he, [](Seat& seat) { seat.give("淬体丹", 10); });
  pass(7 * kDay);
  const auto report = he->ask(kFreeGetPD_Base);
  EXPECT_EQ(report->b, cap());
  EXPECT_EQ(report->fullJJ, 1);
  EXPECT_GT(countOf(*he, "淬体丹"), 9);
  EXPECT_EQ(refusal(*he, kFreeXL4XDL, R"({"type":"内功","num":1})"), "你已经到达瓶颈。");
}

TEST_F(ServerCultivation, PointsGrowUpToTheirLimitAndArePushed) {
  const double points = countOf(*he, "行动力");
  // A point takes twenty minutes. The request after 19 of them must not restart the count, or the
  // next minute would bring nothing.
  pass(19 * kMinute);
  he->ask(kFreeGetPD_Base);
  EXPECT_EQ(pushedPoints(), -1);
  pass(kMinute);
  EXPECT_EQ(pushedPoints(), points + 1) << "without a request, and the 19 minutes count";
  // Three days would bring 216 points, but the count stops at 30.
  pass(3 * kDay);
  EXPECT_EQ(pushedPoints(), 30);
  // Time at the limit is saved up for nothing.
  he->ask(kFreeXL4XDL, R"({"type":"内功","num":2})");
  // The twenty minutes start when the spending takes him below the limit: 28 after 19 minutes, 29
  // after one more.
  pass(19 * kMinute);
  EXPECT_EQ(countOf(*he, "行动力"), 28);
  pass(kMinute);
  EXPECT_EQ(pushedPoints(), 29);
}

TEST_F(ServerCultivation, SpeedsUpByWhatThePreviewSaid) {
  const double points = countOf(*he, "行动力");
  for (const char* count : {"0", "-3", "100"}) {
    refusal(*he, kFreeXL4XDL, Text(R"({"type":"内功","num":)") + count + "}");
  }
  // 99 passes the check of the range and fails only for lack of points, whereas 100 is already out
  // of range.
  EXPECT_EQ(refusal(*he, kFreeXL4XDL, R"({"type":"内功","num":99})"), "行动力不足，需要99点。");
  he->ask(kFreeXL4XDL, R"({"type":"内功","num":4})");
  EXPECT_EQ(he->pushes(kFreeFlushJJ).first()->add_b, 4 * plain);
  EXPECT_EQ(pushedPoints(), points - 4);

  // One and a half turns are missing, so only two of the five points asked for are spent. With the
  // four from before that makes six.
  setBody(cap() - 1.5 * plain);
  he->ask(kFreeXL4XDL, R"({"type":"内功","num":5})");
  EXPECT_EQ(pushedPoints(), points - 6) << "two points reach the cap";
  EXPECT_TRUE(he->pushes(kFreeFlushJJ).first()->isFull);
}

// With the best arts and pills of his realm, full aptitude and the privilege of a month's play.
TEST_F(ServerCultivation, NoStageWastesMoreThanAThirdOfANight) {
  // Nine hours are 54 turns, and at least 36 of them must still bring growth.
  constexpr double kTurnsOfANight = 9 * kHour / cultivation::kSecondsOfATurn, kPrivilege = 1.2;
  seated(*he, [&](Seat& seat) {
    M_PData& pd = seat.player();
    pd.m_uB_ZhiZi = pd.m_uX_ZhiZi = 100;
    // The table's stages are counted from 19 here, while the player's own index starts at 1, hence
    // the 18. Arts and pills gained at one stage stay with him for the next.
    for (int stage = 19; stage <= 9 * prices::kHighestRealmOnSale; ++stage) {
      const JingJieOneData& row = *XiuLianJingJie::GI()->getSubJJ4Idx(stage);
      pd.m_uJJ_Idx = stage - 18;
      // He stands at the very start of the stage, so all of its experience is still to be gained.
      // That span is the limit given to yieldOf() below.
      pd.m_uBodyExp = pd.m_uXiuZhenExp = row.from;
      for (const auto& [name, e] : ME::ManageExplains::GI()->getDicExplains()) {
        if (e->JJ_Idx != row.JJ_Idx || e->un_learn) continue;
        if (e->type == "丹药" && e->AddKey.has("速度") && e->buyLS > 0) seat.give(name, 1000);
        if (!cultivation::isKind(e->type)) continue;
        const bool isBody = e->type == "内功";
        const auto art = ManageWuGong::GI()->getBRByName(name);
        // Looked up again for each art, because one learnt a moment ago may have become the art to
        // beat.
        const auto known = ManageWuGong::GI()->getBRByName(pd.GetEquipWuGong4Bag(e->type)->lsName);
        const auto rate = [&](const Ptr<BR_BaseAction>& one) {
          return isBody ? one->m_fLianTiRate : one->m_fXiuZhenRate;
        };
        if (rate(art) > rate(known)) pd.learnNewWG(false, name, {.isAddBag = true});
      }
      for (const char* kind : {"内功", "心法"}) {
        const auto night = cultivation::yieldOf(pd, kind,
                                                {.turns = kTurnsOfANight,
                                                 .rate = idleRateOf(seat) * kPrivilege,
                                                 .most = double(row.to - row.from)});
        // yieldOf() counts the turns used until the stage is full, so a low number means that the
        // rest of the night is lost.
        EXPECT_GE(night.turns, kTurnsOfANight * 2 / 3) << row.name << " " << kind;
      }
    }
  });
}

}  // namespace
}  // namespace server
