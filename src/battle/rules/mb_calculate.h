#pragma once
#include "battle/rules/battle_result.h"

class BattleRoleC;
class BattleRoleData;
class BR_BaseAction;

// An ally who stepped in, and what it cost him.
struct BRC_Protect {
  Ref<BattleRoleC> m_oDef;
  int m_uBody = 0, m_uMofa = 0;
  int m_oSubMP = 0;
};

// Computes what an action does to a fighter, and applies it.
class MB_Calculate : public Counted {
 public:
  static MB_Calculate& GI();

  // The effect of the attacker's next action, or an estimate for another one.
  Ptr<BattleOneResult> getCalAtk(BattleRoleData& atk, BattleRoleData& def, BR_BaseAction* a);
  // Adds an effect to those of its kind.
  static void addToOneResult(BattleOneResult& to, RE_Type key, int value, const Text& tag = {});
  static void addTo(EffectMap& to, RE_Type key, int value, const Text& tag = {});
  // Applies a result, computed or recorded.
  const Ptr<BattleOneResult>& genCalAtk(BattleRoleData& atk, BattleRoleData& def,
                                        const Ptr<BattleOneResult>& result);
  void genCalAtk4State(BattleRoleData& def, BattleOneResult& result);
  // The health a fighter is about to have; talents may change it when it is 0. `a` is the
  // attacker's action for the target itself, none for allies who protect him.
  void CheckSubHP(BattleRoleData& atk, BattleRoleData& def, BattleOneResult& result, int& defHP,
                  const BR_BaseAction* a);

 private:
  // Lets an ally take what he has taken over from the target.
  void protect(BattleRoleData& atk, BattleRoleC& target, BattleOneResult& result, const Text& key,
               const EffectMap& taken);
};
