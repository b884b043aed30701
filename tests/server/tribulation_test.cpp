/*
 * Takes players through the lightning trials: who is admitted, what a fight costs, and what a loss
 * or a win leaves behind. reachCap or experience set on the seat opens the trial, a
 * kFreeFB_StartBattle starts the fight with or without pills, and fightItOut brings it to its end.
 * The result is then read from the seat, from a fresh load of the state and from a second attempt
 * to fight.
 */
#include "net/protocol/entry_messages.h"
#include "net/protocol/node_messages.h"
#include "net/protocol/trial_messages.h"
#include "server/fighting.h"

namespace server {
namespace {

class TribulationTest : public FightingTest {
 protected:
  static constexpr const char* kFirst = R"({"fb_id":"4001"})";
  static constexpr const char* kFight = R"({"f_id":"2","to_id":"201"})";
  static constexpr const char* kFightWithPills = R"({"f_id":"2","to_id":"201","isUseDJD":true})";

  static int capIndexOf(const TestClient& he) {
    int index = 0;
    seated(he, [&](Seat& seat) { index = seat.player().m_uJJ_Idx; });
    return index;
  }
};

TEST_F(TribulationTest, AdmitsOnlyToTheOwnOneWithATrackAtTheCap) {
  TestClient& he = play("甲");
  EXPECT_TRUE(refusal(he, kFreeFB_Enter, kFirst).has("筑基九重天"));
  reachCap(he, 10);
  // One of the two experience tracks is emptied; the other, still at its cap, is enough to be
  // admitted.
  seated(he, [](Seat& seat) { seat.player().m_uBodyExp = 0; });
  // At cap index 10 the own trial is 4010. 04010 is the same number but is refused as well, so the
  // id has to match as text.
  for (const char* id : {"4001", "4011", "04010", "4000", "99999", "40"}) {
    refusal(he, kFreeFB_Enter, R"({"fb_id":")" + Text(id) + R"("})");
  }
  const Ptr<GenMapSaveGo> map = he.ask(kFreeFB_Enter, R"({"fb_id":"4010"})")->gen_dic_map["4010"];
  EXPECT_EQ(map->exp_d->data["2"]->name, "元婴雷劫1");
  EXPECT_EQ(map->mca_d->data["202"]->rewardNum[0], 11);
  refusal(he, kFreeFB_RunOne, R"({"id":"202","f_id":"201"})");

  he.ask(kFreeFB_Left);
  reachCap(he, 64);
  refusal(he, kFreeFB_Enter, R"({"fb_id":"4064"})");
}

TEST_F(TribulationTest, ALossCostsThePillsOnceAndTheVisit) {
  TestClient& he = play("甲");
  seated(he, [](Seat& seat) {
    seat.player().m_uXiuZhenExp = 12000;
    seat.give("定雷丹", 2);
  });
  he.ask(kFreeFB_Enter, kFirst);
  // Two pills are too few: a fight with pills takes three.
  refusal(he, kFreeFB_StartBattle, kFightWithPills);
  seated(he, [](Seat& seat) { seat.give("定雷丹", 2, {.level = 2}); });
  ASSERT_TRUE(he.ask(kFreeFB_StartBattle, kFightWithPills)->isSuc);
  EXPECT_TRUE(he.ask(kFreeFS_GetPD)->rec_data) << "the fight comes back";
  EXPECT_TRUE(he.ask(kFreeFB_StartBattle, kFightWithPills)->isSuc) << "the same fight";
  fightItOut(he);
  seated(he, [](Seat& seat) {
    const auto left = seat.player().getGoodsList4Type("定雷丹");
    ASSERT_EQ(left.count(), 1);
    // Of 2 + 2 pills three are gone, which leaves one stack of one. The repeated request returned
    // to the same fight; had it charged again, the single pill could not have covered it.
    EXPECT_EQ(left[0]->num, 1);
    EXPECT_EQ(seat.player().m_uPD_NowHP, -1);
  });
  EXPECT_EQ(capIndexOf(he), 0);
  he.ask(kFreeFS_GetPD);
  // The loss outlasts a reload of the state and is forgotten only when he leaves and enters again,
  // as the last lines show.
  EXPECT_EQ(refusal(he, kFreeFB_StartBattle, kFight), "你已经渡劫失败。");
  he.ask(kFreeFB_Left);
  he.ask(kFreeFB_Enter, kFirst);
  EXPECT_TRUE(he.ask(kFreeFB_StartBattle, kFight)->isSuc);
}

TEST_F(TribulationTest, FinerPillsTakeMoreOfTheLightning) {
  const auto lightningMetWith = [&](const char* name, int pillLevel) {
    TestClient& he = play(name);
    reachCap(he, 0);
    // The name carries the level less one: level 1 is plain, level 10 is 定雷丹+9.
    const Text pills = pillLevel == 1 ? Text("定雷丹") : Text("定雷丹+") + (pillLevel - 1);
    seated(he, [&](Seat& seat) { seat.give(pills, 3, {.level = pillLevel}); });
    he.ask(kFreeFB_Enter, kFirst);
    EXPECT_TRUE(he.ask(kFreeFB_StartBattle, kFightWithPills)->isSuc);
    int hp = 0;
    // The lightning is the last fighter in the record's starting line-up. Finer pills show as a
    // lower max_hp there.
    seated(he,
           [&](Seat& seat) { hp = fights::runningRecord(seat)->m_aryInitRoleD.last()->max_hp; });
    return hp;
  };
  EXPECT_GT(lightningMetWith("甲", 1), lightningMetWith("乙", 10)) << "whatever the day's strength";
}

TEST_F(TribulationTest, AWinRaisesTheCapAndSendsTheLightningAway) {
  TestClient& he = play("甲");
  reachCap(he, 0);
  seated(he, [](Seat& seat) { seat.player().m_uBodyExp = 1e7; });
  he.ask(kFreeFB_Enter, kFirst);
  ASSERT_TRUE(he.ask(kFreeFB_StartBattle, kFight)->isSuc);
  fightItOut(he);
  EXPECT_EQ(capIndexOf(he), 2);
  // The won fight is noted as node 202 in the run, and the lightning can't be fought a second
  // time.
  EXPECT_TRUE(he.ask(kFreeFS_GetPD)->fb_c->dicFB_Run.has("202"));
  refusal(he, kFreeFB_StartBattle, kFight);
}

}  // namespace
}  // namespace server
