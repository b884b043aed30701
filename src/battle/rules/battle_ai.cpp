#include "battle/rules/battle_ai.h"

#include "battle/rules/battle_role_c.h"
#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/battles.h"
#include "battle/rules/mb_init_action.h"
#include "core/copy.h"
#include "core/tools.h"

Ptr<Battle_AI> Battle_AI::Clone() const { return G_Fun::copyOf(*this).as<Battle_AI>(); }

namespace Battle_CS {
namespace {

Ptr<BR_BaseAction> byName(const List<Ptr<BR_BaseAction>>& actions, const Text& name) {
  for (const Ptr<BR_BaseAction>& a : actions) {
    if (a->m_sName == name) return a;
  }
  return nullptr;
}

bool isHealing(const BR_BaseAction& br) {
  return br.isTargetSameTeam && br.m_sTeamBuff != "聚灵阵" && br.m_sName != "待机";
}

}  // namespace

Ref<BattleRoleData> pick(const Ptr<Battle_OneAI>& rule, BR_BaseAction& br, BattleRoleData& atkD) {
  List<Ref<BattleRoleData>> targets = br.getCanToBRD(atkD.m_oBRC->m_oInitMB->mb, nullptr);
  if (targets.empty()) return nullptr;
  if (!rule) return G_Fun::getListRand(targets);
  if (rule->typeE == Battle_OneAI_E::默认选择目标) return nullptr;
  if (br.m_sTeamBuff == "聚灵阵") return G_Fun::getListRand(targets);
  switch (rule->typeE) {
    case Battle_OneAI_E::优先选择处于异常状态的目标: {
      Ref<BattleRoleData> found = getBRD4_ResetState(targets, *rule, atkD, br);
      return found ? found : getBRD4_MinHP(targets, *rule);
    }
    case Battle_OneAI_E::优先选择气血最少的目标: return getBRD4_MinHP(targets, *rule);
    default: return getBRD4_MaxSubHP(targets, *rule, atkD, br, atkD.m_oBRC->m_oInitMB->mb);
  }
}

Ptr<Battle_OneAI> thresholdRule(const Ptr<Battle_AI>& ai, const BattleRoleData& atkD,
                                const BR_BaseAction& br) {
  const Ptr<Battle_PD_AI> rules = ai && isHealing(br) ? ai->dicAI.get(atkD.name) : nullptr;
  const Ptr<Battle_OneAI> rule =
      rules ? rules->dicOneAI.get(nameOf(Battle_OneType_E::恢复技能)) : nullptr;
  const bool waits = rule && rule->typeE != Battle_OneAI_E::默认选择目标 && rule->minHP_Rate_V > 0;
  return waits ? rule : nullptr;
}

List<Battle_OneAI_E> getChooseE(Battle_OneType_E n) {
  using enum Battle_OneAI_E;
  List<Battle_OneAI_E> out = {默认选择目标, 优先选择气血最少的目标};
  out.add(n == Battle_OneType_E::进攻技能 ? 优先选择造成输出最高的目标
                                          : 优先选择处于异常状态的目标);
  return out;
}

Battle_CS_AI_Result getBR4_AI(const List<Ptr<BR_BaseAction>>& usable, const Ptr<Battle_AI>& ai,
                              BattleRoleData& atkD) {
  Battle_CS_AI_Result found, fallback;
  Ptr<Battle_PD_AI> rules = ai ? ai->dicAI.get(atkD.name) : nullptr;
  if (!rules) return found;
  List<Text>& priority = rules->idx_gf_AI;
  if (!priority.has("普攻")) priority.add("普攻");
  if (priority.count() == atkD.m_oAI_List.count() + 1) atkD.m_oAI_List.clear();

  for (Text name : priority) {
    Ptr<BR_BaseAction> br = name == "待机" ? nullptr : byName(usable, name);
    if (!br) continue;
    auto kind = isHealing(*br) ? Battle_OneType_E::恢复技能 : Battle_OneType_E::进攻技能;
    Ref<BattleRoleData> target = pick(rules->dicOneAI.get(nameOf(kind)), *br, atkD);
    if (!target) continue;
    if (!atkD.m_oAI_List.has(name)) {
      found = {br, target};
      break;
    }
    fallback = {br, target};
  }
  if (!found.to_brd && fallback.to_brd) return fallback;
  if (!found.br) return {};
  if (found.br->m_sName == "普攻") return fallback.to_brd ? fallback : Battle_CS_AI_Result();
  return found;
}

Ref<BattleRoleData> getBRD4_MinHP(const List<Ref<BattleRoleData>>& targets,
                                  const Battle_OneAI& rule) {
  Ref<BattleRoleData> best;
  for (const Ref<BattleRoleData>& d : targets) {
    bool counts =
        rule.minHP_Rate_V == 0 || float(d->hp) / float(d->max_hp) * 100 <= float(rule.minHP_Rate_V);
    if (counts && (!best || d->hp < best->hp)) best = d;
  }
  return best;
}

Ref<BattleRoleData> getBRD4_MaxSubHP(const List<Ref<BattleRoleData>>& targets, const Battle_OneAI&,
                                     BattleRoleData& atkD, BR_BaseAction& br, Battles* mb) {
  Ref<BattleRoleData> best;
  int most = 0;
  for (const Ref<BattleRoleData>& d : targets) {
    Ptr<BattleOneResult> trial = mb->m_oMBC->getCalAtk(atkD, *d, &br);
    int damage = trial->sum(RE_Type::hp_sub_mofa) + trial->sum(RE_Type::hp_sub_body);
    if (damage > most) {
      most = damage;
      best = d;
    }
  }
  return best;
}

Ref<BattleRoleData> getBRD4_ResetState(const List<Ref<BattleRoleData>>& targets,
                                       const Battle_OneAI&, BattleRoleData&, BR_BaseAction& br) {
  if (br.is_revive) {
    for (const Ref<BattleRoleData>& d : targets) {
      if (d->getIsDead()) return d;
    }
  }
  if (br.is_un_controll) {
    for (const Ref<BattleRoleData>& d : targets) {
      for (const auto& buff : d->m_oBRC->m_dicBuff) {
        if (buff.value->is_debuff) return d;
      }
    }
  }
  return nullptr;
}

float getBRD_AvgNG_Rate(const BattleRoleData& brd) {
  if (!brd.m_oBRDA || brd.m_oBRDA->m_DicNG.empty()) return 1;
  float sum = 0;
  for (const auto& e : brd.m_oBRDA->m_DicNG) {
    sum += (e.value->getBodyFixAtkRate() + e.value->getMofaFixAtkRate()) * 0.5f;
  }
  return sum / float(brd.m_oBRDA->m_DicNG.count());
}

}  // namespace Battle_CS
