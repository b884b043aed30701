#include "community/wo_fang_task_one.h"
#include "community/wo_fang_win.h"
#include "core/wall_clock.h"
#include "engine/script.h"
#include "net/online_game.h"
#include "net/protocol/home_messages.h"
#include "ui/ui_manage.h"
#include "world/explore_manage.h"

namespace {

struct HomeScreen : OnlineGame {
  HomeScreen() {
    setWallClock([] { return clock; });
  }
  ~HomeScreen() override { setWallClock({}); }
  static bool shows(const Text& text) { return ScriptPlayer().isShown(text); }
  static inline int clock = 5000;
};

TEST(HomeCountDown, ChangesItsUnitAboveAMinuteAndAnHour) {
  const std::pair<int, const char*> cases[] = {
      {60, "剩余60秒"}, {61, "剩余1分1秒"}, {3600, "剩余60分0秒"}, {3601, "剩余1.0小时"}};
  for (const auto& [seconds, text] : cases) EXPECT_EQ(WoFangTaskOne::countDownText(seconds), text);
}

// The task and the trial are unknown to the tables.
TEST_F(HomeScreen, TheAutomaticRowCountsOnFromTheStoredReply) {
  answers[kTA_WoShiBase.id] =
      R"({"isSuc":true,"nowT":1000,"baseC":{"lastTask":"x","auto_fb_id":"x","fb_t":990}})";
  OpenHome();
  run(0.1f);
  clock += 20;
  WoFangWin::GI()->Task();
  run(0.1f);
  EXPECT_TRUE(shows("已进行\n30秒"));
  clock += 13 * 3600;
  run(1.1f);
  EXPECT_TRUE(shows("已进行\n12.0小时"));
  EXPECT_EQ(errors, "");
}

TEST_F(HomeScreen, OpensOnceAndClosesWithAllWindows) {
  const Text place = ExploreManage::GI()->getPlaceName();
  OpenHome();
  OpenHome();
  run(0.1f);
  WoFangWin::GI()->Task();
  run(0.1f);
  UIManage::GI()->RemoveAllUI();
  EXPECT_FALSE(shows("你来到卧室"));
  EXPECT_FALSE(shows("返回"));
  EXPECT_EQ(ExploreManage::GI()->getPlaceName(), place);
}

}  // namespace
