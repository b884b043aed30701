#include "battle/mb_calculate.h"

#include "battle/battle_role_c.h"
#include "battle/battle_role_data_a.h"
#include "battle/battle_role_v.h"
#include "battle/manager_battle.h"
#include "battle/mb_init_action.h"
#include "progression/tian_fu_data.h"

namespace {

int sumOf(const EffectMap& map, RE_Type key) {
  int sum = 0;
  for (const Ptr<roleEffect>& e : map.get(key)) sum += e->value;
  return sum;
}

// What a talent gives a fighter under a key; 0 when he hasn't learned it.
float talentValue(const BattleRoleData& d, const Text& talent, const Text& key) {
  Ptr<LearnSkillOneD> learned = d.getTF4Name(talent);
  Ptr<TianFuDataOneD> row = learned ? TianFuData::GI()->getDByName(talent) : nullptr;
  return row ? row->getAdd4Key(key, learned->lv) : 0;
}

void tip(const BattleRoleData& d, const Text& text) {
  if (BattleRoleV* v = d.m_oBRC->m_oBRV.get()) v->Tips4NameL(text);
}

// Gives health or qi to the attacker; answers how much of it had room.
int drained(int value, int now, int max) { return std::min(now + value, max) - now; }

}  // namespace

int BattleOneResult::sum(RE_Type key) const { return sumOf(m_dicResult, key); }

MB_Calculate* MB_Calculate::m_sMB_Calculate = nullptr;

MB_Calculate::MB_Calculate() { m_sMB_Calculate = this; }

MB_Calculate& MB_Calculate::GI() { return *m_sMB_Calculate; }

Ptr<BattleOneResult> MB_Calculate::getCalAtk(BattleRoleData& atk, BattleRoleData& def,
                                             BR_BaseAction* a) {
  return a ? a->getEffectOneRole(def, false) : atk.m_oBRDA->m_oNowAction->getEffectOneRole(def, true);
}

void MB_Calculate::addTo(EffectMap& to, RE_Type key, int value, const Text& tag) {
  if (value == 0) return;
  List<Ptr<roleEffect>>& list = to.need(key);
  if (list.empty()) {
    list.add(make<roleEffect>(key, value, tag));
  } else {
    list.first()->value += value;
  }
}

void MB_Calculate::addToOneResult(BattleOneResult& to, RE_Type key, int value, const Text& tag) {
  addTo(to.m_dicResult, key, value, tag);
}

const Ptr<BattleOneResult>& MB_Calculate::genCalAtk(BattleRoleData& atk, BattleRoleData& def,
                                                    const Ptr<BattleOneResult>& result) {
  BattleRoleC& defC = *def.m_oBRC;
  MB_InitAction& battle = *atk.m_oBRC->m_oInitMB;
  genCalAtk4State(def, *result);

  int body = 0, mofa = 0, shownHP = 0, shownMP = 0;
  int absorbedBody = 0, absorbedMofa = 0, shieldBody = 0, shieldMofa = 0, gathered = 0;
  bool critical = false;
  auto shield = [&](int value) {
    if (Ptr<BR_TeamBuff> buff = def.getTeamBuff()) buff->SubZhenQi(value);
  };
  for (const auto& kind : result->m_dicResult) {
    for (const Ptr<roleEffect>& e : kind.value) {
      int v = e->value;
      switch (kind.key) {
        case RE_Type::hp_sub_body: body += v; break;
        case RE_Type::hp_sub_mofa: mofa += v; break;
        case RE_Type::暴击: critical = true; break;
        case RE_Type::absorb_hp_add:
          if (int gain = drained(v, atk.hp, atk.max_hp); gain >= 1) {
            shownHP = gain;
            atk.SetHP(atk.hp + gain);
          }
          break;
        case RE_Type::absorb_mp_add:
          if (int gain = drained(v, atk.mp, atk.max_mp); gain >= 1) {
            shownMP = gain;
            atk.SetMP(atk.mp + gain);
          }
          break;
        case RE_Type::hp_add: body = -v; break;
        case RE_Type::buff_晕眩: defC.addBuff("晕眩", 0); break;
        case RE_Type::buff_减速: defC.addBuff("减速", 0); break;
        case RE_Type::absorb_bodyAtk: absorbedBody += v; break;
        case RE_Type::absorb_mofaAtk: absorbedMofa += v; break;
        case RE_Type::mp_sub4NG: def.SetMP(def.mp - v); break;
        case RE_Type::buff_t_absorb_Body:
          shieldBody = v;
          absorbedBody += v;
          shield(v);
          break;
        case RE_Type::buff_t_absorb_Mofa:
          shieldMofa = v;
          absorbedMofa += v;
          shield(v);
          break;
        case RE_Type::聚灵: gathered += v; break;
        default: break;
      }
    }
  }
  if (critical) {
    body = toInt(float(body) * (1.2f + float(atk.m_uBaoJiAddRate) / 100));
    mofa = toInt(float(mofa) * (1.2f + float(atk.m_uMofaBaoJiAddRate) / 100));
  }

  for (const auto& entry : result->m_dic_protect) {
    Ptr<BattleRoleC> ally;
    for (Ptr<BattleRoleC>& c : battle.mb->getRoles(def.m_bIsLeft, defC.m_sRecName, true)) {
      if (c->m_oBRD->getD_Name() == entry.key) ally = c;
    }
    if (!ally) continue;
    int b = sumOf(entry.value, RE_Type::hp_sub_body), m = sumOf(entry.value, RE_Type::hp_sub_mofa);
    int q = sumOf(entry.value, RE_Type::mp_sub4NG);
    ally->protectAction(defC, b, m, q);
    int hp = ally->m_oBRD->hp - std::max(0, b + m);
    CheckSubHP(atk, *ally->m_oBRD, *result, hp, nullptr);
    ally->m_oBRD->SetHP(hp);
    ally->m_oBRD->SetMP(ally->m_oBRD->mp - q);
  }

  if (gathered != 0) battle.oRecData->addTeamBuff("聚灵阵法", atk.m_bIsLeft, gathered, false);
  if (gathered == 0 && body == 0 && mofa == 0) return result;
  defC.atkedAction(-body, -mofa, 0, *atk.m_oBRC, critical ? 1.2f : 1.f, absorbedBody, absorbedMofa,
                   shieldBody, shieldMofa, shownHP, shownMP, result->a_times);
  battle.UpdateTeamBuffUI();
  int hp = def.hp - body - mofa;
  Ptr<BR_BaseAction> action = atk.m_oBRDA->m_oNowAction;
  CheckSubHP(atk, def, *result, hp, action.get());
  def.SetHP(hp);
  return result;
}

void MB_Calculate::genCalAtk4State(BattleRoleData& def, BattleOneResult& result) {
  for (const auto& kind : result.m_dicResult) {
    for (int i = 0; i < kind.value.count(); ++i) {
      if (kind.key == RE_Type::解控) {
        List<Text> names = New;
        for (const auto& buff : def.m_oBRC->m_dicBuff) {
          if (buff.value->is_debuff) names.add(buff.key);
        }
        for (const Text& name : names) def.m_oBRC->removeBuff(name);
      } else if (kind.key == RE_Type::复活) {
        def.SetHP(1);
        def.setIsDead(false);
      }
    }
  }
}

void MB_Calculate::CheckSubHP(BattleRoleData& atk, BattleRoleData& def, BattleOneResult& result,
                              int& defHP, const BR_BaseAction* a) {
  defHP = std::max(defHP, 0);
  if (a && defHP == 0 && !a->isMoFaAction) {
    if (float v = talentValue(atk, "连斩", "行动进度"); v != 0) {
      atk.fActionV += v / 100;
      tip(atk, "连斩！");
    }
  }
  Text key = def.getD_Name();
  Dic<Text, Ptr<BattleOneRandState>> states = result.m_dic_Rand_state.get(key);
  for (const auto& state : states) {
    if (state.value->type != "天赋") continue;
    if (defHP != 0) {
      result.m_dic_Rand_state.remove(key);
      continue;
    }
    float v = talentValue(def, state.value->name, "复活状态");
    if (v == 0) continue;
    defHP = toInt(v * float(def.max_hp) / 100);
    int mp = toInt(v * float(def.max_mp) / 100);
    if (def.mp < mp) def.SetMP(mp);
    tip(def, state.value->name + "！");
  }
}
