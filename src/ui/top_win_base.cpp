#include "ui/top_win_base.h"

#include "ui/btn_c.h"
#include "ui/sounds.h"

void TopWinBase::onCreate() {
  for (const Ref<Object>& close : {m_oClose, m_oBack}) {
    if (BtnC* button = close ? close->get<BtnC>() : nullptr) button->setCB([this] { Back(); });
  }
}

void TopWinBase::onStart() {
  if (m_oFromGo) m_oFromGo->setActive(false);
  StartPos = object()->position();
}

void TopWinBase::Remove() {
  if (object()->destroyed()) return;
  Ptr<Component> self = this;
  playEffect("关闭");
  object()->destroy();
  if (m_oFromGo) m_oFromGo->setActive(true);
  if (m_oRemoveCB) m_oRemoveCB();
}

void TopWinTitleWin::ClearSV() { G_Fun::RemoveListGo(listP); }

void TopWinTitleWin::FlushPage() {
  if (m_oPageL) m_oPageL->setText(toText(m_uPageNow));
  fadeButton("上一页", m_uPageNow <= 1);
}

void TopWinTitleWin::fadeButton(const Text& caption, bool on) {
  for (Button* one : object()->all<Button>()) {
    if (one->caption() == caption) one->setFaded(on);
  }
}

void WinGeneral::Init4Base() { G_Fun::RemoveListGo(list_go); }

void BtnCloseWin::CloseWin() {
  if (tagName == "关闭排名" || tagName == "关闭背包" || tagName == "关闭市场") {
    NC::DC().Post(NC_Msg::Win_RankTableClose, Ref<BtnCloseWin>(this), tagName);
  }
  if (m_oCloseWin) m_oCloseWin->destroy();
  else if (auto* window = object()->above<WinGeneral>()) window->Remove();
}

void CloseWinC::onClick() {
  auto* window = object()->above<TopWinBase>();
  if (!window) return;
  if ((tag.empty() ? object()->tag : tag) == "历练返回") window->Back();
  else window->Remove();
}
