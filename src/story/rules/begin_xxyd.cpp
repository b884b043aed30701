#include "story/rules/begin_xxyd.h"

#include "data/game_data_load.h"

BeginXXYD& BeginXXYD::GI() {
  static BeginXXYD m_sBeginXXYD;
  return m_sBeginXXYD;
}

void BeginXXYD::Init() {
  m_oData = G_Fun::loadTable<BeginXXYDD>("/General/config_begin_yindao.json");
  for (const auto& [id, step] : m_oData->data) m_oData->list_data.need(step->type).add(step);
}
