// What follows the opening of a socket: ticket, nickname, merge of a closed region.
#include "activities/room_ma.h"
#include "core/kv.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "net/login/login4_user_name.h"
#include "net/login/start_menu.h"
#include "net/protocol/login_messages.h"
#include "net/protocol/nickname.h"
#include "net/protocol/room_messages.h"
#include "net/protocol/service_messages.h"
#include "net/protocol/sever_info.h"
#include "net/request.h"
#include "ui/ui_manage.h"

Ptr<WS_Login4VerifyRC> Login4UserName::m_oVC_R;

namespace {

void claimOtherWorldScore() {
  request(kFreeSL_LQ_JL, [](const WS_FreeSL_LQ_JL_RC& reply) {
    showToast(format("你获得了{0}积分", reply.add));
    if (Ref<RoomMa> worlds = RoomMa::GI()) worlds->AddScore(reply.add);
  });
}

}  // namespace

void Login4UserName::WS_Login4Verify() {
  const KV& kv = KV::GI();
  if (kv.isSeverDumpError) {
    return request(kDumpNow, [](const WS_DumpNowRC&) { showToast("导出内存成功"); });
  }
  const bool isOtherWorld = SeverInfo::GI().isYJ();
  if (isOtherWorld && kv.isTest && kv.yj_id != 0) {
    for (const auto& ticket : {m_oChangeVC, m_oVC}) {
      if (ticket) ticket->id = kv.yj_id;
    }
  }
  const Ptr<WS_Login4VerifyC> ticket = isOtherWorld && m_oChangeVC ? m_oChangeVC : m_oVC;
  request(kLogin4Verify, ticket ? *ticket : WS_Login4VerifyC(), &Login4UserName::verified);
}

void Login4UserName::verified(const WS_Login4VerifyRC& reply) {
  Ref<StartMenu> menu = StartMenu::GI();
  if (menu) menu->RemoveHis();
  Manage::m_sNickName = reply.nick;
  Manage::m_sID = toText(reply.id);
  Manage::isShowBanner = reply.isShowBanner;
  m_oVC_R = make<WS_Login4VerifyRC>(reply);
  if (!reply.nick.isNone() || SeverInfo::GI().isYJ() || !menu) return loginEnd();

  Login4UserName& login = *menu->m_oLoginUserClick;
  login.m_oParent->setActive(false);
  login.m_oLoginP->setActive(true);
  login.m_oLogin->SetVC(reply.loginVC);
  login.m_oLogin->SetCB(&Login4UserName::loginEnd);
}

void Login4UserName::loginEnd() {
  Manage::m_oF_BaseC = m_oVC_R->baseC ? m_oVC_R->baseC : make<F_BaseC>();
  Manage::loginEnd();
  if (Ref<StartMenu> menu = StartMenu::GI()) menu->m_oLoginUserClick->ShowRoom();
}

void Login4UserName::ShowRoom() {
  m_oParent->setActive(false);
  m_oLoginP->setActive(false);
  StartMenu::GI()->ShowBtns(true);
}

void Login4UserName::WS_HeBingPre(bool isHB) {
  WS_HeBingPreC ask;
  ask.id = m_oVC->id;
  ask.dq = Manage::m_oDaQuID;
  ask.isHB = isHB;
  request(kHeBingPre, ask, [](const WS_HeBingPreRC& reply) {
    if (reply.isHB) {
      showToast("合并成功，再次点击进入将会自动进入1区");
    } else if (reply.isNeedHB) {
      UIManage::GI()->ShowConfirmWin(
          "该大区已关闭，现在可合并到安卓1区，你确定要现在合并吗？宗门和好友信息将不会保留，"
          "合并后将无法返回，如果合并账号出现问题，请联系群主。",
          &Login4UserName::WS_HeBingOK);
    }
    if (reply.isNeedHB) return;
    m_oVC->from_dq_hb = Manage::m_oDaQuID;
    Manage::m_oDaQuID = "1";
    WS_Login4Verify();
  });
}

void Login4UserName::GetSD() {
  if (Ref<StartMenu> menu = StartMenu::GI()) {
    menu->m_oLoginUserClick->isShowNick = false;
    menu->SetVisible(false);
  }
  isNeedLQ_JL("进入", {});
}

void Login4UserName::isNeedLQ_JL(const Text& type, std::function<void()> leave_a) {
  request(kFreeSL_NeedShowLQ, [type, leave_a](const WS_FreeSL_NeedShowLQ_RC& reply) {
    if (reply.lq) {
      UIManage::GI()->ShowConfirmWin("系统检测你在该修真界还有积分没有领取，请点击确定领取积分。",
                                     &claimOtherWorldScore);
    } else if (type == "进入") {
      Manage::WS_GetFreeSD();
    } else if (leave_a) {
      leave_a();
    }
  });
}

void LoginClick::SetVC(const Ptr<WS_Login4VerifyC>& vc) { m_oVC = vc; }

void LoginClick::SetCB(std::function<void()> a) {
  m_oA = std::move(a);
  m_oInput->setFocus(true);
  if (!KV::GI().isAutoTest) return;
  m_oInput->setValue(toText(Manage::Next(0, 99999)));
  delay(1, [this] { OnClick(); });
}

void LoginClick::OnClick() {
  WS_RegisterC ask;
  ask.nickName = m_oInput->value();
  ask.m_oVC = m_oVC;
  if (const Text why = objectionToNickname(ask.nickName)) {
    return UIManage::GI()->ShowCenterText(why, true);
  }
  request(kRegister, ask,
          [this](const WS_SucResultC& reply) {
            if (!reply.isSuc) return UIManage::GI()->ShowCenterText("已经存在该名称。", true);
            Manage::m_sNickName = reply.showS;
            if (m_oA) m_oA();
          },
          {.owner = this});
}
