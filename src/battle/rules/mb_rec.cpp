#include "battle/rules/mb_rec.h"

#include "base/log.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/battles.h"
#include "battle/rules/mb_init_action.h"
#include "core/kv.h"

void MB_Rec::ReloadData(const Ptr<MB_RecData>& record) {
  if (record) m_oData = record;
  reLoad();
}

void MB_Rec::reLoad() {
  uNowStep = 0;
  mb->getInitA(m_oData->sRecBattleName)->loadData(m_oData);
}

Ptr<BR_BaseAction> MB_Rec::getRoleAction(BattleRoleData& brd, const Text& type) {
  if (bIsBattleEnd) return nullptr;
  const BR_BaseAction& step = *m_oData->m_arySequenceAction[uNowStep];
  Ptr<BR_BaseAction> action = Battles::getMBR()->createA_ByData(step, &brd);
  Text key = brd.getD_Name();
  auto check = [&](const char* what, auto now, auto then) {
    if (now == then) return;
    const Text fault =
        format("{0} {1} {2} {3} {4} {5}", what, uNowStep, key, now, step.m_sRoleD_Name, then);
    if (!m_oData->bIsNetBattle) throw GameError(fault.str());
    logWarning(("out of step with the server: " + fault).str());
  };
  check("Name", key, step.m_sRoleD_Name);
  check("ActionV", brd.fActionV, step.m_fDebugActionV);
  check("HP", float(brd.hp), step.m_fDebugRoleDHP);
  check("Speed", brd.m_fSpeed, step.m_fDebugRoleDSpeed);
  if (const int hp = toInt(step.m_fDebugRoleDHP); hp > 0 && float(brd.hp) != float(hp)) {
    brd.SetHP(hp);  // the server's step holds
    brd.setIsDead(false);
    brd.m_oBRC->updateHP();
  }
  if (KV::GI().bIsShowBattleLog) {
    logDebug(format("{0} {1} {2} - {3} {4} {5} {6}", key, step.m_sRoleD_Name, type,
                    step.m_sProcessType, brd.m_fSpeed, uNowStep, step.m_sName)
                 .str());
  }
  ++uNowStep;
  return action;
}
