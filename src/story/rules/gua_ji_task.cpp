#include "story/rules/gua_ji_task.h"

#include <algorithm>
#include <utility>

#include "data/game_data_load.h"
#include "data/m_pdata.h"

namespace {

double higherTrackOf(const M_PData& person) {
  return std::max(person.m_uBodyExp, person.m_uXiuZhenExp);
}

}  // namespace

void GuaJiTaskOneD::init() const {
  if (addkey.isNone() != addValue.isNone() || addkey.count() != addValue.count()) {
    logError("GuaJiTaskOneD init Error");
  }
}

bool GuaJiTaskOneD::needsBreakthrough(const M_PData& person) const {
  return person.m_uJJ_Idx < needIdx;
}

bool GuaJiTaskOneD::isTooHardFor(const M_PData& person) const {
  return higherTrackOf(person) < minExp;
}

bool GuaJiTaskOneD::isOutgrownBy(const M_PData& person) const {
  return higherTrackOf(person) > maxExp;
}

Ptr<GuaJiTask> GuaJiTask::GI() {
  static Ptr<GuaJiTask> one = New;
  return one;
}

void GuaJiTask::Init() {
  if (std::exchange(read_, true)) return;
  const Text file = "/General/config_task_info.json";
  Ptr<GuaJiTaskD> table = G_Fun::loadTable<GuaJiTaskD>(file);
  try {
    for (const auto& [id, task] : table->data) {
      task->init();
      if (!table->name_data.tryAdd(task->name, task)) {
        throw GameError("row " + id.str() + " repeats the name " + task->name.str());
      }
    }
    m_oData = table;
  } catch (...) {
    G_Fun::reportTable(file);
  }
}
