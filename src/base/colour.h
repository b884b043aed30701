#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

// Red, green, blue and opacity, each 0..1.
struct Colour {
  float r = 1, g = 1, b = 1, a = 1;

  // The same colour, `opacity` times as opaque.
  constexpr Colour faded(float opacity) const { return {r, g, b, a * opacity}; }
  bool operator==(const Colour&) const = default;
};

// A colour from its hexadecimal notation: rgb(0xD9B36A).
constexpr Colour rgb(uint32_t hex, float opacity = 1) {
  return {((hex >> 16) & 255) / 255.f, ((hex >> 8) & 255) / 255.f, (hex & 255) / 255.f, opacity};
}

// Reads "RRGGBB" or "RRGGBBAA", in either case, with or without a leading "#"; else none.
std::optional<Colour> readColour(std::string_view hex);

// The colour `part` (0..1) of the way from `from` to `to`.
constexpr Colour mix(const Colour& from, const Colour& to, float part) {
  return {from.r + (to.r - from.r) * part, from.g + (to.g - from.g) * part,
          from.b + (to.b - from.b) * part, from.a + (to.a - from.a) * part};
}

// One pixel: alpha, red, green, blue from the highest byte down.
uint32_t packed(const Colour& c, float opacity = 1);

// Channel by channel product: how a tint acts on a picture.
constexpr Colour operator*(const Colour& x, const Colour& y) {
  return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a};
}

// The colours of the game.
namespace palette {
inline constexpr Colour screen = rgb(0x14181C);
inline constexpr Colour panel = rgb(0x1D2429);
inline constexpr Colour rim = rgb(0x4B5A5C);
inline constexpr Colour button = rgb(0x2A343A);
inline constexpr Colour buttonMain = rgb(0x3B5A4E);
inline constexpr Colour buttonDanger = rgb(0x5A2C25);
inline constexpr Colour text = rgb(0xEFE6D2);
inline constexpr Colour quiet = rgb(0xA9A48F);
inline constexpr Colour gold = rgb(0xD9B36A);
inline constexpr Colour jade = rgb(0x6FB79B);
inline constexpr Colour cinnabar = rgb(0xC8452F);
inline constexpr Colour azure = rgb(0x6AA6C9);
inline constexpr Colour violet = rgb(0xA386C9);
}  // namespace palette
