#pragma once
#include "base/fields.h"

// A point or a distance: x to the right, y upwards.
struct Vec2 {
  float x = 0, y = 0;
  VALUE_FIELDS(Vec2, x, y)

  friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  friend constexpr Vec2 operator*(Vec2 a, float k) { return {a.x * k, a.y * k}; }
  bool operator==(const Vec2&) const = default;
};
