// What one action does to one fighter: who steps in, what it hurts, drains, heals and changes.
#include "battle/rules/battle_role_c.h"
#include "battle/rules/battles.h"
#include "battle/rules/br_base_action.h"
#include "battle/rules/calculate.h"
#include "battle/rules/mb_init_action.h"
#include "core/tools.h"
#include "progression/rules/tian_fu_data.h"

namespace {

// The living allies of a fighter who step in for him. A roll is drawn for each of them, whatever
// else keeps him from it.
std::vector<BattleRoleData*> protectors(const BR_BaseAction& action, const BattleRoleData& target) {
  std::vector<BattleRoleData*> out;
  const BattleRoleData& attacker = *action.m_oData;
  for (Ptr<BattleRoleC>& c : attacker.m_oBRC->m_oInitMB->mb->getRoles(
           target.m_bIsLeft, attacker.m_oBRC->m_sRecName, true)) {
    BattleRoleData& ally = *c->m_oBRD;
    if (&ally == &target || action.m_aryTargetD.has(&ally)) continue;
    int chance =
        action.isMoFaAction
            ? ally.m_uProtectRate
            : toInt((1 - float(attacker.m_uWuJi_ThroughRate) / 100) * float(ally.m_uProtectRate));
    if (G_Fun::getIsRandIn(chance, 100) && !c->isInStateBuff("隐身") && ally.m_fSpeed != 0) {
      out.push_back(&ally);
    }
  }
  return out;
}

// Notes what each ally takes in the target's place; answers the share that is left for him.
float shareWithAllies(BR_BaseAction& action, const BattleRoleData& target,
                      BattleOneResult& result) {
  const std::vector<BattleRoleData*> allies = protectors(action, target);
  if (allies.empty()) return 1;
  BattleRoleData& own = *action.m_oData;
  const float part = 0.6f / float(allies.size());
  for (BattleRoleData* ally : allies) {
    BattleOneResult absorbed;
    absorbed.isCheckWH = result.isCheckWH;
    const int body = Calculate::getBodyAtk(own, *ally, action, &absorbed, part, false);
    const int mofa = Calculate::getMofaAtk(own, *ally, action, &absorbed, part, false);
    EffectMap taken = New;
    MB_Calculate::addTo(taken, RE_Type::mp_sub4NG, absorbed.sum(RE_Type::mp_sub4NG));
    MB_Calculate::addTo(taken, RE_Type::hp_sub_body, body);
    MB_Calculate::addTo(taken, RE_Type::hp_sub_mofa, mofa);
    result.m_dic_protect.set(ally->getD_Name(), taken);
  }
  return 0.4f;
}

// Notes the damage of one kind, and what the attacker drains of it.
void hurt(BattleOneResult& result, RE_Type kind, int damage, float hpRate, float mpRate) {
  MB_Calculate::addToOneResult(result, kind, damage);
  if (hpRate > 0) {
    MB_Calculate::addToOneResult(result, RE_Type::absorb_hp_add, toInt(hpRate * float(damage)));
  }
  if (mpRate > 0) {
    MB_Calculate::addToOneResult(result, RE_Type::absorb_mp_add, toInt(mpRate * float(damage)));
  }
}

// In percent; −1 when the action doesn't stun.
int stunChance(const BR_BaseAction& action, const BattleRoleData& target) {
  float rate = action.m_fBuff_YunXuanRate + float(action.uLV) * 0.005f;
  if (action.m_fBuff_YunXuanRate == 0 || rate <= 0) return -1;
  int lead = (action.m_oData->ShenShiQD - target.ShenShiQD_FY) / 10;
  return toInt(std::max(0.f, std::min(80.f, 30 + rate * float(lead))));
}

// Whether an attack strikes a second time.
bool rollCombo(const BR_BaseAction& action) {
  const BattleRoleData& own = *action.m_oData;
  const int rate = action.isMoFaAction ? own.m_oMoFaLianJiRate : own.m_uBodyLianJiRate;
  return rate > 0 && G_Fun::getIsRandIn(rate, 100);
}

// Notes what an art does for the state of an ally: he stands up, or is freed from control.
void restoreAlly(const BR_BaseAction& action, const BattleRoleData& ally, BattleOneResult& result) {
  if (action.is_revive && ally.getIsDead()) MB_Calculate::addToOneResult(result, RE_Type::复活, 1);
  if (!action.is_un_controll) return;
  for (const auto& buff : ally.m_oBRC->m_dicBuff) {
    if (buff.value->is_debuff) return MB_Calculate::addToOneResult(result, RE_Type::解控, 1);
  }
}

// Notes the talent that revives a fighter if this hit fells him. One with "复活几率" works by
// chance.
void noteRevivalTalent(const BattleRoleC& c, BattleOneResult& result) {
  if (c.hasRisen) return;
  for (const auto& [name, learned] : c.m_oBRD->m_oTF_Dic) {
    const Ptr<TianFuDataOneD> row = TianFuData::GI()->getDByName(learned->name);
    if (!row || row->getAdd4Key("复活状态", learned->lv) <= 0) continue;
    const int rate = toInt(row->getAdd4Key("复活几率", learned->lv));
    if (rate > 0 && !G_Fun::getIsRandIn(rate, 100)) continue;
    Ptr<BattleOneRandState> state = New;
    state->name = learned->name;
    state->type = "天赋";
    state->to_pd = c.m_oBRD->getD_Name();
    result.m_dic_Rand_state.need(state->to_pd).set(state->name, state);
    return;
  }
}

}  // namespace

Ptr<BattleOneResult> BR_BaseAction::getEffectOneRole(BattleRoleData& br, bool isCheckBJ) {
  BattleRoleData& own = *m_oData;
  Ptr<BattleOneResult> result = New;
  auto record = [&](RE_Type key, int value) { MB_Calculate::addToOneResult(*result, key, value); };
  result->sAtkRole = own.getD_Name();
  result->sDefRole = br.getD_Name();

  bool critical = isBR_BaoJi && isCheckBJ;
  if (critical) record(RE_Type::暴击, 1);

  const BattleRoleC* c = own.m_oBRC.get();
  const bool isOnlineHit = isCheckBJ && c && c->m_oInitMB->oRecData->hasOnlineRules();
  if (isOnlineHit && isTargetSameTeam) restoreAlly(*this, br, *result);
  const bool isOnlineAttack = isOnlineHit && !isTargetSameTeam;
  result->isCheckWH = isOnlineAttack;
  if (isOnlineAttack && rollCombo(*this)) result->a_times = 2;

  const bool canBeShared = !isTargetSameTeam && isCheckBJ && m_aryTargetD;
  const float share = canBeShared ? shareWithAllies(*this, br, *result) : 1;
  for (int hit = 0; hit < std::max(result->a_times, 1); ++hit) {
    if (own.mofa_atk >= 1) {
      const int damage = Calculate::getMofaAtk(own, br, *this, result.get(), share, true);
      hurt(*result, RE_Type::hp_sub_mofa, damage, AbsorbHPMofaRate(), AbsorbMPMofaRate());
    }
    if (m_fBodyAtk_BodyRate > 0 || m_fBodyAtk_MofaRate > 0) {
      const int damage = Calculate::getBodyAtk(own, br, *this, result.get(), share, true);
      hurt(*result, RE_Type::hp_sub_body, damage, AbsorbHPBodyRate(), AbsorbBodyMPRate());
    }
  }
  if (isOnlineAttack) {
    noteRevivalTalent(*br.m_oBRC, *result);
    for (const auto& ally : result->m_dic_protect) {
      noteRevivalTalent(*c->m_oInitMB->getBR(ally.key), *result);
    }
  }

  if (m_sTeamBuff == "聚灵阵") {
    int living =
        own.m_oBRC->m_oInitMB->mb->getRoles(own.m_bIsLeft, own.m_oBRC->m_sRecName, true).count();
    float strength = getTeamBuffQiangDu() * float(own.mofa_atk) / float(std::max(living, 1));
    record(RE_Type::聚灵, toInt((critical ? 1.5f : 1.f) * strength));
  }
  if (int chance = stunChance(*this, br); chance >= 0 && G_Fun::getIsRandIn(chance, 100)) {
    record(RE_Type::buff_晕眩, 1);
  }
  if (m_fBuff_JianSuRate > 0 && G_Fun::getIsRandIn(toInt(m_fBuff_JianSuRate * 100), 100)) {
    record(RE_Type::buff_减速, 1);
  }
  if (m_uSubNG_LV >= 1) record(RE_Type::SubNG_LV, Calculate::getNG_SubLV(own, br, *this));
  if (m_fAddHp_BodyRate > 0 || m_fAddHp_MofaRate > 0) record(RE_Type::hp_add, getAddHP(&own));
  if (m_fAddMp_MaxRate > 0) record(RE_Type::mp_add, getAddMP(&own));
  return result;
}
