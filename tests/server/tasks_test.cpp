/*
 * Checks how tasks count a player's deeds and pay for them, by requests to take, cancel and
 * complete. Deeds are reported straight to the player's seat, so no test has to play them out.
 * What counts depends on his stage, on whether the task must be taken, and on the day. The tests
 * therefore move experience and clock by hand, and often claim a second time to see that nothing
 * is paid twice.
 */
#include "server/world/tasks.h"

#include "activities/rules/task_system.h"
#include "data/manage_explains.h"
#include "net/protocol/entry_messages.h"
#include "net/protocol/state_messages.h"
#include "net/protocol/task_messages.h"
#include "server/frame/sql.h"
#include "server/server_test.h"

namespace server {
namespace {

constexpr double kTaskDay = 24 * 3600;

class Tasks : public ServerTest {
 protected:
  static Text named(const Text& task) { return "{\"n\":\"" + task + "\"}"; }
  // Goes to the same request as taking a task; the flag turns it into a cancellation.
  static Text cancelled(const Text& task) { return "{\"isQX\":true,\"n\":\"" + task + "\"}"; }
  static void does(const TestClient& he, const Text& deed, int count = 1, const Text& with = {}) {
    seated(he, [&](Seat& seat) { seat.report(deed, count, with); });
  }
  static Ptr<DB_TS_Dic> state(TestClient& he) { return he.ask(kFreeInitSD_End)->ts_dic; }
  // Adds experience and doesn't set it, so repeated calls add up.
  static void reachStage(const TestClient& he, double experience) {
    seated(he, [&](Seat& seat) { seat.giveExperience(JJEnum::炼体, experience); });
  }
};

TEST_F(Tasks, CountDeedsFromTheirStageOnAndPayOnce) {
  TestClient& he = play("甲");
  const Text task = named("更上三层");
  refusal(he, kTS_LingQu, task);
  // These three come before his stage and count for nothing. The task needs 3 floors, as the
  // refusals below show, and would otherwise be done.
  does(he, "锁妖塔", 3);
  refusal(he, kTS_Complete, task);
  reachStage(he, 1300);
  does(he, "锁妖塔");
  ASSERT_TRUE(he.ask(kTS_LingQu, task)->ts->process_dic.has("更上三层"));
  refusal(he, kTS_LingQu, task);
  does(he, "锁妖塔");
  // The floor beaten before he took the task counts too, as he had reached the stage: 1 + 1 of 3,
  // so one is missing.
  EXPECT_EQ(refusal(he, kTS_Complete, task), "还要打过1层锁妖塔。");
  ASSERT_TRUE(he.ask(kTS_LingQu, cancelled("更上三层"))->isQX);
  ASSERT_TRUE(he.ask(kTS_LingQu, task)->isSuc);
  does(he, "锁妖塔");
  // Cancelling has set the count back to nothing, so after one more floor two are missing. The
  // last two come after a restart, which must not lose the first.
  EXPECT_EQ(refusal(he, kTS_Complete, task), "还要打过2层锁妖塔。");
  restart(2 * kTaskDay);
  does(he, "锁妖塔", 2);
  ASSERT_TRUE(he.ask(kTS_Complete, task)->isSuc);
  EXPECT_EQ(countOf(he, "天谕之书"), 1);
  refusal(he, kTS_Complete, task);
  pass(kTaskDay);
  // It is no daily task, so the new day doesn't bring it back.
  refusal(he, kTS_LingQu, task);
}

TEST_F(Tasks, PayForTakingOnlyOnceAndMindTheSubject) {
  TestClient& he = play("甲");
  reachStage(he, 200);
  const Text task = named("老王的生意");
  does(he, "购买", 1, "奇缘石");
  refusal(he, kTS_Complete, task);  // taking it brings something
  he.ask(kTS_LingQu, task);
  he.ask(kTS_LingQu, cancelled("老王的生意"));
  restart();
  ASSERT_TRUE(he.ask(kTS_LingQu, task)->isSuc);
  // Taken twice, with a cancellation and a restart in between, yet what taking it brings was given
  // once.
  EXPECT_EQ(countOf(he, "仙玉"), 4);
  does(he, "购买", 1, "淬体丹");
  refusal(he, kTS_Complete, task);
  does(he, "购买", 1, "奇缘石");
  EXPECT_TRUE(he.ask(kTS_Complete, task)->isSuc);
}

TEST_F(Tasks, ADeedThatCannotBeRepeatedCountsBeforeItsStageAndOnce) {
  TestClient& he = play("甲");
  // He hasn't gained any experience yet. Since this deed can't be done again later, it has to
  // count now, unlike the tower floors above.
  does(he, "鉴定五行");
  ASSERT_TRUE(he.ask(kTS_Complete, named("石柱怎么说"))->isSuc);
  does(he, "鉴定五行");
  refusal(he, kTS_Complete, named("石柱怎么说"));
}

TEST_F(Tasks, OneThatIsDoneCannotBeCancelled) {
  TestClient& he = play("甲");
  does(he, "鉴定性格");
  // The deed alone has finished it, so there is a reward waiting that a cancellation would throw
  // away.
  refusal(he, kTS_LingQu, cancelled("认得自己"));
  EXPECT_TRUE(he.ask(kTS_Complete, named("认得自己"))->isSuc);
}

TEST_F(Tasks, OnlyAHigherStageThanHisBringsMore) {
  TestClient& he = play("甲");
  const auto brings = [&](const Text& type) {
    bool has = false;
    seated(he, [&](Seat& seat) { has = TaskSystem::GI().hasLaterTasks(seat.player(), type); });
    return has;
  };
  EXPECT_TRUE(brings("每日任务"));
  reachStage(he, 2000);
  // At this experience he already has all the daily tasks, while some single ones still lie ahead.
  EXPECT_FALSE(brings("每日任务"));
  EXPECT_TRUE(brings("一次性任务"));
}

TEST_F(Tasks, ADailyOneCountsUntakenAndComesBackAfterTheNight) {
  TestClient& he = play("甲");
  const Text task = named("手脚不闲");
  // A daily task isn't taken; it counts by itself.
  refusal(he, kTS_LingQu, task);
  does(he, "挂机任务", 2);
  pass(kTaskDay);
  does(he, "挂机任务", 2);
  // It needs 3 deeds. Two yesterday and two today would be enough if the count were carried over
  // midnight.
  EXPECT_FALSE(state(he)->process_dic.has("手脚不闲")) << "yesterday's deeds have counted";
  does(he, "挂机任务");
  ASSERT_EQ(he.pushes(kFreeFlushTS_Dic).count(), 1);
  EXPECT_TRUE(he.pushes(kFreeFlushTS_Dic)[0]->ts_dic->process_dic.has("手脚不闲"));
  ASSERT_EQ(he.ask(kTS_Complete, task)->ts->complete_dic["手脚不闲"]->num, 1);
  does(he, "挂机任务", 3);
  refusal(he, kTS_Complete, task);
  pass(kTaskDay);
  ASSERT_EQ(he.pushes(kFreeFlushTS_Dic).count(), 1);
  EXPECT_EQ(he.pushes(kFreeFlushTS_Dic)[0]->ts_dic->complete_dic["手脚不闲"]->num, 0);
  does(he, "挂机任务", 3);
  ASSERT_TRUE(he.ask(kTS_Complete, task)->isSuc);
  EXPECT_EQ(countOf(he, "仙玉"), 4);
}

TEST_F(Tasks, TheSectTaskCountsErrandsAndAddsItsRewardOnceADay) {
  TestClient& he = play("甲");
  const Text task = named(TaskSystem::kSectTask);
  const auto doErrands = [&](int count) {
    seated(he, [count](Seat& seat) { tasks::countErrands(seat, count); });
  };
  // Asks the rule itself with the player's stored state, since the requests don't tell whether the
  // task is still on offer.
  const auto isOffered = [&] {
    bool isOffered = false;
    seated(he, [&](Seat& seat) {
      isOffered = TaskSystem::isCanDoOne(seat.player(), *tasks::stateOf(seat),
                                         *TaskSystem::GI().getDByName(TaskSystem::kSectTask));
    });
    return isOffered;
  };
  reachStage(he, 2000);
  doErrands(19);
  EXPECT_EQ(he.pushes(kFreeFlushTS_Com)[0]->com->num, 19);
  EXPECT_EQ(he.ask(kTS_Complete, task)->ts->complete_dic[TaskSystem::kSectTask]->num, 19);
  EXPECT_TRUE(isOffered()) << "it has to be taken to be done at once";
  // As if he had a sect and took it again.
  seated(he, [](Seat& seat) {
    // Written straight into the state, because this player has no sect to take the task from.
    tasks::stateOf(seat)->process_dic.set(TaskSystem::kSectTask, make<DB_TS_Process>());
  });
  doErrands(1);
  EXPECT_FALSE(state(he)->process_dic[TaskSystem::kSectTask]->isEnd) << "promises a second reward";
  EXPECT_EQ(refusal(he, kTS_Complete, task), "今天已经领过宗门任务的奖励了。");
  ASSERT_TRUE(he.ask(kTS_LingQu, cancelled(TaskSystem::kSectTask))->isSuc);
  // 19 errands and 1 make 20. Now the task is no longer offered, and one more errand throws.
  EXPECT_FALSE(isOffered());
  seated(he, [](Seat& seat) { EXPECT_THROW(tasks::countErrands(seat), Refusal); });
}

TEST_F(Tasks, ADailyRewardThatWaitsOverMidnightLeavesTheNextDaysToBeHad) {
  TestClient& he = play("甲");
  reachStage(he, 2000);
  const auto doAll = [&] {
    for (const char* deed :
         {"探寻", "挂机任务", "加速修炼", "奇遇", "历练", "战斗", "收获", "挖矿", "炼丹", "切磋"}) {
      does(he, deed, 5);
    }
    seated(he, [](Seat& seat) { tasks::countErrands(seat); });
  };
  // Expects the same answer from every daily task: all of them pay, or all refuse. Single ones are
  // skipped.
  const auto claimAll = [&](bool isPaid) {
    for (const auto& [name, task] : TaskSystem::GI().getNameD()) {
      if (!task->isDaily()) continue;
      if (isPaid) EXPECT_TRUE(he.ask(kTS_Complete, named(name))->isSuc) << name.str();
      else refusal(he, kTS_Complete, named(name));
    }
  };
  // Yesterday's reward is claimed after today's deeds in the first round and before them in the
  // second. Either way two claims are paid, one for each day, and a third isn't, not even on the
  // following day.
  for (const bool doesTodaysFirst : {true, false}) {
    doAll();
    pass(kTaskDay);
    if (doesTodaysFirst) doAll();
    claimAll(true);
    if (!doesTodaysFirst) {
      doAll();
      // As an older server has stored it.
      transact([] { sql("UPDATE records SET json = json_remove(json, '$.dayDone')"); });
      restart();
    }
    claimAll(true);
    doAll();
    claimAll(false);
    pass(kTaskDay);
    claimAll(false);
  }
}

// 9:00 in China is the evening before in New York.
TEST_F(Tasks, ADailyOneIsPaidOnceAfterAStartInAnEarlierTimeZone) {
  // The zone holds for the whole process, so it is set back to CST-8 at the end.
  TestClient& he = play("甲");
  reachStage(he, 2000);
  const auto doBoth = [&] {
    does(he, "挂机任务", 3);
    seated(he, [](Seat& seat) { tasks::countErrands(seat); });
  };
  state(he);  // begins the day
  ::setenv("TZ", "EST5", 1);
  ::tzset();
  restart();
  for (const bool isNewDay : {false, true}) {
    // From 20:00, one day more leads to 20:00 on the date the player's day began with in China.
    // The extra 5 hours reach 01:00 of the next date, which is new in both zones.
    if (isNewDay) pass(kTaskDay + 5 * 3600);
    doBoth();
    for (const char* task : {"手脚不闲", TaskSystem::kSectTask}) {
      EXPECT_TRUE(he.ask(kTS_Complete, named(task))->isSuc) << task;
      doBoth();
      refusal(he, kTS_Complete, named(task));
    }
  }
  ::setenv("TZ", "CST-8", 1);
  ::tzset();
}

// The first two realms, in which he does each task that is open to him.
TEST_F(Tasks, AlonePayForAMonthCardWithinTwoWeeks) {
  TestClient& he = play("甲");
  for (int day = 0; day < 14; ++day) {
    // 500 more each day, so 7000 by the last one.
    reachStage(he, 500);
    for (const auto& [name, task] : TaskSystem::GI().getNameD()) {
      if (task->need_lq) he.ask(kTS_LingQu, named(name));
    }
    for (const char* deed : {"挂机任务", "加速修炼", "奇遇", "历练", "战斗", "收获", "挖矿", "炼丹",
                             "鉴定性格", "学功法", "入队", "五行", "种植", "炼器", "立场行动"}) {
      does(he, deed, 5);
    }
    // Claims whatever the deeds have finished, taken or not.
    for (const Text& name : state(he)->process_dic.keys()) he.ask(kTS_Complete, named(name));
    pass(kTaskDay);
  }
  EXPECT_GE(countOf(he, "仙玉"), ME::ManageExplains::GI()->getExplainByName("月卡")->buyXY);
  // Exactly two a day: a missed or doubled payment on any of the 14 days would show.
  EXPECT_EQ(countOf(he, "奇缘石"), 2 * 14);
}

}  // namespace
}  // namespace server
