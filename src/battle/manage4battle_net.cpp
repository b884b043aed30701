// The steps of a fight that the server runs.
#include "base/log.h"
#include "battle/battle_role_v.h"
#include "battle/manage4battle.h"
#include "battle/manager_battle.h"
#include "battle/nested_record.h"
#include "battle/player_control.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/mb_init_action.h"
#include "battle/rules/mb_rec.h"
#include "net/protocol/battle_messages.h"

namespace Manage4Battle {
namespace {

Ptr<MB_InitAction> runningNetBattle() {
  const Ptr<MB_InitAction> battle =
      ManagerBattle::GI() ? ManagerBattle::GI()->getFirstIA() : nullptr;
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

// A number from the server, small enough that sums of a few don't overflow.
int bounded(int v) { return std::clamp(v, -400'000'000, 400'000'000); }

void changeHealth(BattleRoleC& c, int by) { c.m_oBRD->SetHP(toInt(double(c.m_oBRD->hp) + by)); }

}  // namespace

bool joinNetBattle(const Ptr<MB_RecData>& rec) {
  rec->bIsBattleHaveView = rec->bIsNetBattle = true;
  rec->isImmediatelyEnd = false;
  // The set-up takes the running fighters for the initial ones, though states may have changed
  // them.
  const List<Ptr<BattleRoleData>> atStart = rec->m_aryInitRoleD;
  ManagerBattle::GI()->showFight(true);
  NC::DC().Post(NC_Msg::BattleReload, {}, rec);
  const Ptr<MB_InitAction> battle = runningNetBattle();
  if (!battle) return false;
  for (const Ptr<BattleRoleData>& d : atStart) {
    if (const auto c = d ? battle->m_dic_go.get(d->getD_Name()) : nullptr) c->SetInitData(d);
  }
  battle->RunBuff();
  return true;
}

void WS_BattleActionFun(const WS_BattleActionC& push) {
  const Ptr<MB_InitAction> battle = runningNetBattle();
  if (!battle || battle->sRecBattleName != push.recName) return;
  const auto action = readNestedRecord<BR_BaseAction>(push.SeqA);
  const auto result = readNestedRecord<BattleResult>(push.BR);
  const Ptr<BattleRoleC> actor = battle->m_dic_go.get(push.roleN);
  if (!action || !result || !actor || push.uStep < 0 ||
      !isPlayableStep(*battle, *action, *result)) {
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

void endNetBattle(const MB_RecData& ended) {
  const Ptr<MB_InitAction> battle = runningNetBattle();
  if (!battle) return;
  for (const Ptr<BattleRoleData>& d : ended.m_aryRunRoleD) {
    const Ptr<BattleRoleC> c = d ? battle->m_dic_go.get(d->getD_Name()) : nullptr;
    if (!c) continue;
    c->m_oBRD->SetHP(bounded(d->hp));
    c->m_oBRD->SetMP(bounded(d->mp));
  }
  battle->battleEnd(ended.isLeftWin, false);
  if (const Ref<PlayerControl> player = PlayerControl::GI()) {
    player->DoAction4Net();
    player->onBattleEnd(*battle);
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
  const Ptr<BR_BaseAction> action = attacker->getNowAction();

  target->m_oListProtectC = New;
  for (const Ptr<WS_BRC_ProtectC>& one : push.protectRoles) {
    const Ptr<BattleRoleC> protector = one ? battle->m_dic_go.get(one->m_oDef) : nullptr;
    if (!protector) continue;
    protector->protectAction(*target, bounded(one->m_uBody), bounded(one->m_uMofa), 0);
    changeHealth(*protector, -bounded(one->m_uBody) - bounded(one->m_uMofa));
  }
  const int body = bounded(push._body_v), mofa = bounded(push._mofa_v);
  changeHealth(*attacker, push.absorb_hp_add);
  changeHealth(*target, body + mofa);
  for (const Ptr<BattleRoleC>& c : {attacker, target}) {
    if (const int* mp = push.dicMP.find(c->m_oBRD->getD_Name())) c->m_oBRD->SetMP(*mp);
  }
  // A death has made the attacker choose anew.
  attacker->m_oBRD->m_oBRDA->setNowAcitonByData(action);
  if (action) action->isBR_BaoJi = push.isBaoJi;
  target->atkedAction(*attacker, {.body = body,
                                  .mofa = mofa,
                                  .addMP = bounded(push._addMP),
                                  .rate = push._rate,
                                  .absorbedBody = bounded(push._absorb_BodyAtk),
                                  .absorbedMofa = bounded(push._absorb_MofaAtk),
                                  .shieldBody = bounded(push._b_t_absorb_body),
                                  .shieldMofa = bounded(push._b_t_absorb_mofa),
                                  .drainedHP = bounded(push.absorb_hp_add),
                                  .drainedMP = bounded(push.absorb_mp_add),
                                  .times = 1});
}

}  // namespace Manage4Battle
