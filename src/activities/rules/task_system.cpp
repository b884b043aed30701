#include "activities/rules/task_system.h"

#include <algorithm>

#include "base/log.h"
#include "data/game_data_load.h"
#include "data/m_pdata.h"
#include "progression/rules/xiu_lian_jing_jie.h"

namespace {

constexpr TaskSystem::Place kTaskPlaces[] = {
    {"购买仙玉", -1, -2, "神秘商人"}, {"炼丹房", 3, 0, "丹炉"}, {"种植", -3, 2, nullptr},
    {"挖矿", -4, -2, "矿脉"},         {"炼制", 2, 1, "工坊"},   {"出售", -1, -2, "商会会长"},
    {"探寻", 0, 0, "三界"},           {"奇遇", 0, 0, "管家"},   {"历练", 0, 0, "三界"},
    {"宗门", 0, 3, "欧阳立"},         {"天道", 0, 0, "三界"},   {"论道", 3, -2, "颜如玉"},
    {"绑定账号", 0, 1, "迎新使者"},   {"切磋", 0, -1, "挑战"},
};

bool areTaskRewardsPaired(const List<Text>& names, const List<int>& counts) {
  return names.isNone() == counts.isNone() && names.count() == counts.count();
}

// The stage of his higher track, from 1.
int stageForTasks(const M_PData& pd) {
  const XiuLianJingJie& realms = *XiuLianJingJie::GI();
  return std::max(realms.realmOf(pd, JJEnum::炼体)->sub_jj,
                  realms.realmOf(pd, JJEnum::修真)->sub_jj);
}

}  // namespace

void TaskSystemOneD::init() const {
  if (!areTaskRewardsPaired(r_name, r_num)) printError("G_Fun.CompareListNum(r_name,r_num)");
  if (!areTaskRewardsPaired(lq_r_name, lq_r_num)) {
    printError("G_Fun.CompareListNum(lq_r_name,lq_r_num)");
  }
  if (!lq_r_name.isNone() && time != 1) printError("lq_r_name != null && time != 1");
}

void TaskSystemOneD::printError(const Text& s) const { logError(name + " " + s); }

TaskSystem& TaskSystem::GI() {
  static TaskSystem one;
  return one;
}

void TaskSystem::Init() {
  m_oData =
      G_Fun::loadTable<TaskSystemD>("/General/config_task_system.json", &TaskSystemOneD::name);
  for (const auto& [id, task] : m_oData->data) task->init();
}

List<Text> TaskSystem::getTypeList() const {
  List<Text> types = New;
  for (const auto& [name, task] : getNameD()) {
    if (!types.has(task->type)) types.add(task->type);
  }
  types.sort([](const Text& a, const Text& b) { return a.str() < b.str(); });
  return types;
}

std::span<const TaskSystem::Place> TaskSystem::places() { return kTaskPlaces; }

const TaskSystem::Place* TaskSystem::getPlace(const Text& jump) {
  for (const Place& place : places()) {
    if (jump == place.name) return &place;
  }
  return nullptr;
}

bool TaskSystem::isCanDoOne(const M_PData& pd, const DB_TS_Dic& state, const TaskSystemOneD& task) {
  if (state.process_dic.has(task.name)) return false;
  if (task.from_jj != -1) {
    const int stage = stageForTasks(pd);
    if (stage < task.from_jj || stage > task.to_jj) return false;
  }
  const Ptr<DB_TS_Complate> done = state.complete_dic.get(task.name);
  if (!done) return true;
  return task.isDaily() ? done->num < task.time : task.isOneTime() && task.time < 1;
}

TaskSystem::ByType TaskSystem::getCanDoDic(const M_PData& pd, const DB_TS_Dic& state,
                                           const Text& type) const {
  ByType open = New;
  for (const auto& [name, task] : getNameD()) {
    if ((type.empty() || task->type == type) && isCanDoOne(pd, state, *task)) {
      open.need(task->type).add(task);
    }
  }
  return open;
}

bool TaskSystem::hasLaterTasks(const M_PData& pd, const Text& type) const {
  const int stage = stageForTasks(pd);
  for (const auto& [name, task] : getNameD()) {
    if (task->type == type && task->from_jj > stage) return true;
  }
  return false;
}

bool TaskSystem::flush4Task(DB_TS_Dic& state, const TaskSystemOneD& task, int now,
                            int (*dayOf)(int)) {
  const Ptr<DB_TS_Complate> done = state.complete_dic.get(task.name);
  if (!done || !task.isDaily() || dayOf(done->time) == dayOf(now)) return false;
  done->time = now;
  done->num = 0;
  return true;
}
