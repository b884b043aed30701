#include "core/root/dormant/manage_time.h"

#include <gtest/gtest.h>

#include "../data/world.h"
#include "base/log.h"
#include "core/dormant/worker_pool.h"
#include "core/root/dormant/debug_tools.h"
#include "core/root/dormant/manage_thread.h"
#include "data/dormant/manage_equipment.h"
#include "data/dormant/manage_rumors.h"
#include "data/dormant/manage_text.h"
#include "engine/clock.h"
#include "engine/scene.h"
#include "persons/dormant/plan_stand_in.h"
#include "persons/rules/dormant/manage_action.h"
#include "persons/rules/manage_person.h"

TEST(DayParts, HaveNamesAndNumbers) {
  EXPECT_EQ(ManageTime::getPartTimeSByNum(31.5f), "下午");
  EXPECT_EQ(ManageTime::getPartTimeSByNum(31.3f), "");
  auto tb = ManageTime::getTimeBaseByString("3年7月1日下午");
  EXPECT_EQ(tb->toNumber(), 901.5f);
  EXPECT_TRUE(ManageTime::getTimeBaseByNumber(901.5f)->IsEqual(*tb));
  EXPECT_EQ(ManageTime::getTimeBaseByString("1年1月1日")->fDayPart, 0);
  EXPECT_EQ(ManageTime::getTimeNextDay(TimeBase(1, 12, 30))->toTimeString(), "2年1月1日");
  int errors = errorCount();
  EXPECT_EQ(ManageTime::getTimeSByPartS("半夜"), -1);
  EXPECT_EQ(errorCount(), errors + 1);
}

TEST(DayParts, LayOutAMonthInWeeks) {
  Dic<int, Ptr<CalendarData>> cells;
  ManageTime::genOneMonthData(15, cells);
  EXPECT_EQ(cells.count(), 30);
  EXPECT_EQ(cells[1]->posX, -240);
  EXPECT_EQ(cells[8]->posX, -240);
  EXPECT_EQ(cells[8]->posY, cells[1]->posY - 80);
  EXPECT_EQ(cells[8]->weekCount, cells[1]->weekCount + 1);
}

TEST(DayParts, TheClockWaitsForPlayerAndWorkers) {
  const Ptr<PlanStandIn> plans = New;
  DayPlanSource::current = plans.get();
  const Ptr<M_PData> playerBefore = std::exchange(ManagePerson::GI()->m_oPlayerPD, New);
  for (float part : {0.f, 0.25f, 0.5f, 0.75f}) {
    player().getAllocPAByTB(*ManageTime::getTimeBaseByNumber(30 + part));
  }
  auto* clock = Object::create("clock")->add<ManageTime>();
  clock->setTime(1, 1, 30);
  clock->init();
  clock->isPause = false;
  int months = 0;
  NC::DC().AddO(
      {NC_Msg::monthEnd, [&](const Notification& n) { months = n.data.get<int>(); }, nullptr});
  auto run = [&](int ticks) {
    for (int i = 0; i < ticks; ++i) clock->UpdateOne();
  };
  run(200);
  EXPECT_LT(clock->m_fNowTime, 0.26f);
  clock->onStart();
  NC::DC().Post(NC_Msg::FlushPlayer4CompleteAllAction);
  run(200);
  EXPECT_GT(clock->m_fNowTime, 1);
  clock->isThreadEnd = true;
  run(2);  // the new day waits for its plan
  EXPECT_TRUE(clock->isPause);
  EXPECT_EQ(clock->m_fNowTime, 0);
  EXPECT_EQ(clock->m_oTB->toTimeString(), "1年2月1日");
  EXPECT_EQ(months, 1);
  ManagePerson::GI()->m_oPlayerPD = playerBefore;
  Scene::GI().clear();
  NC::DC().Clear();
}

TEST(DayParts, TheLastWorkerLetsTheDayEnd) {
  Ref<ManageTime> clock = Object::create("clock")->add<ManageTime>();
  Ptr<ManageThread> workers = New;
  workers->start(clock);
  EXPECT_EQ(workers->getCurThreadIdx(), workers->getThreadNum());
  NC::DC().Post(NC_Msg::endDayBattle);
  WorkerPool::GI().waitUntilIdle();
  EXPECT_TRUE(clock->isThreadEnd);
  Scene::GI().clear();
  NC::DC().Clear();
}

using DayPartsInAStory = World;

TEST_F(DayPartsInAStory, APlotOpensAtTheTimeOfTheClock) {
  auto* clock = Object::create("clock")->add<ManageTime>();
  clock->setTime(1, 2, 3);
  clock->m_fNowTime = 0.6f;
  EXPECT_TRUE(ManageText::GI()->getPlotInitEventS().has("在1年2月3日下午"));
  Scene::GI().clear();
}

TEST_F(DayPartsInAStory, ThePreloadLeavesTheCatalogueWhole) {
  const int entries = ME::ManageExplains::GI()->getDicExplains().count();
  const Ptr<ManageAction> actions = New;
  actions->init();
  const Ptr<ManageThread> workers = New;
  workers->start(Object::create("clock")->add<ManageTime>());
  ManageTime::GI()->setTime(1, 1, 1);
  workers->StartThread4PreLoad();
  WorkerPool::GI().waitUntilIdle();
  EXPECT_EQ(ME::ManageExplains::GI()->getDicExplains().count(), entries);
  EXPECT_FALSE(ME::ManageExplains::GI()->getTypeList("武器").empty());

  ManageEquipment::GI()->oEquipmentDataList = New;
  ManageLifeSkills::GI()->oLifeSkillsList = New;
  ManageRumors::GI()->oRumorsList = New;
  Scene::GI().clear();
  NC::DC().Clear();
  startUp();
}

TEST(DayParts, WorkersShareThePersons) {
  EXPECT_EQ(ManageThread::slice(1, 4, 10).from, 2);
  EXPECT_EQ(ManageThread::slice(3, 4, 10).count, 4);
  EXPECT_EQ(ManageThread::slice(0, 4, 3).count, 0);
  EXPECT_EQ(ManageThread::slice(3, 4, 3).count, 3);
}

TEST(ShowFPS, FollowsItsTargetFromBehind) {
  auto* camera = Object::create("camera")->add<ShowFPS>();
  Object* target = Object::create("target");
  target->setPosition({100, 50});
  target->setRotation(90);
  camera->IsFollowCamera = true;
  camera->target = target;
  gameClock::advance(1);
  camera->onLateUpdate();
  EXPECT_FLOAT_EQ(camera->object()->rotation(), 90);
  EXPECT_FLOAT_EQ(camera->object()->worldPosition().x, 90);
  EXPECT_FLOAT_EQ(camera->object()->worldPosition().y, 5);
  Scene::GI().clear();
}
