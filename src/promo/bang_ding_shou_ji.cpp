/*
 * Runs the window that binds an account by phone or by an outside identity. For a phone, GetYZM
 * asks for a code and, once it is sent, swaps the number step for the code step, from which
 * StartBD sends the binding. For an identity, BD_QQ takes one of two sign-in paths, and both end
 * in sendIdentityToBind. The flag isSendYZM ties the phone steps to Remove, which asks before it
 * closes while the flag is set.
 */
#include "promo/bang_ding_shou_ji.h"

#include "core/toast.h"
#include "core/tools.h"
#include "net/protocol/login_messages.h"
#include "net/request.h"
#include "promo/pelsha_c.h"
#include "promo/qq_records.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

constexpr int kPhoneCodeDigits = 6;

void sendIdentityToBind(const Text& uid) {
  WS_UI_BangDingQQ_C ask;
  ask.uid = uid;
  request(kUI_BangDingQQ, ask, [] { showToast("绑定成功"); });
}

const bool bindingOpenerKnown =
    addScriptOpener("ShowBangDingWin", [](const List<Text>& words) { ShowBangDingWin(words[0]); });

}  // namespace

BangDingShouJi* ShowBangDingWin(const Text& type) {
  return openWindow<BangDingShouJi>({.file = "promo/binding"},
                                    [&](BangDingShouJi& w) { w.Init(type); });
}

void BangDingShouJi::Init(const Text& type) {
  m_sType = type;
  m_oGetYZM->setCB([this] { GetYZM(); });
  m_oStartBD->setCB([this] { StartBD(); });
  m_oCheckTJ->setCB([this] { CheckTJ(); });
  m_oBD_QQ->setCB([this] { BD_QQ(); });
  // A type other than these three leaves both panels hidden. For a phone, title and explanation
  // stay as they were laid out.
  m_oQQ_P->setActive(type == "QQ" || type == "Apple");
  m_oShouJi_P->setActive(type == "手机");
  if (type == "QQ") {
    m_oTitle->setText("绑定QQ");
    m_oExplain->setText(
        "在这里可以绑定QQ，绑定后在登录时可以一键登录，绑定后会获得50个灵石奖励，"
        "需注意的是一个QQ只能绑定一个账号，并且全区通用。");
  } else if (type == "Apple") {
    m_oTitle->setText("绑定Apple");
    m_oExplain->setText(
        "在这里可以绑定Apple账号，绑定后在登录时可以一键登录，绑定后会获得50个灵石奖励，"
        "需注意的是一个Apple账号只能绑定一个游戏账号，并且全区通用。");
  }
}

void BangDingShouJi::GetYZM() {
  WS_UI_GetYZM_C ask;
  ask.phone = m_oPhone->value();
  const auto showCodeStep = [this](const WS_UI_GetYZM_RC& reply) {
    isSendYZM = true;
    showToast("验证码发送成功，请留意手机");
    // StartBD binds the number from this reply, not what the input field holds by then.
    m_sPhone = reply.phone;
    m_oYanZheng->setActive(true);
    m_oShouJi->setActive(false);
  };
  request(kUI_GetYZM, ask, showCodeStep, {.owner = this});
}

void BangDingShouJi::CheckTJ() {
  if (m_oTJ_ID->value().empty()) return showToast("请填写ID后在检测");
  WS_UI_GetCanBD_C ask;
  if (!G_Fun::readInt(m_oTJ_ID->value(), ask.tj_id)) return;
  request(kUI_GetCanBD, ask, [] { showToast("该ID可以使用"); });
}

void BangDingShouJi::StartBD() {
  const Text code = m_oYZM->value(), referrer = m_oTJ_ID->value();
  if (code.empty()) return showToast("请填写验证码后在绑定");
  // Only a code that is too long is refused here; a short one such as "1234" still goes to the
  // server.
  if (code.length() > kPhoneCodeDigits) return showToast("验证码错误");
  WS_UI_BangDingPhoneC ask;
  ask.phone = m_sPhone;
  if (!G_Fun::readInt(code, ask.yzm)) return;
  // The referrer is optional, but one that can't be read as a number stops the binding.
  if (!referrer.empty() && !G_Fun::readInt(referrer, ask.tj_id)) return;
  request(kUI_BangDingPhone, ask, [self = Ref(this)] {
    if (self) self->isSendYZM = false;
    showToast("绑定成功，现在可以交易了");
  });
}

void BangDingShouJi::BD_QQ() {
  if (m_sType == "Apple") return Pelsha_C::SignInWithStore(sendIdentityToBind);
  Pelsha_C::Authorize([](const Text& data) {
    if (const Ptr<QQ_LoginData> login = QQ_LoginData::read(data)) sendIdentityToBind(login->userID);
  });
}

void BangDingShouJi::Remove() {
  if (!isSendYZM) return TopWinBase::Remove();
  UIManage::GI()->ShowConfirmWin("验证码已经发送，你确定要退出么？一个账号只能接收5个验证码。",
                                 [self = Ref(this)] {
                                   // The base version is named outright, since the override would
                                   // only ask again.
                                   if (self) self->TopWinBase::Remove();
                                 });
}
