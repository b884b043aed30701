#include "battle/rules/mb_calculate.h"

#include "battle/rules/battle_role_c.h"
#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/battles.h"
#include "battle/rules/mb_init_action.h"
#include "progression/rules/tian_fu_data.h"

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
  if (FighterView* v = d.m_oBRC->view()) v->Tips4NameL(text);
}

// What a hit comes to, summed up from its effects.
struct Blow {
  int body = 0, mofa = 0;  // damage; healing is less than 0
  int drainedHP = 0, drainedMP = 0;
  int absorbedBody = 0, absorbedMofa = 0;  // by shield and inner powers together
  int shieldBody = 0, shieldMofa = 0;
  int gathered = 0;
  bool isCritical = false;
};

void weakenShield(BattleRoleData& def, int value) {
  if (Ptr<BR_TeamBuff> buff = def.getTeamBuff()) buff->SubZhenQi(value);
}

// How much of a drained value has room.
int room(int value, int now, int max) { return std::min(now + value, max) - now; }

// Adds one effect to the hit, and does at once what doesn't wait for the whole of it.
void take(Blow& hit, BattleRoleData& atk, BattleRoleData& def, RE_Type kind, int v) {
  switch (kind) {
    case RE_Type::hp_sub_body: hit.body += v; break;
    case RE_Type::hp_sub_mofa: hit.mofa += v; break;
    case RE_Type::hp_add: hit.body = -v; break;
    case RE_Type::暴击: hit.isCritical = true; break;
    case RE_Type::聚灵: hit.gathered += v; break;
    case RE_Type::absorb_hp_add:
      if (int gain = room(v, atk.hp, atk.max_hp); gain >= 1) {
        hit.drainedHP = gain;
        atk.SetHP(atk.hp + gain);
      }
      break;
    case RE_Type::absorb_mp_add:
      if (int gain = room(v, atk.mp, atk.max_mp); gain >= 1) {
        hit.drainedMP = gain;
        atk.SetMP(atk.mp + gain);
      }
      break;
    case RE_Type::absorb_bodyAtk: hit.absorbedBody += v; break;
    case RE_Type::absorb_mofaAtk: hit.absorbedMofa += v; break;
    case RE_Type::buff_t_absorb_Body:
      hit.shieldBody = v;
      hit.absorbedBody += v;
      weakenShield(def, v);
      break;
    case RE_Type::buff_t_absorb_Mofa:
      hit.shieldMofa = v;
      hit.absorbedMofa += v;
      weakenShield(def, v);
      break;
    case RE_Type::mp_sub4NG: def.SetMP(def.mp - v); break;
    case RE_Type::buff_晕眩: def.m_oBRC->addBuff("晕眩", 0); break;
    case RE_Type::buff_减速: def.m_oBRC->addBuff("减速", 0); break;
    default: break;
  }
}

}  // namespace

int BattleOneResult::sum(RE_Type key) const { return sumOf(m_dicResult, key); }

MB_Calculate& MB_Calculate::GI() {
  static Ptr<MB_Calculate> m_sMB_Calculate = New;  // the program's
  return *m_sMB_Calculate;
}

Ptr<BattleOneResult> MB_Calculate::getCalAtk(BattleRoleData& atk, BattleRoleData& def,
                                             BR_BaseAction* a) {
  return a ? a->getEffectOneRole(def, false)
           : atk.m_oBRDA->m_oNowAction->getEffectOneRole(def, true);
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
  Blow hit;
  for (const auto& [kind, effects] : result->m_dicResult) {
    for (const Ptr<roleEffect>& e : effects) take(hit, atk, def, kind, e->value);
  }
  if (hit.isCritical) {
    hit.body = toInt(float(hit.body) * (1.2f + float(atk.m_uBaoJiAddRate) / 100));
    hit.mofa = toInt(float(hit.mofa) * (1.2f + float(atk.m_uMofaBaoJiAddRate) / 100));
  }
  for (const auto& [ally, taken] : result->m_dic_protect) protect(atk, defC, *result, ally, taken);

  if (hit.gathered != 0) {
    battle.oRecData->addTeamBuff("聚灵阵法", atk.m_bIsLeft, hit.gathered, false);
  }
  if (hit.gathered == 0 && hit.body == 0 && hit.mofa == 0) return result;
  defC.atkedAction(*atk.m_oBRC, {-hit.body, -hit.mofa, 0, hit.isCritical ? 1.2f : 1.f,
                                 hit.absorbedBody, hit.absorbedMofa, hit.shieldBody, hit.shieldMofa,
                                 hit.drainedHP, hit.drainedMP, result->a_times});
  battle.UpdateTeamBuffUI();
  int hp = def.hp - hit.body - hit.mofa;
  Ptr<BR_BaseAction> action = atk.m_oBRDA->m_oNowAction;
  CheckSubHP(atk, def, *result, hp, action.get());
  def.SetHP(hp);
  return result;
}

void MB_Calculate::protect(BattleRoleData& atk, BattleRoleC& target, BattleOneResult& result,
                           const Text& key, const EffectMap& taken) {
  Ptr<BattleRoleC> ally;
  for (const Ptr<BattleRoleC>& c :
       target.m_oInitMB->mb->getRoles(target.getIsLeft(), target.m_sRecName, true)) {
    if (c->m_oBRD->getD_Name() == key) ally = c;
  }
  if (!ally) return;
  const int body = sumOf(taken, RE_Type::hp_sub_body), mofa = sumOf(taken, RE_Type::hp_sub_mofa);
  const int qi = sumOf(taken, RE_Type::mp_sub4NG);
  ally->protectAction(target, body, mofa, qi);
  BattleRoleData& own = *ally->m_oBRD;
  int hp = own.hp - std::max(0, body + mofa);
  CheckSubHP(atk, own, result, hp, nullptr);
  own.SetHP(hp);
  own.SetMP(own.mp - qi);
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
        def.m_oBRC->updateHP();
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
    def.m_oBRC->hasRisen = true;
    defHP = toInt(v * float(def.max_hp) / 100);
    int mp = toInt(v * float(def.max_mp) / 100);
    if (def.mp < mp) def.SetMP(mp);
    tip(def, state.value->name + "！");
  }
}
