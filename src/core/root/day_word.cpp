// The script word `day N`: spends the action points on the mat at home and sleeps, N times, by the
// taps of a player.
#include "core/time_manage.h"
#include "core/tools.h"
#include "engine/scene.h"
#include "engine/script.h"

namespace {

constexpr char kNight[] = "今日已尽";

void liveOneDay(ScriptPlayer& player) {
  const int day = TimeManage::GI().getTimeD()->getNum();
  for (int tries = 0; !player.isShown(kNight); ++tries) {
    if (tries == 10) throw ScriptFault("the day doesn't end");
    player.tap("蒲团");
    player.tap("炼体");
    player.wait(1);
  }
  player.tap(kNight);
  for (int tries = 0; Scene::GI().find("day_end"); ++tries) {
    if (tries == 20) throw ScriptFault("the night doesn't end");
    player.wait(0.5f);
  }
  if (TimeManage::GI().getTimeD()->getNum() <= day) throw ScriptFault("no new day has come");
}

const bool dayWordKnown = registerScriptWord("day", [](ScriptPlayer& player, const Text& times) {
  for (int i = times.trim().empty() ? 1 : G_Fun::String2Int(times); i > 0; --i) liveOneDay(player);
});

}  // namespace
