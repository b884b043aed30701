#include "battle/action_btn.h"

#include "battle/battle_role_v.h"
#include "battle/player_control.h"
#include "battle/rules/battle_role_c.h"
#include "core/nc.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "engine/tween.h"
#include "ui/click_guide.h"
#include "ui/ui_manage.h"

void ActionBtn::setL(const BR_BaseAction& action, const Ref<BattleRoleC>& c) {
  m_oC = c;
  m_bCan = action.BR_CanDoAction(&br_can_d);
  m_oL->setText(action.m_sName);
  if (!m_bCan) m_oL->setColour({1, 0, 0, 1});
  if (m_oCostL) m_oCostL->setText(action.m_uSubMp > 0 ? Text("真气 ") + action.m_uSubMp : Text(""));
  if (m_oTileS) {
    m_oTileS->setSprite(action.m_sName);
    m_oTileS->hint = action.isMoFaAction ? "法术" : "武技";
    m_oTileS->grade = action.eWX_Type.empty() ? Text("") : nameOf(action.getWXType(0));
  }
  UpdateTS();
}

void ActionBtn::UpdateTS() {
  Ptr<BR_BaseAction> now = m_oC ? m_oC->getNowAction() : nullptr;
  bool isNext = now && now->m_sName == m_oL->text();
  if (m_oBackS) m_oBackS->setSprite(isNext ? "button_chosen" : "button");
  if (!isNext) {
    Tween::stop(object(), Tween::Scale);
    object()->setScale({1, 1});
    return;
  }
  object()->setScale({0.95f, 0.95f});
  Tween* t = Tween::scale(object(), {1.05f, 1.05f}, 1);
  t->pingPong = true;
  t->ease = Tween::EaseInOut;
}

void ActionBtn::onClick() {
  Manage::playerMusic("菜单1");
  if (!m_bCan) return showToast(br_can_d.tag);
  if (m_oC) choose();
}

void ActionBtn::choose() {
  PlayerControl& player = *PlayerControl::GI();
  const Text& name = m_oL->text();
  if (name == "待机") {
    auto idle = [c = m_oC] {
      if (!c || !c->m_oBRV) return;
      c->ChangeNowAction("待机");
      PlayerControl::GI()->SelRoleV(*c->m_oBRV);
    };
    if (!UIManage::GI()) return idle();
    UIManage::GI()->ShowConfirmWin("你确定要让该人物待机吗？", idle);
    return;
  }
  m_oC->ChangeNowAction(name);
  player.SetLastActionName(name);
  player.ShowSelRole();
}

void ActionBackBtn::onClick() { PlayerControl::GI()->BackSel(); }

void BattleEndBtn::onClick() {
  ClickGuide::tapped(object());
  PlayerControl::GI()->BattleEndClick();
  postDelay(0.01f, [] { ClickGuide::happened("显示地图"); });
}

void BattleSV_Click::onDoubleClick() {
  NC::DC().Post(NC_Msg::Click_BattleSV, Ref<BattleSV_Click>(this));
}
