// A word for scripts: "day 5" lives five days at home by a player's taps: training until the points
// are used up, then sleeping. "day 5 炼体" trains the body only, "day 5 修真" the spirit; without
// such a word the training alternates. "sleep" alone ends a day whose points are spent.
#include "core/time_manage.h"
#include "engine/scene.h"
#include "engine/script.h"

namespace {

constexpr char kNightWords[] = "今日已尽";

int dayNumber() { return TimeManage::GI().getTimeD()->getNum(); }

// Sleeps, and reads what the night shows.
void sleepWord(ScriptPlayer& script, const Text&) {
  const int before = dayNumber();
  script.tap(kNightWords);
  for (int i = 0; Scene::GI().find("day_end"); ++i) {
    if (i > 100) throw ScriptFault("the night doesn't end");
    script.wait(0.1f);
  }
  if (dayNumber() <= before) throw ScriptFault("no new day has come");
  while (Scene::GI().find("story_panel")) {
    script.tap("确定");
    script.wait(0.1f);
  }
}

void liveADay(ScriptPlayer& script, const Text& training) {
  for (int i = 0; !script.isShown(kNightWords); ++i) {
    if (i > 20) throw ScriptFault("the points don't run out");
    script.tap(script.isShown("草席") ? "草席" : "蒲团");
    script.tap(training ? training : i % 2 ? Text("炼体") : Text("修真"));
    script.wait(0.5f);
  }
  sleepWord(script, "");
}

const bool sleepWordKnown = registerScriptWord("sleep", &sleepWord);
const bool dayWordKnown = registerScriptWord("day", [](ScriptPlayer& script, const Text& rest) {
  const List<Text> words = split(rest, " ");
  const int days = words.empty() ? 1 : std::atoi(words[0].c_str());
  for (int i = 0; i < days; ++i) liveADay(script, words.get(1));
});

}  // namespace
