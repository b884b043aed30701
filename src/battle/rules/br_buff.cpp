#include "battle/rules/br_buff.h"

#include "battle/rules/battle_role_c.h"
#include "battle/rules/mb_init_action.h"
#include "core/kv.h"
#include "data/game_data_load.h"

void BR_Buff::start() {
  m_fCBTime = 0;
  isStartCB = true;
  if (KV::GI().isTmpTest && m_oBRC) {
    logDebug(format("buff start {0} {1} {2} {3}", m_oBRC->m_oBRD->getD_Name(), m_sName,
                    m_oBRC->m_oInitMB->getNowStep(), m_oBRC->m_sRecName)
                 .str());
  }
}

void BR_Buff::logicUpdate(float add) {
  if (!isStartCB) return;
  m_fCBTime += add;
  if (m_fDuration > m_fCBTime) return;
  m_fCBTime = 0;
  isStartCB = false;
  end();
}

void BR_Buff::Effect(BattleRoleData& effectD) const {
  effectD.setBRDSpeed(effectD.m_fSpeed + m_fSpeedRate * effectD.m_fSpeed);
}

bool BR_Buff::isSame(const BR_Buff& o) const {
  return m_fDuration == o.m_fDuration && m_fSpeedRate == o.m_fSpeedRate &&
         isStartCB == o.isStartCB && m_sName == o.m_sName;
}

void BR_Buff::end() { m_oBRC->removeBuff(m_sName); }

int BR_TeamBuff::getFixValue(int v, BattleOneResult* result, bool isBody) const {
  if (v <= 1 || m_uZhenQi <= 0) return v;
  int left = m_uZhenQi;
  if (result && result->a_times > 1) {  // the second hit of a combo meets what the first has left
    left -= result->sum(RE_Type::buff_t_absorb_Body) + result->sum(RE_Type::buff_t_absorb_Mofa);
  }
  int taken = std::min(left, toInt(float(v) * 0.5f));
  if (result) {
    MB_Calculate::addToOneResult(
        *result, isBody ? RE_Type::buff_t_absorb_Body : RE_Type::buff_t_absorb_Mofa, taken);
  }
  return std::max(v - taken, 1);
}

void BR_TeamBuff::SubZhenQi(int sub) { m_uZhenQi = std::max(m_uZhenQi - sub, 0); }

ManageBattleBuff& ManageBattleBuff::GI() {
  static Ptr<ManageBattleBuff> _instance = New;
  return *_instance;
}

void ManageBattleBuff::onStart() {
  oBattleBuffList =
      G_Fun::loadTable<BattleBuffList>("/Battle/config_battle_buff.json", &BR_Buff::m_sName);
}

Ptr<BR_Buff> ManageBattleBuff::getBattleBuffByName(const Text& name) const {
  Ptr<BR_Buff> row = oBattleBuffList->name_data.get(name);
  return row ? row->clone() : nullptr;
}
