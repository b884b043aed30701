#include "ui/widgets/row_list.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr float kAhead =
    600;  // how far beyond the view rows exist, so that a quick drag meets them
}

void RowList::showRows(int count, FillRow fill, bool fromStart) {
  for (const auto& [index, row] : rows_) {
    if (row) row->destroy();
  }
  rows_.clear();
  count_ = count;
  fill_ = std::move(fill);
  height_ = 0;
  if (fromStart) object()->need<ScrollView>().resetPosition();
  follow();
}

std::vector<Object*> RowList::rows() const {
  std::vector<Object*> out;
  for (const auto& [index, row] : rows_) {
    if (row) out.push_back(row.get());
  }
  return out;
}

void RowList::onLateUpdate() {
  const auto& view = object()->need<ScrollView>();
  if (view.offset().y != offset_ || view.height != height_) follow();
}

void RowList::follow() {
  auto& view = object()->need<ScrollView>();
  if (view.height != height_) {  // also when the screen has another size now
    height_ = view.height;
    const float all = std::max(pitch * float(count_), 1.f);
    view.setContentBounds({-view.width / 2, height_ / 2 - all, view.width, all});
    for (const auto& [index, row] : rows_) {
      if (row) row->setPosition({0, height_ / 2 - pitch * (float(index) + 0.5f)});
    }
  }
  offset_ = view.offset().y;
  const int from = std::max(0, int(std::floor((offset_ - kAhead) / pitch)));
  const int to = std::min(count_, int(std::ceil((offset_ + height_ + kAhead) / pitch)));
  for (auto it = rows_.begin(); it != rows_.end();) {
    const bool stays = it->first >= from && it->first < to;
    if (!stays && it->second) it->second->destroy();
    it = stays ? std::next(it) : rows_.erase(it);
  }
  for (int i = from; i < to && fill_; ++i) {
    if (rows_.contains(i)) continue;
    Object* row = Object::copy(m_oRow, object());
    row->setPosition({0, height_ / 2 - pitch * (float(i) + 0.5f)});
    rows_[i] = row;
    fill_(*row, i);
  }
}
