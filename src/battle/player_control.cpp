#include "battle/player_control.h"

#include "base/log.h"
#include "battle/action_btn.h"
#include "battle/battle_role_v.h"
#include "battle/battle_role_v4wh.h"
#include "battle/manager_battle.h"
#include "battle/mws_battle.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/battle_role_data_a.h"
#include "battle/rules/mb_init_action.h"
#include "core/game_lock.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "core/tools.h"
#include "data/manage_setting.h"
#include "data/ui_fun.h"
#include "engine/tween.h"
#include "interact/character_manage.h"
#include "minigames/quan_manage.h"
#include "net/protocol/battle_messages.h"
#include "progression/rules/tribulation.h"
#include "ui/click_guide.h"

Ref<PlayerControl> PlayerControl::m_sPlayerControl;

namespace {

void logLine(const Text& text) {
  const Colour grey{100 / 255.f, 100 / 255.f, 100 / 255.f, 1};
  if (ManagerBattle* mb = ManagerBattle::GI().get()) {
    mb->addText(UI_Fun::getUILabelString(grey, text));
  }
}

void showPersonOf(const Text& name) {
  CharacterManage* persons = CharacterManage::GI().get();
  Ptr<CharacterOne_D> d = persons ? persons->getDByName(name) : nullptr;
  if (d) persons->ShowCharacterWin(d, {.type = CW_TypeEnum::仅返回});
}

// Whether `c` may aim its next action at `target`. Only the server's fights revive the fallen.
bool isAimedAt(const BattleRoleC& c, const BattleRoleC& target) {
  Ptr<BR_BaseAction> action = c.getNowAction();
  if (!action || (c.getIsLeft() == target.getIsLeft()) != action->isTargetSameTeam) return false;
  return !target.m_oBRD->getIsDead() || (action->is_revive && c.m_oInitMB->oRecData->bIsNetBattle);
}

}  // namespace

void PlayerControl::onCreate() {
  m_sPlayerControl = this;
  NC::DC().AddO(
      {NC_Msg::BattleShowPlayerAction,
       [this](const Notification& n) { onBattleShowPlayerAction(*n.data.get<Ref<BattleRoleC>>()); },
       this});
  NC::DC().AddO({NC_Msg::BattleReload,
                 [this](const Notification& n) { onBattleReload(n.data.get<Ptr<MB_RecData>>()); },
                 this});
}

void PlayerControl::onStart() {
  if (!isShowEnd) ShowP(m_oParent);
}

Ptr<MB_InitAction> PlayerControl::battle() const {
  return m_oRoleC ? m_oRoleC->m_oInitMB.lock() : nullptr;
}

void PlayerControl::ShowP(const Ref<Object>& panel) {
  if (panel && panel == m_oHuiXinYiJiP) {
    panel->setActive(true);
    if (auto* rings = panel->below<QuanManage>()) rings->createQuan();
  }
  if (m_oHuiHeL) m_oHuiHeL->object()->setActive(panel != m_oHuiXinYiJiP);
  for (const Ref<Object>& p : {m_oSelP, m_oBattleEndP, m_oParent, m_oHuiXinYiJiP}) {
    if (p) p->setActive(p == panel);
  }
}

void PlayerControl::onBattleReload(const Ptr<MB_RecData>& rec) {
  if (!IsMainThread()) return;  // the manager posts it again on the main thread
  m_oRoleC = nullptr;
  m_oRoleSelV = nullptr;
  isShowEnd = isClickEnd = false;
  cancel("showEnd");
  m_sBattleName = rec->sRecBattleName;
  isNetBattle = rec->bIsNetBattle;
  m_oFengShui = rec->m_sFengShui;
  m_oLoadD = rec;
  if (m_oHuiHeL) m_oHuiHeL->setText("");
  if (isNetBattle && rec->maxStep != 0) SetHuiHe(rec->m_arySequenceAction.count(), rec->maxStep);
  clearButtons();
  clearRing();
  ShowP(m_oParent);
}

void PlayerControl::clearRing() {
  if (auto* rings = m_oHuiXinYiJiP ? m_oHuiXinYiJiP->below<QuanManage>() : nullptr) rings->clear();
}

void PlayerControl::DoAction4Net() {
  clearButtons();
  if (!m_oRoleC) return;
  // The turn has run out while he was still choosing.
  clearRing();
  BackSel();
  m_oRoleC = nullptr;
}

void PlayerControl::PreLoadRecD(const MB_RecData& rec) {
  if (!rec.m_sFengShui.empty()) {
    logLine("战斗开始，今日风水为【" + rec.m_sFengShui + "】，该属性技能将会加强15%能量");
  }
  if (rec.bIsJT_Left) ShowJT_Info(rec, true);
  if (rec.bisJT_Right) ShowJT_Info(rec, false);
}

void PlayerControl::ShowJT_Info(const MB_RecData& rec, bool isLeft) {
  Text name = "";
  for (const Ptr<BattleRoleData>& d : rec.m_aryInitRoleD) {
    if (d->m_bIsLeft == isLeft && d->m_uIdx == 0) name = d->name;
  }
  logLine(format("提示:【{0}】方领地弟子为其提供了真气盾！", name));
}

void PlayerControl::init() {
  isClickEnd = isShowEnd = false;
  ShowP(m_oParent);
  Ptr<MB_InitAction> running = ManagerBattle::GI()->getFirstIA();
  if (running && running->oRecData == m_oLoadD) {
    PreLoadRecD(*m_oLoadD);  // the log was emptied when the window opened
    Text names = "";
    for (const Ptr<BattleRoleC>& c : running->m_ary_R_GO) {
      names += (names.empty() ? "" : "、") + c->m_oBRD->getNickName();
    }
    logLine(names + "摆开了架势。");
  } else {
    // The battle may follow in a moment. When it doesn't, there is nothing to see here.
    delay(0.5f, [] {
      if (!ManagerBattle::GI()->getFirstIA() && Manage::GI()) Manage::GI()->showExploreWin();
    });
  }
  if (Manage::isStory()) return;
  isAutoMode = MS::ManageSetting::GI().GetInt("IsAutoAtk") >= 0;
  if (isAutoMode) logLine("现在为自动战斗，点击自动模式按钮即可切换手动。");
  if (m_oClickMode) m_oClickMode->setIsAutoMode(isAutoMode);
}

void PlayerControl::onBattleShowPlayerAction(BattleRoleC& c) {
  m_oRoleC = &c;
  BackSel();
  clearButtons();
  if (isAutoMode) {
    AutoAtk();
  } else {
    showButtons();
  }
}

void PlayerControl::clearButtons() {
  for (const auto& e : dicBtns) {
    if (e.value) e.value->object()->destroy();
  }
  dicBtns = New;
}

void PlayerControl::showButtons() {
  clearButtons();
  if (!m_oBtn || !m_oRoleC) return;
  List<Ptr<BR_BaseAction>> kept = New;
  Ptr<BR_BaseAction> idle;
  for (const Ptr<BR_BaseAction>& a : m_oRoleC->m_oBRD->m_oBRDA->getAllActions()) {
    if (a->m_sName == "待机") idle = a;
    if (a->m_uIdx == 0 || a->m_uIdx == 1 || a->m_uIdx == 4) kept.add(a);
  }
  int count = kept.count();
  for (int i = 0; i < count; ++i) {
    Ptr<BR_BaseAction> action = kept[i];
    if (action->m_sName == "普攻" && !action->BR_CanDoAction(nullptr) && idle) action = idle;
    Object* object = Object::copy(m_oBtn, m_oParent.get());
    object->name = "招式_" + action->m_sName;
    auto& button = object->need<ActionBtn>();
    button.setL(*action, m_oRoleC);
    dicBtns.set(action->m_sName, &button);
    if (count == 1) object->setPosition({0, -20});
    else if (count == 2) object->setPosition({i == 0 ? 100.f : -100.f, -20});
    else if (i < 3) object->setPosition({200.f - 200.f * float(i), -20});
  }
}

void PlayerControl::ShowSelRole() {
  Ptr<BR_BaseAction> action = m_oRoleC->getNowAction();
  ManagerBattle& mb = *ManagerBattle::GI();
  bool hidden = m_oRoleC->getIsLeft() != action->isTargetSameTeam;
  for (const Ptr<BattleRoleC>& c : mb.getRoles(hidden, m_oRoleC->m_sRecName, true)) c->Hide();
  if (!action->isTargetSameTeam) {
    for (const Ptr<BattleRoleC>& c : mb.getRoles(!hidden, m_oRoleC->m_sRecName, true)) {
      BattleRoleV4WH* forecast = c->m_oBRV ? c->m_oBRV->m_oWH.get() : nullptr;
      if (!forecast) continue;
      forecast->SetVisible(true);
      forecast->DefRoleC(*m_oRoleC);
    }
    BattleRoleV* own = m_oRoleC->m_oBRV.get();
    if (own && own->m_oWH) own->m_oWH->AtkNow();
    mb.SetTeamBuffVisible(false);
  }
  for (const Ptr<BattleRoleC>& c : mb.getAllRoles(m_oRoleC->m_sRecName, false)) {
    if (c->m_oBRV) {
      c->m_oBRV->setTarget(isAimedAt(*m_oRoleC, *c) && m_oRoleC->isCanDoToBRC(*c).isNone());
    }
  }
  ShowP(m_oSelP);
}

void PlayerControl::BackSel() {
  ManagerBattle& mb = *ManagerBattle::GI();
  if (m_oRoleC && mb.dicInitAction.has(m_oRoleC->m_sRecName)) {
    for (const Ptr<BattleRoleC>& c : mb.getAllRoles(m_oRoleC->m_sRecName, true)) {
      c->Show();
      if (c->m_oBRV && c->m_oBRV->m_oWH) c->m_oBRV->m_oWH->SetVisible(false);
    }
    for (const Ptr<BattleRoleC>& c : mb.getAllRoles(m_oRoleC->m_sRecName, false)) {
      if (c->m_oBRV) c->m_oBRV->setTarget(false);
    }
  }
  mb.SetTeamBuffVisible(true);
  for (const auto& e : dicBtns) {
    if (e.value) e.value->UpdateTS();
  }
  ShowP(m_oParent);
}

void PlayerControl::SelRoleV(BattleRoleV& v) {
  BattleRoleC* target = v.m_oBRC.get();
  if (!target || isShowEnd) return;
  Ptr<MB_InitAction> running = battle();
  if (running && running->oRecData->bIsNetBattle) {
    if (!isAimedAt(*m_oRoleC, *target)) return;
    m_oRoleSelV = &v;
    NetSelectRole(v);
    return;
  }
  if (target->m_oBRD->getIsDead()) return;
  if (!isAtkMode) {
    if (Manage::isStory()) showPersonOf(target->m_oBRD->name);
    return;
  }
  if (!running || !running->bIsPlayerTurn || !isAimedAt(*m_oRoleC, *target)) return;
  m_oRoleSelV = &v;
  if (m_oRoleC->getNowAction()->isBR_BaoJi) {
    ShowP(m_oHuiXinYiJiP);
  } else {
    DoAction(v);
  }
}

void PlayerControl::DoAction(BattleRoleV& v) {
  Ptr<MB_InitAction> running = battle();
  if (!running || !running->bIsPlayerTurn) return;  // done already
  running->bIsPlayerTurn = false;
  ClickGuide::tapped(v.object());
  Ptr<BattleRoleC> c = m_oRoleC.lock();
  c->getNowAction()->updateTargetD(ManagerBattle::GI().get(), v.m_oBRC.get(), nullptr);
  BackSel();
  clearButtons();
  if (BattleRoleV* own = c->m_oBRV.get()) own->RemoveShowAction();
  c->DoAction();
}

void PlayerControl::NetSelectRole(BattleRoleV& v) {
  Text refusal = m_oRoleC->isCanDoToBRC(*v.m_oBRC);
  if (!refusal.empty()) {
    showToast(refusal);
    showToast("无法进行该操作");
    return;
  }
  // A tap on a target repeats the last action, for which the qi may be short by now.
  if (BR_CanDoActionD why; !m_oRoleC->getNowAction()->BR_CanDoAction(&why)) {
    return showToast(why.tag);
  }
  m_oRoleC->m_oBRD->m_oBRDA->updataBaoJi();
  Ptr<BR_BaseAction> action = m_oRoleC->getNowAction();
  BackSel();
  clearButtons();
  if (action->isBR_BaoJi && action->m_sName != "待机") {
    ShowP(m_oHuiXinYiJiP);
  } else if (!isNetBattle) {
    DoAction(v);
  } else {
    sendChoice(false);
  }
}

void PlayerControl::sendChoice(bool isBaoJi) {
  BattleRoleData& target = *m_oRoleSelV->m_oBRC->m_oBRD;
  WS_BattleRoleChooseC choice;
  choice.m_sRecName = m_sBattleName;
  choice.roleName = m_oRoleC->m_oBRD->getD_Name();
  choice.ActionName = m_oRoleC->getNowAction()->m_sName;
  choice.targetName = target.getD_Name();
  choice.isLeft = target.m_bIsLeft;
  choice.isBR_BaoJi = isBaoJi;
  if (m_oRoleC->m_oBRV) m_oRoleC->m_oBRV->HideTime();
  Check4LeiJie(target);
  MWS_Battle::sendChoice(choice);
  m_oRoleC = nullptr;
}

void PlayerControl::Check4LeiJie(BattleRoleData& target) {
  if (!tribulation::isPart(Manage::m_uChapterPart) || !target.name.has("雷劫")) return;
  const Ptr<BR_BaseAction> action = m_oRoleC->getNowAction();
  for (const auto& fix : BR_NG::fixesAgainst(*m_oRoleC->m_oBRD, target, *action)) {
    logDebug(format("{0}:{1}", nameOf(fix->wx), fix->rate).str());
    if (fix->rate >= 0) continue;
    showToast(
        format("{0}被对方{1}属性克制，伤害将{2}%", action->m_sName, nameOf(fix->wx), fix->rate));
  }
}

void PlayerControl::HXYJ_End(bool b) {
  logInfo("HXYJ_End");
  if (!m_oRoleC || !m_oRoleSelV) return;
  if (isNetBattle) {
    BackSel();
    return sendChoice(b);
  }
  m_oRoleC->getNowAction()->isBR_BaoJi = b;
  DoAction(*m_oRoleSelV);
}

void PlayerControl::ChangeAutoMode(bool b) {
  isAutoMode = b;
  MS::ManageSetting::GI().SetInt("IsAutoAtk", b ? 1 : -1);
  if (b) AutoAtk();
}

void PlayerControl::AutoAtk() {
  Ptr<MB_InitAction> running = battle();
  if (!running || (!isNetBattle && !running->bIsPlayerTurn)) return;
  BattleRoleData_A& can = *m_oRoleC->m_oBRD->m_oBRDA;
  Battle_CS_AI_Result choice = can.genNowAction(false);
  can.m_oNowAction->updateTargetD(ManagerBattle::GI().get(), nullptr, choice.to_brd);
  List<Text> targets = can.m_oNowAction->getTargetD_Name();
  if (!targets.empty()) {
    m_oRoleSelV = running->getBR(G_Fun::getListRand(targets))->m_oBRV;
    if (m_oRoleSelV) NetSelectRole(*m_oRoleSelV);
  }
  // Nothing came of it: the player has to choose himself.
  bool waits = m_oHuiXinYiJiP && m_oHuiXinYiJiP->active();
  if (m_oRoleC && (isNetBattle || running->bIsPlayerTurn) && !waits) showButtons();
}

void PlayerControl::SetHuiHe(int num, int max) {
  if (m_oHuiHeL) m_oHuiHeL->setText(format("回合 {0} / {1}", num, max));
}
