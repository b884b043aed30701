#include "battle/rules/br_ng.h"

#include "battle/rules/battle_role_c.h"
#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/calculate.h"
#include "battle/rules/mb_init_action.h"
#include "core/session.h"
#include "data/key_value.h"
#include "data/tag_colours.h"
#include "progression/rules/wu_xing_data.h"

namespace {

// How much the stronger mastery counts: 1 to 1.5.
float advantage(float stronger, float weaker) {
  return std::min(1.5f, std::max(1.f, (stronger + stronger) / weaker));
}

void addFix(List<Ptr<BR_NG_WH_FixOne>>& list, BR_WXType element, int percent) {
  for (const Ptr<BR_NG_WH_FixOne>& one : list) {
    if (one->wx == element) {
      one->rate += percent;
      return;
    }
  }
  list.add(make<BR_NG_WH_FixOne>(element, percent));
}

}  // namespace

BR_NG::BR_NG() : m_oAddSumLVBRD(New) {}

Ptr<BR_BaseAction> BR_NG::clone() const {
  auto copy = make<BR_NG>(*this);
  copy->m_aryTargetD_Name = m_aryTargetD_Name.copy();
  copy->m_aryTargetD = m_aryTargetD.copy();
  return copy;
}

void BR_NG::setAddBRD(const Ptr<BattleRoleData>& brd) {
  if (!brd) return;
  m_oAddBRD = brd;
  brd->max_hp = brd->hp;
  brd->max_mp = brd->mp;
}

Ptr<BattleRoleData> BR_NG::getAddBRD() const {
  return m_oAddBRD ? BattleRoleData::op_Multiply(*m_oAddBRD, getLV_Rate(true)) : nullptr;
}

void BR_NG::add_NG_LV() {
  if (m_uBattleRunLV > 8) return;
  ++m_uBattleRunLV;
  flushNGByLV();
}

void BR_NG::sub_NG_LV(int v) {
  m_uBattleRunLV = std::max(m_uBattleRunLV - v, 0);
  flushNGByLV();
}

void BR_NG::flushNGByLV() {
  if (m_oAddPerLVBRD) {
    m_oAddSumLVBRD = BattleRoleData::op_Multiply(*m_oAddPerLVBRD, float(m_uBattleRunLV));
  }
}

int BR_NG::getFixBodyAtkValue(int v, BattleOneResult* result, BattleRoleData& atk,
                              BattleRoleData& def, BR_BaseAction& atkAction) {
  return absorb(v, m_fBodyFixAtkRate, RE_Type::absorb_bodyAtk, result, atk, def, atkAction);
}

int BR_NG::getFixMofaAtkValue(int v, BattleOneResult* result, BattleRoleData& atk,
                              BattleRoleData& def, BR_BaseAction& atkAction) {
  return absorb(v, m_fMofaFixAtkRate, RE_Type::absorb_mofaAtk, result, atk, def, atkAction);
}

int BR_NG::absorb(int v, float perQi, RE_Type kind, BattleOneResult* result, BattleRoleData& atk,
                  BattleRoleData& def, BR_BaseAction& atkAction) {
  if (perQi == 0) return v;
  if (result && result->isCheckWH) {
    List<Ptr<BR_NG_WH_FixOne>> fixes = New;
    v = fixWuHang(v, atk, def, atkAction, *this, fixes);
  }
  if (v <= 1) return v;
  const BattleRoleData& own = *m_oData;
  int promised = result ? result->sum(RE_Type::mp_sub4NG) : 0;
  int need = toInt(std::ceil(float(v) / perQi));
  // A quarter of the qi is never spent.
  int free = std::max(own.mp - promised - roundToInt(float(own.max_mp) * 0.25f), 0);
  int absorbed = std::min(roundToInt(perQi * float(std::min(need, free))), v / 2);
  if (result) {
    MB_Calculate::addToOneResult(*result, RE_Type::mp_sub4NG,
                                 toInt(std::ceil(float(absorbed) / perQi)));
    MB_Calculate::addToOneResult(*result, kind, absorbed);
  }
  return std::max(v - absorbed, 1);
}

int BR_NG::fixWuHang(int v, BattleRoleData& atk, BattleRoleData& def, BR_BaseAction& atkAction,
                     BR_NG& ng, List<Ptr<BR_NG_WH_FixOne>>& listFix) {
  const MB_RecData& rec = *atk.m_oBRC->m_oInitMB->oRecData;
  if (!rec.hasOnlineRules() && Session::isStory()) return v;
  BR_WXType a0 = atkAction.getWXType(0), d0 = ng.getWXType(0);
  const Text& day = rec.m_sFengShui;
  int total = 0;
  for (const WX_CalClass& pair : getList(a0, d0)) {
    int w = roundToInt(pair.rate * float(v));
    float c = float(atk.GetWH(nameOf(a0))), e = float(def.GetWH(nameOf(d0)));
    if (nameOf(pair.atk) == day) c *= 1.15f;
    if (nameOf(pair.def) == day) e *= 1.15f;
    if (pair.def != BR_WXType::无 && Calculate::getBKZ(pair.atk) == pair.def) {
      float t = advantage(e, c);
      w = roundToInt(float(w) / t);
      addFix(listFix, pair.def, roundToInt((1 - t) * 100));
    }
    if (pair.def != BR_WXType::无 && Calculate::getKZ(pair.atk) == pair.def) {
      float t = advantage(c, e);
      w = roundToInt(t * float(w));
      addFix(listFix, pair.def, roundToInt((t - 1) * 100));
    }
    total += w;
  }
  return total;
}

List<Ptr<BR_NG_WH_FixOne>> BR_NG::fixesAgainst(BattleRoleData& atk, BattleRoleData& def,
                                               BR_BaseAction& atkAction) {
  List<Ptr<BR_NG_WH_FixOne>> fixes = New;
  for (const auto& e : def.m_oBRDA->m_DicNG) {
    if (auto* power = dynamic_cast<BR_NG*>(e.value.get()))
      fixWuHang(0, atk, def, atkAction, *power, fixes);
  }
  return fixes;
}

List<WX_CalClass> BR_NG::getListOne(BR_WXType e) {
  auto row = WuXingData::GI()->getDByName(nameOf(e));
  if (!row) return {{e, BR_WXType::无, 1}};
  List<WX_CalClass> out = New;
  for (int i = 0; i < row->n_list.count(); ++i) {
    out.add({enumOf<BR_WXType>(row->n_list[i], BR_WXType::无), BR_WXType::无,
             float(row->n_rate.get(i)) / 100});
  }
  return out;
}

List<WX_CalClass> BR_NG::getList(BR_WXType a, BR_WXType d) {
  List<WX_CalClass> out = New;
  for (const WX_CalClass& x : getListOne(a)) {
    for (const WX_CalClass& y : getListOne(d)) out.add({x.atk, y.atk, x.rate * y.rate});
  }
  return out;
}

void BR_NG::addBonusRows(List<Ptr<KeyValueO>>& rows) const {
  Ptr<BattleRoleData> add = getAddBRD();
  if (!add) return;
  const Colour green{0, 1, 0, 1}, red{1, 0, 0, 1};
  auto row = [&](const char* key, int value, Colour colour, const char* unit = "") {
    if (value > 0) rows.add(make<KeyValueO>(key, toText(value) + unit, colour));
  };
  auto tagged = [&](const char* key, int value) { row(key, value, tagColours.get(key)); };
  row("物暴几率", add->m_uBaoJiRate, green);
  row("物暴伤害", add->m_uBaoJiAddRate, green);
  row("法暴几率", add->m_uMoFaBaoJiRate, green);
  row("法暴伤害", add->m_uMofaBaoJiAddRate, green);
  row("神识攻击", add->ShenShiQD, green);
  row("神识防御", add->ShenShiQD_FY, green);
  row("保护几率", add->m_uProtectRate, green, "%");
  row("回合回血", add->per_hp_add, green);
  row("回合回蓝", add->per_mp_add, green);
  row("气血", add->hp, red);
  row("真气", add->mp, green);
  tagged("物伤", add->body_atk);
  tagged("物防", add->body_def);
  tagged("魔伤", add->mofa_atk);
  tagged("魔防", add->mofa_def);
  if (add->m_fSpeed != 0) {
    rows.add(make<KeyValueO>("速度", toText(add->getSpeed4Show()), tagColours.get("速度")));
  }
}
