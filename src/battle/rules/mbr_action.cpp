#include "battle/rules/mbr_action.h"

#include "battle/rules/battle_role_data_a.h"
#include "data/manage_wu_gong.h"

void MBR_Action::init() {
  m_dicA = New;
  for (const auto& e : ManageWuGong::GI()->getAllDicByID()) {
    m_dicA.add(e.value->fA_ID, e.value);
    e.value->InitData();
  }
}

Ptr<BR_BaseAction> MBR_Action::getA_ByID(float id, int lv) const {
  const Ptr<BR_BaseAction>* row = m_dicA.find(id);
  if (!row) throw GameError("no battle action has the id " + toText(id).str());
  Ptr<BR_BaseAction> action = (*row)->clone();
  action->uLV = lv;
  return action;
}

Ptr<BR_BaseAction> MBR_Action::createA_ByData(const BR_BaseAction& data,
                                              const Ref<BattleRoleData>& role) const {
  Ptr<BR_BaseAction> action = getA_ByID(data.fA_ID, data.uLV);
  action->m_oData = role;
  if (const auto own = role->m_oBRDA->m_dicAction.get(action->m_sName)) {
    action->WH_Rate = own->WH_Rate;
  }
  action->setTargetD_ByData(data.m_aryTargetD_Name);
  action->m_aryTargetD_Name = data.m_aryTargetD_Name.copy();
  action->m_sRoleD_Name = data.m_sRoleD_Name;
  action->m_sProcessType = data.m_sProcessType;
  action->uStep = data.uStep;
  action->isBR_BaoJi = data.isBR_BaoJi;
  return action;
}
