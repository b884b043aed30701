/*
 * Tests what map authors may do on the server: upload a table of nodes, run its nodes and fights,
 * heal themselves and trim the progress of a run. Each test sets who may use the editor, uploads a
 * small stage map through author(), and then presses its buttons as a client would. The rewards in
 * stones show which node was really run. Uploads that break a rule and buttons that lead nowhere
 * must be refused.
 */
#include "server/editor.h"

#include "battle/rules/mb_rec_data.h"
#include "net/protocol/battle_messages.h"
#include "net/protocol/editor_messages.h"
#include "net/protocol/entry_messages.h"
#include "net/protocol/node_messages.h"
#include "net/protocol/trial_messages.h"
#include "server/server_test.h"
#include "server/trials/trials.h"

namespace server {
namespace {

// Each reward is a different sum, so the stones tell the path: 7 for the gift, 20 for a win, 1 for
// a loss and 2 for the node t. The node d asks for a friendship that a new player lacks, and c
// names somebody who does not exist as a fighter.
constexpr const char* kStageMap = R"({"fb_id":"-1","dic":{
  "a":{"id":"a","name":"草扎人","priorityName":["副本_a"],"priority":1,
       "actionText":["赏","打"],"resultTo":["gift","fight"]},
  "gift":{"id":"gift","rewardName":["灵石"],"rewardNum":[7],"rewardRand":[0],"isNet":true},
  "fight":{"id":"fight","rewardName":["战斗"],"battleEndTo":["won","lost"],"isNet":true},
  "won":{"id":"won","rewardName":["灵石"],"rewardNum":[20],"rewardRand":[0]},
  "lost":{"id":"lost","rewardName":["灵石"],"rewardNum":[1],"rewardRand":[0]},
  "b":{"id":"b","name":"压轴老生","maxFriend":100,"actionText":["打"],"resultTo":["fight"]},
  "c":{"id":"c","name":"行头箱","maxFriend":100,"actionText":["打"],"resultTo":["fight"]},
  "d":{"id":"d","name":"提词婆婆","minFriend":90,"maxFriend":100,"resultTo":["gift"]},
  "t":{"id":"t","name":"跑龙套的","maxFriend":100,"cost_id":"1",
       "rewardName":["灵石"],"rewardNum":[2],"rewardRand":[0]}}})";

class EditorRequests : public ServerTest {
 protected:
  void SetUp() override {
    ServerTest::SetUp();
    setEditors({.isEverybody = true});
  }
  // The permission is held outside the fixture, so it is reset here and does not reach the next
  // test.
  void TearDown() override {
    setEditors({});
    ServerTest::TearDown();
  }
  // An upload counts as complete only with the push that ends the conversion, and exactly one is
  // expected.
  TestClient& author() {
    TestClient& he = play("青禾");
    EXPECT_TRUE(he.ask(kED_SaveAction, Text(kStageMap))->isSuc);
    EXPECT_EQ(he.pushes(kED_ConvertEnd).count(), 1);
    return he;
  }
  // A button is named by the node it stands on and the node it leads to, and the latter fills both
  // id and to_id.
  static Text button(const char* from, const char* to) {
    return Text(R"({"f_id":")") + from + R"(","id":")" + to + R"(","to_id":")" + to + "\"}";
  }
  // After healing this is -1, and after a lost fight it is 1.
  static int healthOf(const TestClient& he) {
    int health = 0;
    seated(he, [&](Seat& seat) { health = seat.player().m_uPD_NowHP; });
    return health;
  }
};

TEST_F(EditorRequests, OnlyTheAuthorRunsHisNodesAlsoAfterARestart) {
  TestClient &he = author(), &other = play("白石");
  restart();
  EXPECT_TRUE(he.ask(kFreeFB_RunOne, button("a", "gift"))->isSuc);
  EXPECT_TRUE(he.ask(kFreeFB_RunOne, button("t", "t_给予"))->isSuc) << "templates are expanded";
  // 7 from the gift and 2 from t. The node t_给予 is not in the uploaded text; the server makes it
  // out of t, and it has to outlive the restart.
  EXPECT_EQ(countOf(he, "灵石"), 9);
  refusal(other, kFreeFB_RunOne, button("a", "gift"));
  refusal(other, kFreeFB_StartBattle, button("a", "fight"));
  refusal(he, kFreeFB_RunOne, button("a", "won"));   // no button leads there
  refusal(he, kFreeFB_RunOne, button("d", "gift"));  // he is no friend of hers
  EXPECT_EQ(refusal(he, kFreeFB_StartBattle, button("c", "fight")), "并没有行头箱这个角色");
}

TEST_F(EditorRequests, AFightPaysItsEndingAndLeavesWounds) {
  TestClient& he = author();
  // Starts the fight, asks to watch it by the name in its recording, and lets an hour pass so that
  // its ending is paid. A failed ASSERT leaves only this lambda.
  const auto fight = [&](const char* from) {
    const auto reply = he.ask(kFreeFB_StartBattle, button(from, "fight"));
    ASSERT_TRUE(reply->isSuc) << reply->tips;
    WS_GetBattleStateC watch;
    watch.m_sRecName = G_Fun::getObFromJosn<MB_RecData>(reply->recData)->sRecBattleName;
    he.ask(kGetBattleState, watch);
    pass(3600);
  };
  fight("a");
  EXPECT_EQ(countOf(he, "灵石"), 20);
  const Text heal = R"({"key":"满血"})";
  he.ask(kED_OneEvent, heal);
  fight("b");
  // One stone more than the 20 of the win, so this fight was lost and ran the other ending.
  EXPECT_EQ(countOf(he, "灵石"), 21);
  EXPECT_EQ(healthOf(he), 1);
  refusal(he, kED_OneEvent, R"({"key":"满蓝"})");
  EXPECT_EQ(he.ask(kED_OneEvent, heal)->key, "满血");
  EXPECT_EQ(healthOf(he), -1);
  // Another defeat wounds him again. This time the request of the start screen restores him,
  // without a heal.
  fight("b");
  he.ask(kFreeFS_GetPD);
  EXPECT_EQ(healthOf(he), -1) << "he has left the map by the start screen";
}

TEST_F(EditorRequests, AHostNamesHisEditors) {
  TestClient &he = author(), &other = play("白石");
  ASSERT_TRUE(other.ask(kED_SaveAction, Text(kStageMap))->isSuc);
  Text login;
  seated(he, [&](Seat& seat) {
    // Editors are named by login and not by nickname, so the login is read from the accounts
    // table.
    login = sqlRow("SELECT user_name FROM accounts WHERE id = ?", seat.id())->text(0);
  });
  // Replaces the setting that let everybody in. The other player uploaded his map before this, and
  // now he can neither edit it nor run it.
  setEditors({.logins = {login.str()}});
  EXPECT_TRUE(he.ask(kFreeFB_RunOne, button("a", "gift"))->isSuc);
  const Text tip = "该账号不能在本服务器使用编辑器。";
  EXPECT_EQ(refusal(other, kED_SaveAction, kStageMap), tip);
  EXPECT_EQ(refusal(other, kED_SaveFB_Result), tip);
  EXPECT_EQ(refusal(other, kED_OneEvent, R"({"key":"满血"})"), tip);
  refusal(other, kFreeFB_RunOne, button("a", "gift"));  // what he has uploaded before
}

TEST_F(EditorRequests, ABadTableLeavesTheStoredOne) {
  TestClient& he = author();
  // Wraps one node into a table under the key 1 and returns the text of the refusal.
  const auto upload = [&](const Text& node) {
    return refusal(he, kED_SaveAction, R"({"fb_id":"-1","dic":{"1":{)" + node + "}}}");
  };
  EXPECT_EQ(upload(R"("id":"1","rewardName":["金山"])"), "金山 填写错误，无效的物品");
  // An id that differs from its key, a number too large for an int, a reward without its amount,
  // and the largest 32-bit id.
  for (const char* node :
       {R"("id":"2")", R"("id":"1","rewardName":["灵石"],"rewardNum":[1e20])",
        R"("id":"1","rewardName":["灵石"],"rewardNum":[])", R"("id":"1","pk_id":"2147483647")"}) {
    upload(node);
  }
  // 3 << 20 is 3,145,728 characters, which makes the table too large.
  upload(R"("id":"1","showText":")" + std::string(3 << 20, 'x') + "\"");
  refusal(he, kED_SaveAction, R"({"fb_id":"4","dic":{}})");
  WS_ED_SaveActionC many;
  many.fb_id = "-1";
  many.dic = New;
  // The loop includes 5000 and so makes 5001 nodes, one too many. Each id equals its key, so that
  // the number is the only thing wrong.
  for (int i = 0; i <= 5000; ++i) (many.dic.need(toText(i)) = New)->id = toText(i);
  EXPECT_EQ(refusal(he, kED_SaveAction, many), "一张地图最多5000个行动。");
}

TEST_F(EditorRequests, TheRunSetOnlyShrinks) {
  TestClient& he = play("青禾");
  EXPECT_EQ(refusal(he, kED_SaveFB_Result), "你不在历练中。");
  seated(he, [](Seat& seat) { seat.giveActionPoints(5); });
  ASSERT_TRUE(he.ask(kFreeFB_Enter, Text(R"({"fb_id":"101"})"))->isSuc);
  // Two nodes are put into the run directly. The client then sends one of them and one that was
  // never run, and only the common one may remain, so nobody can claim nodes by sending them.
  seated(he, [](Seat& seat) { trials::runOf(seat)->nodesRun.set("101", {"2010603", "2011002"}); });
  const auto reply =
      he.ask(kED_SaveFB_Result, Text(R"({"dic_run":{"2011002":true,"2011202":true}})"));
  EXPECT_EQ(join(reply->dic_run.keys(), " "), "2011002");
  // The reply alone would not prove it, so the stored scene is checked as well.
  seated(he, [](Seat& seat) { EXPECT_EQ(trials::sceneOf(seat)->dicFB_Run.count(), 1); });
}

}  // namespace
}  // namespace server
