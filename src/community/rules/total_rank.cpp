#include "community/rules/total_rank.h"

#include "data/game_data_load.h"

TotalRank& TotalRank::GI() {
  static TotalRank one;
  return one;
}

void TotalRank::Init() {
  if (!getD().empty()) return;
  const auto table = G_Fun::loadTable<TotalRankD>("/General/config_total_rank.json");
  for (const auto& [key, group] : table->data) {
    if (group && !getD4Name(group->name) && !getIdxD(group->idx)) m_oData->data.add(key, group);
  }
}

Ptr<TotalRankOneD> TotalRank::getD4Name(const Text& name) const {
  for (const auto& [key, group] : getD()) {
    if (group->name == name) return group;
  }
  return nullptr;
}

Ptr<TotalRankOneD> TotalRank::getIdxD(int idx) const {
  for (const auto& [key, group] : getD()) {
    if (group->idx == idx) return group;
  }
  return nullptr;
}

Ptr<TotalRankOneD> TotalRank::getD4Day(int day) const {
  Ptr<TotalRankOneD> found;
  for (const auto& [key, group] : getD()) {
    if (group->isIn(day)) found = group;
  }
  return found;
}
