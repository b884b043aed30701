/*
 * Checks what a completed action yields, how gains are scaled, how the day log words them, and how
 * the day's workers and the world event log keep going past broken input. PlanTest supplies the
 * player, the clock and the catalogue from which plan() takes actions. Completion and DayLogs turn
 * results into plain strings, so that one comparison covers keys, values, sources and order. Where
 * work runs on the pool, a test first waits until it is idle and only then looks at the results.
 */
#include <regex>

#include "core/dormant/worker_pool.h"
#include "core/game_lock.h"
#include "core/root/dormant/debug_tools.h"
#include "core/root/dormant/manage_thread.h"
#include "data/save_files.h"
#include "persons/rules/dormant/day_log.h"
#include "persons/rules/dormant/world_event_log.h"
#include "plan_test.h"

namespace {

class Completion : public PlanTest {
 protected:
  // The gains of an action, each as "key value source".
  std::string gainsOf(const Ptr<PlayerAction>& action) const {
    // Fills m_oAD anew, so gainsOf can be called repeatedly on one action and shows just the gains
    // of the latest call.
    catalogue->genPA4Complete(*action, *player());
    List<Text> gains = New;
    for (const Ptr<ActionData>& gain : action->m_oAD) {
      gains.add(gain->getKeyS() + " " + gain->value + " " + nameOf(gain->fromType));
    }
    return join(gains, ", ").str();
  }
};

class DayLogs : public PlanTest {
 protected:
  // The defaults describe an ordinary gain from a successful "挑水". The item is the id of the goods
  // behind a gain, such as "5", which the log shows as 淬体丹.
  void add(const char* title, goodsEnum key, int value, ADFromType from = ADFromType::默认,
           const Text& action = "挑水", const Text& item = {}) {
    log.add(*player(), {key, value, title, item, action, PASuccessType::Default, from, {}});
  }
  // Strips colour codes of eight hex digits, [-], [u] and [/u], but leaves [url=...] links, which
  // the expected texts contain.
  static std::string plain(const Text& text) {
    return std::regex_replace(text.str(), std::regex(R"(\[([0-9A-Fa-f]{8}|-|/?u)\])"), "");
  }
  DayLog log;
};

using DayWorkers = PlanTest;
using WorldEventLog = PlanTest;

}  // namespace

TEST_F(Completion, AStageTaskEndsAtItsMarkAndFailsAtTheTop) {
  const Ptr<PlayerAction> action = plan(1.75f, "温养内功");
  action->addValue[0] = 12;
  // With the action's 12 the process ends at mark - 13 + 12, one short of the mark, so no level
  // comes. One more point below makes it land exactly on the mark, and that is enough.
  player()->addProcess(player()->m_sZhuNeiG, PlanStandIn::kStages[0] - 13);
  EXPECT_EQ(gainsOf(action), "精力 30 晚上");
  player()->addProcess(player()->m_sZhuNeiG, 1);
  EXPECT_EQ(gainsOf(action), "主内功等级 1 阶段任务完成, 精力 30 晚上");
  // Three further levels reach the top, where the task yields a failed entry of value 0 instead of
  // a level.
  player()->AddKeyValue(goodsEnum::主内功等级, 3, "晚上");
  EXPECT_EQ(gainsOf(action), "已经满级 0 已经满级, 精力 30 晚上");
  EXPECT_EQ(action->m_oAD[0]->uSuccessType, PASuccessType::Failed);
}

TEST_F(Completion, ALifeSkillCostsTheSameWonOrLost) {
  player()->learnLSD("炼丹-技能", 2);
  const Ptr<PlayerAction> action = plan(1.25f, "炼丹");
  // Rates of 100 and -100 take chance out of the result; the costs stay equal and only their
  // source changes.
  action->successRate = {100};
  EXPECT_EQ(gainsOf(action), "晶石 -6 生活技能生成, 灵草 -1 生活技能生成, 精力 -10 晚上");
  action->successRate = {-100};
  EXPECT_EQ(gainsOf(action), "晶石 -6 行动Shi败, 灵草 -1 行动Shi败, 精力 -10 晚上");
  // Without goods to pay, a single entry of value 0 under the action's name carries the failure.
  action->condi_goodsType = {0, 0};
  EXPECT_EQ(gainsOf(action), "炼丹 0 行动Shi败, 精力 -10 晚上");
}

TEST_F(Completion, ALifeSkillRisesAtTheExperienceThatThePanelShows) {
  player()->learnLSD("炼丹-技能", 0);
  const Ptr<PDLifeSkillData> skill = player()->getLSDByName("炼丹-技能");
  const Ptr<PlayerAction> action = plan(1.25f, "炼丹");
  // Set by hand, so that the success rate plays no part in the steps.
  action->isSuccessType = PASuccessType::LifeSkillSuccess;
  List<Text> steps = New;
  for (int success = 1; success <= 11; ++success) {
    player()->completeAction4LifeSkill(action);
    // Keeps successes 1, 2, 9, 10 and 11. The first two give 10 each and reach 20, which raises
    // the level and starts again at 0. The next seven give 8 each, 7 * 8 = 56. The tenth makes 64,
    // past 60, and the surplus of 4 is lost at the top level, where the eleventh changes nothing.
    if (success > 2 && success < 9) continue;
    steps.add(format("Lv{0} {1}/{2}", skill->lsLV + 1, skill->nowExp, skill->neededExp()));
  }
  EXPECT_EQ(join(steps, ", "), "Lv1 10/20, Lv2 0/60, Lv2 56/60, Lv3 0/0, Lv3 0/0");
}

TEST_F(Completion, AMissingLifeSkillIsLoggedAndTheAutomaticGainsStillCome) {
  EXPECT_EQ(gainsOf(plan(1.5f, "打造")), "精力 -10 晚上");
  expectErrors(1);
}

TEST_F(Completion, AnActionNeedsMoreCrystalsThanItCostsAndPaysOnceADay) {
  player()->learnLSD("打造-技能", 0);
  const Ptr<PlayerAction> action = plan(1.5f, "打造");
  // The action costs 3, and holding exactly 3 isn't enough: it fails and nothing is paid. With 4
  // it goes through and leaves 1.
  player()->m_uSpar = 3;
  player()->completeAction(action);
  EXPECT_EQ(action->isSuccessType, PASuccessType::Failed);
  EXPECT_EQ(player()->m_uSpar, 3);
  player()->m_uSpar = 4;
  player()->completeAction(action);
  EXPECT_EQ(player()->m_uSpar, 1);

  // Marks day 1 as completed already, so another completion on that day is logged as an error and
  // changes no energy.
  player()->m_uXL_FlushTime = 1;
  player()->completeAction(plan(1, "打坐"));
  expectErrors(1);
  EXPECT_EQ(player()->getKeyValue(goodsEnum::精力), 90);
}

TEST_F(Completion, GainsAreScaledByEnergyAndAptitude) {
  using enum goodsEnum;
  const struct {
    goodsEnum key;
    int value, energy;
    ADFromType from;
    // Energy counts as a percentage: 50 at 40 gives 20. Aptitude 50 halves 境界 as well, 10 * 0.8 *
    // 0.5 = 4, but not when goods are used, which gives 8. Gains from 晚上 aren't scaled. A value
    // other than 0 keeps at least 1 in its own direction, so 1 stays 1 and -5 at no energy becomes
    // -1, while 0 stays 0.
    int scaled;
  } cases[] = {{晶石, 50, 40, ADFromType::默认, 20},    {晶石, 1, 40, ADFromType::默认, 1},
               {晶石, 50, 40, ADFromType::晚上, 50},    {境界, 10, 80, ADFromType::默认, 4},
               {境界, 10, 80, ADFromType::使用物品, 8}, {精力, -5, 0, ADFromType::默认, -1},
               {武器等级, 0, 50, ADFromType::默认, 0}};
  player()->m_uB_ZhiZi = 50;
  for (auto [key, value, energy, from, scaled] : cases) {
    // AddKeyValue adds, so the difference is passed to bring the energy to the case's figure.
    player()->AddKeyValue(精力, energy - player()->getKeyValue(精力), "");
    ManageCalculate::addRoleValue(key, value, *player(), from);
    EXPECT_EQ(value, scaled) << nameOf(key).str();
  }
}

TEST_F(DayLogs, TellThePartsTheSumsAndTheRumour) {
  using enum goodsEnum;
  add("早上", 精力, -10);
  add("早上", 炼体, 5);
  add("早上", 主内功, 3);
  add("中午", 晶石, -2, ADFromType::生活技能生成, "炼丹");
  add("中午", 晶石不足, 0, ADFromType::Jing石不足, "打造");
  add("下午", 晶石, 2, ADFromType::战斗结果获得, "切磋");
  add("下午", 炼体, 3, ADFromType::使用物品, "切磋", "5");
  // Added after the gains of this part, yet told before them in the text.
  log.addBattle("下午", G_Fun::getObFromJosn<BattleResultData>(
                            R"({"_placeName": "x", "_isWin": true, "_paName": "切磋",
                                "_otherLeaderPD": "钱串子"})"));
  add("晚上", 精力, 30, ADFromType::晚上);
  const std::string art = player()->m_sZhuNeiG.str();
  const std::string untilNoon =
      "早上: 挑水-成功 炼体+5 " + art + "+3\n\n中午: 炼丹-成功 晶石-2\n中午: 打造-失败 晶石不足";
  EXPECT_EQ(plain(log.textOfParts(*player(), 2)), untilNoon);
  // The sums for 今天 take 炼体 as 5 + 3 = 8 and leave out 晶石, where -2 + 2 is 0. The morning's loss
  // of 10 精力 is neither told nor subtracted, so 30 remains.
  EXPECT_EQ(
      plain(log.textOfDay(*player(), 27)),
      untilNoon +
          "\n\n下午: 钱串子放下算盘，卷起了袖子。\n下午: 切磋-胜利 [url=战斗地点_x]点击详情[/url]\n"
          "下午: 切磋-胜利 晶石+2 \n下午: 使用-淬体丹 炼体+3\n\n晚上: 自动-休息 精力+30\n\n"
          "今天: 炼体+8 " +
          art + "+3 精力+30 \n\n" + ManageRumors::GI()->getRumorsByTime(27)->content.str());
  log.clear();
  EXPECT_TRUE(log.textOfDay(*player(), 2).has("\n\n今天: 人生五十年"));
}

TEST_F(DayLogs, ShowPlainNamesWithoutTheGoodsLookUps) {
  // Without a source neither the player's art nor goods "5" can be named: the log falls back to
  // the key's name and to a plain 获得.
  DayPlanSource::current = nullptr;
  add("早上", goodsEnum::主内功, 3);
  add("早上", goodsEnum::炼体, 1, ADFromType::常规物品生成, "挑水", "5");
  EXPECT_EQ(plain(log.textOfParts(*player(), 1)), "早上: 挑水-成功 主内功+3\n早上: 获得-炼体+1");
}

TEST_F(DayWorkers, CompleteAndPlanEverybodysDayAlsoWhenOneFails) {
  ManagePerson::GI()->fillRanking();
  const Ptr<M_PData> worker = person("杜板凳");
  catalogue->getPA(*worker, *at(1), "挑水");
  plan(1, "温养内功")->addValue = nullptr;  // its completion throws
  const double before = worker->m_uBodyExp;
  struct Failing : PlanStandIn {
    void completeAllAction(M_PData& pd) override {
      if (pd.getName() == "阿飞") throw GameError("a broken person");
      PlanStandIn::completeAllAction(pd);
    }
    // The days were planned through standIn before the swap below, so they are looked up there;
    // this object has none of them.
    Dic<int, Ptr<DayPlayerAction>> getDPA(const M_PData& pd) override { return plans->getDPA(pd); }
    Ptr<PlanStandIn> plans;
  };
  const Ptr<Failing> failing = New;
  failing->plans = standIn;
  DayPlanSource::current = failing.get();
  // One error for the player's action without values and one for 阿飞; neither may keep the others
  // from completing their day.
  expectErrors(2);
  int playerEnds = 0;
  NC::DC().AddO(
      {NC_Msg::FlushPlayer4CompleteAllAction, [&](const Notification&) { ++playerEnds; }, nullptr});
  const Ptr<ManageThread> workers = New;
  {
    // The inner block gives the lock back before the wait below; a worker that needs it could
    // otherwise not finish.
    const GameLock state;
    workers->start(clock);
    NC::DC().Post(NC_Msg::endDayBattle);
  }
  WorkerPool::GI().waitUntilIdle();
  EXPECT_TRUE(clock->isThreadEnd);
  EXPECT_EQ(playerEnds, 1);
  EXPECT_GT(worker->m_uBodyExp, before);
  EXPECT_EQ(worker->m_uXL_FlushTime, 1);
  EXPECT_TRUE(worker->getIsFullDefaultAction4Day(2));
  // The workers plan the next day for the others, but leave the player's own day 2 open.
  EXPECT_FALSE(player()->getDPAByTB(2));
}

TEST_F(WorldEventLog, KeepsTheFirstEntryAndAnswersWildcards) {
  const Ptr<ManageIGWorldEvent> log = New;
  const Ptr<PlayerAction> first = plan(2, "打坐");
  log->compeleteAction(*player(), "早上", "城", first);
  // Same person, part, place and action as the first, so it is dropped; the same action by 阿飞
  // counts as a second entry.
  log->compeleteAction(*player(), "早上", "城", first->Clone());
  log->compeleteAction(*person("阿飞"), "早上", "城", first->Clone());
  EXPECT_EQ(log->getItem({"*", "*", "*", "*"}).count(), 2);
  EXPECT_EQ(log->getItem({"甲", "*", "*", "*"}).count(), 0);
  const Ptr<IGWorldEvent> entry = log->getItem({"秦天", "*", "早上", "*"}).first();
  EXPECT_EQ(entry->m_oE->m_IG_PA, first);
  entry->m_sResult->m_oIG_AD.add(G_Fun::getObFromJosn<ActionData>(R"({"key": 1, "value": 5})"));
  EXPECT_EQ(entry->getEventString(true), "秦天_早上_在城_打坐 晶石 5");
}

TEST_F(WorldEventLog, ReadsDayFilesUpToTheFirstGapAndPastABrokenOne) {
  const Ptr<ManageIGWorldEvent> log = New;
  log->compeleteAction(*player(), "早上", "城", plan(1, "打坐"));
  const auto nameOfDay = [](float day) { return ManageIGWorldEvent::dayFileName(*at(day)); };
  // Day 4 has no file, so reading ends there and day 5 isn't reached. Day 2 is broken, which costs
  // one error but doesn't end the reading, so days 1 and 3 are loaded.
  for (float day : {1.f, 3.f, 5.f}) SaveFiles::SaveToDisk4Compress(log->saveIGWE(), nameOfDay(day));
  SaveFiles::SaveToDisk4Compress("{broken", nameOfDay(2));
  // The files have to be on disk before the button makes the log look for them.
  finishWrites();
  auto* button = Object::create("button")->add<Debug_TestDateBtn>();
  button->onClick();
  EXPECT_EQ(log->filesLeft(), -1) << "no log has been started";
  log->Start();
  button->onClick();
  WorkerPool::GI().waitUntilIdle();
  expectErrors(1);
  EXPECT_EQ(log->filesLeft(), 0);
  ASSERT_EQ(log->loaded().count(), 2);
  const Ptr<IG_SortWorldEvent> day = log->loaded()["saveIGWE_1年1月3日"];
  EXPECT_EQ(day->sLastDayString, "1年1月1日");
  EXPECT_EQ(day->getItem({"秦天", "打坐", "早上", "城"}).count(), 1);
}
