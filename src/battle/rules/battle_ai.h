#pragma once
#include "battle/rules/battle_kinds.h"

class BattleRoleData;
class BR_BaseAction;
class Battles;

// Kinds of arts that a player gives rules for.
ENUM(Battle_OneType_E, 进攻技能, 恢复技能)

// Whom to prefer.
ENUM(Battle_OneAI_E, 默认选择目标, 优先选择造成输出最高的目标, 优先选择气血最少的目标,
     优先选择处于异常状态的目标)

struct Battle_OneAI : Record {
  Battle_OneType_E name = Battle_OneType_E::进攻技能;
  Battle_OneAI_E typeE = Battle_OneAI_E::默认选择目标;
  int minHP_Rate_V = 0;  // percent; only fighters at or below it count, 0 for all
  Battle_OneAI() = default;
  Battle_OneAI(Battle_OneType_E kind, Battle_OneAI_E rule, int minHP)
      : name(kind), typeE(rule), minHP_Rate_V(minHP) {}
  FIELDS(Battle_OneAI, name, typeE, minHP_Rate_V)
};

// How one person fights: his arts by priority, and a rule for each kind of art.
struct Battle_PD_AI : Record {
  Dic<Text, Ptr<Battle_OneAI>> dicOneAI = New;
  List<Text> idx_gf_AI = New;
  int flushT = 0;
  FIELDS(Battle_PD_AI, dicOneAI, idx_gf_AI, flushT)
};

// The rules of a whole side, or of all the player's persons, by name.
struct Battle_AI : Record {
  Dic<Text, Ptr<Battle_PD_AI>> dicAI = New;
  Ptr<Battle_AI> Clone() const;
  FIELDS(Battle_AI, dicAI)
};

// What a fighter's rules chose; both can be none.
struct Battle_CS_AI_Result {
  Ptr<BR_BaseAction> br;
  Ref<BattleRoleData> to_brd;
};

namespace Battle_CS {

// The rules that can be set for a kind of arts.
List<Battle_OneAI_E> getChooseE(Battle_OneType_E n);
// The art and target that a fighter's rules name among the usable arts. An empty answer leaves
// the choice to chance.
Battle_CS_AI_Result getBR4_AI(const List<Ptr<BR_BaseAction>>& usable, const Ptr<Battle_AI>& ai,
                              BattleRoleData& atkD);
// The fighter's rule for this art, if the art heals and the rule has a threshold; else none.
Ptr<Battle_OneAI> thresholdRule(const Ptr<Battle_AI>& ai, const BattleRoleData& atkD,
                                const BR_BaseAction& br);
// Whom a rule picks for an art; none when nobody qualifies. Without a rule, anybody.
Ref<BattleRoleData> pick(const Ptr<Battle_OneAI>& rule, BR_BaseAction& br, BattleRoleData& atkD);
Ref<BattleRoleData> getBRD4_MinHP(const List<Ref<BattleRoleData>>& targets,
                                  const Battle_OneAI& rule);
Ref<BattleRoleData> getBRD4_MaxSubHP(const List<Ref<BattleRoleData>>& targets,
                                     const Battle_OneAI& rule, BattleRoleData& atkD,
                                     BR_BaseAction& br, Battles* mb);
Ref<BattleRoleData> getBRD4_ResetState(const List<Ref<BattleRoleData>>& targets,
                                       const Battle_OneAI& rule, BattleRoleData& atkD,
                                       BR_BaseAction& br);
// How well a fighter's inner powers absorb, on average; 1 without any.
float getBRD_AvgNG_Rate(const BattleRoleData& brd);

}  // namespace Battle_CS
