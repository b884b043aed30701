#include "base/colour.h"

#include <algorithm>
#include <charconv>

uint32_t packed(const Colour& c, float opacity) {
  auto byte = [](float v) { return uint32_t(std::clamp(v, 0.f, 1.f) * 255 + 0.5f); };
  return byte(c.a * opacity) << 24 | byte(c.r) << 16 | byte(c.g) << 8 | byte(c.b);
}

std::optional<Colour> readColour(std::string_view hex) {
  if (hex.starts_with('#')) hex.remove_prefix(1);
  if (hex.size() != 6 && hex.size() != 8) return {};
  uint32_t value = 0;
  auto [end, error] = std::from_chars(hex.data(), hex.data() + hex.size(), value, 16);
  if (error != std::errc{} || end != hex.data() + hex.size()) return {};
  if (hex.size() == 6) return rgb(value);
  return rgb(value >> 8, (value & 255) / 255.f);
}
