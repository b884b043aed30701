#pragma once

#include <cstdint>
#include <vector>

// The game's font, regular and bold. Opened when first asked for.
namespace font {

// Width of a character's place in a line, for a font size of 1.
float advance(char32_t character, bool bold);

// The ink of a character: one opacity a pixel, placed from the pen on the line's base.
struct Glyph {
  int left = 0, top = 0;  // `top` counts upwards
  int width = 0, height = 0;
  std::vector<uint8_t> ink;
};

// Draws a character with the given font size in pixels. Valid until the next call.
// One that the font lacks becomes a box, with one log line.
const Glyph& glyph(char32_t character, bool bold, float pixels);

}  // namespace font
