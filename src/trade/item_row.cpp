#include "trade/item_row.h"

#include "data/explains_data.h"
#include "engine/clock.h"
#include "trade/item_text.h"

namespace {

// When an item goes, the next one takes its place below the finger: the second tap of a double tap
// doesn't mean it.
bool isSlip(const Text& item) {
  static Text last;         // the program's
  static double when = -1;  // the program's
  if (gameClock::real() - when < 0.35 && !(item == last)) return true;
  last = item;
  when = gameClock::real();
  return false;
}

}  // namespace

void ItemRow::showItem(const explainsData& e, bool isWorn) {
  m_oBG->object()->setActive(isWorn);
  m_oSubL->setText(itemText::summary(e, m_oGID, isWorn));
  itemText::showTile(*m_oTile, e);
}

void ItemRow::offerFirst(const List<SWBPOneClickType>& kinds, const Text& item) {
  m_oDo->object()->need<Button>().setCaption(kinds.empty() ? Text("查看") : nameOf(kinds[0]));
  m_oDo->setCB([this, kinds, item] {
    if (isSlip(item)) return;
    if (kinds.empty()) onClick();
    else ClickType(kinds[0], nullptr);
  });
}

WinClickShow::ClickType ItemRow::chosen() {
  return [self = Ref(this), list = Ref(object()->parent()), item = key()](SWBPOneClickType kind,
                                                                          WinClickShow* popup) {
    if (self) return self->ClickType(kind, popup);
    for (ItemRow* row : list ? list->all<ItemRow>() : std::vector<ItemRow*>()) {
      if (row->key() == item) return row->ClickType(kind, popup);
    }
    popup->Close();
  };
}
