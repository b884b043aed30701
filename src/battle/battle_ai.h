#pragma once
#include "base/fields.h"

ENUM(Battle_OneType_E, 进攻技能, 恢复技能)
ENUM(Battle_OneAI_E, 默认选择目标, 优先选择造成输出最高的目标, 优先选择气血最少的目标,
     优先选择处于异常状态的目标)

// Which target a person prefers for one kind of skill.
struct Battle_OneAI : Record {
  Battle_OneAI() = default;
  Battle_OneAI(Battle_OneType_E kind, Battle_OneAI_E rule, int percent)
      : name(kind), typeE(rule), minHP_Rate_V(percent) {}

  Battle_OneType_E name = Battle_OneType_E::进攻技能;
  Battle_OneAI_E typeE = Battle_OneAI_E::默认选择目标;
  int minHP_Rate_V = 0;  // only targets at or below this share of their health; 0: no limit
  FIELDS(Battle_OneAI, name, typeE, minHP_Rate_V)
};

// How one person fights.
struct Battle_PD_AI : Record {
  Dic<Text, Ptr<Battle_OneAI>> dicOneAI = New;  // name of the kind of skill → its rule
  List<Text> idx_gf_AI = New;                   // skills to use first, in order
  int flushT = 0;
  FIELDS(Battle_PD_AI, dicOneAI, idx_gf_AI, flushT)
};

// How the persons of one side fight, by name.
struct Battle_AI : Record {
  Dic<Text, Ptr<Battle_PD_AI>> dicAI = New;
  FIELDS(Battle_AI, dicAI)
};
