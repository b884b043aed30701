#pragma once
#include "trade/bag_l_click.h"
#include "ui/top_win_base.h"
#include "ui/widgets/row_list.h"

// The pawnshop. The player gathers a selection from his bag and sells it at once; the stones go to
// the stone store.
class DianDangPuUI : public TopWinBase {
 public:
  NEWEST(DianDangPuUI, m_sDianDangPuUI)
  // `stored` is what waits in the stone store.
  void Init(double stored);
  void Back() override;

  Ref<Label> m_oLS_NumL, m_oSell_NumL, m_oSell_Type_NumL;  // the selection's stones, pieces, kinds
  Ref<Label> m_oDayLS_L;                                   // the stones in the store
  Ref<BtnC> m_oOK_Sell, m_oDayLS_C;
  Ref<BtnC> m_oSelToSell;                  // batch mode: a tap selects a whole stack
  Ref<BtnC> m_oLieBiaoC, m_oLieBiaoBackC;  // to the selection, and back to the bag
  Ref<Object> m_oSellP, m_oLieBiaoP;       // the two pages
  Ref<RowList> m_oSV, m_oLieBiaoSV;        // their lists
  Ref<DropDown> m_oPop;
  Ref<Object> m_oEmpty;
  COMPONENT_OF(DianDangPuUI, TopWinBase, m_oLS_NumL, m_oSell_NumL, m_oSell_Type_NumL, m_oDayLS_L,
               m_oOK_Sell, m_oDayLS_C, m_oSelToSell, m_oLieBiaoC, m_oLieBiaoBackC, m_oSellP,
               m_oLieBiaoP, m_oSV, m_oLieBiaoSV, m_oPop, m_oEmpty)

 private:
  using Items = List<Ptr<GoodsInfoData>>;

  // Copies of what he can pawn, less what is selected.
  Items getBagDic() const;
  void Flush(bool fromStart);
  void FlushPop();
  void FlushBag(bool fromStart);
  void Flush4LieBiao(bool fromStart);
  void showItems(RowList& list, const Items& items, bool fromStart, const Text& caption,
                 void (DianDangPuUI::*pressed)(BagL_Click&));
  // Shows the selection's totals.
  void SellAction();
  double selectedStones() const;
  // The dearest first. Rows move up while he chooses, so that he may have touched another item.
  Text namesOfSelection() const;
  void FlushLQ_LS(double stored);
  void showSelection(bool isShown);

  void BagCB(BagL_Click& row);
  void BagBackCB(BagL_Click& row);
  void askCount(const Text& key, WinClickShow& popup);
  // Adds to the selection.
  void Sell(const Text& key, double num);
  // Takes out of the selection what has left the bag: training eats pills meanwhile.
  void followBag();
  void OK_Sell();
  void OK_Sell2();

  Dic<Text, Ptr<GoodsInfoData>> m_oGID_Dic = New;  // the selection, by bag key
  Text m_oPopType;
  bool isBatch_ = false;
};

// Asks the server for the stored stones, and opens the pawnshop unless it is open.
void ShowDianDangPu();
