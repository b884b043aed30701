#include "persons/jia_zu_ma.h"

#include "base/number.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "data/ui_fun.h"
#include "net/manage_ws4_jz.h"
#include "net/protocol/family_messages.h"
#include "net/pushes/pushes.h"
#include "persons/rules/child_ma.h"
#include "ui/chat_window.h"
#include "ui/ui_manage.h"

namespace {

Ptr<PD_SD> familyMember(const Text& name) { return ManageSave::GI()->getPD_SD(name); }

void memberSays(const Text& name, const Text& line) {
  ChatWindow::addText(ChatWindow::getRoleSayS(name, line));
}

void announceBirthday(const WS_FreeJZ_HuaiYunT_RC& reply) {
  if (reply.t < Manage::m_uSeverStartT) return;
  using UI_Fun::getUILabelString;
  const Colour plain = ChatWindow::getDefaltCol();
  const Text day = TimeManage::getTimeS_ByIntNum(reply.t - Manage::m_uSeverStartT);
  ChatWindow::addText(ChatWindow::getEnterPlaceS(
      getUILabelString(plain, format("据推断，夫人【{0}】预计", reply.n)) +
      format(" {0} ", getUILabelString(UI_Fun::magenta, " " + day)) +
      getUILabelString(plain, "产下子嗣。")));
}

void tellWaitingChance(const PD_SD& child) {
  const ChildMa& children = ChildMa::GI();
  const Ptr<ChildAction> action = children.actionOfChance(child.a);
  if (!action) return;
  const Text speech = action->r_speek.get(child.a % ChildMa::kCodesOfAction).replace("\n", "");
  memberSays(action->isMomRS ? child.mom : child.n,
             speech + format("需要花费 {0:F1} 灵石。", children.priceOf(child.a, player())));
}

}  // namespace

void JiaZuMa::TongFang(const Text& s) {
  const Ptr<PD_SD> wife = familyMember(s);
  if (!wife) return;
  if (ManageSave::GI()->getPDByE(PD_SD_E::PD_Son, true).count() >= ChildMa::kMostChildren) {
    showToast(ChildMa::kTooManyChildren);
  } else if (wife->HuaiYunT == 0) {
    ManageWS4JZ::WS_FreeJZ_TongFang(s);
  } else {
    memberSays(s, "妾身已经身怀六甲了（脸红）");
  }
}

void JiaZuMa::TongFangCB(const WS_FreeJZ_TongFangRC& rc) {
  if (!onlinePlayer() || !rc.n) return;
  if (rc.hyT != 0) ManageSave::GI()->AddPD_SD(rc.n, PD_SD_E::PD_Wife, rc.hyT);
  ChatWindow::addText(
      ChatWindow::getEnterPlaceS(rc.hyT != 0 ? "家族中好像传来了新的消息，还请去消息界面中查看。"
                                             : "此处过程省略一万字，结果并没有发生什么。"));
}

void JiaZuMa::HuaiYun(const Text& s) {
  const Ptr<PD_SD> wife = familyMember(s);
  if (!wife) return;
  if (wife->HuaiYunT == 0) return memberSays(s, "咦，夫君你在说什么？（脸红）");
  WS_FreeJZ_HuaiYunT_C ask;
  ask.n = s;
  request(kFreeJZ_HuaiYunT, ask, announceBirthday);
}

void JiaZuMa::SonSpeek(const Text& s) {
  const Ptr<PD_SD> child = familyMember(s);
  if (!child) return;
  if (child->a != 0) return tellWaitingChance(*child);
  const int age = child->getNowAge(Manage::m_uSeverStartT, TimeManage::GI().getTimeD()->m_uY);
  const Ptr<ChildAction> action = ChildMa::GI().getCA(age);
  if (action && !action->speak.empty()) {
    ChatWindow::addText(ChatWindow::getRoleSayS(s, action->speak));
  }
}

void JiaZuMa::SonGeiYu(const Text& s) {
  const Ptr<PD_SD> child = familyMember(s);
  if (!child) return;
  if (child->a != 0) ManageWS4JZ::WS_FreePD_Son_GeiYu(s);
  else showToast(ChildMa::kNoChance);
}

void JiaZuMa::YinJu(const Text& s) {
  if (!familyMember(s)) return;
  UIManage::GI()->ShowConfirmWin("你确定让其隐居么？该操作不可返回。",
                                 [s] { ManageWS4JZ::WS_FreePD_Son_YinJu(s); });
}

void JiaZuMa::ChuanCheng(const Text& s) {
  if (!familyMember(s)) return;
  UIManage::GI()->ShowConfirmWin(
      "你确定将所有物品传承给予他么？该操作会丢失主角当前10%修为，传承后将会扮演子嗣，"
      "子嗣将会继承主角的名号，但是天赋将是自己的，另需子嗣达到10岁以上。",
      [s] { ManageWS4JZ::WS_FreeFS_ChuanCheng(s); });
}
