#include "data/dormant/manage_rumors.h"

#include "data/game_data_load.h"

Ptr<ManageRumors> ManageRumors::GI() {
  static Ptr<ManageRumors> one = New;
  return one;
}

void ManageRumors::onStart() {
  oRumorsList = G_Fun::loadTable<RumorsList>("/config_rumors.json");
  for (const auto& [id, row] : oRumorsList->data) oRumorsList->date_data.add(row->date, row);
}
