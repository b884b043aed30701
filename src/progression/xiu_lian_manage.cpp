#include "progression/xiu_lian_manage.h"

#include "base/number.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "faction/shi_li_ma.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/cultivation.h"
#include "ui/chat_window.h"
#include "ui/main_screen/time_end_click.h"
#include "ui/ui_manage.h"

bool XiuLianManage::subXDL() {
  if (!player().subXingDongLi()) return false;
  ChatWindow::addText(ChatWindow::getSubXingDongLiS(1));
  flushXDL();
  return true;
}

void XiuLianManage::addXDL(int num) {
  player().setXDL(player().getXDL() + num);
  ChatWindow::addText(ChatWindow::getAddXingDongLiS(num));
  flushXDL();
}

void XiuLianManage::CheckXDL(bool isCheckFB) {
  flushXDL();
  if (player().getXingDongLi() != 0 || (!Manage::isStory() && !isCheckFB)) return;
  if (ShiLiMa::refusesNight()) return;
  Ref<UIManage> ui = UIManage::GI();
  if (ui && !ui->m_oParent->below<TimeEndClick>()) ui->ShowDayEnd();
}

void XiuLianManage::flushXDL() {
  if (m_oXDL) m_oXDL->setText(toText(player().getXingDongLi()));
}

void XiuLianManage::fullHP_Mp(bool isFull_XDL) {
  cultivation::healEverybody(player());
  if (isFull_XDL) player().setXingDongLi(M_PData::kPointsOfADay);
  flushXDL();
}

void XiuLianManage::XiuXi() {
  if (const Text why = cultivation::objectionToRest(player())) return showToast(why);
  if (!Manage::isStory()) {
    showToast("你已经恢复了状态");
    return fullHP_Mp(false);
  }
  if (subXDL()) {
    ChatWindow::addText(ChatWindow::getXiuXiS());
    fullHP_Mp(false);
  }
  CheckXDL(false);
}

void XiuLianManage::LianTi() { train("内功"); }
void XiuLianManage::XiuZhen() { train("心法"); }

void XiuLianManage::train(const Text& type) {
  // Nothing is used up for a turn that can't be taken.
  if (player().getXingDongLi() <= 0) return CheckXDL(false);
  if (const Text why = cultivation::objectionToTraining(player(), type)) return showToast(why);
  int pill = 0;
  double gain = 0;
  const Ptr<M_PData> me = ManagePerson::GI()->m_oPlayerPD;
  UseYao(type, me, pill, 1, gain, true, true);
  AddExp4Yao(type, me, gain, pill);
}

void XiuLianManage::AddExp4Yao(const Text& type, const Ptr<M_PData>& player, double add,
                               int addRate) {
  if (subXDL()) {
    AddExp4Free(type, player, add, addRate);
    const Ptr<PDWuGongData> worn = player->GetEquipWuGong4Bag(type);
    const Text art = worn ? worn->lsName : Text("");
    const bool isMind = cultivation::trackOf(type) == JJEnum::修真;
    ChatWindow::addText(isMind ? ChatWindow::getXiuZhenS(toInt(add), addRate != 0, art)
                               : ChatWindow::getLianTiS(toInt(add), addRate != 0, art));
  }
  CheckXDL(false);
}

void XiuLianManage::AddExp4Free(const Text& type, const Ptr<M_PData>& player, double add, int) {
  cultivation::addExperience(*player, type, add);
}

void XiuLianManage::AddXiuLian(JJEnum e, int v) {
  if (e == JJEnum::修真) {
    player().AddXiuZhenExp(v);
  } else {
    player().AddBodyExp(v);
  }
}

void XiuLianManage::UseYao(const Text& type, const Ptr<M_PData>& player, int& addR, double times,
                           double& added, bool isUse, bool isShowUse) {
  const cultivation::Yield yield = cultivation::yieldOf(*player, type, {.turns = times});
  added += yield.gain;
  addR = yield.pills.empty() ? 0 : yield.pills.back().strength;
  if (!isUse) return;
  for (const cultivation::Pills& used : yield.pills) {
    if (isShowUse) ChatWindow::addText(ChatWindow::getCostS("你失去了1个" + used.name + "。"));
    player->subGoods4Bags(used.key, used.count, true);
  }
}

void XiuLianManage::LingQuYaoQingMa() {
  constexpr int kReward = 5000;
  player().saveTongQian(player().m_uTongQian + kReward);
  ChatWindow::addText(ChatWindow::getYaoQingMaS(kReward));
}
