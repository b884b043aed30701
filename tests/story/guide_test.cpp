#include "story/xxyd_ui_ma.h"
#include "world/exploration.h"

class Guide : public Exploration {
 protected:
  void TearDown() override {
    XXYD_UI_Ma::SetIsShow(false);
    Exploration::TearDown();
  }
  static void enter(const Text& slot) {
    XXYD_UI_Ma::SetIsShow(true);
    Manage::ResetData();
    Manage::GI()->WS_GetSD(slot);
    Manage::GI()->ClickStart();
    run(1);
  }
};

TEST_F(Guide, FollowsTheDateOfTheGameJustLoaded) {
  TimeManage::GI().SetTime(1, 1, 5);
  ManageSave::GI()->Save(true, {}, "jq_save01");
  TimeManage::GI().SetTime(1, 1, 1);
  enter("");
  ASSERT_TRUE(XXYD_UI_Ma::GI(true));
  EXPECT_TRUE(XXYD_UI_Ma::GI(true)->getNowLoadD());

  enter("jq_save01");
  EXPECT_FALSE(XXYD_UI_Ma::GI(true)) << "the first game's sequence is dropped";
  EXPECT_EQ(TimeManage::GI().getTimeD()->getNum(), 5);
}

TEST_F(Guide, WaitsForItsOwnTargetAndEndsAfterTheLastStep) {
  setTable("General/config_begin_yindao", R"(
      "1":{"type":"剧情","tag":"地图_菜地_x_-1_y_-8","content":"去"},
      "2":{"type":"剧情","tag":"移动完成"})");
  BeginXXYD::GI().Init();
  enter("");
  ClickGuide::tapped(map().getKuang()["x_0_y_-7"]->object());
  ClickGuide::happened("移动完成");
  EXPECT_EQ(XXYD_UI_Ma::GI(true)->getNowLoadD()->content, "去");
  tapCell(-1, -8);
  run(1);
  EXPECT_FALSE(XXYD_UI_Ma::GI(false));
}

TEST_F(Guide, DoesNotRunWithoutSteps) {
  setTable("General/config_begin_yindao", "");
  BeginXXYD::GI().Init();
  enter("");
  EXPECT_FALSE(XXYD_UI_Ma::GI(true));
}
