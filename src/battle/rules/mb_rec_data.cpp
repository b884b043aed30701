#include "battle/rules/mb_rec_data.h"

#include <set>

#include "base/log.h"
#include "battle/rules/battles.h"
#include "core/kv.h"

int MB_RecData::addToSequenceAction(const BR_BaseAction& action, bool isNet, int net_Step) {
  if (isNet && net_Step < m_arySequenceAction.count()) return net_Step;
  Ptr<BR_BaseAction> step = NewBR(action, isNet ? &action : nullptr);
  if (KV::GI().bIsShowBattleLog) {
    logDebug(format("addToSequenceAction {0} {1} {2} {3}", step->m_sRoleD_Name, step->uStep,
                    step->m_sProcessType, step->m_fDebugRoleDSpeed)
                 .str());
  }
  m_arySequenceAction.add(step);
  return step->uStep;
}

Ptr<BR_BaseAction> MB_RecData::NewBR(const BR_BaseAction& action, const BR_BaseAction* net) const {
  Ptr<BR_BaseAction> step = New;
  step->uStep = m_arySequenceAction.count();
  if (net) {
    step->m_fDebugRoleDSpeed = net->m_fDebugRoleDSpeed;
    step->m_fDebugRoleDHP = net->m_fDebugRoleDHP;
    step->m_fDebugActionV = net->m_fDebugActionV;
  } else {
    const BattleRoleData& own = *action.m_oData;
    step->m_fDebugRoleDSpeed = own.m_fSpeed;
    step->m_fDebugRoleDHP = float(own.hp);
    step->m_fDebugActionV = own.fActionV;
  }
  step->m_sProcessType = action.m_sProcessType;
  step->m_sType = action.m_sType;
  step->m_sName = action.m_sName;
  step->m_sRoleD_Name = action.m_sRoleD_Name;
  step->m_aryTargetD_Name = action.m_aryTargetD_Name.copy();
  step->fA_ID = action.fA_ID;
  step->uLV = action.uLV;
  // A replay shows the same critical hits.
  step->isBR_BaoJi = action.isBR_BaoJi;
  return step;
}

void MB_RecData::addTeamBuff(const Text& name, bool isLeft, int qiangDu, bool isAddInit) {
  Ptr<BR_TeamBuff>& buff = m_dicTeamBuff.need(isLeft);
  if (!buff) {
    buff = New;
    buff->name = "聚灵阵法";
    if (name == "聚灵阵法") buff->sub_name = "聚";
  }
  if (isAddInit) buff->m_uinitZQ += qiangDu;
  buff->m_uZhenQi += qiangDu;
}

void MB_RecData::rewind() {
  isImmediatelyEnd = false;
  bIsLoadRecData = true;
  bIsSave = false;
  // A list of its own: setting the battle up empties the initial one.
  m_aryRunRoleD = m_aryInitRoleD.copy();
}

Text MB_RecData::fault() const {
  if (m_aryRunRoleD.empty()) return "no fighters";
  std::set<Text> keys;
  int next[2] = {0, 0};
  for (const Ptr<BattleRoleData>& d : m_aryRunRoleD) {
    if (!d) return "an empty place among the fighters";
    Text who = d->getD_Name();
    if (d->m_uIdx != next[d->m_bIsLeft]++) return "the slot of " + who + " is out of order";
    if (d->m_uIdx > 4) return "more than five fighters on a side";
    if (d->max_hp < 1 || d->max_mp < 0) return who + " has no health";
    if (!keys.insert(who).second) return who + " is there twice";
  }
  if (!next[0] || !next[1]) return "a side without fighters";
  for (const Ptr<BR_BaseAction>& step : m_arySequenceAction) {
    if (!step || !Battles::getMBR()->getA4Show(step->fA_ID)) return "an unknown action";
    if (!keys.contains(step->m_sRoleD_Name)) return "an action of a stranger";
    for (const Text& target : step->m_aryTargetD_Name) {
      if (!keys.contains(target)) return "an action against a stranger";
    }
  }
  return "";
}
