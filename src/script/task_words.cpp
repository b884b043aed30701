// Words for following the tasks. The first two go through the task window by taps, from the map
// and back to it.
//
//   take 头一炉      takes that one-time task, unless its deed is done
//   claim 头一炉     claims its reward; fails when the task isn't done
//   ledger           prints the day, and the player's experience, aptitudes and purse, on one line
//   pace 金丹 7 14   fails when his cultivation has that realm before day 7, or hasn't by day 14
#include <cstdio>
#include <sstream>

#include "activities/task_system_ui.h"
#include "core/session.h"
#include "core/time_manage.h"
#include "engine/script.h"
#include "net/protocol/base_records.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"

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

// Real days since the world began.
double daysPassed() { return TimeManage::GI().getTimeD()->getNumStamp() / 86400.0; }

void ledgerWord(ScriptPlayer&, const Text&) {
  const M_PData& pd = player();
  std::printf(
      "ledger: day %.1f, 炼体 %.0f (%.0f), 修真 %.0f (%.0f), 灵石 %.0f, 仙玉 %.0f, 铜钱 %.0f\n",
      daysPassed(), double(pd.m_uBodyExp), double(pd.m_uB_ZhiZi), double(pd.m_uXiuZhenExp),
      double(pd.m_uX_ZhiZi), pd.getGoodsNum("灵石"), double(Session::m_oF_BaseC->xy),
      pd.getTongQian());
}

void paceWord(ScriptPlayer&, const Text& rest) {
  std::istringstream words(rest.str());
  std::string realm;
  double from = 0, to = 0;
  if (!(words >> realm >> from >> to)) throw ScriptFault("pace REALM DAY DAY");
  const Text reached = XiuLianJingJie::GI()->realmOf(player(), JJEnum::修真)->name;
  if (reached.has(realm) ? daysPassed() < from : daysPassed() >= to) {
    throw ScriptFault("on day " + toText(int(daysPassed())).str() + " he has " + reached.str());
  }
}

const bool taskWordsKnown =
    registerScriptWord("ledger", ledgerWord) && registerScriptWord("pace", paceWord) &&
    registerScriptWord("take", takeTaskWord) && registerScriptWord("claim", claimTaskWord);

}  // namespace
