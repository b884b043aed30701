#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/colour.h"

// A text taken apart into its characters and what the markup says of each.
struct MarkedText {
  struct Character {
    char32_t code = 0;
    uint16_t colour = 0;  // place in `colours`
    int16_t link = -1;    // place in `links`, or none
    bool bold = false, underlined = false;
  };
  std::vector<Character> characters;
  std::vector<Colour> colours;  // the first is the base colour
  std::vector<std::string> links;
};

MarkedText readMarkup(std::string_view text, const Colour& base, bool bold, bool markup);
