#include "server/world/nodes.h"

#include "data/game_data_load.h"
#include "net/protocol/state_messages.h"
#include "progression/rules/cultivation.h"
#include "server/server_test.h"

namespace server {
namespace {

// A map of the test's own, with 赵快 on it.
class ServerNodes : public ServerTest {
 protected:
  static constexpr int kPart = 987;

  void TearDown() override {
    for (const Text& file : files_) tables().remove(file);
    ServerTest::TearDown();
  }

  // Node "900" is his first one, with a button for each of "1" to "4" that the rows have.
  TestClient& onMap(const Text& rows, const Text& more = "") {
    List<Text> ids = New;
    for (const char* id : {"1", "2", "3", "4"}) {
      if (rows.has(Text("\"id\":\"") + id + "\"")) ids.add(Text("\"") + id + "\"");
    }
    const Text buttons = "[" + join(ids, ",") + "]";
    setTable("action", rows + R"(,"900":{"id":"900","name":"赵快","maxFriend":100,"actionText":)" +
                           buttons + R"(,"resultTo":)" + buttons + more + "}");
    setTable("pos", R"("1":{"id":"1","name":"赵快","pos":[2,3],"isRemove":true})");
    TestClient& client = play("甲");
    seated(client, [](Seat& seat) { seat.moveTo({kPart, 0, 0}); });
    return client;
  }
  static Text button(const Text& id, const Text& from = "900") {
    return R"({"id":")" + id + R"(","f_id":")" + from + "\"}";
  }
  static bool press(TestClient& client, const Text& id, const Text& from = "900") {
    return client.ask(kFreeFB_RunOne, button(id, from))->isSuc;
  }

 private:
  static Dic<Text, Text> tables() { return GameDataLoad::GI().getFileDicS(); }
  void setTable(const char* kind, const Text& rows) {
    const Text name = format("/100/config_character_{0}_100_{1}.json", kind, kPart);
    tables().set(files_.add(GameDataLoad::root() + name), "{\"data\":{" + rows + "}}");
  }
  List<Text> files_ = New;
};

TEST_F(ServerNodes, PushesOnlyWhatTheClientDoesNotBook) {
  TestClient& he = onMap(R"(
      "1":{"id":"1","costName":["灵石","铜钱"],"costNum":[2,30],"rewardName":["灵草","好友度"],
           "rewardNum":[3,4]},
      "2":{"id":"2","rewardName":["灵草","陨铁","铜钱","free_立场"],"rewardNum":[1,1,7,-1],
           "rewardRand":[100,-1,0,0]})");
  seated(he, [](Seat& seat) {
    seat.take("灵石", seat.count("灵石"));
    seat.give("灵石", 2);
    seat.player().saveTongQian(30);
  });
  ASSERT_TRUE(press(he, "1")) << "the exact price is enough";
  ASSERT_EQ(he.pushes(kFreeFlushGoods4Game).count(), 1);
  EXPECT_EQ(he.pushes(kFreeFlushGoods4Game).first()->sub, 2);
  EXPECT_TRUE(he.pushes(kFreeFlushPlayerTQ).empty());
  EXPECT_EQ(countOf(he, "灵草"), 3);
  EXPECT_EQ(countOf(he, "铜钱"), 0);
  EXPECT_EQ(refusal(he, kFreeFB_RunOne, button("1")), "你没有我需要的所有物品。");

  ASSERT_TRUE(press(he, "2"));
  ASSERT_EQ(he.pushes(kFreeFlushGoods4Game).count(), 1) << "the ore has no chance";
  EXPECT_EQ(he.pushes(kFreeFlushGoods4Game).first()->name, "灵草");
  EXPECT_EQ(he.pushes(kFreeFlushPlayerTQ).first()->now, 7);
  EXPECT_EQ(he.pushes(kFreeFlushLC).first()->add_lc, -1);
}

TEST_F(ServerNodes, RunsOnlyWhatAButtonLeadsTo) {
  TestClient& he = onMap(R"(
      "1":{"id":"1","rewardName":["子窗口"],"rewardNum":[1],"actionText":["a"],"resultTo":["10"]},
      "10":{"id":"10","isNet":true,"rewardName":["副本添加_开门"],"rewardNum":[1]},
      "2":{"id":"2","rewardName":["战斗"],"rewardNum":[1],"battleEndTo":["20","20"]},
      "20":{"id":"20","isNet":true,"rewardName":["灵石"],"rewardNum":[9]},
      "3":{"id":"3","isCostNet":true,"rewardName":["灵石"],"rewardNum":[9]},
      "901":{"id":"901","name":"赵快","priorityName":["副本_开门"],"actionText":["a"],
             "resultTo":["30"]},
      "30":{"id":"30","isNet":true,"posTo":["1"],"rewardName":["灵石"],"rewardNum":[1]})");
  const struct {
    const char *id, *from;
  } closed[] = {{"10", "900"}, {"20", "2"},      {"20", "900"}, {"3", "900"},
                {"30", "901"}, {"30", "100001"}, {"77", "900"}, {"", ""}};
  for (const auto& c : closed) refusal(he, kFreeFB_RunOne, button(c.id, c.from));

  EXPECT_TRUE(press(he, "10", "1")) << "a sub-window's button";
  refusal(he, kFreeFB_RunOne, button("10", "1"));  // he begins with another node now
  EXPECT_TRUE(press(he, "30", "901"));
  refusal(he, kFreeFB_RunOne, button("30", "901"));  // and has left
}

TEST_F(ServerNodes, AFightIsPaidAtItsStartAndRewardedAtItsEnd) {
  TestClient& he = onMap(R"(
      "1":{"id":"1","costName":["灵草"],"costNum":[1],"isUnRepeatReward":true,"rewardName":["战斗"],
           "rewardNum":[1],"battleEndTo":["10","11"]},
      "10":{"id":"10","f_pk_id":"1","rewardName":["陨铁"],"rewardNum":[2]},
      "11":{"id":"11"})",
                         R"(,"roleNames":["阿飞"],"joinNames":["妹妹"])");
  refusal(he, kFreeFB_RunOne, button("1"));
  seated(he, [](Seat& seat) { seat.give("灵草", 5); });
  EXPECT_TRUE(press(he, "1"));
  EXPECT_TRUE(press(he, "1", "100001")) << "from the line-up";
  EXPECT_EQ(countOf(he, "灵草"), 5);

  const auto begin = [&] {
    NodeFight fight;
    transact([&] {
      Call c(he);
      c.player();
      fight = beginNodeFight(c, "900", "1");
    });
    return fight;
  };
  const NodeFight fight = begin();
  EXPECT_EQ(join(fight.opponents, " ") + "/" + join(fight.allies, " "), "赵快 阿飞/妹妹");
  EXPECT_EQ(countOf(he, "灵草"), 4);
  EXPECT_EQ(refusal(he, kFreeFB_RunOne, button("1")), "该行为一回合只能进行一次。");
  for (const bool isWon : {false, true}) {
    seated(he, [&](Seat& seat) { endNodeFight(seat, fight.nodeId, fight.person, isWon); });
    EXPECT_EQ(countOf(he, "陨铁"), isWon ? 2 : 0);
  }
}

// The duel template lists a person's goods in a node that has his rewards.
TEST_F(ServerNodes, LookingAtWhatSomebodyCarriesGivesNothing) {
  TestClient& he = onMap(R"(
      "50":{"id":"50","name":"赵快","priorityName":[],"pk_id":"500","costName":["灵草"],"costNum":[1],
            "rewardName":["陨铁"],"rewardNum":[2],"rewardRand":[100],"rewardType":[0]})");
  EXPECT_TRUE(press(he, "503", "50"));
  EXPECT_EQ(countOf(he, "陨铁"), 0);
  seated(he, [](Seat& seat) { seat.give("灵草", 1); });
  EXPECT_TRUE(press(he, "502", "50"));
  EXPECT_EQ(countOf(he, "陨铁"), 2) << "a friend gives it back for a gift";
}

TEST_F(ServerNodes, TheUpperWorldPaysOnceACalendarDay) {
  TestClient& he = play("甲");
  const Text clouds = button("40420", "40400");
  EXPECT_TRUE(he.ask(kFreeFB_RunOne, clouds)->isSuc);
  seated(he, [](Seat&) { ManageSave::GI()->DayEnd(); });  // a round of a trial
  pass(midnightAfter(now()) - now() - 1);
  EXPECT_EQ(refusal(he, kFreeFB_RunOne, clouds), "今天已经做过，零点以后再来。");
  pass(1);
  EXPECT_TRUE(he.ask(kFreeFB_RunOne, clouds)->isSuc);
}

// At the cap the reward is cut short; whatever he gains later must stay his.
TEST_F(ServerNodes, ExperienceBeyondTheCapIsLostAndNothingElse) {
  TestClient& he = onMap(R"(
      "1":{"id":"1","isNet":true,"rewardName":["修真增加"],"rewardNum":[40]})");
  double cap = 0;
  seated(he, [&](Seat& seat) {
    cap = cultivation::capOf(seat.player());
    seat.player().setXiuZhenExp(cap - 10);
    seat.player().setBodyExp(100);
  });
  ASSERT_TRUE(press(he, "1"));
  seated(he, [&](Seat& seat) {
    EXPECT_EQ(seat.player().m_uXiuZhenExp, cap);
    EXPECT_FALSE(ManageSave::GI()->getPD_SD(seat.player().getName()));
    // Saves from before may hold one.
    ManageSave::GI()->SavePD_SD(PD_SD::CreatePD_MPD(ManagePerson::GI()->getLoadPlayerPD()));
    seat.player().setXiuZhenExp(cap + 500);  // after a tribulation
    seat.player().setBodyExp(700);
  });
  seated(he, [&](Seat& seat) {
    EXPECT_EQ(seat.player().m_uXiuZhenExp, cap + 500);
    EXPECT_EQ(seat.player().m_uBodyExp, 700);
  });
}

}  // namespace
}  // namespace server
