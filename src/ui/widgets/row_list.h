#pragma once
#include <functional>
#include <map>

#include "engine/controls.h"
#include "engine/template.h"

// A list of any length whose rows are alike: only the rows near the view exist. It sits on a
// scroll element; a row's template says its size, and its middle is its place.
class RowList : public Component {
 public:
  // Shows the items anew: `fill(Row&, item)` makes a row show its own. The list stays where it is,
  // or goes back to its start.
  template <class Row, class Item, class Fill>
  void show(const List<Item>& items, Fill fill, bool fromStart = false) {
    const auto fillRow = [items, fill](Object& row, int i) { fill(row.need<Row>(), items[i]); };
    showRows(items.count(), fillRow, fromStart);
  }
  void clear() { showRows(0, nullptr, true); }
  // The rows that exist now, from the first to the last.
  std::vector<Object*> rows() const;

  Ptr<Template> m_oRow;
  float pitch = 112;  // from one row to the next

  void onLateUpdate() override;
  COMPONENT(RowList, m_oRow, pitch)

 private:
  using FillRow = std::function<void(Object& row, int index)>;
  void showRows(int count, FillRow fill, bool fromStart);
  // Makes the rows that have come near the view, and ends those that have left it.
  void follow();
  int count_ = 0;
  FillRow fill_;
  float offset_ = 0, height_ = 0;  // for which the rows stand
  std::map<int, Ref<Object>> rows_;
};
