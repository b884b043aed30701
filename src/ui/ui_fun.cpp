#include "ui/ui_fun.h"

#include "core/kv.h"
#include "data/manage_color.h"

namespace {

bool same(const Colour& a, const Colour& b) {
  float r = a.r - b.r, g = a.g - b.g, bl = a.b - b.b, o = a.a - b.a;
  return r * r + g * g + bl * bl + o * o < 1e-10f;
}

}  // namespace

Text UI_Fun::color2String(const Colour& c) {
  return format("{0:X2}{1:X2}{2:X2}{3:X2}", int(c.r * 255), int(c.g * 255), int(c.b * 255),
                int(c.a * 255));
}

Text UI_Fun::getUILabelString(const Colour& c, const Text& t) {
  return same(c, {1, 1, 1, 1}) ? t : "[" + color2String(c) + "]" + t + "[-]";
}

Text UI_Fun::getUILabelStringByS(const Text& colour, const Text& s) {
  if (colour == "red") return getUILabelString(red, s);
  if (colour == "green") return getUILabelString(green, s);
  if (colour == "yellow") return getUILabelString(yellow, s);
  if (colour == "white") return s;
  return "[" + colour + "]" + s + "[-]";
}

Text UI_Fun::getColorStringByTag(const Text& t) {
  return getUILabelString(ManageColor::getColorByTag(t), t);
}

Colour UI_Fun::logColour() {
  if (KV::GI().isNewUI) return {0.7921569f, 0.78431374f, 0.7137255f, 1};
  return {0.39215687f, 0.39215687f, 0.39215687f, 1};
}
