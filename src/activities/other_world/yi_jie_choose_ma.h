#pragma once
#include "net/protocol/room_messages.h"
#include "trade/count_badges.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// One item of the bag, or one that is chosen or stored.
class YiJieChooseMaOne : public Component {
 public:
  void setD(const Ptr<GoodsInfoData>& item, double num, bool showsBound);
  void onClick() override;

  Text m_sName;  // the item's key
  Ptr<GoodsInfoData> gid;
  double gid_num = 0;     // the number shown
  bool isChoose = false;  // a row of the bag
  Ref<Label> m_oL;
  Ref<Label> m_oTypeL;  // the set mark
  Ref<Sprite> m_oSp;    // marks a worn item
  COMPONENT(YiJieChooseMaOne, m_oL, m_oTypeL, m_oSp)
};

// A son with his aptitudes, and a button that takes him.
class SonRow : public Component {
 public:
  void SetD(const PD_SD& son, std::function<void()> choose);

  Ref<Label> m_oNameL, m_oB_ZZ, m_oX_ZZ, m_oML, m_oLD_L, m_oLQ_L;
  Ref<BtnC> m_oC;
  COMPONENT(SonRow, m_oNameL, m_oB_ZZ, m_oX_ZZ, m_oML, m_oLD_L, m_oLQ_L, m_oC)
};

// Prepares a descendant for a world: his camp, his person, and the goods that he carries. With
// `isCK` its goods page is the storage room (储藏室) instead.
class YiJieChooseMa : public TopWinTitleWin {
 public:
  NEWEST(YiJieChooseMa, m_sYiJieChooseMa)

  void Init(const WS_GetRoomListRC_One& row);
  void Back() override;
  void Init4ChangKu(const Ptr<WS_MI_GetChangKuRC>& rc);
  // Shows the stored goods; `isInit` scrolls back to the first.
  void FlushCK(const Ptr<WS_MI_GetChangKuRC>& rc, bool isInit);
  // The finder has chosen who goes.
  void setPD_Name(const Text& name);
  // Shows a category of goods.
  void Sel(const Text& category);
  void clickRow(const YiJieChooseMaOne& row);
  // The page that chooses sons to send along. No button opens it.
  void showSons();

  bool isCK = false;
  Ref<Object> m_oChooseBtnP, m_oChooseGoodsP, m_oChooseSonP;  // the pages
  Ref<Label> m_oPersonL, m_oGoodsL, m_oZY_L, m_oXE_L, m_oZhenYin_L, m_oHaveL, m_oNone, m_oNoSonL;
  Ref<BtnC> m_oChooseSon, m_oChooseGoods, m_oGoIn, m_oZY_C, m_oXE_C;
  List<Ref<BuySellTypeC>> listBtn = New;
  Ref<Object> m_oChooseP, m_oSonP;  // the parents of the chosen or stored goods, and of the sons
  Ref<Object> m_oBagEmpty;
  Ptr<Template> m_oSonOne;
  COMPONENT_OF(YiJieChooseMa, TopWinTitleWin, m_oChooseBtnP, m_oChooseGoodsP, m_oChooseSonP,
               m_oPersonL, m_oGoodsL, m_oZY_L, m_oXE_L, m_oZhenYin_L, m_oHaveL, m_oNone, m_oNoSonL,
               m_oChooseSon, m_oChooseGoods, m_oGoIn, m_oZY_C, m_oXE_C, listBtn, m_oChooseP,
               m_oSonP, m_oBagEmpty, m_oSonOne)

 private:
  void InitBase();
  void turnTo(const Ref<Object>& page, const Text& title);
  void chooseCamp(int camp);
  void goIn();

  Text shownCategory() const;
  // `showsBound` is off once the choice has changed: rows with nothing left are dropped then.
  void fillBag(bool showsBound);
  void fillChosen();
  YiJieChooseMaOne& addGoodsRow(Object& parent, List<Ref<Object>>& rows);
  void explainRow(const YiJieChooseMaOne& row);
  void askToCarry(const YiJieChooseMaOne& row);
  void carry(const Text& key, int count);
  void moveStored(const YiJieChooseMaOne& row);

  int r_id = 0, jj_idx = 0;
  int zy = 0;  // the camp; 0 before one is chosen
  Text m_sPD_Name = "";
  Dic<Text, int> ChooseDic = New;  // the goods to carry, by key
  List<Text> ChooseSonList = New;
  Text type;  // the category last pressed
  Ptr<WS_MI_GetChangKuRC> ck_rc;
  Colour m_oInitCol;
  List<Ref<Object>> ChooseListP = New, sonRows = New;
};

YiJieChooseMa* ShowYiJieWin(const WS_GetRoomListRC_One& one);
YiJieChooseMa* ShowChangKu(const Ptr<WS_MI_GetChangKuRC>& rc);
