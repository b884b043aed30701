#include "data/world.h"
#include "engine/object.h"
#include "engine/scene.h"

// A story from the start screen to the next morning, without its screens.
TEST_F(World, ADayOfTheStoryEndsWithItsSave) {
  Scene::GI().clear();
  Ref<Manage> root = Object::create("root")->add<Manage>();
  ManageSave::GI()->m_bIsLoadData = false;
  TimeManage::GI() = TimeManage();
  ManagePerson::GI()->onStart();
  root->WS_GetSD("");
  EXPECT_EQ(TimeManage::GI().getTimeD()->getNum(), 1);
  EXPECT_EQ(ManageSave::getSDE(), SaveDataE::JuQing);
  EXPECT_FALSE(SaveData::isFileExists("qox_save01"));

  player()->setXDL(0);
  player()->m_uPD_NowHP = 5;
  player()->addGoods4Bag("灵石", 9);
  TimeManage::GI().DayEnd();
  EXPECT_EQ(TimeManage::GI().getTimeD()->getNum(), 2);
  EXPECT_EQ(player()->getXingDongLi(), 3);
  EXPECT_EQ(player()->m_uPD_NowHP, -1);

  // The next session goes on from there.
  root->ResetData();
  ManagePerson::GI()->onStart();
  TimeManage::GI() = TimeManage();
  root->WS_GetSD("qox_save01");
  EXPECT_EQ(TimeManage::GI().getTimeD()->getNum(), 2);
  EXPECT_EQ(player()->getGoodsNum("灵石"), 9);
  EXPECT_EQ(ManageSave::GI()->SD->turn_day_end, 1);
  Scene::GI().clear();
}

TEST_F(World, OnlyAStoryFollowsTheCalendarIntoTheNextChapter) {
  Scene::GI().clear();
  Ref<Manage> root = Object::create("root")->add<Manage>();
  TimeManage::GI().SetTime(1, 3, 1);
  Manage::m_uNowChapter = 1;
  root->UpdateChapter(false);
  EXPECT_EQ(Manage::m_uNowChapter, 2);
  Manage::m_uNowChapter = 100;
  root->UpdateChapter(false);
  EXPECT_EQ(Manage::m_uNowChapter, 100);
  Scene::GI().clear();
}
