// Words that start the day plan, which the game itself never does.
//
//   plan load     on the start screen: creates its clock, workers, catalogue and event log
//   plan show     in a story: puts up its paged screen in the place of the map
//   plan events   after that: the lists of actions offer the events of config_events.json
#include "core/dormant/worker_pool.h"
#include "core/game_lock.h"
#include "data/manage_save.h"
#include "engine/script.h"
#include "engine/script_hooks.h"
#include "persons/dormant/plan_screen.h"

namespace {

// Lets the workers finish after each frame, so that a script sees the same on every machine.
void keepWorkersInStep() {
  static bool isInStep = false;
  if (std::exchange(isInStep, true)) return;
  scriptHooks().afterFrame = [before = scriptHooks().afterFrame](float seconds) {
    WorkerPool::GI().waitUntilIdle();
    if (before) before(seconds);
  };
}

void runPlanOrder(const Text& order) {
  const GameLock state;
  const bool isInGame = ManageSave::GI()->m_bIsLoadData;
  if (order == "load") {
    if (isInGame || DayPlan::GI()) throw ScriptFault("that is done once, on the start screen");
    keepWorkersInStep();
    return DayPlan::load();
  }
  if (!isInGame || !DayPlan::GI()) throw ScriptFault("that needs `plan load`, and then a story");
  if (order == "show") DayPlan::GI()->show();
  else if (order == "events") DayPlan::GI()->offerEvents();
  else throw ScriptFault("`plan` takes load, show or events");
}

const bool kPlanWord = registerScriptWord("plan", [](ScriptPlayer& script, const Text& rest) {
  runPlanOrder(rest);
  script.wait(0.5f);
});

}  // namespace
