/*
 * Plays the start of a game and the idle tasks as a client would, by requests. The first test logs
 * in by hand instead of calling play, so that it can ask for the player's data both before and
 * after the first save is made. The second walks the whole idle task table and moves the clock to
 * reach each end of a cool-down.
 */
#include "net/protocol/entry_messages.h"
#include "net/protocol/home_messages.h"
#include "server/server_test.h"
#include "story/rules/gua_ji_task.h"

namespace server {
namespace {

TEST_F(ServerTest, ANewAncestorCanBePlayedAndIsNeverReplaced) {
  TestClient& he = connect();
  he.ask(kLogin4Verify, *logIn("player")->m_oVC);
  he.ask(kRegister, R"({"nickName":"甲"})");
  EXPECT_FALSE(he.ask(kFreeFS_GetPD)->sd);
  he.ask(kFreeFS_InitPD);
  // These coins mark the save. A second kFreeFS_InitPD that made a fresh ancestor would lose them,
  // and the count in its reply would differ.
  seated(he, [](Seat& seat) { seat.give("铜钱", 7); });
  const double copper = countOf(he, "铜钱");

  const auto save = G_Fun::getObFromJosn<SaveData>(he.ask(kFreeFS_InitPD)->sd);
  M_PData& ancestor = *save->m_oPlayer;
  EXPECT_EQ(ancestor.m_uTongQian, copper);
  EXPECT_EQ(ancestor.getName(), "甲");
  EXPECT_TRUE(save->m_dicShiLiD["甲"]->dicPD_Name.has("甲"));
  EXPECT_GE(save->m_uYear, 1);
  for (const char* kind : {"内功", "心法"}) EXPECT_TRUE(ancestor.GetEquipWuGong4Bag(kind)) << kind;
}

// Also checks the table: each row can be done by somebody, and pays what exists.
TEST_F(ServerTest, EveryIdleTaskPaysOnceInItsCoolDownAndOnlyWithinItsRange) {
  TestClient& he = play("甲");
  auto become = [&](int cap, double experience) {
    seated(he, [&](Seat& seat) {
      seat.player().m_uJJ_Idx = cap;
      seat.player().m_uBodyExp = seat.player().m_uXiuZhenExp = experience;
    });
  };
  auto owned = [&](const Text& reward) {
    double count = 0;
    seated(he, [&](Seat& seat) {
      if (reward == "炼体") count = seat.player().m_uBodyExp;
      else count = reward == "修真" ? seat.player().m_uXiuZhenExp : seat.count(reward);
    });
    return count;
  };
  for (const auto& [id, task] : GuaJiTask::GI()->getD()) {
    SCOPED_TRACE(task->name.str());
    ASSERT_TRUE(task->complete_t && task->cd_t && task->pass_t);
    WS_TA_CompleteC ask;
    ask.n = task->name;
    auto expectRefusedAs = [&](int cap, double experience) {
      become(cap, experience);
      refusal(he, kTA_Complete, ask);
    };
    if (task->needIdx > 0) expectRefusedAs(task->needIdx - 1, task->minExp);
    if (task->minExp > 0) expectRefusedAs(task->needIdx, task->minExp - 1);
    // In each refused try just one condition fails, by the smallest step, so a wrong bound shows
    // up for that row.
    expectRefusedAs(task->needIdx, task->maxExp + 1);

    become(task->needIdx, task->minExp);
    // Read after become, because the reward may be the very experience that become overwrites.
    const double before = owned(task->addkey[0]);
    ASSERT_TRUE(he.ask(kTA_Complete, ask)->isSuc);
    EXPECT_EQ(owned(task->addkey[0]), before + task->addValue[0]);

    pass(task->cd - 1);
    // The first reward may have lifted him out of the range, and then the refusal would not come
    // from the cool-down. With a cd of 600, the task is refused after 599 seconds and done after
    // 600.
    become(task->needIdx, task->minExp);
    EXPECT_EQ(he.ask(kTA_Get)->dicTask[id]->pass, task->cd - 1);
    EXPECT_EQ(refusal(he, kTA_Complete, ask), task->cd_t);
    pass(1);
    EXPECT_TRUE(he.ask(kTA_Complete, ask)->isSuc);
  }
}

}  // namespace
}  // namespace server
