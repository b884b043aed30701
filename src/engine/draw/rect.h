#pragma once
#include <algorithm>

#include "base/vec2.h"

// A place on the logical screen: x to the right, y upwards, the origin in the middle.
using Point = Vec2;

// An upright rectangle: its lower left corner and its size.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  static constexpr Rect around(float centreX, float centreY, float width, float height) {
    return {centreX - width / 2, centreY - height / 2, width, height};
  }
  constexpr float right() const { return x + width; }
  constexpr float top() const { return y + height; }
  constexpr Point centre() const { return {x + width / 2, y + height / 2}; }
  constexpr bool contains(Point p) const {
    return p.x >= x && p.x < right() && p.y >= y && p.y < top();
  }
  // The same rectangle with every edge moved inwards.
  constexpr Rect inset(float by) const { return {x + by, y + by, width - 2 * by, height - 2 * by}; }
  // The rectangle with these two corners.
  static constexpr Rect between(Point a, Point b) {
    const float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.x, b.x) - x, std::max(a.y, b.y) - y};
  }
  // What both cover; without size when they lie apart.
  constexpr Rect common(const Rect& o) const {
    const float left = std::max(x, o.x), low = std::max(y, o.y);
    return {left, low, std::max(0.f, std::min(right(), o.right()) - left),
            std::max(0.f, std::min(top(), o.top()) - low)};
  }
  bool operator==(const Rect&) const = default;
};
