#include "battle/rules/battle_role_c.h"

#include "base/log.h"
#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/battles.h"
#include "battle/rules/calculate.h"
#include "battle/rules/manager_object.h"
#include "battle/rules/mb_init_action.h"
#include "battle/rules/mb_rec.h"
#include "battle/rules/mb_role_do_action.h"
#include "core/kv.h"
#include "core/session.h"
#include "progression/rules/tian_fu_data.h"

void BattleRoleC::init(FighterView* v, const Ptr<BattleRoleData>& brd, MB_InitAction& battle) {
  view_ = v;
  m_oBRD = brd;
  m_oInitMB = &battle;
  if (v) {
    v->setBRC(this);
    v->updateHP(brd->hp, brd->max_hp);
    v->updateMP(brd->mp, brd->max_mp);
  }
  brd->m_oBRC = this;
  Calculate::initBRD(*brd, false);
  m_oInitData = brd->clone();
}

void BattleRoleC::initOver() { m_oInitMB->mb->onFighterReady(*this); }

void BattleRoleC::init4BattleStart() {
  for (const auto& e : m_oBRD->m_oTF_Dic) {
    Ptr<TianFuDataOneD> row = TianFuData::GI()->getDByName(e.value->name);
    if (!row || !row->is_initOver) continue;
    for (int i = 0; i < row->AddK.count(); ++i) {
      EffectBRD(row->AddK[i], row->getAdd(i, e.value->lv), *row, e.value->lv);
    }
  }
}

void BattleRoleC::EffectBRD(const Text& k, float v, const TianFuDataOneD& tf_d, int lv) {
  // The fighters of a network battle arrive with these effects; the story's fights have none.
  const MB_RecData& rec = *m_oInitMB->oRecData;
  const bool applies = rec.bIsLoadRecData || (rec.hasOnlineRules() && !rec.bIsNetBattle);
  if (k == "行动进度") {
    logDebug(format("EffectBRD {0} {1} {2}", k, v, m_oBRD->getD_Name()).str());
    if (!applies) return;
    m_oBRD->fActionV += v / 100;
    if (FighterView* v = view()) v->Tips4NameL(tf_d.name + "！");
  }
  if (!applies || tf_d.name.empty()) return;
  Ptr<BR_Buff> buff = ManageBattleBuff::GI().getBattleBuffByName(tf_d.name);
  if (buff && buff->is_base_effect) addBuff(tf_d.name, tf_d.getAdd4Key("持续回合", lv));
}

void BattleRoleC::initEnd4Action() {
  if (!m_oInitMB->oRecData->bIsLoadRecData) m_oInitMB->m_oRoleDo->roleAskNewAction(*this);
}

void BattleRoleC::Destroy() {
  if (destroyed_) return;
  destroyed_ = true;
  isBattleEnd = true;
  ManagerObject::MO().subRoleGo(*this);
}

void BattleRoleC::Show() {
  if (FighterView* v = view()) v->Show();
}
void BattleRoleC::Hide() {
  if (FighterView* v = view()) v->Hide();
}

float BattleRoleC::getSpeed(bool isInit) const {
  return (isInit ? m_oInitData : m_oBRD)->m_fSpeed * KV::GI().fBattleTimeScale * 2;
}

void BattleRoleC::tickBuffs() {
  if (m_dicBuff.empty()) return;
  float step = getSpeed(true);
  for (const Text& name : m_dicBuff.keys()) {
    if (Ptr<BR_Buff> buff = m_dicBuff.get(name)) buff->logicUpdate(step);
  }
}

void BattleRoleC::logicUpdate(int idx) {
  MB_InitAction& battle = *m_oInitMB;
  if (battle.bIsPause) return;
  m_oBRD->m_bIsLogic = true;
  if (isActionStop || m_oBRD->getIsDead() || isBattleEnd) return;
  bool isNet = battle.oRecData->bIsNetBattle;
  if (!isNet) tickBuffs();
  if (m_oBRD->m_fSpeed <= 0 || isNet) return;
  m_oBRD->fActionV += getSpeed(false);
  if (m_oBRD->fActionV >= 1) {
    m_oBRD->fActionV = 0;
    actionEnd();
  }
  if (KV::GI().isBattle_StartDebug) {
    logDebug(format("logicUpdate {0} {1} {2} {3} {4}", m_oBRD->getD_Name(), m_oBRD->fActionV,
                    m_oBRD->m_fSpeed, battle.getNowStep(), idx)
                 .str());
  }
  updateActionV();
}

void BattleRoleC::announce(NC_Msg message) {
  const Ref<BattleRoleC> self(this);
  m_oInitMB->mb->announce(message, self, self);
}

void BattleRoleC::actionEnd() {
  MB_InitAction& battle = *m_oInitMB;
  // Online a fighter decides by how things stand now, not as they stood after his last action.
  if (battle.oRecData->hasOnlineRules()) battle.m_oRoleDo->roleAskNewAction(*this);
  if (!m_oBRD->m_bIsPlayerC) return DoAction();
  // The turn is open before the player hears of it: automatic play acts inside this post.
  battle.bIsPause = true;
  battle.bIsPlayerTurn = true;
  battle.chooser = this;
  if (FighterView* v = view()) v->standReady(getIsMoFaAtk());
  announce(NC_Msg::BattleShowPlayerAction);
}

void BattleRoleC::DoAction() {
  Ptr<BattleRoleC> alive(this);
  Ptr<MB_InitAction> battle = m_oInitMB.lock();
  m_oBRD->fActionV = 0;
  Ptr<BR_BaseAction> action = getNowAction();
  if (action && action->m_sName != "普攻" && !m_oBRD->m_oAI_List.has(action->m_sName)) {
    m_oBRD->m_oAI_List.add(action->m_sName);
  }
  updateActionV();
  if (FighterView* v = view()) v->DoAction();
  battle->bIsPause = true;
  if (!battle->bIsAtOnce) battle->mb->ResumePause();
  isActionStop = true;
  m_oBRD->m_oBRDA->flushNG(false, m_oBRD.get());
  announce(NC_Msg::roleActionEnd);
  if (Ptr<MB_RoleDoAction> turns = battle->m_oRoleDo.lock()) turns->roleActionEnd(*this);
  const MB_RecData& rec = *battle->oRecData;
  if (isBattleEnd && rec.bIsSave && !rec.bIsNetBattle) {
    if (Ptr<MB_Rec> cursor = battle->mb->getRec(rec.sRecBattleName)) cursor->save();
  }
}

void BattleRoleC::ChangeNowAction(const Text& s) {
  Ptr<BR_BaseAction> now = getNowAction();
  if (now && now->m_sName == s) return;
  m_oBRD->m_oBRDA->ChangeNowAction(s);
  FighterView* v = view();
  if (!m_oBRD->m_bIsPlayerC || !v) return;
  v->RemoveShowAction();
  v->standReady(getIsMoFaAtk());
}

void BattleRoleC::updateActionV() {
  if (FighterView* v = view()) v->updateActionV(m_oBRD->fActionV);
}

Ptr<BR_BaseAction> BattleRoleC::getNowAction() const {
  return m_oBRD->m_oBRDA ? m_oBRD->m_oBRDA->m_oNowAction : nullptr;
}

bool BattleRoleC::getIsMoFaAtk() const {
  Ptr<BR_BaseAction> action = getNowAction();
  return action && action->isMoFaAction;
}

void BattleRoleC::subNG_LV(int v) { m_oBRD->m_oBRDA->subNG_LV(v); }

void BattleRoleC::protectAction(BattleRoleC& r, int b, int m, int mp) {
  // Without a panel nobody shows them, so nobody would ever empty the list.
  if (r.view()) r.m_oListProtectC.add({this, b, m, mp});
}

void BattleRoleC::atkedAction(BattleRoleC& attacker, const HitShown& hit) {
  if (FighterView* v = view()) v->showHit(attacker, hit);
}

void BattleRoleC::addBuff(const Text& name, float time) {
  m_dicBuff.remove(name);
  Ptr<BR_Buff> buff = ManageBattleBuff::GI().getBattleBuffByName(name);
  if (!buff) return;
  buff->m_oBRC = this;
  m_dicBuff.set(buff->m_sName, buff);
  buff->start();
  buff->setDuration(time);
  if (FighterView* v = view()) v->addBuff(name);
  updateBuff();
}

void BattleRoleC::removeBuff(const Text& name) {
  m_dicBuff.remove(name);
  if (FighterView* v = view()) v->removeBuff(name);
  updateBuff();
}

void BattleRoleC::updateBuff() {
  m_oBRD->copyFrom(*m_oInitData);
  for (const auto& e : m_dicBuff) e.value->Effect(*m_oBRD);
  m_oBRD->m_oBRDA->flushNG(true, m_oBRD.get());
}

bool BattleRoleC::isInStateBuff(const Text& s) const {
  for (const auto& e : m_dicBuff) {
    if (e.value->is_base_effect && e.value->m_sName == s) return true;
  }
  return false;
}

Text BattleRoleC::isCanDoToBRC(const BattleRoleC& c) const {
  if (&c == this || !c.isInStateBuff("隐身") || isInStateBuff("感知")) return {};
  return "该人物没有拥有感知天赋";
}

void BattleRoleC::updateHP() {
  if (FighterView* v = view()) v->updateHP(m_oBRD->hp, m_oBRD->max_hp);
}

void BattleRoleC::updateMP() {
  if (FighterView* v = view()) {
    v->updateMP(m_oBRD->getIsDead() ? 0 : m_oBRD->mp, m_oBRD->max_mp);
  }
}

void BattleRoleC::updateNewAction() {
  if (FighterView* v = view()) v->updateNewAction();
}

void BattleRoleC::ShowByNet(int time) {
  logInfo(format("ShowByNet {0}", m_oBRD->m_bIsPlayerC).str());
  FighterView* v = view();
  if (!v) return;
  const MB_RecData& rec = *m_oInitMB->oRecData;
  int me = std::atoi(Session::m_sID.c_str());
  bool isMine = (m_oBRD->m_bIsLeft ? rec.L_ID : rec.r_ID) == me;
  if (!isMine) return v->ShowTimeL(time);
  if (!m_oBRD->m_bIsPlayerC) return;
  v->ShowTimeL(time);
  announce(NC_Msg::BattleShowPlayerAction);
  v->standReady(getIsMoFaAtk());
}

void BattleRoleC::updateActionV4Net() {
  if (isActionStop || m_oBRD->getIsDead() || isBattleEnd) return;
  tickBuffs();
  if (m_oBRD->m_fSpeed > 0) m_oBRD->fActionV += getSpeed(false);
}

void BattleRoleC::onBR_Dead(BattleRoleData& e) {
  isActionStop = true;
  m_oInitMB->onBR_Dead(e);
}
