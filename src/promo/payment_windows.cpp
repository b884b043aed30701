#include "promo/payment_windows.h"

#include <filesystem>

#include "base/platform.h"
#include "core/session.h"
#include "net/protocol/sever_info.h"
#include "ui/windows.h"

namespace {

bool hasPaymentPictures() {
  const std::filesystem::path images = platform::assetsFolder().str() + "/images";
  std::error_code unreadable;
  return std::filesystem::exists(images / "pay_alipay.png", unreadable) &&
         std::filesystem::exists(images / "pay_wechat.png", unreadable);
}

const bool paymentOpenersKnown =
    addScriptOpener("ShowZanZhu", [](const List<Text>&) { ShowZanZhu(); }) &&
    addScriptOpener("ShowChongZhiWin", [](const List<Text>&) { ShowChongZhiWin(); });

}  // namespace

ZanZhuWin* ShowZanZhu() { return openWindow<ZanZhuWin>({.file = "promo/sponsor"}); }
ChongZhiWin* ShowChongZhiWin() { return openWindow<ChongZhiWin>({.file = "promo/recharge"}); }

void PaymentWin::onStart() {
  TopWinBase::onStart();
  m_oPictures->setActive(hasPaymentPictures());
  m_oNoPayments->setActive(!m_oPictures->active());
  m_oID->setText("你的ID：" + Session::m_sID);
  ClickType(0);
}

void PaymentWin::ClickType(int kind) {
  m_oZhiFuBao->setActive(kind == 0);
  m_oWeiXin->setActive(kind != 0);
}

void ZanZhuWin::onStart() {
  PaymentWin::onStart();
  const auto region = SeverInfo::GI().getDByID(Session::m_oDaQuID);
  const bool hasNumber = region && region->showName.length() > 2;
  m_oID->setText(m_oID->text() + format("({0})", hasNumber ? region->showName.sub(2) : Text("")));
}

void ZanZhu::onCreate() { object()->setActive(hasPaymentPictures()); }
void ZanZhu::onClick() { ShowZanZhu(); }
