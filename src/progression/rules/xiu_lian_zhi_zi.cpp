#include "progression/rules/xiu_lian_zhi_zi.h"

#include "data/game_data_load.h"

Ptr<XiuLianZhiZi> XiuLianZhiZi::m_sXiuLianZhiZi;

void XiuLianZhiZi::onStart() {
  m_sXiuLianZhiZi = this;
  m_oData = G_Fun::loadTable<ZhiZiDataList>("/General/config_zhizi.json", &ZhiZiOneData::name);
}

Ptr<ZhiZiOneData> XiuLianZhiZi::getD(int num, JJEnum type) const {
  Ptr<ZhiZiOneData> last;
  for (const auto& [id, row] : m_oData->data) {
    if (row->getType() != type) continue;
    last = row;
    if (row->from <= num && num < row->to) break;
  }
  return last;
}
