#include "progression/rules/zm_skill_ma.h"

#include <algorithm>

#include "base/number.h"
#include "battle/rules/battle_role_data.h"
#include "core/copy.h"
#include "data/game_data_load.h"
#include "data/m_pdata.h"
#include "data/manage_explains.h"
#include "data/manage_wu_gong.h"

Ptr<ZM_Skill_Ma> ZM_Skill_Ma::m_sZM_Skill_Ma;

int ZM_SkillOneD::getIdx(int lv) const {
  for (int i = 0; i < max_lv.count() - 1; ++i) {
    if (max_lv[i] >= lv) return i;
  }
  return max_lv.count() - 1;
}

int ZM_SkillOneD::getHard(int lv) const {
  for (int i = 0; i < max_lv.count() && i < hard.count(); ++i) {
    if (max_lv[i] >= lv) return hard[i];
  }
  return hard.first();
}

int ZM_SkillOneD::getMaxLV(int lv) const {
  return max_lv.empty() ? 0 : max_lv[std::clamp(lv, 1, max_lv.count()) - 1];
}

Text ZM_SkillOneD::getMaxExpString(int lv, int propress, int bc_lv) const {
  int cap = getMaxLV(bc_lv);
  if (cap != 0 && lv == cap) return "已满级";
  return toText(propress) + "/" + getMaxExp(lv);
}

void ZM_SkillOneD::setMaxLV(int v) {
  max_lv = New;
  max_lv.resize(20, v);
}

Ptr<ZM_SkillOneD> ZM_SkillOneD::Clone() const {
  auto copy = make<ZM_SkillOneD>(*this);
  copy->max_lv = max_lv.copy();
  copy->jj_idx = jj_idx.copy();
  copy->hard = hard.copy();
  return copy;
}

void ZM_Skill_Ma::OnStart() {
  if (m_sZM_Skill_Ma) return;
  m_sZM_Skill_Ma = this;
  m_oData = G_Fun::loadTable<ZM_SkillD>("/100/config_zm_skills.json", &ZM_SkillOneD::name);
  for (const auto& [key, row] : m_oData->data) {
    m_oData->type_data.need(row->type).add(row);
  }
}

List<Ptr<explainsData>> ZM_Skill_Ma::getWuGongList() const {
  List<Ptr<explainsData>> all = New;
  for (const char* kind : {"武技", "法术", "内功", "心法"}) {
    List<Ptr<explainsData>> arts = ME::ManageExplains::GI()->getTypeList(kind);
    arts.sort([](auto& a, auto& b) { return a->JJ_Idx < b->JJ_Idx; });
    all.addAll(arts);
  }
  return all;
}

void ZM_Skill_Ma::GameInitEnd() {
  for (const Ptr<explainsData>& e : getWuGongList()) {
    if (e->JJ_Idx < 2 || e->name == "五行诀") continue;
    Ptr<BR_BaseAction> art = ManageWuGong::GI()->getBRByName(e->name);
    if (!art) {
      logError("no art for the catalogue's " + e->name);
      continue;
    }
    Ptr<ZM_SkillOneD> row = New;
    row->name = e->name;
    row->explain = e->explain;
    row->type = e->type;
    row->is_zm_sp = e->is_zm_use_sp;
    row->setMaxLV(10);
    row->hard = {e->JJ_Idx / 2 + art->br_lv * 2 + 2};
    if (m_oData->name_data.tryAdd(row->name, row)) m_oData->type_data.need(row->type).add(row);
  }
}

List<Ptr<ZM_SkillOneD>> ZM_Skill_Ma::getListType(const Text& s, const Text& wg_deng_jie,
                                                 int idx) const {
  List<Ptr<ZM_SkillOneD>> out = New;
  bool any = !wg_deng_jie || wg_deng_jie == "所有";
  for (const Ptr<ZM_SkillOneD>& row : m_oData->type_data.get(s)) {
    if (!any) {
      Ptr<BR_BaseAction> art = ManageWuGong::GI()->getBRByName(row->name);
      if (!art || !(ME::ManageExplains::getDJ_S(art->br_lv) == wg_deng_jie)) continue;
    }
    Ptr<explainsData> e;
    if (idx != -1) e = ME::ManageExplains::GI()->getExplainByName(row->name);
    if (!e || e->JJ_Idx == idx) out.add(row);
  }
  return out;
}

void ZM_Skill_Ma::fixBattleSkill(BattleRoleData& d, const M_PData& pd) {
  if (!m_sZM_Skill_Ma) return;
  for (const auto& [name, skill] : pd.m_oZM_SK->m_oDic) {
    if (!name.has("修炼")) continue;
    Ptr<ZM_SkillOneD> row = m_sZM_Skill_Ma->getDByName(name);
    if (!row) continue;
    float f = 1 + row->xl_add * float(skill->lv);
    auto raise = [&](int& v) { v = toInt(float(v) * f); };
    if (row->xl_key == "物攻") raise(d.body_atk);
    if (row->xl_key == "物防") raise(d.body_def);
    if (row->xl_key == "魔防") raise(d.mofa_def);
    if (row->xl_key == "魔攻") raise(d.mofa_atk);
    if (row->xl_key == "速度") d.m_fSpeed *= f;
  }
}
