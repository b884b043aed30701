#include "ui/dormant/scroll_table.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr int kLive = 8;
}

void UIScrollView4Table::resetSV(ScrollView* sv, const List<Ptr<UIScrollView4TableData>>& rows) {
  for (const auto& [tag, row] : dicTablePS) {
    if (row) row->destroy();
  }
  dicTablePS.clear();
  m_listGO_Data = New;
  if (!(m_oPS_SV == sv)) designed_ = -1;
  m_oPS_SV = sv;
  Object* view = sv->object();
  auto& panel = view->need<Panel>();
  if (designed_ < 0) {
    designed_ = panel.height;
    top_ = view->position().y + designed_ / 2;
  }
  for (const Ptr<UIScrollView4TableData>& one : rows) {
    // A tag that a live row has already is left out, and takes no index.
    if (dicTablePS.has(one->name)) continue;
    m_listGO_Data.add(one->data);
    if (dicTablePS.count() == kLive) continue;
    Object* row = Object::copy(m_oPS_T_OneL, view);
    if (row_.height == 0) row_ = Widget::boundsWithChildren(row, row);
    dicTablePS.set(one->name, row);
  }
  // With all eight rows in view, none would be left to come in at the other end.
  float pitch = row_.height + m_fSpace;
  int inView = std::min(m_listGO_Data.count(), kLive - 1);
  float height = std::min(designed_, pitch * float(inView));
  panel.height = sv->height = height;
  view->setY(top_ - height / 2);
  float all = pitch * float(m_listGO_Data.count());
  sv->setContentBounds({-panel.width / 2, height / 2 - all, panel.width, all});
  sv->resetPosition();
  seen_ = 0;
  int i = 0;
  for (const auto& [tag, row] : dicTablePS) place(row.get(), i++);
  t_UpdateTableLable();
}

void UIScrollView4Table::place(Object* row, int index) {
  float pitch = row_.height + m_fSpace;
  row->name = toText(index);
  row->setPosition({-row_.centre().x, m_oPS_SV->height / 2 - pitch * float(index) - row_.top()});
}

void UIScrollView4Table::t_UpdateTableLable() {
  for (const auto& [tag, row] : dicTablePS.copy()) {
    if (row) t_UpdateTableLableOne(row.get(), std::atoi(row->name.c_str()));
  }
}

void UIScrollView4Table::onLateUpdate() {
  if (m_oPS_SV && m_oPS_SV->offset().y != seen_) onMove();
}

void UIScrollView4Table::onMove() {
  seen_ = m_oPS_SV->offset().y;
  int live = dicTablePS.count(), count = m_listGO_Data.count();
  if (live == 0) return;
  float pitch = row_.height + m_fSpace;
  int first = std::clamp(int(std::floor(seen_ / pitch)), 0, count - live);
  // Each live row serves every eighth index, so that most of them stay as they are.
  int slot = 0;
  for (const auto& [tag, row] : dicTablePS.copy()) {
    int index = first + ((slot++ - first) % live + live) % live;
    if (!row || row->name == toText(index)) continue;
    place(row.get(), index);
    t_UpdateTableLableOne(row.get(), index);
  }
}
