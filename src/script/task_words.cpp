// Words for following the tasks. The first two go through the task window by taps, from the map
// and back to it.
//
//   take 头一炉      takes that one-time task, unless its deed is done
//   claim 头一炉     claims its reward; fails when the task isn't done
//   ledger           prints the player's experience, aptitudes and purse on one line
#include <cstdio>

#include "activities/task_system_ui.h"
#include "core/session.h"
#include "engine/script.h"
#include "net/protocol/base_records.h"
#include "persons/rules/manage_person.h"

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
  if (TaskSystemUI::ts_dic->process_dic.has(task)) return;
  pressTaskButton(script, "一次性任务", task, "领取任务", "领取成功");
}

void claimTaskWord(ScriptPlayer& script, const Text& task) {
  pressTaskButton(script, "进行中", task, "领取奖励", "你完成了该任务");
}

void ledgerWord(ScriptPlayer&, const Text&) {
  const M_PData& pd = player();
  std::printf("ledger: 炼体 %.0f (%.0f), 修真 %.0f (%.0f), 灵石 %.0f, 仙玉 %.0f, 铜钱 %.0f\n",
              double(pd.m_uBodyExp), double(pd.m_uB_ZhiZi), double(pd.m_uXiuZhenExp),
              double(pd.m_uX_ZhiZi), pd.getGoodsNum("灵石"), double(Session::m_oF_BaseC->xy),
              pd.getTongQian());
}

const bool taskWordsKnown = registerScriptWord("ledger", ledgerWord) &&
                            registerScriptWord("take", takeTaskWord) &&
                            registerScriptWord("claim", claimTaskWord);

}  // namespace
