#include <algorithm>
#include <cmath>

#include "engine/clock.h"
#include "engine/controls.h"
#include "engine/screen.h"

namespace {

constexpr float kGlideFriction = 3, kWheelFriction = 10;
constexpr float kWheelStep = 110;  // units that a step of the wheel moves
constexpr float kSpringBack = 14;
constexpr float kBeyondEnd = 0.45f;  // part of a drag that counts where the content has ended
constexpr float kFling = 60;         // units a second below which a release means "stay here"
constexpr float kMarkWidth = 4, kShortestMark = 40, kMarkReach = 14;
constexpr float kRim = 14;  // of a last row, whose text is in sight

float approach(float strength, float seconds) { return 1 - std::exp(-strength * seconds); }

// Whole pixels, so that everything in the list moves by the same amount.
float snapped(float v) {
  float scale = screen::height() > 0 ? screen::pixelHeight() / screen::height() : 1;
  return scale > 0 ? std::round(v * scale) / scale : v;
}

}  // namespace

Rect scrollMark(float edge, float height, float hidden, float value) {
  if (hidden < kRim || height <= kShortestMark) return {};
  const float length = std::max(height * height / (height + hidden), kShortestMark);
  return {edge - kMarkWidth, height / 2 - length - (height - length) * value, kMarkWidth, length};
}

void ScrollView::onCreate() {
  Panel* panel = object()->getOrAdd<Panel>();
  panel->clips = true;
  for (const Ptr<Component>& c : object()->components()) {
    Widget* widget = c->asWidget();
    if (!widget) continue;
    if (width <= 0) width = widget->width;
    if (height <= 0) height = widget->height;
  }
  if (width <= 0) width = panel->width;
  if (height <= 0) height = panel->height;
  panel->width = width, panel->height = height;
  object()->getOrAdd<TouchArea>();
}

Rect ScrollView::contentBounds() const {
  if (content_.width > 0 || content_.height > 0) return content_;
  Rect all;
  bool any = false;
  for (int i = 0; object() && i < object()->childCount(); i++) {
    const Object* child = object()->child(i);
    if (!child->active()) continue;
    Rect r = Widget::boundsWithChildren(child, object());
    if (r.width <= 0 && r.height <= 0) continue;
    if (!any) {
      all = r;
    } else {
      float x = std::min(all.x, r.x), y = std::min(all.y, r.y);
      all = {x, y, std::max(all.right(), r.right()) - x, std::max(all.top(), r.top()) - y};
    }
    any = true;
  }
  all.x -= object() ? object()->contentShift.x : 0;
  all.y -= object() ? object()->contentShift.y : 0;
  return all;
}

void ScrollView::setContentBounds(const Rect& content) {
  content_ = content;
  updateBounds();
}

Rect ScrollView::range() const {
  Rect c = contentBounds();
  float left = std::min(0.f, width / 2 - c.right()), right = std::max(0.f, -width / 2 - c.x);
  float low = std::min(0.f, height / 2 - c.top()), high = std::max(0.f, -height / 2 - c.y);
  if (movement == Vertical) left = right = 0;
  if (movement == Horizontal) low = high = 0;
  return {left, low, right - left, high - low};
}

Vec2 ScrollView::inRange(Vec2 offset) const {
  Rect r = range();
  return {std::clamp(offset.x, r.x, r.right()), std::clamp(offset.y, r.y, r.top())};
}

void ScrollView::place(Vec2 offset) {
  offset_ = offset;
  if (object()) object()->contentShift = {snapped(offset.x), snapped(offset.y)};
}

void ScrollView::rest() {
  motion_ = Rest;
  speed_ = dragged_ = {};
  onStopped.call();
}

void ScrollView::setOffset(Vec2 offset) {
  if (motion_ != Dragged) motion_ = Rest;
  place(offset);
}

void ScrollView::resetPosition() {
  motion_ = Rest;
  speed_ = {};
  place({0, 0});
}

void ScrollView::updateBounds() {
  if (motion_ != Dragged) place(inRange(offset_));
}

void ScrollView::startSpring(Vec2 offset, float strength, std::function<void()> onEnd,
                             bool afterDrag) {
  motion_ = Spring;
  target_ = offset;
  strength_ = strength;
  springEnd_ = std::move(onEnd);
  afterDrag_ = afterDrag;
}

void ScrollView::springTo(Vec2 offset, std::function<void()> onEnd, float strength) {
  startSpring(offset, strength, std::move(onEnd), false);
}

void ScrollView::centreOn(Object* child, std::function<void()> onEnd) {
  if (!child) return;
  Point middle = Widget::boundsWithChildren(child, object()).centre();
  springTo(inRange(offset_ - middle), std::move(onEnd));
}

float ScrollView::scrollValue() const {
  Rect r = range();
  float way = movement == Horizontal ? r.width : r.height;
  float gone = movement == Horizontal ? r.right() - offset_.x : offset_.y - r.y;
  return way > 0 ? std::clamp(gone / way, 0.f, 1.f) : 0;
}

Rect ScrollView::mark() const {
  return movement == Vertical ? scrollMark(width / 2, height, range().height, scrollValue())
                              : Rect{};
}

bool ScrollView::wantsDrag(Vec2 direction) const {
  bool across = std::fabs(direction.x) > std::fabs(direction.y);
  if (movement == Vertical && across) return false;
  if (movement == Horizontal && !across && direction.y != 0) return false;
  if (dragsWhenFits) return true;
  Rect r = range();
  return r.width > 0.5f || r.height > 0.5f;
}

void ScrollView::drag(Vec2 distance) {
  if (motion_ != Dragged) {
    motion_ = Dragged;
    speed_ = dragged_ = {};
    locked_ = -1;
    const Vec2 began = object()->toLocal(touch::last()) - distance;
    byMark_ = mark().height > 0 && mark().inset(-kMarkReach).contains(began);
  }
  if (byMark_) distance.y *= -range().height / (height - mark().height);
  if (lockDirection && locked_ < 0 && !(distance == Vec2{})) {
    locked_ = std::fabs(distance.x) >= std::fabs(distance.y) ? Horizontal : Vertical;
  }
  if (movement == Vertical || locked_ == Vertical) distance.x = 0;
  if (movement == Horizontal || locked_ == Horizontal) distance.y = 0;
  Vec2 next = offset_ + distance, inside = inRange(next);
  if (byMark_) next = inside;
  if (next.x != inside.x) next.x -= distance.x * (1 - kBeyondEnd);
  if (next.y != inside.y) next.y -= distance.y * (1 - kBeyondEnd);
  dragged_ = dragged_ + distance;
  place(next);
  onDragged.call();
}

void ScrollView::dragEnd() {
  if (motion_ != Dragged) return;
  motion_ = Glide;
  friction_ = kGlideFriction;
  if (!momentum || byMark_ || std::hypot(speed_.x, speed_.y) < kFling) speed_ = {};
  onDragFinished.call();
  if (motion_ != Glide) return;  // a listener sent it somewhere
  if (pageSize > 0) {
    auto page = [&](float at, float speed) {
      float pages = at / pageSize;
      float to = speed > 4 * kFling    ? std::ceil(pages)
                 : speed < -4 * kFling ? std::floor(pages)
                                       : std::round(pages);
      return to * pageSize;
    };
    Vec2 to = offset_;
    if (movement != Vertical) to.x = page(to.x, speed_.x);
    if (movement != Horizontal) to.y = page(to.y, speed_.y);
    startSpring(inRange(to), kSpringBack, {}, true);
  }
}

bool ScrollView::halt() {
  if (motion_ != Glide) return false;
  const Vec2 speed = std::exchange(speed_, {});
  return friction_ == kGlideFriction && std::hypot(speed.x, speed.y) > kFling;
}

void ScrollView::onWheel(float steps) {
  if (steps == 0 || motion_ == Dragged) return;
  float speed = -steps * kWheelStep * kWheelFriction;
  if (motion_ != Glide) speed_ = {};
  motion_ = Glide;
  friction_ = kWheelFriction;
  if (movement == Horizontal) speed_.x -= speed;
  else speed_.y += speed;
}

void ScrollView::onUpdate() {
  if (motion_ == Rest) return;
  float dt = gameClock::realDelta();
  if (dt <= 0) return;
  if (motion_ == Dragged) {
    // The speed of the last moments: a finger that rests before it leaves flings nothing.
    Vec2 now = dragged_ * (1 / dt);
    speed_ = speed_ + (now - speed_) * approach(25, dt);
    dragged_ = {};
    return;
  }
  if (motion_ == Spring) {
    Vec2 rest = target_ - offset_;
    if (std::hypot(rest.x, rest.y) > 0.5f) {
      place(offset_ + rest * approach(strength_, dt));
      if (afterDrag_) onMomentum.call();
      return;
    }
    place(target_);
    if (afterDrag_) onMomentum.call();
    motion_ = Rest;
    if (auto end = std::exchange(springEnd_, {})) end();
    if (motion_ == Rest) this->rest();
    return;
  }
  Vec2 next = offset_ + speed_ * dt, inside = inRange(next);
  bool beyond = !(next == inside);
  speed_ = speed_ * std::exp(-(beyond ? 25 : friction_) * dt);
  if (beyond) next = next + (inside - next) * approach(kSpringBack, dt);
  Vec2 left = inside - next;
  bool still = std::hypot(speed_.x, speed_.y) < 12 && std::hypot(left.x, left.y) < 0.5f;
  place(still ? inside : next);
  onMomentum.call();
  if (still && motion_ == Glide) rest();
}
