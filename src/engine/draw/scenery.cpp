// The landscapes behind the screens: sky, moon and three rows of hills.

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/draw/look.h"

namespace {

// Rows of hills repeat after this many units.
constexpr float kPeriod = 1440;

// Tops and valleys in turn: place along the row, height from the screen's middle.
struct Row {
  std::array<Point, 10> turns;
  float speed;  // units a second
};

constexpr Row kRows[] = {
    {{{{-40, -100},
       {137, 67},
       {240, -27},
       {360, 90},
       {468, -15},
       {595, 25},
       {800, -110},
       {950, 60},
       {1075, -40},
       {1215, 84}}},
     2.5f},
    {{{{-60, -250},
       {152, -116},
       {333, -208},
       {510, -114},
       {655, -219},
       {770, -165},
       {900, -240},
       {1050, -125},
       {1190, -215},
       {1285, -170}}},
     5},
    {{{{-60, -370},
       {200, -306},
       {460, -364},
       {665, -314},
       {840, -372},
       {960, -325},
       {1060, -360},
       {1150, -318},
       {1240, -358},
       {1310, -335}}},
     9},
};

float heightAt(const Row& row, float x) {
  if (x >= row.turns[0].x + kPeriod) x -= kPeriod;
  size_t last = row.turns.size() - 1, i = 0;
  while (i < last && row.turns[i + 1].x <= x) i++;
  Point from = row.turns[i], to = i < last ? row.turns[i + 1] : row.turns[0];
  if (i == last) to.x += kPeriod;
  float part = (x - from.x) / (to.x - from.x);
  return from.y + (to.y - from.y) * (1 - std::cos(part * float(M_PI))) / 2;
}

struct Colours {
  Colour high, low, moon;
  std::array<Colour, 3> hills;
};

constexpr Colours kTimes[] = {
    // night, morning, noon, evening
    {rgb(0x0F1624), rgb(0x34455F), rgb(0xE6E2CF), {rgb(0x222E44), rgb(0x161F2F), rgb(0x0F151F)}},
    {rgb(0x24343A), rgb(0x70827A), rgb(0xD9D3C0), {rgb(0x344243), rgb(0x1F2A2C), rgb(0x151C1F)}},
    {rgb(0x2C4650), rgb(0x8AA39C), rgb(0xE8E3CE), {rgb(0x40595A), rgb(0x263738), rgb(0x182122)}},
    {rgb(0x2B2735), rgb(0xA0725A), rgb(0xEBC398), {rgb(0x4C3B3E), rgb(0x2D2529), rgb(0x1B181C)}},
};

// Between two times of day the colours change in a few steps, since each needs a sky of its own.
Colours coloursAt(float dayPart) {
  constexpr int kSteps = 8;
  const int step = int(std::lround((dayPart - std::floor(dayPart)) * 4 * kSteps));
  const Colours &from = kTimes[step / kSteps % 4], &to = kTimes[(step / kSteps + 1) % 4];
  const float part = float(step % kSteps) / kSteps;
  Colours c = {mix(from.high, to.high, part), mix(from.low, to.low, part),
               mix(from.moon, to.moon, part)};
  for (int i = 0; i < 3; i++) c.hills[i] = mix(from.hills[i], to.hills[i], part);
  return c;
}

Colours coloursOf(const Scenery& scenery) {
  Colours c = coloursAt(scenery.dayPart);
  Colour hue;
  float strength = 0.2f;
  if (std::abs(scenery.chapter) == 1) hue = rgb(0x3F6F5A);
  else if (scenery.chapter == 2) hue = rgb(0x594A74);
  else if (scenery.chapter == 3) hue = rgb(0x7A4434);
  else if (scenery.chapter == 100) hue = rgb(0x38607E);
  else strength = 0;
  // Behind texts everything comes close to one dark tone; the hills just keep their shapes.
  static constexpr Colours dark = {
      rgb(0x181E22), rgb(0x161C20), palette::gold, {rgb(0x212B30), rgb(0x1B2428), rgb(0x14191E)}};
  float light = std::clamp(scenery.light, 0.f, 1.f);
  auto change = [&](Colour& colour, const Colour& ground, float part) {
    Colour own = mix(colour, hue, strength);
    colour = mix(mix(ground, own, 0.14f), own, part);
  };
  change(c.high, dark.high, light * light);
  change(c.low, dark.low, light * light);
  for (int i = 0; i < 3; i++) change(c.hills[i], dark.hills[i], light);
  c.moon = mix(dark.moon, c.moon, light).faded(0.92f * light * light * light);
  return c;
}

// Scenery lets nothing shine through.
uint32_t opaque(const Colour& c) { return 0xFF000000 | packed(c); }

Point moonOf(int chapter) {
  switch (chapter) {
    case -1: return {0, 4000};  // a sky without a moon, for screens whose panels would cut it
    case 1: return {0, 430};
    case 2: return {-190, 380};
    case 3: return {210, 450};
    case 100: return {-120, 470};
    default: return {160, 340};
  }
}

// Sky and moon never move, so they are one picture without transparency.
Image paintSky(const Colours& colours, Point moon, const Rect& view, float scale) {
  int w = int(std::lround(view.width * scale)), h = int(std::lround(view.height * scale));
  Image image(w, h);
  float cx = (moon.x - view.x) * scale, cy = (view.top() - moon.y) * scale, radius = 92 * scale;
  Colour moonlight = colours.moon;
  moonlight.a = 1;
  for (int y = 0; y < h; y++) {
    float down = std::clamp((view.top() - y / scale - 640) / -780, 0.f, 1.f);
    Colour sky = mix(colours.high, colours.low, down);
    uint32_t plain = opaque(sky);
    std::fill_n(&image.at(0, y), w, plain);
    if (std::fabs(y + 0.5f - cy) > radius + 1) continue;
    int from = std::clamp(int(cx - radius - 1), 0, w), to = std::clamp(int(cx + radius + 2), 0, w);
    for (int x = from; x < to; x++) {
      float inside = radius - std::hypot(x + 0.5f - cx, y + 0.5f - cy) + 0.5f;
      if (inside > 0)
        image.at(x, y) = opaque(mix(sky, moonlight, colours.moon.a * std::min(inside, 1.f)));
    }
  }
  return image;
}

// The edge of a row of hills between its highest and lowest point, white.
Image paintHills(const Row& row, float top, int width, int height, float scale) {
  Image image(width, height, 0xFFFFFF);
  for (int x = 0; x < width; x++) {
    float edge = (top - heightAt(row, (x + 0.5f) * kPeriod / width)) * scale;
    // On a slope the edge covers more than one pixel of its column.
    float next = (top - heightAt(row, (x + 1.5f) * kPeriod / width)) * scale;
    float soft = 1 + std::fabs(next - edge);
    for (int y = std::max(0, int(edge - soft)); y < height; y++) {
      float covered = std::clamp((y + 0.5f - edge) / soft + 0.5f, 0.f, 1.f);
      image.at(x, y) = uint32_t(std::lround(covered * 255)) << 24 | 0xFFFFFF;
    }
  }
  return image;
}

}  // namespace

void drawBackground(Canvas& canvas, const Scenery& scenery, float seconds) {
  Colours colours = coloursOf(scenery);
  Rect view = canvas.view();
  float scale = canvas.scale();
  Point moon = moonOf(scenery.chapter);
  uint64_t looks = uint64_t(scenery.chapter);
  for (const Colour& c : {colours.high, colours.low, colours.moon})
    looks = (looks ^ opaque(c)) * 0x9E3779B97F4A7C15u;
  uint64_t size =
      uint64_t(std::lround(view.width * scale)) << 32 | uint64_t(std::lround(view.height * scale));
  canvas.draw(canvas.kept({8ull << 48 | looks >> 16, size},
                          [&] { return paintSky(colours, moon, view, scale); }),
              view);

  int width = int(std::lround(kPeriod * scale));
  float moved = std::fmod(seconds, 100000.f);
  for (int i = 0; i < 3; i++) {
    const Row& row = kRows[i];
    auto [low, high] = std::minmax_element(row.turns.begin(), row.turns.end(),
                                           [](Point a, Point b) { return a.y < b.y; });
    float top = high->y + 2, bottom = low->y - 2;
    int height = int(std::lround((top - bottom) * scale));
    Canvas::Key key{9ull << 48 | uint64_t(i), uint64_t(width) << 32 | unsigned(height)};
    TexturePtr edge = canvas.kept(key, [&] { return paintHills(row, top, width, height, scale); });
    // Another chapter is another stretch of the same mountains.
    float start = -360 - scenery.chapter * 410.f - std::fmod(moved * row.speed, kPeriod);
    while (start > view.x) start -= kPeriod;
    while (start + kPeriod <= view.x) start += kPeriod;
    float upper = std::floor((view.top() - top) * scale + 0.5f) / scale;
    float edgeHeight = height / scale, lower = view.top() - upper - edgeHeight;
    for (float x = start; x < view.right(); x += width / scale)
      canvas.draw(edge, {x, lower, width / scale, edgeHeight}, {.tint = colours.hills[i]});
    // What the next row hides needn't be filled.
    float until = i < 2 ? std::min_element(
                              kRows[i + 1].turns.begin(), kRows[i + 1].turns.end(),
                              [](Point a, Point b) {
                                return a.y < b.y;
                              })->y -
                              4
                        : view.y;
    if (lower > until) canvas.fill({view.x, until, view.width, lower - until}, colours.hills[i]);
  }
}
