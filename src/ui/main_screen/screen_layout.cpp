#include "ui/main_screen/screen_layout.h"

#include <algorithm>
#include <cmath>

#include "core/kv.h"
#include "engine/screen.h"
#include "ui/main_screen/world_menu.h"
#include "world/explore_manage.h"

namespace {

constexpr float kEdge = 12;  // between the parts and around them
constexpr float kFrame = ScreenLayout::kMiddle / 2 - kEdge;

// The editor has its panels at both sides.
float rightEdge() { return (KV::GI().isEditMode ? ScreenLayout::kMiddle : screen::width()) / 2; }

}  // namespace

float ScreenLayout::roomBeside() {
  constexpr float kLeast = 400, kMost = 800;
  const float room = rightEdge() - kMiddle / 2 - kEdge;
  return room < kLeast ? 0 : std::min(room, kMost);
}

void ScreenLayout::onUpdate() {
  const float beside = roomBeside();
  // Above the player's room and the status panel, below what folds the menu of the world.
  const Ref<WorldMenu> menu = WorldMenu::GI();
  log->depth = beside > 0 && (!menu || menu->isShow);
  const Vec2 now{screen::width(), screen::height()};
  if (now == std::exchange(screen_, now)) return;
  const float right = rightEdge(), top = now.y / 2, mapTop = top - 190;
  const Rect lowest{-kFrame, -top + 110, 2 * kFrame, 176};
  if (beside == 0) {
    placeLog(lowest);
    company->setY(-top + 383);
    return placeMap(Rect::between({-right, -top + 472}, {right, mapTop}), {});
  }
  constexpr float kLeft = -kMiddle / 2;
  placeLog({kLeft - beside, -top + kEdge, beside, now.y - 2 * kEdge});
  company->setY(lowest.centre().y);
  // Six rows, with the player in the third; at the right as many columns as there is room for.
  const float step = float(object()->need<ExploreManage>().uPerPosx), half = step / 2;
  const float last = half + std::floor((right - half) / step) * step;
  const Rect box = Rect::between({kLeft, lowest.top() + 8}, {last, mapTop});
  placeMap(box, {-box.centre().x, 60});
}

void ScreenLayout::placeLog(const Rect& box) {
  log->object()->setPosition({box.centre().x, box.centre().y});
  log->setSize(box.width, box.height);
  lines->setSize(box.width - 40, box.height - 24);
}

void ScreenLayout::placeMap(const Rect& box, Vec2 focus) {
  view->object()->setPosition({box.centre().x, box.centre().y});
  view->width = box.width, view->height = box.height;
  layer->focus = focus;
}
