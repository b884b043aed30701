#pragma once
#include "data/goods_enum.h"

class BR_BaseAction;
class M_PData;
class goodsData;
struct BattleResultData;
struct MB_RecData;

// Recurring sentences, with the colours of their words.
class ManageText : public Counted {
 public:
  static Ptr<ManageText> GI();
  // Maps an exploration attribute to the plain attribute of the same meaning.
  void onStart();

  Text getURLLabelS(const Text& s, const Text& tag) const;
  Text getBattleText(const Text& s, const Ptr<BattleResultData>& brd) const;
  Text getRealizationNewWG_Msg(const Text& _name) const;
  Text getLearnNewWG_Msg(const Ptr<BR_BaseAction>& _br) const;
  Text getGoodsBuyUnitPriceS(goodsEnum _ge, int _unitPrice) const;
  Text getGoodsSellUnitPriceS(goodsEnum _ge, int _unitPrice) const;
  Text getWG_RealizationS(const Ptr<M_PData>& _data, goodsEnum _ge) const;
  Text getHaveNoGoodsToBuy() const { return "目前没有人在卖该物品~"; }
  Text getHaveNoSparToBuy() const;
  Text getSellSparS(int _num) const;
  Text getBuygoodsS(const Ptr<goodsData>& _gd, int _num) const;
  Text getPlotInitEventS() const;
  Text getPlotBattleEndS(const Ptr<MB_RecData>& _d) const;
  // A text of the story with the player's name in it.
  Text getPlotContentS(const Text& s) const;
  Text getChangeS(const Text& _s) const;
  // A number with `addS` before a gain; 0 may be no text.
  Text getNumString(float f, bool isZeorEmpty, const Text& addS) const;

  Dic<Text, Text> m_dicChangeText = New;
};
