#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "base/files.h"
#include "base/log.h"
#include "core/kv.h"
#include "core/loom.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "data/manage_setting.h"
#include "data/ui_fun.h"
#include "engine/scene.h"
#include "engine/services.h"
#include "engine/template.h"
#include "net/login/loading.h"
#include "net/protocol/ws_enum.h"
#include "ui/confirm_win.h"
#include "ui/info_win_ma.h"
#include "ui/main_screen/time_end_click.h"
#include "ui/manage_color.h"
#include "ui/ui_manage.h"

namespace {

struct MainScene : testing::Test {
  MainScene() {
    const std::string folder = testing::TempDir() + "scene" + std::to_string(getpid());
    std::filesystem::remove_all(folder);  // an earlier process had this number, too
    platform::setDataFolder(folder);
  }
  ~MainScene() override {
    Scene::GI().clear();
    NC::DC().Clear();
    finishWrites();
    std::filesystem::remove_all(platform::dataFolder().str());
  }
  void enter() {
    Scene::GI().load("Map");
    for (int i = 0; i < 5; ++i) Scene::GI().step(0.02f);
    Manage::GI()->ResetData();  // another test's game may still be loaded
  }
};

TEST_F(MainScene, StartsEveryManagerAndBearsASecondStart) {
  int errors = errorCount();
  enter();
  ASSERT_TRUE(Manage::GI());
  ASSERT_TRUE(Loom::GI());
  EXPECT_TRUE(Manage::GI()->m_oExploreGo);
  EXPECT_FALSE(Manage::GI()->isShowBattle());
  // Words that stand out in texts; the family takes the colour of crystals, which the scene gives.
  EXPECT_TRUE(UI_Fun::isSameColour(ManageColor::getColorByTag("失败"), UI_Fun::red));
  EXPECT_TRUE(
      UI_Fun::isSameColour(ManageColor::getColorByTag("家族"), ManageColor::getColorByTag("晶石")));
  EXPECT_FALSE(UI_Fun::isSameColour(ManageColor::getColorByTag("晶石"), UI_Fun::white));
  int things = ME::ManageExplains::GI()->oExplainsDataList->data.count();
  EXPECT_GT(things, 100);
  Ref<Manage> first = Manage::GI();

  first->LoginAgain();
  Scene::GI().step(0.02f);
  EXPECT_EQ(Scene::GI().name(), "Load");
  enter();
  EXPECT_FALSE(first);
  ASSERT_TRUE(Manage::GI());
  EXPECT_EQ(NC::DC().count(NC_Msg::InitGameMsg), 1);
  EXPECT_EQ(ME::ManageExplains::GI()->oExplainsDataList->data.count(), things);
  EXPECT_EQ(errorCount(), errors);
}

TEST_F(MainScene, OneNightEndsOneDayAndWritesIt) {
  enter();
  Manage::GI()->WS_GetSD("");
  TimeManage& calendar = TimeManage::GI();
  ASSERT_EQ(calendar.getTimeD()->getNum(), 1);
  Ref<Object> night = spawn("main_screen/day_end", Scene::GI().root());
  Scene::GI().step(0.02f);
  night->get<TimeEndClick>()->onClick();
  night->get<TimeEndClick>()->onClick();
  for (int i = 0; i < 100 && night; ++i) Scene::GI().step(0.05f);
  EXPECT_FALSE(night) << "the screen is back";
  EXPECT_EQ(Scene::GI().find("UI Root")->alpha, 1);
  EXPECT_EQ(calendar.getTimeD()->getNum(), 2);
  EXPECT_EQ(ManageSave::GI()->SD->turn_day_end, 1);

  Manage::GI()->ResetData();
  calendar.SetTime(1, 1, 1);
  Manage::GI()->WS_GetSD("");
  EXPECT_EQ(calendar.getTimeD()->getNum(), 2) << "the next start goes on from the saved day";
  EXPECT_EQ(ManageSave::GI()->SD->sd_type, SaveDataE::JuQing);
}

TEST_F(MainScene, TheClosedWindowEndsAFinishedDayAndAsksInAnUnfinishedOne) {
  enter();
  EXPECT_TRUE(BackStart::mayClose()) << "the start screen";
  Manage::GI()->WS_GetSD("");
  EXPECT_FALSE(BackStart::mayClose());
  Scene::GI().step(0.02f);
  ASSERT_TRUE(ConfirmWin::GI());
  EXPECT_TRUE(BackStart::mayClose()) << "he insists";
  ConfirmWin::GI()->close();
  Scene::GI().step(0.02f);
  const Ref<Object> night = spawn("main_screen/day_end", UIManage::GI()->m_oParent.get());
  Scene::GI().step(0.02f);
  EXPECT_TRUE(BackStart::mayClose());
  EXPECT_TRUE(BackStart::mayClose());
  EXPECT_EQ(TimeManage::GI().getTimeD()->getNum(), 2) << "the day has ended once";
}

TEST_F(MainScene, AsksToConnectAgainWhenARequestCantBeSent) {
  enter();
  bool answered = false;
  const auto ping = [&] {
    Manage::PostWS_Data(nullptr, WS_Enum::WS_Ping, [&](const Text&) { answered = true; });
    Scene::GI().step(0.02f);
    Scene::GI().step(0.02f);
  };
  Manage::m_uNowChapter = 1;
  ping();
  EXPECT_FALSE(ConfirmWin::GI()) << "the story needs no connection";
  Manage::m_uNowChapter = 100;
  ping();
  const Ref<ConfirmWin> first = ConfirmWin::GI();
  ASSERT_TRUE(first);
  ping();
  EXPECT_EQ(ConfirmWin::GI(), first) << "no second dialog opens";
  EXPECT_FALSE(KV::GI().isAutoLogin) << "nothing is entered by itself after a story";
  ConfirmWin::GI()->OK();
  Scene::GI().step(0.02f);
  Scene::GI().step(0.02f);
  EXPECT_EQ(Scene::GI().name(), "Load");
  EXPECT_FALSE(answered);
}

TEST_F(MainScene, NotesAFinishedShare) {
  enter();
  Manage::GI()->object()->need<ManageMsg>().ShareSuccess("");
  EXPECT_EQ(MS::ManageSetting::GI().GetInt("IsHaoPing"), 1);
  MS::ManageSetting::GI().DeleteKey("IsHaoPing");
}

TEST_F(MainScene, ShowsOneScreenAtATime) {
  enter();
  Manage& root = *Manage::GI();
  root.showExploreWin();
  EXPECT_EQ(root.m_oExploreGo->position().x, 0);
  EXPECT_FALSE(root.isShowBattle());
  root.showBattleWin();
  EXPECT_TRUE(root.isShowBattle());
  EXPECT_NE(root.m_oExploreGo->position().x, 0);
}

}  // namespace
