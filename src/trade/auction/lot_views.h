#pragma once
// The parts that the auction's windows share.
#include "trade/rules/auction_records.h"
#include "ui/btn_c.h"

struct explainsData;

// A card for one item; a press explains it. A template has only the labels that it needs, but
// always the picture, the name and the description.
class PM_OneGidDetail : public Component {
 public:
  // The catalogue must be able to describe it, and its `Name` must be its bag key.
  void setGID(const Ptr<GoodsInfoData>& gid);
  void onClick() override;

  Ref<Sprite> m_oZB_S;
  Ref<Label> m_oNameL, m_oExplain;
  Ref<Label> m_oGTH_L;    // the "!" behind the name
  Ref<Label> m_lv, m_TZ;  // level; set or type mark
  Ref<Label> m_oAddKV;    // attributes
  Ptr<GoodsInfoData> _gid;
  COMPONENT(PM_OneGidDetail, m_oZB_S, m_oNameL, m_oExplain, m_oGTH_L, m_lv, m_TZ, m_oAddKV)
};

// A lot in a list: its name with a mark, its price, and a button.
class LotRow : public Component {
 public:
  void onClick() override;

  std::function<void()> pressed;  // the row itself
  Ref<Label> m_oNameL, m_oTypeL, m_oLS;
  Ref<Label> m_oAdd1;  // attributes
  Ref<BtnC> m_oDetail;
  COMPONENT(LotRow, m_oNameL, m_oTypeL, m_oLS, m_oAdd1, m_oDetail)

 protected:
  void showName(const GoodsInfoData& gid, const explainsData& e);
  // "无" stands for an empty text.
  void showAttributes(const Text& text);
};

// A row of the browse window.
class PM_BuyOne : public LotRow {
 public:
  // `isSame`: in a category's list, where the button leads to the lots of the same name.
  void Init(const Ptr<PaiMaiMsgC>& lot, bool isSame);

  Ref<BtnC> m_oSame;
  COMPONENT_OF(PM_BuyOne, LotRow, m_oSame)
};

// A row of the watch list.
class PM_GZ_One : public LotRow {
 public:
  void Init(const Ptr<PaiMaiMsgC>& lot, const Text& seller);

  Ref<Label> m_oMaiJiaL;  // the seller
  COMPONENT_OF(PM_GZ_One, LotRow, m_oMaiJiaL)
};

// Shows the catalogue's text with the name `type`.
class PM_GuiZe : public Component {
 public:
  void onClick() override;

  Text type;
  COMPONENT(PM_GuiZe, type)
};

// "灵石:" and the player's whole stones.
Text stonesCaption();
// The text in the entry's own colour, if it has one.
Text inItemColour(const explainsData& e, const Text& text);
