#pragma once
#include "trade/bag_l_click.h"
#include "ui/widgets/row_list.h"

class BagTypeClick;

// The bag: what the player owns, kind by kind. It is a page of the status panel
// (assets/scenes/trade/bag_page.xml).
class BagManage : public Component {
 public:
  // The open bag, or none.
  NEWEST(BagManage, m_sBagManage)

  // Shows one kind, from its start, and remembers it: "武器", "防具", "饰品", "修炼" or "其他".
  void SelClick(const Text& s);
  // Shows what the bag holds now.
  void Flush();
  // The one order of lists of goods: what is worn, then kind by kind, each by realm.
  static void SortList(List<Ptr<GoodsInfoData>> list);
  // A person's goods in that order; each knows its key.
  static List<Ptr<GoodsInfoData>> sorted(const M_PData& pd);
  // The rows that are there now.
  std::vector<BagL_Click*> rows() const;

  Ref<RowList> m_oP;
  Ref<Object> m_oEmpty;
  Ref<Label> m_oCapacityL, m_oMoneyL;
  List<Ref<BagTypeClick>> m_list_Type_Click = New;
  Text m_sNowType = "武器";

  void onCreate() override;
  void onEnable() override { Flush(); }
  COMPONENT(BagManage, m_oP, m_oEmpty, m_oCapacityL, m_oMoneyL, m_list_Type_Click)
};

// A tab of the bag; its object is named after the kind.
class BagTypeClick : public Component {
 public:
  void onClick() override;
  COMPONENT(BagTypeClick)
};
