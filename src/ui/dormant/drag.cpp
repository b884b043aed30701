/*
 * Moves objects and lists with the pointer. One part drags a target: presses and drags set its
 * momentum and spring, and `onLateUpdate` plays them out frame by frame. The other part passes on
 * a row's drags: `DragDirection` ties a gesture to one axis, `M_UIDragScrollView` moves its list
 * if the axis fits and relays each step to `M_UIDSV_ByUser`, which moves its own lists of that
 * axis. The end of the drag has to be reported, since the axis stays fixed until then.
 */
#include "ui/dormant/drag.h"

#include <cmath>
#include <utility>

#include "engine/clock.h"

namespace {

// The part of the remaining way to cover in this frame, so that the pace doesn't depend on the
// frame rate: strength 9 over 0.1 seconds gives 1 - e^-0.9, about 0.59.
float approach(float strength) { return 1 - std::exp(-strength * gameClock::realDelta()); }
float length(Vec2 v) { return std::hypot(v.x, v.y); }
constexpr float kRest = 0.0001f;

}  // namespace

Vec2 M_UIDragObject::back() {
  if (!panelRegion && target) panelRegion = target->above<Panel>();
  if (!panelRegion) {
    restrictWithinPanel = false;
    return {};
  }
  Object* panel = panelRegion->object();
  Rect area;
  if (contentRect) {
    Rect w = contentRect->worldBounds();
    Vec2 a = panel->toLocal({w.x, w.y}), b = panel->toLocal({w.right(), w.top()});
    area = {a.x, a.y, b.x - a.x, b.y - a.y};
  } else {
    area = Widget::boundsWithChildren(target.get(), panel);
  }
  Vec2 by = panelRegion->correction(area);
  // `toWorld` maps points, so the mapped origin is subtracted to leave a pure distance.
  return panel->toWorld(by) - panel->toWorld({0, 0});
}

bool M_UIDragObject::constrain(bool atOnce) {
  Vec2 by = back();
  // Less than half a unit counts as inside.
  if (length(by) < 0.5f) return false;
  if (atOnce) Move(by);
  else springing_ = true;
  return true;
}

void M_UIDragObject::Move(Vec2 distance) {
  target->setWorldPosition(target->worldPosition() + distance);
}

void M_UIDragObject::CancelMovement() {
  if (target) {
    Vec2 p = target->position();
    target->setPosition({std::nearbyint(p.x), std::nearbyint(p.y)});
  }
  momentum_ = scroll_ = {};
}

void M_UIDragObject::SetPos(Vec2 v) {
  CancelMovement();
  CancelSpring();
  // The target goes the opposite way: to centre its point (300, -50) it is put at (-300, 50).
  target->setWorldPosition({-v.x, -v.y});
}

void M_UIDragObject::onPress(bool down) {
  if (!target) return;
  pressed_ = down;
  if (down) {
    isDragStarted_ = false;
    CancelMovement();
    CancelSpring();
  } else if (restrictWithinPanel && dragEffect == MomentumAndSpring && constrain(false)) {
    CancelMovement();
  }
}

void M_UIDragObject::onDrag(Vec2 distance) {
  // `exchange` returns the old flag, so the first step of a drag only sets it and moves nothing.
  if (!target || !std::exchange(isDragStarted_, true)) return;
  distance = {distance.x * scale.x, distance.y * scale.y};
  // With the default amount of 35, a step of 10 adds about 2.3.
  if (dragEffect != None) momentum_ = momentum_ + distance * (0.67f * 0.01f * momentumAmount);
  Move(distance);
  // With `MomentumAndSpring` the target may be dragged past the edge and springs back after the
  // release.
  if (restrictWithinPanel && dragEffect != MomentumAndSpring && constrain(true)) CancelMovement();
}

void M_UIDragObject::onWheel(float steps) { scroll_ = scroll_ - scrollMomentum * (steps * 0.05f); }

void M_UIDragObject::onLateUpdate() {
  if (!target) return;
  if (springing_ && !pressed_) {
    Vec2 by = back();
    springing_ = length(by) >= 0.5f;
    // Once less than half a unit is left, the whole rest is taken in one step and the spring ends.
    Move(springing_ ? by * approach(13) : by);
  }
  momentum_ = momentum_ - scroll_;
  scroll_ = scroll_ * (1 - approach(20));
  if (length(momentum_) < kRest) return;
  // Nine parts of it go each second; what goes is the way of this frame.
  Vec2 step = momentum_ * approach(9);
  momentum_ = momentum_ - step;
  // The momentum has already faded above, so holding still before letting go leaves little or no
  // glide.
  if (pressed_) return;
  Move(step);
  if (restrictWithinPanel && constrain(dragEffect == None)) return CancelMovement();
  if (length(momentum_) < 0.05f) CancelMovement();
}

Vec2 DragDirection::along(Vec2 step) {
  // Equal parts count as sideways: (3, -3) gives "h", while a step without x gives "v".
  if (touch_type.empty()) {
    if (step.x == 0) touch_type = "v";
    else touch_type = std::fabs(step.x) >= std::fabs(step.y) ? "h" : "v";
  }
  return touch_type == "h" ? Vec2{step.x, 0} : Vec2{0, step.y};
}

void M_UIDragScrollView::onStart() {
  if (!scrollView) scrollView = object()->above<ScrollView>();
}

void M_UIDragScrollView::onPress(bool down) {
  if (down && scrollView) scrollView->halt();
}

void M_UIDragScrollView::onDrag(Vec2 distance) {
  Vec2 step = direction_.along(distance);
  if (scrollView && isHorizontal == (direction_.touch_type == "h")) scrollView->drag(step);
  if (uiDragScrollView) uiDragScrollView->OnDragByUser(step);
}

void M_UIDragScrollView::onDragEnd() {
  direction_.end();
  if (scrollView) scrollView->dragEnd();
  if (uiDragScrollView) uiDragScrollView->OnDragEndByUser();
}

void M_UIDSV_ByUser::onStart() {
  if (!scrollView) scrollView = object()->above<ScrollView>();
}

void M_UIDSV_ByUser::onPress(bool down) {
  if (down && scrollView) scrollView->halt();
}

bool M_UIDSV_ByUser::fits(int i) const {
  // Both lists are matched by index, so they have to be kept in the same order.
  return m_arryH_SV[i] && m_arryHorizontal.get(i) == (direction_.touch_type == "h");
}

void M_UIDSV_ByUser::OnDragByUser(Vec2 distance) {
  Vec2 step = direction_.along(distance);
  if (!scrollView || !object()->activeInTree()) return;
  for (int i = 0; i < m_arryH_SV.count(); ++i) {
    if (fits(i)) m_arryH_SV[i]->drag(step);
  }
  if (!isHorizontal && direction_.touch_type == "v") scrollView->drag(step);
}

void M_UIDSV_ByUser::OnDragEndByUser() {
  for (int i = 0; i < m_arryH_SV.count(); ++i) {
    if (fits(i)) m_arryH_SV[i]->dragEnd();
  }
  if (scrollView) scrollView->dragEnd();
  // Cleared last, because `fits` needs the direction to find the lists that were dragged.
  direction_.end();
}

void M_UIDSV_ByUser::onWheel(float steps) {
  if (scrollView) scrollView->onWheel(steps);
}
