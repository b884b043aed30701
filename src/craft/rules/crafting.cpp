#include "craft/rules/crafting.h"

#include <algorithm>
#include <cmath>

#include "base/number.h"
#include "core/json.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/m_pdata.h"
#include "data/manage_explains.h"
#include "data/mirror.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/xiu_lian_jing_jie.h"

namespace crafting {
namespace {

int successRate(int proficiency, int aptitude, int asked) {
  return std::max(toInt(float(proficiency) / float(asked) * 100 * float(aptitude) / 60), 1);
}

Ptr<JingJieOneData> realmRowFor(const explainsData& e) {
  return XiuLianJingJie::GI()->getCanToJJ(e.JJ, false, true);
}

const bool craftsAreMirrored = Mirror::extensions.add([](Mirror& mirror) {
  const M_PData& pd = player();
  mirror.numbers.set("proficiency in pills", pd.m_oLS->ld_sld);
  mirror.numbers.set("proficiency in refining", pd.m_oLS->lq_sld);
  for (const auto& [name, skill] : pd.m_oZM_SK->m_oDic) {
    mirror.numbers.set("level of skill " + name, skill->lv);
    mirror.numbers.set("progress of skill " + name, skill->propress);
  }
  for (const auto& [element, held] : pd.m_oLC_D->m_oDic) {
    mirror.numbers.set("pool total of " + element, held->getSum());
    mirror.numbers.set("pool average of " + element, held->getAVG());
  }
});

}  // namespace

double smithsPrice(int lv) {
  if (lv <= 1) return 300;
  return 300 + std::trunc((std::pow(2.5f, float(lv - 1)) - 1) * 300);
}

Ptr<GoodsInfoData> wornPiece(M_PData& pd, const Text& kind) {
  const Ptr<PDEquipData> worn = pd.getPDEDByType(kind);
  return worn ? worn->getGID(Ptr(&pd)) : nullptr;
}

Text objectionToSmithsWork(M_PData& pd, const Text& kind) {
  const Ptr<GoodsInfoData> piece = wornPiece(pd, kind);
  if (!piece) return "你还没有装备上" + kind + "。";
  return pd.m_uTongQian < smithsPrice(piece->lv) ? "你没有足够的金钱强化" + kind + "。" : Text();
}

int pillRate(const M_PData& pd, const explainsData& pill) {
  return pill.ShuLian == 0 ? 1 : successRate(pd.m_oLS->ld_sld, pd.m_oLS->ld_zz, pill.ShuLian);
}

int refiningRate(const M_PData& pd, const explainsData& recipe) {
  return recipe.ShuLian == 0 ? 100 : successRate(pd.m_oLS->lq_sld, pd.m_oLS->lq_zz, recipe.ShuLian);
}

Ptr<explainsData> recipeOf(const Text& name) {
  if (const auto recipe = LianQi_Ma::GI()->getDByName(name)) return recipe->toED(false);
  return ME::ManageExplains::GI()->getExplainByName(name);
}

List<Ptr<explainsData>> meals() {
  List<Ptr<explainsData>> cooked = New;
  for (const Ptr<explainsData>& food : ME::ManageExplains::GI()->getShiWuList()) {
    if (!food->MatK.empty()) cooked.add(food);
  }
  return cooked;
}

bool isMaterial(const Text& goods) {
  for (const auto& [id, recipe] : LianQi_Ma::GI()->getD()) {
    if (recipe->MatK.has(goods) || recipe->QH_K.has(goods)) return true;
  }
  return bool(ME::ManageExplains::GI()->getDicExplains().values().find(
      [&](const Ptr<explainsData>& e) { return e->MatK.has(goods); }));
}

Text realmAskedFor(const explainsData& e) {
  return e.JJ == 0 ? Text("炼气期") : realmRowFor(e)->name;
}

bool isSkillWaived(const Text& talisman, const Text& recipe) {
  const Ptr<LianQiOne_D> piece = LianQi_Ma::GI()->getDByName(recipe);
  const Ptr<LianQiFuID> id = talisman ? G_Fun::getObFromJosn<LianQiFuID>(talisman) : nullptr;
  return piece && id && id->lv >= piece->lqf_lv;
}

Text objectionToMaking(const M_PData& pd, const explainsData& e, bool isSkillWaived) {
  const double exp = std::max<double>(pd.m_uBodyExp, pd.m_uXiuZhenExp);
  if (e.JJ != 0 && exp < realmRowFor(e)->from) {
    return format("境界需达到{0}。", realmAskedFor(e));
  }
  const bool isSkilled = !e.skill_k || isSkillWaived || pd.getZM_SK_LV(e.skill_k) >= e.skill_v;
  return isSkilled ? nullptr : format("{0}等级需达到{1}。", e.skill_k, e.skill_v);
}

bool canMake(const M_PData& pd, const explainsData& e, bool isSkillWaived) {
  for (int i = 0; i < e.MatK.count(); ++i) {
    if (pd.getGoodsNum(e.MatK[i]) < e.MatV[i]) return false;
  }
  return !objectionToMaking(pd, e, isSkillWaived);
}

Text objectionToStrengthening(const GoodsInfoData& piece) {
  constexpr int kHighest = 15;  // shown as "+15", and stored as 16
  return piece.lv > kHighest ? "该装备已强化到最高等级。" : nullptr;
}

double getQH_Rate(const Text& name, int lv, double baseV) {
  return lv < 11 || name == "灵石" ? lv * baseV : baseV * 10 * std::pow(2, lv - 10);
}

}  // namespace crafting
