// A word for scripts: "day 5" lives five days at home as a player would, training until the points
// are used up, then sleeping. "day 5 炼体" trains the body only, "day 5 修真" the spirit; without
// such a word the training alternates.
#include "core/time_manage.h"
#include "engine/script.h"

namespace {

int today() { return TimeManage::GI().getTimeD()->getNum(); }

// Sleeps, and reads what the night shows.
void sleep(ScriptPlayer& script) {
  const int before = today();
  script.tap("今日已尽");
  for (int i = 0; i < 100 && (today() == before || script.isShown("今日已尽")); ++i) {
    script.wait(0.1f);
  }
  if (today() == before) throw ScriptFault("the day doesn't end");
  if (script.comes("确定", 0.5f) || !script.isShown("旧屋")) script.tap("确定");
}

void liveADay(ScriptPlayer& script, const Text& training) {
  for (int i = 0; !script.isShown("今日已尽"); ++i) {
    if (i > 20) throw ScriptFault("the points don't run out");
    const Text seat = script.isShown("草席") ? "草席" : "蒲团";
    script.tap(seat);
    script.tap(training ? training : i % 2 ? Text("炼体") : Text("修真"));
    script.wait(0.5f);
  }
  sleep(script);
}

const bool dayWordKnown = registerScriptWord("day", [](ScriptPlayer& script, const Text& rest) {
  const List<Text> words = split(rest, " ");
  const int days = words.empty() ? 1 : std::atoi(words[0].c_str());
  for (int i = 0; i < days; ++i) liveADay(script, words.get(1));
});

}  // namespace
