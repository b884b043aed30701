// What a canvas draws by means of its simpler operations.
#include <algorithm>
#include <cmath>

#include "engine/draw/canvas.h"
#include "engine/draw/shapes.h"

void Canvas::drawNineSlice(const TexturePtr& texture, const Rect& rect, float border,
                           const Paint& paint) {
  if (!texture) return;
  const int width = textureWidth(texture), height = textureHeight(texture);
  float edge = std::min({border, rect.width / 2, rect.height / 2});
  int b = std::min({int(border), width / 2, height / 2});
  float xs[] = {rect.x, rect.x + edge, rect.right() - edge, rect.right()};
  float ys[] = {rect.top(), rect.top() - edge, rect.y + edge, rect.y};
  int us[] = {0, b, width - b, width};
  int vs[] = {0, b, height - b, height};
  for (int row = 0; row < 3; row++)
    for (int column = 0; column < 3; column++)
      drawPart(texture, us[column], vs[row], us[column + 1] - us[column], vs[row + 1] - vs[row],
               {xs[column], ys[row + 1], xs[column + 1] - xs[column], ys[row] - ys[row + 1]},
               paint);
}

void Canvas::drawTiled(const TexturePtr& texture, const Rect& rect, const Paint& paint) {
  const int width = textureWidth(texture), height = textureHeight(texture);
  if (width <= 0 || height <= 0) return;
  for (float y = 0; y < rect.height; y += height)
    for (float x = 0; x < rect.width; x += width) {
      float w = std::min(float(width), rect.width - x);
      float h = std::min(float(height), rect.height - y);
      int partHeight = std::max(1, int(std::lround(h)));
      drawPart(texture, 0, height - partHeight, std::max(1, int(std::lround(w))), partHeight,
               {rect.x + x, rect.y + y, w, h}, paint);
    }
}

void Canvas::fillRounded(const Rect& rect, float radius, const Colour& colour) {
  outlineRounded(rect, radius, 0, colour);
}

void Canvas::fillCircle(Point centre, float radius, const Colour& colour) {
  fillRounded(Rect::around(centre.x, centre.y, 2 * radius, 2 * radius), radius, colour);
}

void Canvas::line(Point from, Point to, float width, const Colour& colour) {
  float dx = to.x - from.x, dy = to.y - from.y;
  if (dx == 0 || dy == 0) {
    Rect rect{std::min(from.x, to.x), std::min(from.y, to.y), std::fabs(dx), std::fabs(dy)};
    if (dx == 0) rect.x -= width / 2, rect.width = width;
    if (dy == 0) rect.y -= width / 2, rect.height = width;
    return fill(rect, colour);
  }
  // Drawn at its own slope once, with soft edges, and kept: lines of a map move, but seldom turn.
  float scale = localScale();
  int w = std::max(1, int(std::lround(std::fabs(dx) * scale)));
  int h = std::max(1, int(std::lround(std::fabs(dy) * scale)));
  int thick = std::max(4, int(std::lround(width * scale * 4)));
  int margin = thick / 8 + 2;
  TexturePtr texture = kept({4ull << 48 | uint64_t(thick), uint64_t(w) << 32 | unsigned(h)},
                            [&] { return slantedLine(w, h, thick / 4.f, margin); });
  Point middle{(from.x + to.x) / 2, (from.y + to.y) / 2};
  float around = 2 * margin / scale;
  draw(texture, Rect::around(middle.x, middle.y, w / scale + around, h / scale + around),
       {.tint = colour, .mirrored = (dx > 0) != (dy > 0)});
}

void Canvas::fillAcross(const Rect& rect, const Colour& left, const Colour& right) {
  int steps = std::clamp(int(rect.width * localScale()), 1, 2048);
  Key key{5ull << 48 | uint64_t(steps), uint64_t(packed(left)) << 32 | packed(right)};
  draw(kept(key, [&] { return gradient(steps, 1, left, right); }), rect);
}
