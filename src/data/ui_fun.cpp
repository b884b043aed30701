#include "data/ui_fun.h"

#include "core/kv.h"
#include "data/tag_colours.h"

Text ColorTextC::getColorListS(const List<Ptr<ColorTextC>>& list) {
  Text out = "";
  for (const Ptr<ColorTextC>& piece : list) out += UI_Fun::getUILabelString(piece->col, piece->s);
  return out;
}

bool UI_Fun::isSameColour(const Colour& a, const Colour& b) {
  float r = a.r - b.r, g = a.g - b.g, bl = a.b - b.b, al = a.a - b.a;
  return r * r + g * g + bl * bl + al * al < 1e-10f;
}

Text UI_Fun::color2String(const Colour& c) {
  auto digits = [](float channel) { return int(channel * 255); };
  return format("{0:X2}{1:X2}{2:X2}{3:X2}", digits(c.r), digits(c.g), digits(c.b), digits(c.a));
}

Text UI_Fun::getUILabelString(const Colour& c, const Text& t) {
  return isSameColour(c, white) ? t : "[" + color2String(c) + "]" + t + "[-]";
}

Text UI_Fun::getUILabelStringByS(const Text& colour, const Text& s) {
  if (colour == "red") return getUILabelString(red, s);
  if (colour == "green") return getUILabelString(green, s);
  if (colour == "yellow") return getUILabelString(yellow, s);
  if (colour == "white") return s;
  return "[" + colour + "]" + s + "[-]";
}

Text UI_Fun::getColorStringByTag(const Text& t) { return getUILabelString(tagColours.get(t), t); }

Colour UI_Fun::logColour() {
  if (KV::GI().isNewUI) return {0.7921569f, 0.78431374f, 0.7137255f, 1};
  return {0.39215687f, 0.39215687f, 0.39215687f, 1};
}

Text UI_Fun::getColorL4Debug(const Colour& c, const Text& s) {
  const char* name = isSameColour(c, green)    ? "green"
                     : isSameColour(c, red)    ? "red"
                     : isSameColour(c, yellow) ? "yellow"
                                               : "white";
  return format("<color={0}>{1}</color>", name, s);
}

Text UI_Fun::withoutLinks(const Text& s) {
  if (!s.has("[")) return s;
  // A thin blank behind the bracket: labels then read it as text.
  std::string out;
  const std::string& in = s.str();
  for (size_t i = 0; i < in.size(); i++) {
    out += in[i];
    if (in[i] != '[') continue;
    size_t tag = i + 1 + (i + 1 < in.size() && in[i + 1] == '/');
    auto is = [&](size_t at, char c) { return at < in.size() && (in[at] | 32) == c; };
    if (is(tag, 'u') && is(tag + 1, 'r') && is(tag + 2, 'l')) out += " ";
  }
  return out;
}
