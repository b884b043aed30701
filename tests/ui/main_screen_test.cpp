#include "activities/task_system_ui.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "data/manage_save.h"
#include "data/manage_setting.h"
#include "engine/template.h"
#include "persons/rules/manage_person.h"
#include "ui/main_screen/top_bar.h"
#include "ui/main_screen/world_menu.h"
#include "ui/ui_test.h"

namespace {

class WorldMenuTest : public UiTest {
 protected:
  void SetUp() override {
    UiTest::SetUp();
    before_ = std::exchange(ManageSave::GI()->SD, New);
    spawn("main_screen/explore_menu");
    frame();
    menu = WorldMenu::GI();
  }
  void TearDown() override {
    ManageSave::GI()->SD = before_;
    UiTest::TearDown();
  }
  // The present buttons in their order, which all have to be on the screen.
  std::string shown() const {
    std::string out;
    for (const auto& [label, go] : menu->dicGo) {
      out += label.str() + " ";
      EXPECT_GT(go->object()->worldPosition().x, -300) << label;
    }
    return out;
  }
  Ref<WorldMenu> menu;

 private:
  Ptr<SaveData> before_;
};

TEST_F(WorldMenuTest, EachKindOfGameHasItsButtons) {
  struct Case {
    SaveDataE kind;
    int part;
    void (WorldMenu::*lay)();
    const char* shown;
  };
  for (const Case& c :
       {Case{SaveDataE::YueKa_Son, 1, &WorldMenu::Update4JuQing, "世界 礼包 势力 商城 仙玉 "},
        {SaveDataE::Pk_Son, 2, &WorldMenu::Updata4Free, "世界 礼包 势力 消息 切换 "},
        {SaveDataE::YueKa_FS, 2, &WorldMenu::Updata4Free, "世界 "},
        {SaveDataE::YueKa_FS, 1, &WorldMenu::Update4FS, "世界 礼包 消息 任务 家族 排行 "},
        {SaveDataE::PK_FS, 4, &WorldMenu::Update4FS, "世界 礼包 商城 消息 任务 家族 排行 "},
        {SaveDataE::Free_JuQing, 1, &WorldMenu::Update4FS_JuQing, "世界 离开 "}}) {
    ManageSave::GI()->SD->sd_type = c.kind;
    Manage::m_uChapterPart = c.part;
    (menu.get()->*c.lay)();
    EXPECT_EQ(shown(), c.shown);
  }
}

TEST_F(WorldMenuTest, FoldedItSumsUpWhatWaits) {
  ManageSave::GI()->SD->sd_type = SaveDataE::YueKa_FS;
  menu->SetTaskNum(9);  // there is no such button yet
  menu->Update4FS();
  menu->SetChatNum(3);
  menu->SetTaskNum(1);
  EXPECT_EQ(menu->m_oW_C->getNum(), 5);
  EXPECT_FALSE(menu->getGo4Name("消息")->active());
  tap(menu->m_oW_C->object()->worldPosition());
  EXPECT_EQ(menu->m_oW_C->getNum(), 0);
  EXPECT_TRUE(menu->getGo4Name("消息")->active());
  tap({0, 300});
  EXPECT_EQ(menu->m_oW_C->getNum(), 5);
}

TEST_F(WorldMenuTest, AFinishedTaskWaitsUnlessItsReminderIsHidden) {
  ManageSave::GI()->SD->sd_type = SaveDataE::YueKa_FS;
  menu->Update4FS();
  const auto before = std::exchange(ManagePerson::GI()->m_oPlayerPD, New);
  Ptr<DB_TS_Process> taken = New;
  DB_TS_Dic state;
  state.process_dic.set("甲", taken);
  const auto countWaiting = [&](bool isEnd, bool isHidden) {
    taken->isEnd = isEnd;
    MS::ManageSetting::GI().SetInt("屏蔽_甲", isHidden);
    TaskSystemUI::FlushWorldNum(state);
    return menu->dicGo["任务"]->getNum();
  };
  const auto others = countWaiting(false, false);
  EXPECT_EQ(countWaiting(true, true), others);
  EXPECT_EQ(countWaiting(true, false), others + 1);
  ManagePerson::GI()->m_oPlayerPD = before;
}

TEST_F(WorldMenuTest, TheRankingsTakeItsPlaceUntilATouchBesideThem) {
  menu->ClickWorld();
  menu->ShowRankSub();
  frame();
  EXPECT_FALSE(menu->m_oWorldP->active());
  press(menu->m_oSubClone.get(), "切换");
  EXPECT_TRUE(menu->m_oSubClone);
  tap({0, 500});  // above the daily rank
  EXPECT_FALSE(menu->m_oSubClone);
  EXPECT_TRUE(menu->m_oWorldP->active());
  EXPECT_TRUE(menu->isShow);
}

TEST_F(UiTest, AnOnlineDayRunsByItselfAndEnds) {
  spawn("world/explore");
  frame();
  Ref<StateTime> clock = StateTime::GI();
  const int chapter = std::exchange(Manage::m_uNowChapter, 100);
  const Text element = std::exchange(Manage::m_sFengShui, "火");
  TimeManage::GI().SetTime(3, 5, 2);
  clock->FlushL();
  clock->SetType(1);
  clock->SetNowTime(0.5f);
  const Object* bar = clock->m_oTimeJingDuS->object();
  for (int i = 0; i < 10; ++i) Scene::GI().step(0.2f);  // a slow machine
  EXPECT_NEAR(bar->scale().x, 0.5 + 121 / 7200., 1e-4);
  EXPECT_EQ(clock->object()->need<Label>().text(), "5月2日");
  EXPECT_EQ(clock->m_oYearL->text(), "3年");
  EXPECT_LT(clock->m_oFengShuiL->worldBounds().right(), clock->m_oYearL->worldBounds().x);
  clock->SetNowTime(0.9999f);
  run(0.1f);
  EXPECT_EQ(clock->object()->need<Label>().text(), "5月3日");
  EXPECT_LT(bar->scale().x, 0.01f);
  clock->SetType(0);
  EXPECT_FALSE(bar->activeInTree());
  Manage::m_uNowChapter = chapter;
  Manage::m_sFengShui = element;
}

}  // namespace
