/*
 * Checks which actions the catalogue offers at a given time, what a planned copy holds, and how
 * events take up the quarters of a day. Times are day numbers with a quarter as fraction: 1 is the
 * morning of day 1, 1.25 its noon, 1.5 the afternoon and 1.75 the evening. Most tests load a small
 * table or the sample table and then ask through offered() or plan(). Planning isn't a mere query:
 * it puts the copy into the player's day, which can take the entry off later lists.
 */
#include "core/json.h"
#include "plan_test.h"

using Schedules = PlanTest;

TEST_F(Schedules, ADueEntryEndsTheListAfterThoseOfHigherPriority) {
  load(R"("1": {"id": "1", "name": "daily", "condi_type": 2, "condi_parts": [0, 0.5]},
          "2": {"id": "2", "name": "fortnightly", "condi_parts": [21], "priority": 5,
                "condi_goodsK": ["晶石"], "condi_goodsV": [999]},
          "3": {"id": "3", "name": "never", "condi_parts": [3.5], "priority": 5},
          "4": {"id": "4", "name": "once", "condi_type": 1, "condi_parts": [40, 41], "priority": 9},
          "5": {"id": "5", "name": "automatic", "condi_type": 2, "condi_parts": [0], "isAuto": true})");
  // On day 1 entries 1 and 2 are both due, and 2 hides 1 by its priority; on day 8 only 1 is due.
  // Entry 4 stands alone at 40 and is over at 41. Entry 5 is due each morning too, but being
  // automatic it isn't offered.
  const std::pair<float, const char*> cases[] = {
      {1, "fortnightly"},  {1.25f, ""},     {1.5f, "daily"}, {8, "daily"},
      {15, "fortnightly"}, {3.5f, "daily"}, {40, "once"},    {41, "daily"}};
  for (const auto& [time, names] : cases) EXPECT_EQ(offered(time), names) << time;
  EXPECT_FALSE(catalogue->getRandPA(*player(), at(1.25f)));
  EXPECT_EQ(catalogue->getTopTimePA(40)->name, "once");
}

TEST_F(Schedules, TheWindowBeginsWithThisMonthAndFillsEachDayOnce) {
  load(R"("1": {"id": "1", "name": "pay", "condi_parts": [12, 15], "isAuto": true})", 30);
  const auto rowsOn = [&](float day) { return catalogue->getPAListByTB(*at(day), true).count(); };
  EXPECT_EQ(rowsOn(30), 1);
  // The new month moves the window on: day 30 drops out and later days come in. A count of 1, not
  // 2, shows that filling again doesn't double a day.
  NC::DC().Post(NC_Msg::monthEnd, {}, 1);
  EXPECT_EQ(rowsOn(30), 0);
  EXPECT_EQ(rowsOn(61), 1);
  EXPECT_EQ(rowsOn(89), 1);
}

TEST_F(Schedules, TheFirstCalendarCellsAreThoseOfTheClocksYear) {
  clock->setTime(3, 7, 1);
  clock->initCalendarData();
  // Months have 30 days here: 2 years * 360 + 6 months * 30 + 1 = 901.
  EXPECT_EQ(clock->MT_DicCalData.at(0).key, 901);
  EXPECT_EQ(clock->MT_DicCalData.count(), 60);
}

TEST_F(Schedules, ConditionsTakeEntriesOffTheList) {
  const auto has = [&](float time, const char* name) { return Text(offered(time)).has(name); };
  plan(2, "采药");
  EXPECT_TRUE(has(2, "采药"));
  EXPECT_FALSE(has(2.5f, "采药")) << "once a day";

  // At skill level 2 exactly 9 is enough to be listed, so the refusal in the next line can only
  // come from the missing skill.
  player()->m_uSpar = 9;
  EXPECT_FALSE(has(2.5f, "打造")) << "without the life skill";
  player()->learnLSD("打造-技能", 2);
  EXPECT_TRUE(has(2.5f, "打造"));
  player()->m_uSpar = 8;
  EXPECT_FALSE(has(2.5f, "打造")) << "3 for each of three levels";

  catalogue->initEnd();
  catalogue->addEventPA(1, "井里的声音");
  EXPECT_TRUE(has(4.25f, "井里的声音"));
  EXPECT_EQ(plan(2.25f, "井里的声音")->plot_data, "config_plot_1");
  EXPECT_FALSE(has(4.25f, "井里的声音")) << "an event happens once";
}

TEST_F(Schedules, ACopyHasItsOwnAmountsAndKnownTargets) {
  load(R"("1": {"id": "1", "name": "brawl", "introduce": "text", "addRangeValue": ["5~7", "7~7"],
                "battle_target": ["PD_NAME_nobody", "PD_NAME_阿飞"]})");
  std::set<int> rolled;
  // Each copy looks up its targets, and the unknown one logs an error every time, 40 in all.
  expectErrors(40);
  for (int i = 0; i < 40; ++i) rolled.insert(plan(1.5f, "brawl")->addValue[0]);
  // The upper end of a range is left out, so "5~7" gives 5 or 6, while "7~7" still gives 7. Forty
  // rolls make it all but certain that both values turn up.
  EXPECT_EQ(rolled, std::set({5, 6}));
  const Ptr<PlayerAction> action = player()->getAction("下午");
  EXPECT_EQ(action->addValue[1], 7);
  ASSERT_EQ(action->battle_targetID.count(), 1);
  EXPECT_EQ(action->battle_targetID[0], person("阿飞")->id);
  // Targets are resolved on the copy alone; the catalogue's entry stays as loaded.
  EXPECT_FALSE(catalogue->getLoadPAByName("brawl")->battle_targetID);
  EXPECT_EQ(action->introduce, "text");
  EXPECT_FALSE(G_Fun::getObToJosn(action).has("introduce"));
}

TEST_F(Schedules, ASavedDayIsPlannedAgainByName) {
  const auto day = G_Fun::getObFromJosn<DayPlayerAction>(
      R"({"m_uDay": 1, "m_dicSavePA": {"早上": {"name": "gone"}, "中午": {"name": "抄书"}}})");
  // Only names are saved, so init fetches the actions from the catalogue again. A name that has
  // gone leaves its part empty, and 中午 of day 1 gives the time 1.25.
  day->init(*player());
  EXPECT_FALSE(player()->getAction("早上"));
  EXPECT_EQ(player()->getAction("中午")->m_fPADay, 1.25f);
}

TEST_F(Schedules, WithoutTheStandInNothingAnswers) {
  DayPlanSource::current = nullptr;
  EXPECT_EQ(plan(1, "打坐")->name, "打坐");
  EXPECT_FALSE(player()->getDPA());
  EXPECT_FALSE(player()->getIsFullDefaultAction4Day(1));
  EXPECT_EQ(player()->getKeyValue(goodsEnum::晶石), -1);
  EXPECT_FALSE(MG::ManageGoods::GI()->getEDByName("灵草"));
  EXPECT_FALSE(MG::ManageGoods::GI()->getGoodsByID("1"));
}

TEST_F(Schedules, AQuarterHasOneEventAndTheClockGoesOnAfterIt) {
  catalogue->initEnd();
  ManageEvent& events = *ManageEvent::GI();
  int plots = 0;
  NC::DC().AddO({NC_Msg::ShowPlotEvent, [&](const Notification&) { ++plots; }, nullptr});
  const Ptr<PlayerAction> first = plan(1.25f, "井里的声音"), second = first->Clone();
  player()->completeAction(first);
  // The first event has taken the noon quarter, so the second is refused with an error.
  player()->completeAction(second);
  expectErrors(1);
  // 0.2 lies before the quarter that begins at 0.25, whereas 0.3 lies within it.
  EXPECT_FALSE(events.isWaiting4Time(0.2f));
  events.startEvent(0.3f);
  events.startEvent(0.3f);
  EXPECT_EQ(plots, 1);
  // The end of a plot that isn't the running one is an error and must not let the clock go on.
  NC::DC().Post(NC_Msg::PlotShowEnd, {}, second);
  expectErrors(1);
  EXPECT_TRUE(events.isWaiting4Time(0.3f));
  NC::DC().Post(NC_Msg::PlotShowEnd, {}, first);
  // The quarter stays used after its event is over; only DayEnd makes room for the second one.
  events.runEventPA(second);
  expectErrors(1);
  EXPECT_FALSE(events.isWaiting4Time(0.3f));
  NC::DC().Post(NC_Msg::DayEnd);
  events.runEventPA(second);
  EXPECT_TRUE(events.isWaiting4Time(0.3f));
  NC::DC().Post(NC_Msg::DayEnd);
}

// The content check of the sample tables.
TEST_F(Schedules, TheSampleTablesNameOnlyWhatExists) {
  const MG::ManageGoods& goods = *MG::ManageGoods::GI();
  std::set<PACategory> categories;
  std::set<MATimePADataType> timeKinds;
  for (const auto& [id, action] : catalogue->getDicAction()) {
    SCOPED_TRACE(action->name.str());
    categories.insert(action->uPACategory);
    timeKinds.insert(action->condi_type);
    EXPECT_FALSE(action->addKeyEnum.has(0));
    EXPECT_FALSE(action->condi_goodsK_Enum.has(0));
    EXPECT_EQ(action->addKey.count(), action->rollAddValue().count());
    EXPECT_EQ(action->condi_goodsK.count(), action->condi_goodsV.count());
    for (const Text& target : action->battle_target) {
      EXPECT_TRUE(ManagePerson::GI()->getPDByBattleName(target));
    }
    // Holds both ways: an action of 生活 needs a life skill, and an action of another category must
    // not have one.
    EXPECT_EQ(bool(action->getLifeSkillData()), action->uPACategory == PACategory::生活);
  }
  // Makes sure that the samples cover all six categories and all three kinds of time, so that the
  // checks above leave none out.
  EXPECT_EQ(categories.size(), 6u);
  EXPECT_EQ(timeKinds.size(), 3u);
  // Steps of 0.25 are exact in a float, so the loop meets each quarter up to the morning of day 61
  // without drifting.
  for (float time = 1; time <= 61; time += 0.25f) EXPECT_NE(offered(time), "") << time;
  for (const auto& [name, row] : goods.getDicGoods4Name()) EXPECT_TRUE(entry(name)) << name.str();
  for (const auto& [name, event] : ManageEvent::GI()->getEventDic4Name()) {
    EXPECT_TRUE(event->target_reward.empty() || goods.getGoodsByName(event->target_reward));
  }
  for (const auto& [name, skill] : ManageLifeSkills::GI()->getLifeSkill()) {
    EXPECT_EQ(skill->addSucRate.count(), skill->lvExp.count());
    EXPECT_EQ(skill->successAddExp.count(), skill->lvExp.count());
  }
}
