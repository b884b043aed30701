#include "progression/rules/tian_fu_data.h"

#include "core/list_tools.h"
#include "data/game_data_load.h"

void TianFuDataOneD::Init() {
  if (!G_Fun::CompareListNum(AddK, AddV)) logError("TianFuDataOneD Init");
  if (tf_type) explain += format("该天赋为{0}型天赋。", tf_type);
}

float TianFuDataOneD::getAdd4Key(const Text& key, int lv) const {
  float v = 0;
  for (int i = 0; i < AddK.count(); ++i) {
    if (AddK[i] == key) v = getAdd(i, lv);
  }
  return v;
}

Ptr<TianFuData> TianFuData::GI() {
  static Ptr<TianFuData> one = New;
  return one;
}

void TianFuData::Init() {
  m_oData = G_Fun::loadTable<TianFuDataD>("/General/config_tianfu.json", &TianFuDataOneD::name);
  for (const auto& [id, row] : m_oData->data) row->Init();
}
