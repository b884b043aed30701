#pragma once
#include "trade/auction/lot_views.h"
#include "trade/count_badges.h"
#include "ui/top_win_base.h"

// One item of the bag in the sell window's grid.
class PM_Sell_GID : public Component {
 public:
  void setD(const Ptr<GoodsInfoData>& _gid);
  void onClick() override;

  Ref<Label> m_oL;
  Ref<Label> m_oTypeL;  // the set mark
  Ref<Sprite> m_oSp;    // marks a worn item
  Ptr<GoodsInfoData> g;
  COMPONENT(PM_Sell_GID, m_oL, m_oTypeL, m_oSp)
};

// The window in which the player puts goods of his bag up for auction.
class PM_SellUI_Ma : public TopWinBase {
 public:
  // The open one, or none.
  NEWEST(PM_SellUI_Ma, m_sPM_SellUI_Ma)
  // The entries of a bag that belong to a category, in the bag's order. With `isAdd` their crafted
  // pieces are entered in the catalogue.
  static List<Ptr<GoodsInfoData>> getGID(const Text& type, const Dic<Text, Ptr<GoodsInfoData>>& dic,
                                         bool isAdd);
  // The same of the player's bag.
  static List<Ptr<GoodsInfoData>> getGID(const Text& type);

  void Init();
  // Shows the counts, the grid and the stones anew.
  void flush();
  // Chooses an item by its bag key.
  void SelGID(const Text& s);

  Ref<BtnC> sellButton;
  Ref<BtnC> m_oLiuYanC, m_oLY_Back;        // to the message (留言), and back
  Ref<BtnC> m_oSpeedSellL, m_oJiShiSellL;  // explain fast and instant trade
  List<Ref<BuySellTypeC>> listBtn = New;
  Ref<Object> m_oSellP, m_oLY_P;
  Ref<ScrollView> m_oSV;
  Ptr<Template> m_oOne;
  Ref<Object> m_oCells, m_oEmpty;  // the parent of the goods; shown when there are none
  Ref<PM_OneGidDetail> m_oOneGid;
  Ref<Label> m_oNone, m_oNaiJiu, m_oLiuYanL, m_oTypeLabel, m_oLS_N;
  Ref<TextInput> m_oInput, m_oNumInput, m_oLiuYanInput;  // starting price, count, message
  Ref<CheckBox> m_oYiKouJia, m_oJiShiSell;               // fast trade, instant trade
  COMPONENT_OF(PM_SellUI_Ma, TopWinBase, sellButton, m_oLiuYanC, m_oLY_Back, m_oSpeedSellL,
               m_oJiShiSellL, listBtn, m_oSellP, m_oLY_P, m_oSV, m_oCells, m_oEmpty, m_oOne,
               m_oOneGid, m_oNone, m_oNaiJiu, m_oLiuYanL, m_oTypeLabel, m_oLS_N, m_oInput,
               m_oNumInput, m_oLiuYanInput, m_oYiKouJia, m_oJiShiSell)

 private:
  // Chooses a category.
  void Sel(const Text& s);
  void ShowLY(bool b);
  void FlushLY();
  void LY_Back();
  // Checks the form and asks before it is sent.
  void StartSell();

  Text type;
  Text m_sGID_N;  // bag key of the chosen item
  List<Ref<Object>> listP = New;
};

void ShowPM_Sell();
