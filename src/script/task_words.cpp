// Words that go through the task window by taps, from the map and back to it.
//
//   take 头一炉      takes that one-time task
//   claim 头一炉     claims its reward; fails when the task isn't done
#include "engine/script.h"

namespace {

void pressTaskButton(ScriptPlayer& script, const char* tab, const Text& task, const char* button,
                     const char* answer) {
  script.run("home");
  for (const char* step : {"世界", "任务", tab}) script.tap(step);
  script.run("beside " + task.str() + " 选择");
  script.tap(button);
  // Its toast may wait behind those of the rewards.
  if (!script.comes(answer, 60)) throw ScriptFault(std::string("nothing says ") + answer);
  script.run("home");
}

void takeTaskWord(ScriptPlayer& script, const Text& task) {
  pressTaskButton(script, "一次性任务", task, "领取任务", "领取成功");
}

void claimTaskWord(ScriptPlayer& script, const Text& task) {
  pressTaskButton(script, "进行中", task, "领取奖励", "你完成了该任务");
}

const bool taskWordsKnown =
    registerScriptWord("take", takeTaskWord) && registerScriptWord("claim", claimTaskWord);

}  // namespace
