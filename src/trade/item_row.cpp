#include "trade/item_row.h"

#include <cmath>

#include "data/explains_data.h"
#include "engine/clock.h"
#include "trade/item_text.h"

namespace {

// The items of a list, with their heights on the screen, when one of them was last traded or used.
// The program's.
struct Aim {
  Ref<Object> list;
  std::vector<std::pair<float, Text>> items;
  float place = 0;  // of the pressed one
  double time = -1;
} lastAim;

}  // namespace

void ItemRow::showItem(const explainsData& e, bool isWorn) {
  m_oBG->object()->setActive(isWorn);
  m_oSubL->setText(itemText::summary(e, m_oGID, isWorn));
  itemText::showTile(*m_oTile, e);
}

void ItemRow::hasTraded() { lastAim.time = gameClock::real(); }

bool ItemRow::isMeant(bool isTrade) {
  constexpr double kSeen = 0.35, kWayDownAList = 0.6;
  constexpr float kSameRow = 40;  // a list that has come to its end may lie a pixel off
  const Ref<Object> list = object()->parent();
  const float here = object()->worldPosition().y;
  const double now = gameClock::real();
  const bool isOther = std::fabs(lastAim.place - here) > kSameRow;
  if (lastAim.list == list && now - lastAim.time < (isOther && isTrade ? kWayDownAList : kSeen)) {
    for (const auto& [place, item] : lastAim.items) {
      if (std::fabs(place - here) > kSameRow || item == key()) continue;
      // The next row down has moved as well; a second press here waits for `kSeen` only.
      if (isOther) lastAim.place = here, lastAim.time = now;
      return false;
    }
  }
  lastAim = {list, {}, here, now};
  for (const ItemRow* row : list->all<ItemRow>())
    lastAim.items.emplace_back(row->object()->worldPosition().y, row->key());
  return true;
}

void ItemRow::offerFirst(const List<SWBPOneClickType>& kinds) {
  m_oDo->object()->need<Button>().setCaption(kinds.empty() ? Text("查看") : nameOf(kinds[0]));
  // The pawnshop's rows have no kinds.
  const bool isTrade =
      kinds.empty() || kinds.has(SWBPOneClickType::购买) || kinds.has(SWBPOneClickType::出售);
  m_oDo->setCB([this, kinds, isTrade] {
    if (!isMeant(isTrade)) return;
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
