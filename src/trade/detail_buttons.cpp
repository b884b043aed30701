#include "trade/detail_buttons.h"

#include "base/type_of.h"
#include "ui/dormant/manage_win.h"

void BtnShowWinBasePopups::onClick() {
  // No goods are known by the number of their kind, so there is nothing to tell about one.
  Ref<ManageWin> windows = ManageWin::GI();
  if (!windows || goodBaseE != goodsEnum::NullEnum) return;
  if (!m_oWidget) m_oWidget = object()->get<Label>();
  if (!m_oWidget) m_oWidget = &object()->need<Sprite>();
  const Rect beside = m_oWidget->worldBounds();
  Text content;
  for (int i = 0; i < 17; ++i) content += "修仙";
  m_oWin = windows->getWinBaseClickPopups(
      [self = Ref(this)](SWBPOneClickType type, WinClickShow* popup) {
        if (self) self->ClickType(type, popup);
      },
      beside.centre(), {beside.width, beside.height}, {SWBPOneClickType::切换_辅}, "今天", content);
}

void BtnShowWinBasePopups::ClickType(SWBPOneClickType, WinClickShow*) {
  if (m_oWin) m_oWin->Close();
}

void BtnShowWinBasePopups4Buy::setGoodsEnum(goodsEnum _e, int _num, int _unit_price) {
  goodBaseE = _e;
  m_uGoodsNum = _num;
  m_uUnitPrice = _unit_price;
}

void BtnShowWinBasePopups4Sell::setGoodsEnum(goodsEnum _e, int _num) {
  goodBaseE = _e;
  m_uGoodsNum = _num;
}
