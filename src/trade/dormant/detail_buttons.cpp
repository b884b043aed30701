#include "trade/dormant/detail_buttons.h"

#include "base/type_of.h"
#include "data/manage_explains.h"
#include "data/manage_goods.h"
#include "ui/dormant/manage_win.h"

void BtnShowWinBasePopups::onClick() {
  Ref<ManageWin> windows = ManageWin::GI();
  if (!windows) return;
  if (!m_oWidget) m_oWidget = object()->get<Label>();
  if (!m_oWidget) m_oWidget = &object()->need<Sprite>();
  const Rect beside = m_oWidget->worldBounds();
  if (goodBaseE != goodsEnum::NullEnum) {
    // Only the day plan's stand-in knows goods by their kind. They are named, not traded.
    const Text name = MG::ManageGoods::GI()->nameOfKey(goodBaseE);
    const Ptr<explainsData> entry = ME::ManageExplains::GI()->getExplainByName(name);
    return windows->getWinOKClickPopups(name, entry ? entry->explain : toText(m_uGoodsNum) + "个",
                                        beside.centre(), {beside.width, beside.height});
  }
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
