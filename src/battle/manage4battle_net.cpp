// The steps of a fight that the server runs.
#include "base/log.h"
#include "battle/battle_role_v.h"
#include "battle/manage4battle.h"
#include "battle/manager_battle.h"
#include "battle/player_control.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/mb_init_action.h"
#include "battle/rules/mb_rec.h"
#include "core/json.h"
#include "net/protocol/battle_messages.h"

namespace Manage4Battle {
namespace {

Ptr<MB_InitAction> runningNetBattle() {
  const Ptr<MB_InitAction> battle = ManagerBattle::GI() ? ManagerBattle::GI()->getFirstIA() : nullptr;
  return battle && battle->oRecData->bIsNetBattle && !battle->bIsOver ? battle : nullptr;
}

bool isPlayableStep(const MB_InitAction& battle, const BR_BaseAction& action,
                    const BattleResult& result) {
  if (!Battles::getMBR()->getA4Show(action.fA_ID)) return false;
  if (!battle.m_dic_go.has(action.m_sRoleD_Name)) return false;
  for (int i = 0; i < action.m_aryTargetD_Name.count(); ++i) {
    if (!battle.m_dic_go.has(action.m_aryTargetD_Name[i]) || !result.aryBOR.get(i)) return false;
  }
  return true;
}

// Sums of numbers from the server can't overflow here.
void changeHealth(BattleRoleC& c, double by) { c.m_oBRD->SetHP(toInt(c.m_oBRD->hp + by)); }

}  // namespace

void WS_BattleActionFun(const WS_BattleActionC& push) {
  const Ptr<MB_InitAction> battle = runningNetBattle();
  if (!battle || battle->sRecBattleName != push.recName) return;
  const auto action = G_Fun::getObFromJosn<BR_BaseAction>(push.SeqA, "WS_BattleActionFun");
  const auto result = G_Fun::getObFromJosn<BattleResult>(push.BR, "WS_BattleActionFun");
  const Ptr<BattleRoleC> actor = battle->m_dic_go.get(push.roleN);
  if (!action || !result || !actor || push.uStep < 0 || !isPlayableStep(*battle, *action, *result)) {
    return logWarning("a battle action that can't be played is ignored");
  }
  MB_RecData& rec = *battle->oRecData;
  action->m_oData = battle->getBR(action->m_sRoleD_Name)->m_oBRD;
  // After a missed push this isn't `uStep`: the cursor follows the step that came.
  const int step = rec.addToSequenceAction(*action, true, push.uStep);
  rec.addToBR(step, result);
  rec.bIsLoadRecData = true;
  ManagerBattle::GI()->getRec(rec.sRecBattleName)->SetNowStep(step);

  const Ref<PlayerControl> player = PlayerControl::GI();
  if (player) player->DoAction4Net();
  if (actor->m_oBRV) actor->m_oBRV->RemoveShowAction();
  battle->Run4NetShowV();
  actor->DoAction();
  if (push.m_oDebugRec) DebugRecD(*push.m_oDebugRec);
  if (push.maxStep != 0) {
    PlayerControl::ShowChaoShiEnd(*battle, push.isLeftWin, push.maxStep, push.maxStep);
  }
}

void WS_BattleAtkCB(const WS_BattleAtkC& push) {
  const Ptr<MB_InitAction> battle = runningNetBattle();
  if (!battle) return;
  const Ptr<BattleRoleC> attacker = battle->m_dic_go.get(push.roleName);
  const Ptr<BattleRoleC> target = battle->m_dic_go.get(push.defRoleName);
  if (!attacker || !target) return logWarning("a hit that names nobody is ignored");
  attacker->ChangeNowAction(push.aN);
  if (attacker->m_oBRV) attacker->m_oBRV->DoAction();
  if (const auto action = attacker->getNowAction()) action->isBR_BaoJi = push.isBaoJi;

  target->m_oListProtectC = New;
  for (const Ptr<WS_BRC_ProtectC>& one : push.protectRoles) {
    const Ptr<BattleRoleC> protector = one ? battle->m_dic_go.get(one->m_oDef) : nullptr;
    if (!protector) continue;
    protector->protectAction(*target, one->m_uBody, one->m_uMofa, 0);
    changeHealth(*protector, -double(one->m_uBody) - one->m_uMofa);
  }
  changeHealth(*attacker, push.absorb_hp_add);
  changeHealth(*target, double(push._body_v) + push._mofa_v);
  for (const Ptr<BattleRoleC>& c : {attacker, target}) {
    if (const int* mp = push.dicMP.find(c->m_oBRD->getD_Name())) c->m_oBRD->SetMP(*mp);
  }
  target->atkedAction(push._body_v, push._mofa_v, push._addMP, *attacker, push._rate,
                      push._absorb_BodyAtk, push._absorb_MofaAtk, push._b_t_absorb_body,
                      push._b_t_absorb_mofa, push.absorb_hp_add, push.absorb_mp_add, 1);
}

}  // namespace Manage4Battle
