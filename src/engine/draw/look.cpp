#include "engine/draw/look.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <unordered_map>

#include "base/log.h"
#include "engine/draw/shapes.h"
#include "engine/draw/text_layout.h"
#include "engine/services.h"

namespace {

constexpr float kPanelCorner = 14, kButtonCorner = 10, kTileCorner = 12, kRim = 2;
constexpr Colour kLight = rgb(0xFFF0DE);

// A character in the middle of a seal or tile.
void drawCharacter(Canvas& canvas, const std::string& character, const Rect& rect, float size,
                   const Colour& colour, float opacity) {
  TextStyle style{
      .size = std::max(4.f, std::round(size)), .colour = colour, .bold = true, .markup = false};
  TextLayout(character, style).draw(canvas, rect.centre(), {0.5f, 0.5f}, Colour{}.faded(opacity));
}

Rect squareIn(const Rect& rect) {
  float side = std::min(rect.width, rect.height);
  return Rect::around(rect.centre().x, rect.centre().y, side, side);
}

// Corners shrink with small shapes.
float corner(float usual, const Rect& rect) {
  return std::min(usual, std::min(rect.width, rect.height) * 0.2f);
}

void drawFrame(Canvas& canvas, const Rect& rect, float radius, const Colour& inner,
               const Colour& rim, float opacity) {
  canvas.fillRounded(rect, radius, inner.faded(opacity));
  canvas.outlineRounded(rect, radius, kRim, rim.faded(opacity));
}

// The rims of a panel, without its ground.
void drawRims(Canvas& canvas, const Rect& rect, const Colour& rim, float opacity) {
  canvas.outlineRounded(rect, kPanelCorner, kRim, rim.faded(opacity));
  if (rect.width > 40 && rect.height > 40)
    canvas.outlineRounded(rect.inset(7), kPanelCorner - 5, 1, palette::gold.faded(0.28f * opacity));
}

using Shape = void (*)(Canvas&, const Rect&, const Paint&);

// A stroke through points given in parts of the rectangle.
void stroke(Canvas& canvas, const Rect& r, std::initializer_list<Point> points, float width,
            const Colour& colour) {
  const Point* last = nullptr;
  auto at = [&](const Point& p) { return Point{r.x + p.x * r.width, r.y + p.y * r.height}; };
  for (const Point& p : points) {
    if (last) canvas.line(at(*last), at(p), width, colour);
    canvas.fillCircle(at(p), width / 2, colour);
    last = &p;
  }
}

template <ButtonLook look>
void buttonShape(Canvas& canvas, const Rect& rect, const Paint& paint) {
  drawButton(canvas, rect, look, paint.tint.a);
}

const std::unordered_map<std::string_view, Shape>& shapes() {
  static const std::unordered_map<std::string_view, Shape> all = {
      {"panel", [](Canvas& c, const Rect& r, const Paint& p) { drawPanel(c, r, false, p.tint.a); }},
      {"panel_chosen",
       [](Canvas& c, const Rect& r, const Paint& p) { drawPanel(c, r, true, p.tint.a); }},
      {"frame",
       [](Canvas& c, const Rect& r, const Paint& p) { drawRims(c, r, palette::rim, p.tint.a); }},
      {"button", buttonShape<ButtonLook::Plain>},
      {"button_main", buttonShape<ButtonLook::Main>},
      {"button_main_faded", buttonShape<ButtonLook::Plain>},
      {"button_danger", buttonShape<ButtonLook::Danger>},
      {"button_chosen", buttonShape<ButtonLook::Chosen>},
      {"row",
       [](Canvas& c, const Rect& r, const Paint& p) {
         c.fill({r.x, r.y, r.width, 1}, rgb(0x33424A, p.tint.a));
       }},
      {"input",
       [](Canvas& c, const Rect& r, const Paint& p) {
         drawFrame(c, r, corner(kButtonCorner, r), rgb(0x101518), palette::rim, p.tint.a);
       }},
      {"badge",
       [](Canvas& c, const Rect& r, const Paint& p) {
         c.fillRounded(r, r.height / 2, palette::cinnabar.faded(p.tint.a));
       }},
      {"divider",
       [](Canvas& c, const Rect& r, const Paint& p) {
         c.fillAcross(r, palette::gold.faded(p.tint.a), palette::gold.faded(0));
       }},
      {"bar_back", [](Canvas& c, const Rect& r,
                      const Paint& p) { c.fillRounded(r, r.height / 2, rgb(0x0E1214, p.tint.a)); }},
      {"bar",
       [](Canvas& c, const Rect& r, const Paint& p) { c.fillRounded(r, r.height / 2, p.tint); }},
      {"white", [](Canvas& c, const Rect& r, const Paint& p) { c.fill(r, p.tint); }},
      {"round", [](Canvas& c, const Rect& r,
                   const Paint& p) { c.fillRounded(r, corner(kButtonCorner, r), p.tint); }},
      {"circle", [](Canvas& c, const Rect& r,
                    const Paint& p) { c.fillRounded(squareIn(r), r.height, p.tint); }},
      {"ring", [](Canvas& c, const Rect& r,
                  const Paint& p) { c.outlineRounded(squareIn(r), r.height, kRim, p.tint); }},
      {"moon",
       [](Canvas& c, const Rect& r, const Paint& p) {
         c.fillRounded(squareIn(r), r.height, rgb(0xE3DDC9, 0.92f) * p.tint);
       }},
      {"glow",
       [](Canvas& c, const Rect& r, const Paint& p) {
         c.draw(c.kept({10ull << 48, 64}, [] { return softDisc(64); }), squareIn(r),
                {.tint = p.tint, .glowing = true});
       }},
      {"shade", [](Canvas& c, const Rect& r,
                   const Paint& p) { c.fill(r, rgb(0x080B0D, 0.72f * p.tint.a)); }},
      {"arrow",
       [](Canvas& c, const Rect& r, const Paint& p) {
         float w = std::max(2.f, r.height / 9);
         stroke(c, squareIn(r), {{0.36f, 0.2f}, {0.66f, 0.5f}, {0.36f, 0.8f}}, w, p.tint);
       }},
      {"close",
       [](Canvas& c, const Rect& r, const Paint& p) {
         float w = std::max(2.f, r.height / 9);
         stroke(c, squareIn(r), {{0.2f, 0.2f}, {0.8f, 0.8f}}, w, p.tint);
         stroke(c, squareIn(r), {{0.2f, 0.8f}, {0.8f, 0.2f}}, w, p.tint);
       }},
      {"睁眼",
       [](Canvas& c, const Rect& r, const Paint& p) {
         const Rect s = squareIn(r);
         const float w = std::max(2.f, r.height / 14);
         for (float lid : {0.24f, -0.24f}) {
           stroke(c, s,
                  {{0, 0.5f},
                   {0.24f, 0.5f + 0.8f * lid},
                   {0.5f, 0.5f + lid},
                   {0.76f, 0.5f + 0.8f * lid},
                   {1, 0.5f}},
                  w, p.tint);
         }
         c.fillCircle(s.centre(), s.height / 7, p.tint);
       }},
      {"闭眼",
       [](Canvas& c, const Rect& r, const Paint& p) {
         const Rect s = squareIn(r);
         const float w = std::max(2.f, r.height / 14);
         stroke(c, s, {{0, 0.64f}, {0.24f, 0.46f}, {0.5f, 0.42f}, {0.76f, 0.46f}, {1, 0.64f}}, w,
                p.tint);
         stroke(c, s, {{0.24f, 0.46f}, {0.14f, 0.28f}}, w, p.tint);
         stroke(c, s, {{0.5f, 0.42f}, {0.5f, 0.22f}}, w, p.tint);
         stroke(c, s, {{0.76f, 0.46f}, {0.86f, 0.28f}}, w, p.tint);
       }},
      {"check",
       [](Canvas& c, const Rect& r, const Paint& p) {
         float w = std::max(2.f, r.height / 8);
         stroke(c, squareIn(r), {{0.18f, 0.5f}, {0.42f, 0.26f}, {0.84f, 0.76f}}, w, p.tint);
       }},
  };
  return all;
}

// These bring their own colours and so take only the opacity of a tint, or need no turning.
bool turns(const Paint& paint) { return paint.rotation != 0 || paint.mirrored || paint.upsideDown; }

// The picture files by name, without reading them.
const std::map<std::string, std::string, std::less<>>& pictureFiles() {
  static const auto files = [] {
    std::map<std::string, std::string, std::less<>> found;
    std::error_code error;
    std::filesystem::directory_iterator file(platform::assetsFolder().str() + "/images", error);
    for (; !error && file != std::filesystem::directory_iterator(); file.increment(error))
      if (file->path().extension() == ".png") found[file->path().stem()] = file->path();
    return found;
  }();
  return files;
}

TexturePtr picture(Canvas& canvas, std::string_view name) {
  const auto& files = pictureFiles();
  auto file = files.find(name);
  if (file == files.end()) return {};
  uint64_t place = uint64_t(std::distance(files.begin(), file));
  // A broken file is told once, by readImage, and then counts as an empty picture.
  TexturePtr texture = canvas.kept({7ull << 48, place}, [&] { return readImage(file->second); });
  return textureWidth(texture) > 0 ? texture : nullptr;
}

}  // namespace

void drawSprite(Canvas& canvas, std::string_view name, const Rect& rect, const Paint& paint,
                const SpriteHint& hint) {
  if (name.empty() || paint.tint.a <= 0) return;
  auto shape = shapes().find(name);
  TexturePtr texture = shape == shapes().end() ? picture(canvas, name) : nullptr;
  if (texture) {
    const float third = std::min(textureWidth(texture), textureHeight(texture)) / 3.f;
    if (paint.fit == Paint::Fit::Sliced) return canvas.drawNineSlice(texture, rect, third, paint);
    if (paint.fit == Paint::Fit::Tiled) return canvas.drawTiled(texture, rect, paint);
    return canvas.draw(texture, rect, paint);
  }

  Rect place = rect;
  if (turns(paint)) {
    Point middle = rect.centre();
    canvas.push({middle.x, middle.y, paint.rotation, paint.mirrored ? -1.f : 1.f,
                 paint.upsideDown ? -1.f : 1.f});
    place = Rect::around(0, 0, rect.width, rect.height);
  }
  bool part = paint.fraction < 1;
  if (part) {
    Rect clip = place;
    float fraction = std::max(0.f, paint.fraction);
    if (paint.from == Paint::Side::Right) clip.x += clip.width * (1 - fraction);
    if (paint.from == Paint::Side::Top) clip.y += clip.height * (1 - fraction);
    bool across = paint.from == Paint::Side::Left || paint.from == Paint::Side::Right;
    (across ? clip.width : clip.height) *= fraction;
    canvas.pushClip(clip);
  }
  if (shape != shapes().end()) shape->second(canvas, place, paint);
  else if (hint.kind == "人物" ||
           (hint.kind.empty() && hint.grade.empty() && !soundsLikeThing(name)))
    drawSeal(canvas, name, place, paint.tint.a);
  else drawTile(canvas, name, place, hint, paint.tint.a);
  if (part) canvas.popClip();
  if (turns(paint)) canvas.pop();
}

void drawSeal(Canvas& canvas, std::string_view name, const Rect& rect, float opacity) {
  drawSeal(canvas, name, rect, sealColour(name), opacity);
}

void drawSeal(Canvas& canvas, std::string_view name, const Rect& rect, const Colour& colour,
              float opacity) {
  Rect square = squareIn(rect);
  float radius = corner(kTileCorner, square), rim = square.width < 50 ? 2 : 3;
  canvas.fillRounded(square, radius, mix(colour, kLight, 0.54f).faded(opacity));
  canvas.fillRounded(square.inset(rim), std::max(1.f, radius - rim), colour.faded(opacity));
  drawCharacter(canvas, sealCharacter(name), square, square.width * 0.6f, kLight, opacity);
}

void drawTile(Canvas& canvas, std::string_view name, const Rect& rect, const SpriteHint& hint,
              float opacity) {
  Rect square = squareIn(rect);
  Colour colour = tileColour(name, hint);
  drawFrame(canvas, square, corner(kTileCorner, square), palette::button, colour, opacity);
  drawCharacter(canvas, tileCharacter(name, hint), square, square.width * 0.58f, colour, opacity);
}

void drawPanel(Canvas& canvas, const Rect& rect, bool chosen, float opacity) {
  canvas.fillRounded(rect, kPanelCorner, palette::panel.faded(opacity));
  drawRims(canvas, rect, chosen ? palette::gold : palette::rim, opacity);
}

void drawButton(Canvas& canvas, const Rect& rect, ButtonLook look, float opacity) {
  Colour inner = palette::button, rim = palette::rim;
  if (look == ButtonLook::Main) inner = palette::buttonMain, rim = palette::jade;
  if (look == ButtonLook::Danger) inner = palette::buttonDanger, rim = palette::cinnabar;
  if (look == ButtonLook::Chosen) inner = rgb(0x4A3F28), rim = palette::gold;
  drawFrame(canvas, rect, corner(kButtonCorner, rect), inner, rim, opacity);
}

void drawBar(Canvas& canvas, const Rect& rect, float part, const Colour& colour, bool fromRight,
             float lost) {
  drawSprite(canvas, "bar_back", rect);
  auto fill = [&](float upTo, const Colour& tint) {
    drawSprite(canvas, "bar", rect,
               {.tint = tint,
                .fraction = std::clamp(upTo, 0.f, 1.f),
                .from = fromRight ? Paint::Side::Right : Paint::Side::Left});
  };
  if (lost > part) fill(lost, palette::text.faded(colour.a));
  fill(part, colour);
}
