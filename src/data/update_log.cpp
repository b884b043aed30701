#include "data/update_log.h"

#include "data/game_data_load.h"

Ptr<UpdateLog> UpdateLog::GI() {
  static Ptr<UpdateLog> one = New;
  return one;
}

void UpdateLog::Init() {
  if (std::exchange(read_, true)) return;
  m_oData = G_Fun::loadTable<UpdateLogD>("/General/config_update_log.json");
}
