#include "craft/rules/lian_qi_ma.h"

#include "core/tools.h"
#include "data/game_data_load.h"
#include "data/manage_explains.h"

Ptr<LianQi_Ma> LianQi_Ma::m_sLianQi_Ma;

void LianQiOne_D::init() {
  AddMMD = New;
  for (const Text& range : AddV) AddMMD.add(G_Fun::getMinMaxD(range));
  if (AddMMD.count() != AddV.count() || AddMMD.count() != AddK.count()) {
    logError("AddMMD.Count != AddV.Count " + name);
  }
}

Ptr<explainsData> LianQiOne_D::toED(bool is_Add_Sell) const {
  Ptr<explainsData> ed = New;
  ed->name = name;
  ed->explain = explan;
  ed->type = type;
  ed->showColor = showColor;
  ed->MatK = MatK;
  ed->MatV = MatV;
  ed->bigJJ = bigJJ;
  ed->b_rate = b_rate;
  ed->b_num = b_num;
  ed->JJ_Idx = JJ_Idx;
  ed->QH_K = QH_K;
  ed->QH_V = QH_V;
  ed->skill_k = skill_k;
  ed->skill_v = skill_v;
  ed->lqf_lv = lqf_lv;
  ed->ShuLian = ShuLian;
  ed->JJ = JJ;
  if (is_Add_Sell) {
    Ptr<explainsData> known = ME::ManageExplains::GI()->getExplainByName(name);
    if (known) ed->Sell_BD_LS = known->Sell_BD_LS;
  }
  return ed;
}

int LianQiID::getJJ() const {
  Ptr<LianQiOne_D> recipe = LianQi_Ma::GI()->getD().get(toText(lq_id));
  return recipe ? recipe->JJ : 0;
}

void LianQi_Ma::OnStart() {
  m_sLianQi_Ma = this;
  m_oData = G_Fun::loadTable<LianQi_D>("/100/config_lianqi.json", &LianQiOne_D::name);
  ME::ManageExplains& catalogue = *ME::ManageExplains::GI();
  for (const auto& [id, recipe] : m_oData->data) {
    recipe->init();
    catalogue.addExp4LianQi(recipe);
  }
  catalogue.InitEnd();
  for (const auto& [id, recipe] : m_oData->data) {
    recipe->showColor = catalogue.getColorByJJ(recipe->JJ_Idx);
  }
}

Ptr<LianQiOne_D> LianQi_Ma::getByGI_ID(const Text& id, const Text& gi_type) const {
  if (gi_type == "炼器符") return getByLQF_GI_ID(id);
  Ptr<LianQiID> parts = G_Fun::getObFromJosn<LianQiID>(id);
  return parts ? m_oData->data.get(toText(parts->lq_id)) : Ptr<LianQiOne_D>();
}

Ptr<LianQiOne_D> LianQi_Ma::getByLQF_GI_ID(const Text& id) const {
  Ptr<LianQiFuID> parts = G_Fun::getObFromJosn<LianQiFuID>(id);
  if (!parts) return {};
  Text name = ME::ManageExplains::getLQF_Name(parts->lv);
  Ptr<explainsData> ed = ME::ManageExplains::GI()->getExplainByName(name);
  if (!ed) return {};
  Ptr<LianQiOne_D> charm = New;
  charm->name = ed->name;
  charm->JJ_Idx = ed->JJ_Idx;
  charm->type = ed->type;
  charm->explan = ed->explain;
  charm->showColor = ed->showColor;
  return charm;
}

List<Ptr<LianQiOne_D>> LianQi_Ma::getListD4Idx(int jjidx) const {
  List<Ptr<LianQiOne_D>> out = New;
  for (const auto& [id, recipe] : m_oData->data) {
    if (recipe->JJ_Idx == jjidx) out.add(recipe);
  }
  return out;
}
