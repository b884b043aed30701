#include "battle/rules/battles.h"

#include "base/log.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/mb_init_action.h"
#include "battle/rules/mb_rec.h"
#include "battle/rules/mb_role_do_action.h"

MBR_Action* Battles::getMBR() {
  static Ptr<MBR_Action> m_oMBR = New;  // the program's
  return m_oMBR.get();
}

Ptr<MB_InitAction> Battles::getFirstIA() const {
  for (const auto& e : dicInitAction) return e.value;
  return nullptr;
}

List<Ptr<BattleRoleC>> Battles::getRoles(bool isLeft, const Text& name, bool isCheckDead) const {
  const MB_InitAction& battle = *dicInitAction[name];
  const List<Ptr<BattleRoleC>>& side = isLeft ? battle.m_ary_L_GO : battle.m_ary_R_GO;
  if (!isCheckDead) return side;
  List<Ptr<BattleRoleC>> out = New;
  for (const Ptr<BattleRoleC>& c : side) {
    if (!c->m_oBRD->getIsDead()) out.add(c);
  }
  return out;
}

List<Ptr<BattleRoleC>> Battles::getAllRoles(const Text& name, bool isCheckDead) const {
  List<Ptr<BattleRoleC>> out = getRoles(true, name, isCheckDead).copy();
  out.addAll(getRoles(false, name, isCheckDead));
  return out;
}

bool Battles::SortSpeed(const Ptr<BattleRoleC>& a, const Ptr<BattleRoleC>& b) {
  float fa = a->m_oInitData->m_fSpeed, fb = b->m_oInitData->m_fSpeed;
  if (fa != fb) return fa > fb;
  auto place = [](const BattleRoleC& c) { return (c.getIsLeft() ? 10 : 0) + c.m_oBRD->m_uIdx; };
  return place(*a) > place(*b);
}

bool Battles::isSound(const MB_RecData& rec) {
  Text fault = rec.fault();
  if (fault.empty()) return true;
  logError(("the battle " + rec.sRecBattleName + " can't be fought: " + fault).str());
  return false;
}

void Battles::tick(MB_InitAction& battle) {
  if (battle.bIsPause || battle.bIsOver) return;
  // Who has never moved comes first, and alone.
  List<Ptr<BattleRoleC>> order = New;
  for (const auto& e : battle.m_dic_go) {
    if (!e.value->m_oBRD->m_bIsLogic) order.add(e.value);
  }
  if (order.empty()) order = battle.m_dic_go.values();
  if (battle.oRecData->BattleVersion != 0) order.sort(&SortSpeed);
  for (int i = 0; i < order.count(); ++i) order[i]->logicUpdate(i);
}

void Battles::onBattleEnd(const Text& name) {
  Ptr<MB_InitAction> battle = dicInitAction.get(name);
  if (!battle) {
    logError(("no battle to take down: " + name).str());
    return;
  }
  Ptr<MB_Rec> cursor = dicMB_Rec.get(name);
  Ptr<MB_RoleDoAction> turns = dicMB_RoleDo.get(name);
  battle->bRecIsBattleEnd = cursor->bIsBattleEnd = turns->bIsBattleEnd = true;
  for (const auto& e : battle->m_dic_go) e.value->Destroy();
  dicBattleRecData.remove(name);
  dicInitAction.remove(name);
  dicMB_Rec.remove(name);
  dicMB_RoleDo.remove(name);
}

void Battles::showTimeOut(MB_InitAction& battle, bool isLeftWin, int, int) {
  battle.battleEnd(isLeftWin, false);
}

void Battles::begin(const Ptr<MB_RecData>& rec) {
  Ptr<MB_InitAction> battle = New;
  Ptr<MB_Rec> cursor = New;
  Ptr<MB_RoleDoAction> turns = New;
  const Text& name = rec->sRecBattleName;
  battle->sRecBattleName = name;
  turns->init(*this, name);
  battle->init(*this, *turns);
  cursor->init(*this);
  dicBattleRecData.add(name, rec);
  dicMB_Rec.add(name, cursor);
  dicInitAction.add(name, battle);
  dicMB_RoleDo.add(name, turns);
  for (const auto& e : rec->m_dicTeamBuff) {
    if (e.value->m_uZhenQi == 0 && rec->isAtStart()) e.value->m_uZhenQi = e.value->m_uinitZQ;
  }
  cursor->ReloadData(rec);
}
