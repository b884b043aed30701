#include "battle/rules/fight_step.h"

#include "battle/rules/fight.h"
#include "core/json.h"

WS_BattleActionC lastStepOf(const Fight& fight) {
  const MB_RecData& rec = fight.record();
  WS_BattleActionC push;
  push.recName = rec.sRecBattleName;
  push.uStep = fight.steps() - 1;
  const BR_BaseAction& action = *rec.m_arySequenceAction[push.uStep];
  push.roleN = action.m_sRoleD_Name;
  push.SeqA = G_Fun::getObToJosn(action);
  push.BR = G_Fun::getObToJosn(rec.dicBR[push.uStep]);
  push.isLeftWin = rec.isLeftWin;
  if (fight.isTimedOut()) push.maxStep = fight.steps();
  return push;
}
