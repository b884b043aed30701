#include "ui/main_screen/screen_layout.h"

#include <algorithm>

#include "core/kv.h"
#include "engine/screen.h"
#include "world/explore_manage.h"

float ScreenLayout::columnX() {
  constexpr float kMost = 2280;  // of the window: a wider one has margins
  // The editor has its panels at both sides.
  if (KV::GI().isEditMode || screen::width() < 2 * kColumn) return 0;
  return (kColumn - std::min(screen::width(), kMost)) / 2;
}

void ScreenLayout::onUpdate() {
  const float x = columnX(), top = screen::height() / 2;
  // Beside the map the editor has its panels.
  const float right = (KV::GI().isEditMode ? kColumn : screen::width()) / 2;
  Rect happened{-348, -top + 110, 696, 176};
  Rect map = Rect::between({-right, -top + 472}, {right, top - 190});
  float persons = -top + 383, scale = 1;
  const bool isWide = x < 0;
  description->maxLines = isWide ? 0 : 2;
  if (isWide) {
    persons = top - 215 - std::max(60.f, description->printedHeight());
    happened.height = persons - 97 - happened.y;
    map = Rect::around(kColumn / 2, 0, -2 * x, 2 * top - 24);
    // All of it at once, unless it would become too small to read.
    constexpr float kBadges = 20;  // they stand out over the cells
    const ExploreManage::Bounds all = object()->need<ExploreManage>().getMapSize();
    scale = std::clamp(
        std::min(map.width / (all.right - all.left), map.height / (all.top - all.bottom + kBadges)),
        0.86f, 1.f);
  }
  column->setX(x);
  company->setY(persons);
  log->object()->setPosition(happened.centre());
  log->setSize(happened.width, happened.height);
  lines->setSize(happened.width - 40, happened.height - 24);
  view->object()->setPosition(map.centre());
  view->object()->setScale({scale, scale});
  view->width = map.width / scale, view->height = map.height / scale;
}

void PageGround::onUpdate() {
  const bool isWide = ScreenLayout::columnX() < 0;
  page->width = isWide ? ScreenLayout::kColumn : 4000;
  sides->setActive(isWide);
}
