#pragma once
#include "data/goods_info_data.h"
#include "engine/controls.h"
#include "engine/widget.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// The spirit pool (灵池): what it holds of each element, and the goods that can be fused into it.
class LingChiUI : public TopWinBase {
 public:
  NEWEST(LingChiUI, m_sLingChiUI)
  // Without its buttons the window shows only the goods, and closes with them.
  void Init(bool isShowBtns);
  // Asks how often to fuse an entry of the bag, and has the server do it.
  static void askToFuse(const GoodsInfoData& item);

  Ref<BtnC> m_oRongHeC, m_oBackC, m_oShuoMingC, m_oGoodsBack, m_oZhiJieRH_C, m_oResetC;
  Ref<Object> m_oGoodsP, m_oBtnsP, m_oSV, m_oEmpty;
  Ptr<Template> m_oGoodOne;
  Ref<DropDown> m_oPop;
  List<Ref<Label>> m_oElementL = New;  // in the order of the elements
  COMPONENT_OF(LingChiUI, TopWinBase, m_oRongHeC, m_oBackC, m_oShuoMingC, m_oGoodsBack,
               m_oZhiJieRH_C, m_oResetC, m_oGoodsP, m_oBtnsP, m_oSV, m_oEmpty, m_oGoodOne, m_oPop,
               m_oElementL)

 private:
  static void RH_Start(const Text& n, int num);
  void FlushLQ();
  // Lists the goods; `isInit` scrolls back to the first.
  void RongHe(bool isInit);
  void RongHeClose();
  void ShuoMing();
  void Reset();
  void ResetWH_CB(const Text& element);

  List<Ref<Object>> ListBagC = New;
  bool m_bIsShowBtns = false;
  bool isHJ_RH = false;  // "直接融合" is on
};

void ShowLingChiWin(Object* from, bool isShowBtns);
