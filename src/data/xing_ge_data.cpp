#include "data/xing_ge_data.h"

#include "data/game_data_load.h"
#include "persons/rules/manage_person.h"

const Ptr<XingGeData>& XingGeData::GI() {
  static const Ptr<XingGeData> one = New;
  return one;
}

void XingGeData::Init() {
  m_oData = G_Fun::loadTable<XingGeDataD>("/General/config_XingGe.json", &XingGeDataOneD::name);
}

float XingGeData::getXG_Rate(const Text& to, const Text& from) const {
  const Ptr<XingGeDataOneD> row = from.isNone() ? nullptr : getDByName(to);
  if (!row) return 1;
  return row->xg_like.has(from) ? 2 : row->xg_hate.has(from) ? 0.5f : 1;
}

float XingGeData::getXG_Rate4PD(const Ptr<M_PData>& pd, const Text& o_n) const {
  const Ptr<M_PData> other = ManagePerson::GI()->getPDByName(o_n);
  if (!other || !other->m_oTF_D->m_sTF_XG || !pd->m_oTF_D->m_sTF_XG) return 1;
  return getXG_Rate(other->m_oTF_D->m_sTF_XG, pd->m_oTF_D->m_sTF_XG);
}

const Ptr<LiChangData>& LiChangData::GI() {
  static const Ptr<LiChangData> one = New;
  return one;
}

void LiChangData::Init() {
  m_oData = G_Fun::loadTable<LiChangDataD>("/General/config_LiChang.json", &LiChangDataOneD::name);
}

Ptr<LiChangDataOneD> LiChangData::getDByNum(int num) const {
  for (const auto& [id, row] : m_oData->data) {
    if (row->from <= num && num <= row->to) return row;
  }
  return m_oData->data.get("1");
}
