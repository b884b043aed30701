#pragma once
#include "base/number.h"
#include "base/vec2.h"
#include "core/base_data.h"

// A cell or another point in whole numbers.
struct M_Vector2 : Record {
  int x = 0, y = 0;
  M_Vector2() = default;
  M_Vector2(int x, int y) : x(x), y(y) {}
  Vec2 ToV() const { return {float(x), float(y)}; }
  static Ptr<M_Vector2> FromV(Vec2 v) { return make<M_Vector2>(toInt(v.x), toInt(v.y)); }
  Text ToString() const { return format("({0},{1})", x, y); }
  bool Equals(const Ptr<M_Vector2>& o) const { return o && o->x == x && o->y == y; }
  FIELDS(M_Vector2, x, y)
};

struct MinMaxD : Record {
  int max = 0, min = 0;
  FIELDS(MinMaxD, max, min)
};

struct MinMaxFloatD : Record {
  float max = 0, min = 0;
  FIELDS(MinMaxFloatD, max, min)
};

// One choice of a weighted draw: it is chosen when the number drawn lies in [min, max).
struct RandNumO : Record {
  int min = 0, max = 0, idx = 0;
  FIELDS(RandNumO, min, max, idx)
};
using EventRandO = RandNumO;

struct sortObject : BaseData {
  int min = 0, max = 0, tag = 0;
  FIELDS_OF(sortObject, BaseData, min, max, tag)
};
