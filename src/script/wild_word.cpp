// A word for scripts: "wild 2 6" plays six turns of chapter 2 as somebody would who taps whatever
// he sees, from a random day on. However he leaves things, the map must come back, the turn must
// end, the game that is loaded after the night must be the one that was saved, and no server is
// asked. LONG_TESTS plays fifty such games in place of one; "wild 2 6 33" plays the one with the
// seed 33.
#include <cstdlib>
#include <random>

#include "activities/huan_jing_ma.h"
#include "base/log.h"
#include "core/random.h"
#include "core/root/manage.h"
#include "core/tools.h"
#include "data/manage_save.h"
#include "engine/scene.h"
#include "engine/screen.h"
#include "engine/script.h"
#include "net/login/start_menu.h"
#include "net/socket/traffic.h"
#include "script/reach.h"

namespace {

constexpr int kTouches = 60;  // between two looks at the clock
constexpr int kTouchesPerPicture = 20;

class WildPlayer {
 public:
  WildPlayer(ScriptPlayer& script, int chapter, unsigned seed)
      : script_(script), chapter_(chapter), chance_(seed) {
    chance::seed(seed);
  }

  void play(int days) {
    beginAnew();
    skipSomeTurns(unsigned(days));
    for (int i = 0; i < days; ++i) {
      for (int n = 0; n < kTouches; ++n) touchSomething();
      goHome();
      script_.run("day 1");
      script_.run("reload");
      const Traffic traffic = socketTraffic();
      if (traffic.isConnecting || traffic.isOpen || traffic.sent > 0)
        throw ScriptFault("the story has called a server");
    }
  }

 private:
  void beginAnew() {
    Manage::LoginAgain();
    script_.wait(2);
    ManageSave::GI()->DeleteData();
    for (const char* line : {"tap 剧情模式", "tap 跳过", "tap 确定", "see 蒲团"}) script_.run(line);
  }

  // So many are left that the chapter doesn't end. In a later one he has strength and money.
  void skipSomeTurns(unsigned left) {
    if (chapter_ == 1) return script_.run("day " + std::to_string(1 + chance_() % (29 - left)));
    const unsigned day =
        chapter_ == 2 ? 61 + chance_() % (27 - 2 * left) * 30 : 931 + chance_() % 11 * 30;
    script_.run("date " + std::to_string(day));
    script_.run("train " + std::to_string(chance_() % 6000));
    script_.run("give 铜钱 1000000");
  }

  // Mostly something that shows a text; now and then any place, a drag, or the way back.
  void touchSomething() {
    if (StartMenu::GI()) return;  // from there he could go online
    const auto texts = script_.texts();
    const unsigned what = chance_() % 20;
    const Vec2 anywhere{(float(chance_() % 1000) / 1000 - 0.5f) * screen::width(),
                        (float(chance_() % 1000) / 1000 - 0.5f) * screen::height()};
    if (what == 0 || texts.empty()) {
      script_.tapAt(anywhere);
    } else if (what == 1) {
      script_.drag(anywhere, {0, float(chance_() % 400) - 200});
    } else if (what == 2) {
      script_.run("back");
    } else {
      const auto& one = texts[chance_() % texts.size()];
      // Who wants to lose his game may do so.
      if (one.inReach || one.text == "重置游戏") return;
      script_.tapAt(one.place.centre());
    }
    script_.wait(float(chance_() % 30) / 60);
    if (++touches_ % kTouchesPerPicture == 0) script_.draw();
  }

  // Back to the mat, from wherever he is, through whatever lies over the map.
  void goHome() {
    for (int tries = 0; tries < 80; ++tries) {
      if (script_.isShown("今日已尽")) return script_.run("sleep");
      if (Manage::GI() && Manage::GI()->isShowBattle()) {
        // He may be looking at somebody, or the fight is over.
        if (isFree("返回")) script_.run("tap 返回");
        else if (isFree("观察模式")) script_.run("tap 观察模式");
        else script_.run("strike");
      } else if (isFree("自动存档")) {
        script_.run("tap 自动存档");
      } else if (isFree("返回主界面")) {
        script_.run("tap 返回主界面");
        script_.run("tap 确定");
      } else if (isFree("联合：分文不取，月入照旧")) {
        script_.run("tap 联合");
      } else if (isFree("剧情模式")) {
        script_.run("tap 剧情模式");
      } else if (StartMenu::GI()) {
        script_.run(isFree("确定") ? "tap 确定" : "back");  // he has begun anew
      } else if (Scene::GI().find("story_panel")) {
        script_.run("tap 确定");
      } else if (script_.isShown("你确定要返回主界面么？")) {
        script_.run("tap 取消");
      } else if (HuanJingMa::isInHJ() && isFree("离开") && isFree("地图")) {
        script_.run("tap 离开");
        script_.run("tap 确定");
      } else if (chapter_ == 2 && isFree("vod")) {
        script_.run("meet vod 迎战");
      } else if (isFree("地图") && chapter_ > 1) {
        script_.wait(3);  // he may be on his way to somewhere
        if (chapter_ == 2 && isFree("vod")) continue;
        return script_.run(chapter_ == 2 ? "stand 1 1 -2" : "stand 1 -1 2");
      } else if (isFree("地图")) {
        try {
          return script_.run("walk 旧屋");
        } catch (const ScriptFault&) {
          // Somebody holds him; he will find the right answer.
          for (int n = 0; n < kTouches; ++n) touchSomething();
        }
      } else {
        script_.run("back");
      }
      script_.wait(0.5f);
    }
    throw ScriptFault("there is no way home");
  }

  bool isFree(const char* caption) const { return isWithinReach(script_, caption); }

  ScriptPlayer& script_;
  int chapter_;
  std::mt19937 chance_;
  int touches_ = 0;
};

const bool wildWordKnown = registerScriptWord("wild", [](ScriptPlayer& script, const Text& rest) {
  const List<Text> words = split(rest, " ");
  const int chapter = G_Fun::String2Int(words.get(0)), days = G_Fun::String2Int(words.get(1));
  const int first = words.count() > 2 ? G_Fun::String2Int(words[2]) : 1;
  const int games = words.count() > 2 || !std::getenv("LONG_TESTS") ? 1 : 50;
  for (int seed = first; seed < first + games; ++seed) {
    const int errors = errorCount();
    try {
      WildPlayer(script, chapter, unsigned(seed)).play(days);
      if (errorCount() > errors) throw ScriptFault("errors were logged");
    } catch (const ScriptFault& fault) {
      throw ScriptFault("seed " + std::to_string(seed) + ": " + fault.what());
    }
  }
});

}  // namespace
