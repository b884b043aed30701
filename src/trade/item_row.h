#pragma once
#include "data/goods_info_data.h"
#include "ui/btn_c.h"
#include "ui/win_click_show.h"

struct explainsData;

// A row for an item, in a bag or a shop. A press explains the item and offers what can be done with
// it; the button at its end does the first of that at once.
class ItemRow : public Component {
 public:
  // The item's key in the bag or the shop.
  virtual Text key() const = 0;
  // What can be done with the item.
  virtual List<SWBPOneClickType> getKinds() const = 0;
  // Called when an action was chosen, in the explanation `popup` or on the row itself.
  virtual void ClickType(SWBPOneClickType type, WinClickShow* popup) = 0;
  // A server has answered: only now the items move.
  static void hasTraded();

  Ref<Sprite> m_oTile, m_oBG;   // the item's picture, and what marks a worn one
  Ref<Label> m_oSubL, m_oNumL;  // what it is and does, and how many there are
  Ref<BtnC> m_oDo;
  Ptr<GoodsInfoData> m_oGID;  // its entry in the bag; none for goods of a shop
  COMPONENT(ItemRow, m_oTile, m_oBG, m_oSubL, m_oNumL, m_oDo)

 protected:
  void showItem(const explainsData& e, bool isWorn);
  // Lets the button do the first of `kinds`, or explain the item when there is none.
  void offerFirst(const List<SWBPOneClickType>& kinds);
  // The callback for the explanation's buttons. When its list was made anew meanwhile, the row that
  // shows the item now acts.
  WinClickShow::ClickType chosen();

 private:
  // Whether a press on the button is for this item. When one goes, others move to its place and to
  // the next, and a hand that is on its way means those that stood there.
  bool isMeant(bool isTrade);
};
