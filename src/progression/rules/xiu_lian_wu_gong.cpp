#include "progression/rules/xiu_lian_wu_gong.h"

#include "core/tools.h"
#include "data/game_data_load.h"

Ptr<XiuLianWuGong> XiuLianWuGong::m_sXiuLianWuGong;

void XiuLianWuGong::onStart() {
  m_sXiuLianWuGong = this;
  m_oData = G_Fun::loadTable<WuGongDataList>("/General/config_wugongLV.json");
  maxDicExp = New;
  int sum = 0;
  maxDicExp.set(0, 0);
  for (const auto& [id, row] : m_oData->data) {
    sum += row->needExp;
    maxDicExp.set(maxDicExp.count(), sum);
    m_oData->lv_data.add(G_Fun::String2Int(row->id), row);
  }
}

Ptr<WuGongOneData> XiuLianWuGong::getDByLV(int lv, bool isNoPass) const {
  return m_oData->lv_data.get(isNoPass && lv > 10 ? 10 : lv);
}
