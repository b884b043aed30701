#include "engine/draw/colour.h"

#include <charconv>

std::optional<Colour> readColour(std::string_view hex) {
  if (hex.starts_with('#')) hex.remove_prefix(1);
  if (hex.size() != 6 && hex.size() != 8) return {};
  uint32_t value = 0;
  auto [end, error] = std::from_chars(hex.data(), hex.data() + hex.size(), value, 16);
  if (error != std::errc{} || end != hex.data() + hex.size()) return {};
  if (hex.size() == 6) return rgb(value);
  return rgb(value >> 8, (value & 255) / 255.f);
}
