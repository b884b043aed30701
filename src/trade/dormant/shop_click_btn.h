#pragma once
#include "ui/dormant/scroll_table.h"

// The button on the page "世界" that opens the crystal market: the player's crystals, the time, and
// the price table, largest stock first.
class ShopClickBtn : public UIScrollView4Table {
 public:
  // Show the crystals and the time, and the table, anew; nothing before the first press.
  void updataPlayerInfo();
  void onWin_RankTableReset();
  void t_UpdateTableLableOne(Object* row, int idx) override;

  Ref<Object> m_oWorldBtns;  // its parent: the page's buttons, which give way to the market
  Ref<Object> m_oWorldWin;   // their parent, where the market is put
  Vec2 m_oBtnsPos;
  Ref<Object> oShopInfo;
  Ref<Label> m_oSparL, m_oTimeL;

  void onCreate() override;
  void onClick() override;
  COMPONENT_OF(ShopClickBtn, UIScrollView4Table)

 private:
  void enableLabels(bool on);
};
