#pragma once
#include "base/text.h"
#include "engine/draw/colour.h"

// Colour marks inside texts: "[FF0000FF]…[-]".
namespace UI_Fun {

inline constexpr Colour red{1, 0, 0, 1};
inline constexpr Colour green{0, 1, 0, 1};
inline constexpr Colour yellow{1, 0.9215686f, 0.015686275f, 1};
inline constexpr Colour cyan{0, 1, 1, 1};

// Eight hexadecimal digits: red, green, blue, opacity.
Text color2String(const Colour& c);
// The text in a colour; white needs no marks.
Text getUILabelString(const Colour& c, const Text& t);
// The same by the colour's name ("red", "green", "yellow", "white") or hexadecimal code.
Text getUILabelStringByS(const Text& colour, const Text& s);
// The text in the colour that is registered for it.
Text getColorStringByTag(const Text& t);
// The colour in which the narrative log writes when nothing else is asked for.
Colour logColour();

}  // namespace UI_Fun
