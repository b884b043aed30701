#include "progression/xiu_lian_manage.h"

#include "core/root/manage.h"
#include "core/root/time_end_click.h"
#include "data/manage_save.h"
#include "persons/manage_person.h"
#include "ui/chat_window.h"
#include "ui/ui_manage.h"

namespace {
M_PData& player() { return *ManagePerson::GI()->m_oPlayerPD; }
constexpr int kPointsOfADay = 3;
}  // namespace

bool XiuLianManage::subXDL() {
  if (!player().subXingDongLi()) return false;
  ChatWindow::addText(ChatWindow::getSubXingDongLiS(1));
  flushXDL();
  return true;
}

void XiuLianManage::addXDL(int num) {
  player().setXingDongLi(player().getXingDongLi() + num);
  ChatWindow::addText(ChatWindow::getAddXingDongLiS(num));
  flushXDL();
}

void XiuLianManage::CheckXDL(bool isCheckFB) {
  flushXDL();
  if (player().getXingDongLi() != 0 || (!Manage::isStory() && !isCheckFB)) return;
  Ref<UIManage> ui = UIManage::GI();
  if (ui && !ui->m_oParent->below<TimeEndClick>()) ui->ShowDayEnd();
}

void XiuLianManage::flushXDL() {
  if (m_oXDL) m_oXDL->setText(toText(player().getXingDongLi()));
}

void XiuLianManage::fullHP_Mp(bool isFull_XDL) {
  const auto heal = [](const Ptr<M_PData>& pd) {
    if (pd) pd->m_uPD_NowHP = pd->m_uPD_NowMP = -1;
  };
  heal(ManagePerson::GI()->m_oPlayerPD);
  for (const Ptr<PDDuiWuData>& member : player().getAryDW()) heal(member->getPD());
  for (const auto& [name, saved] : ManageSave::GI()->SD->m_dicPD_SD) {
    saved->nowSD_HP = saved->nowSD_MP = -1;
  }
  if (isFull_XDL) player().setXingDongLi(kPointsOfADay);
  flushXDL();
}
