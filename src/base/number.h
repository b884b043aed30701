#pragma once
#include <cmath>
#include <cstdint>
#include <limits>

// A real number as an integer, cut toward zero. Too large or too small gives the nearest
// integer there is, and "not a number" gives 0.
inline int32_t toInt(double v) {
  if (std::isnan(v)) return 0;
  if (v >= 2147483647.0) return std::numeric_limits<int32_t>::max();
  if (v <= -2147483648.0) return std::numeric_limits<int32_t>::min();
  return int32_t(v);
}

inline int64_t toInt64(double v) {
  if (std::isnan(v)) return 0;
  if (v >= 9.2233720368547758e18) return std::numeric_limits<int64_t>::max();
  if (v <= -9.2233720368547758e18) return std::numeric_limits<int64_t>::min();
  return int64_t(v);
}

// Rounds to the nearest integer, halves to the even one.
inline int32_t roundToInt(double v) { return toInt(std::nearbyint(v)); }
