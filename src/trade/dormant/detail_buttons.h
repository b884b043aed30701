#pragma once
#include "data/goods_enum.h"
#include "engine/widget.h"
#include "ui/win_click_show.h"

// The button "详情btn" of a row of goods: it opens the shared explanation beside itself.
class BtnShowWinBasePopups : public Component {
 public:
  void onClick() override;
  // A button of the explanation was pressed.
  void ClickType(SWBPOneClickType _type, WinClickShow* _s);

  Ref<Widget> m_oWidget;  // what the explanation stands beside
  goodsEnum goodBaseE = goodsEnum::NullEnum;
  Ref<WinClickShow> m_oWin;
  int m_uGoodsNum = 0;
};

// For goods that are on offer, at so many crystals apiece.
class BtnShowWinBasePopups4Buy : public BtnShowWinBasePopups {
 public:
  void setGoodsEnum(goodsEnum _e, int _num, int _unit_price);

  int m_uUnitPrice = 0;
  COMPONENT(BtnShowWinBasePopups4Buy)
};

// For goods that the person has.
class BtnShowWinBasePopups4Sell : public BtnShowWinBasePopups {
 public:
  void setGoodsEnum(goodsEnum _e, int _num);
  COMPONENT(BtnShowWinBasePopups4Sell)
};
