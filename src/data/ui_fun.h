#pragma once
#include "base/colour.h"
#include "base/fields.h"

class Label;

// A piece of a line in its own colour.
struct ColorTextC : Record {
  Text s;
  ColorTextC() = default;
  ColorTextC(Text s, Colour col) : s(std::move(s)), col(col) {}
  // The pieces in their order, as one text with markup.
  static Text getColorListS(const List<Ptr<ColorTextC>>& list);
  FIELDS(ColorTextC, s)
  Colour col;
};

struct UILabelColorD : Record {
  Text text;
  UILabelColorD() = default;
  explicit UILabelColorD(Text t) : text(std::move(t)) {}
  UILabelColorD(Colour c, Text t) : text(std::move(t)), color(c) {}
  FIELDS(UILabelColorD, text)
  Colour color;
};

// Writes the colour markup of labels: "[RRGGBBAA]" before a piece of text, "[-]" behind it.
namespace UI_Fun {

inline constexpr Colour white{1, 1, 1, 1}, red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1},
    cyan{0, 1, 1, 1}, magenta{1, 0, 1, 1}, yellow{1, 0.92156863f, 0.015686275f, 1};

// Equal but for rounding.
bool isSameColour(const Colour& a, const Colour& b);
// The text in a colour; white leaves it as it is.
Text getUILabelString(const Colour& c, const Text& t);
// Eight hexadecimal digits.
Text color2String(const Colour& c);
// The colour as a word ("red", "green", "yellow", "white") or as hexadecimal digits.
Text getUILabelStringByS(const Text& colour, const Text& s);
// The text in the colour that is registered under it.
Text getColorStringByTag(const Text& t);
// The colour in which the message log writes when nothing else is asked for.
Colour logColour();
// Marks a line for the console.
Text getColorL4Debug(const Colour& c, const Text& s);
void labelSetString(Label* l, const List<Ptr<UILabelColorD>>& pieces);
// Text that another player wrote, safe to show in a label: it may have colours, but no links.
Text withoutLinks(const Text& s);

}  // namespace UI_Fun
