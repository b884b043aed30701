// The landscapes behind the screens: sky, moon and three rows of hills.

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <vector>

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

// What is seen of a row. On a screen wider than a period the heights come in another order on each
// side of the middle, so that no hill stands there twice.
struct Stretch {
  float middle;
  int periods;  // after so many the row really repeats
};

float heightAt(const Row& row, float x, const Stretch& seen) {
  constexpr int kTurns = std::tuple_size_v<decltype(row.turns)>;
  // Turns are counted on from period to period.
  const auto turn = [&](int i) {
    const int own = (i % kTurns + kTurns) % kTurns;
    const float at = row.turns[size_t(own)].x + float((i - own) / kTurns) * kPeriod;
    const int away = int(std::floor((at - seen.middle) / kPeriod + 0.5f)) % seen.periods;
    const int order = 2 * ((away + seen.periods) % seen.periods);  // tops stay tops
    return Point{at, row.turns[size_t(own + order) % kTurns].y};
  };
  int i = int(std::floor((x - row.turns[0].x) / kPeriod)) * kTurns;
  while (turn(i + 1).x <= x) i++;
  const Point from = turn(i), to = turn(i + 1);
  const float part = (x - from.x) / (to.x - from.x);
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

// One line of a colour. Its pixels are rounded up or down in turn, so that a slow change from line
// to line shows no bands.
class Tone {
 public:
  Tone(const Colour& colour, int y) {
    static constexpr float kOrder[4][4] = {
        {0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};
    for (int x = 0; x < 4; x++) {
      const float up = (kOrder[y & 3][x] - 7.5f) / 16 / 255;
      pixels_[size_t(x)] = opaque({colour.r + up, colour.g + up, colour.b + up, 1});
    }
  }
  uint32_t at(int x) const { return pixels_[size_t(x & 3)]; }

 private:
  std::array<uint32_t, 4> pixels_;
};

// Sky and moon never move.
void paintSky(Image& image, const Colours& colours, Point moon, const Rect& view, float scale) {
  constexpr float kHalo = 3.4f;  // times the moon
  const float cx = (moon.x - view.x) * scale, cy = (view.top() - moon.y) * scale;
  const float radius = 92 * scale, reach = colours.moon.a > 0.02f ? kHalo * radius : 0;
  Colour moonlight = colours.moon;
  moonlight.a = 1;
  for (int y = 0; y < image.height; y++) {
    const float down = std::clamp((view.top() - y / scale - 640) / -780, 0.f, 1.f);
    const Colour sky = mix(colours.high, colours.low, down);
    const Tone tone(sky, y);
    for (int x = 0; x < image.width; x++) image.at(x, y) = tone.at(x);
    if (std::fabs(y + 0.5f - cy) >= reach) continue;
    const int to = std::clamp(int(cx + reach + 1), 0, image.width);
    for (int x = std::clamp(int(cx - reach), 0, image.width); x < to; x++) {
      const float away = std::hypot(x + 0.5f - cx, y + 0.5f - cy);
      const float halo = std::clamp(1 - (away - radius) / (reach - radius), 0.f, 1.f);
      const float inside = std::clamp(radius - away + 0.5f, 0.f, 1.f);
      const float lit = 0.93f - 0.06f * (x - cx + y - cy) / radius;  // darker at its lower right
      const Colour glow = mix(sky, moonlight, 0.2f * colours.moon.a * halo * halo);
      image.at(x, y) = Tone(mix(glow, moonlight, colours.moon.a * inside * lit), y).at(x);
    }
  }
}

// The lowest valley and the highest top of a row.
std::pair<float, float> heightsOf(const Row& row) {
  const auto [low, high] = std::minmax_element(row.turns.begin(), row.turns.end(),
                                               [](Point a, Point b) { return a.y < b.y; });
  return {low->y, high->y};
}

// Mist lies at the foot of the rows behind; the first one stands clear.
Colour hillAt(const Colours& colours, int i, float down) {
  constexpr float kMist[] = {0.34f, 0.34f, 0};
  return mix(colours.hills[size_t(i)], colours.low, kMist[i] * std::pow(down, 1.6f));
}

// A pixel with so much of another colour over it; it may still be clear.
uint32_t covered(uint32_t ground, uint32_t over, float part) {
  if (ground >> 24 == 0) return uint32_t(std::lround(part * 255)) << 24 | (over & 0xFFFFFF);
  uint32_t out = 0xFF000000;
  for (const int shift : {0, 8, 16}) {
    const float from = float(ground >> shift & 255), to = float(over >> shift & 255);
    out |= uint32_t(std::lround(from + (to - from) * part)) << shift;
  }
  return out;
}

// A row of hills down to the picture's lower edge. The picture begins at `from` along the row, and
// `top` is the height of its upper edge.
void paintHills(Image& image, int i, const Colours& colours, const Stretch& seen, float from,
                float top, float scale) {
  const Row& row = kRows[i];
  const auto [lowest, highest] = heightsOf(row);
  std::vector<Tone> tones;
  for (int y = 0; y < image.height; y++) {
    const float down = (highest - top + y / scale) / (highest - lowest);
    tones.emplace_back(hillAt(colours, i, std::clamp(down, 0.f, 1.f)), y);
  }
  const auto edgeAt = [&](float x) {
    return (top - heightAt(row, from + x / scale, seen)) * scale;
  };
  for (int x = 0; x < image.width; x++) {
    // On a slope the edge covers more than one pixel of its column.
    const float edge = edgeAt(x + 0.5f), soft = 1 + std::fabs(edgeAt(x + 1.5f) - edge);
    for (int y = std::max(0, int(edge - soft)); y < image.height; y++) {
      const float part = std::clamp((y + 0.5f - edge) / soft + 0.5f, 0.f, 1.f);
      const uint32_t tone = tones[size_t(y)].at(x);
      image.at(x, y) = part < 1 ? covered(image.at(x, y), tone, part) : tone;
    }
  }
}

}  // namespace

void drawBackground(Canvas& canvas, const Scenery& scenery, float seconds) {
  const Colours colours = coloursOf(scenery);
  const Rect view = canvas.view();
  const float scale = canvas.scale();
  const int width = int(std::lround(view.width * scale));
  const int height = int(std::lround(view.height * scale));
  // Another chapter is another stretch of the same mountains.
  const float start = 360 + float(scenery.chapter) * 410;
  const Stretch seen{start, view.width > kPeriod ? 3 : 1};
  uint64_t looks = uint64_t(scenery.chapter);
  for (const Colour& c : {colours.high, colours.low, colours.moon, colours.hills[0]})
    looks = (looks ^ opaque(c)) * 0x9E3779B97F4A7C15u;
  const auto kept = [&](uint64_t part, int w, int h, const std::function<void(Image&)>& paint) {
    return canvas.kept({(8 + part) << 48 | looks >> 16, uint64_t(w) << 32 | unsigned(h)}, [&] {
      Image image(w, h);
      paint(image);
      return image;
    });
  };

  const bool isStill = seconds == 0;
  const TexturePtr ground = kept(isStill ? 4 : 0, width, height, [&](Image& image) {
    paintSky(image, colours, moonOf(scenery.chapter), view, scale);
    for (int i = 0; i < 3 && isStill; i++) {
      paintHills(image, i, colours, seen, view.x + start, view.top(), scale);
    }
  });
  canvas.draw(ground, view);
  if (isStill) return;

  const float moved = std::fmod(seconds, 100000.f);
  const float length = kPeriod * float(seen.periods);
  const int period = int(std::lround(length * scale));
  for (int i = 0; i < 3; i++) {
    const auto [lowest, highest] = heightsOf(kRows[i]);
    const float top = highest + 2;
    const int tall = int(std::lround((top - lowest + 2) * scale));
    const TexturePtr hills = kept(uint64_t(i) + 1, period, tall, [&](Image& image) {
      paintHills(image, i, colours, seen, 0, top, scale);
    });
    float left = -start - std::fmod(moved * kRows[i].speed, length);
    while (left > view.x) left -= length;
    while (left + length <= view.x) left += length;
    const float upper = std::floor((view.top() - top) * scale + 0.5f) / scale;
    const float lower = view.top() - upper - tall / scale;
    for (float x = left; x < view.right(); x += period / scale)
      canvas.draw(hills, {x, lower, period / scale, tall / scale});
    // What the next row hides needn't be filled.
    const float until = i < 2 ? heightsOf(kRows[i + 1]).first - 4 : view.y;
    if (lower > until) {
      canvas.fill({view.x, until, view.width, lower - until}, hillAt(colours, i, 1));
    }
  }
}
