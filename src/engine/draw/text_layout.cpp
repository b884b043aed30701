#include "engine/draw/text_layout.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "base/utf8.h"
#include "engine/draw/canvas.h"
#include "engine/draw/font.h"
#include "engine/draw/markup.h"
#include "engine/draw/shapes.h"

namespace {

// Parts of the font size: a line's height, and its base below the line's upper edge.
constexpr float kLine = 1.2f, kBase = 0.955f;
constexpr float kSmallest = 10;
// A label is painted in pieces of about this height in pixels, and only those in sight.
constexpr float kPieceHeight = 900;

bool oneOf(char32_t c, std::u32string_view set) { return set.find(c) != set.npos; }

bool mayNotBegin(char32_t c) {
  return oneOf(c, U"，。、；：！？）」』】》〉〕”’…—·～％,.;:!?)]}%>");
}
bool mayNotEnd(char32_t c) { return oneOf(c, U"（「『【《〈〔“‘([{<"); }
// Their ink fills only the left half, so they may stand half outside at a line's end.
bool hangs(char32_t c) { return oneOf(c, U"，。、；：！？）」』】》〉〕"); }
bool isSpace(char32_t c) { return c == ' ' || c == 0x3000 || c == '\t'; }
// Belongs to a word or number that stays in one piece.
bool inWord(char32_t c) { return c < 0x2000 && !isSpace(c); }

bool mayBreakBetween(char32_t left, char32_t right) {
  if (isSpace(right)) return false;
  if (mayNotBegin(right) || mayNotEnd(left)) return false;
  return isSpace(left) || !inWord(left) || !inWord(right);
}

struct Hash {
  uint64_t a = 0x9E3779B97F4A7C15u, b = 0xC2B2AE3D27D4EB4Fu;
  void add(uint64_t value) {
    a = (a ^ value) * 0xFF51AFD7ED558CCDu;
    a ^= a >> 32;
    b = (b + value) * 0xC4CEB9FE1A85EC53u;
    b ^= b >> 29;
  }
  void add(float value) {
    uint32_t bits;
    std::memcpy(&bits, &value, 4);
    add(uint64_t(bits));
  }
  void add(const Colour& c) { add(c.r), add(c.g), add(c.b), add(c.a); }
  void add(std::string_view text) {
    add(uint64_t(text.size()));
    for (; text.size() >= 8; text.remove_prefix(8)) {
      uint64_t bits;
      std::memcpy(&bits, text.data(), 8);
      add(bits);
    }
    uint64_t rest = 0;
    std::memcpy(&rest, text.data(), text.size());
    add(rest);
  }
};

Hash hashOf(std::string_view text, const TextStyle& s) {
  Hash hash;
  hash.add(text);
  hash.add(s.size), hash.add(s.colour);
  hash.add(uint64_t(s.bold | s.markup << 1 | s.gradient << 2 | s.shrink << 3 | int(s.align) << 4 |
                    int(s.effect) << 8 | uint64_t(s.maxLines) << 16));
  if (s.gradient) hash.add(s.upper), hash.add(s.lower);
  if (s.effect != TextStyle::Effect::None) hash.add(s.effectColour);
  hash.add(s.lineSpacing), hash.add(s.letterSpacing), hash.add(s.wrapWidth), hash.add(s.maxHeight);
  return hash;
}

}  // namespace

struct TextLayout::Data {
  // From one character to before another, with where it lies.
  struct Row {
    int begin = 0, end = 0;
    float x = 0, width = 0;
  };

  TextStyle style;
  MarkedText text;
  std::vector<Row> rows;
  std::vector<Line> lines;
  std::string plain;
  Hash hash;
  float size = 0, width = 0, height = 0;
  bool cut = false;

  float lineHeight() const { return size * kLine + style.lineSpacing; }
  float advance(const MarkedText::Character& c) const {
    return font::advance(c.code, c.bold) * size + style.letterSpacing;
  }

  // Finds the lines for a font size; false when something doesn't fit.
  bool breakLines(float fontSize);
  int lineEnd(int begin, float limit, float& width) const;
  void finish();
  float xOf(const Row& row, int character) const {
    float x = row.x;
    for (int i = row.begin; i < character; i++) x += advance(text.characters[i]);
    return x;
  }
  template <class Do>
  void eachLink(Do&& found) const;
  Image paint(int firstRow, int lastRow, float scale, int margin) const;
  void paintRow(int row, float top, float scale, int margin, Image& image,
                std::vector<uint8_t>* shape) const;
};

// The end of the line that begins at `begin`, and its printed width.
int TextLayout::Data::lineEnd(int begin, float limit, float& width) const {
  const auto& all = text.characters;
  int count = int(all.size()), best = -1;
  float x = 0, ink = 0, bestInk = 0;
  for (int i = begin; i < count && all[i].code != '\n'; i++) {
    char32_t c = all[i].code;
    float step = advance(all[i]);
    if (limit <= 0) {
      x += step;
      continue;
    }
    float needed = hangs(c) ? step / 2 : step;
    if (i > begin && mayBreakBetween(all[i - 1].code, c)) best = i, bestInk = ink;
    if (i > begin && !isSpace(c) && x + needed > limit + 0.01f) {
      width = best > 0 ? bestInk : ink;
      return best > 0 ? best : i;
    }
    x += step;
    if (!isSpace(c)) ink = std::min(x, std::max(limit, x - step + needed));
  }
  int end = begin;
  while (end < count && all[end].code != '\n') end++;
  // Blanks at the very end of a text count, so that a value can be set beside its caption.
  width = limit > 0 ? std::min(x, std::max(ink, limit)) : x;
  return end;
}

bool TextLayout::Data::breakLines(float fontSize) {
  size = fontSize;
  rows.clear();
  cut = false;
  int count = int(text.characters.size());
  if (count == 0) return true;
  int most = style.maxLines > 0 ? style.maxLines : INT32_MAX;
  if (style.maxHeight > 0)
    most = std::clamp(int((style.maxHeight + style.lineSpacing + 0.01f) / lineHeight()), 1, most);
  bool single = style.shrink && style.maxHeight <= 0 && style.maxLines <= 0;
  bool fits = true;
  for (int begin = 0; begin < count;) {
    if (int(rows.size()) == most) {
      cut = true;
      return false;
    }
    Row row{begin};
    row.end = lineEnd(begin, single ? 0 : style.wrapWidth, row.width);
    if (style.wrapWidth > 0 && row.width > style.wrapWidth + 0.01f) fits = false;
    rows.push_back(row);
    begin = row.end;
    if (begin == count) break;
    if (text.characters[begin].code == '\n') begin++;
    else
      while (begin < count && isSpace(text.characters[begin].code)) begin++;
  }
  // A single line may be too high as well.
  return fits && (style.maxHeight <= 0 || size * kLine <= style.maxHeight + 0.01f);
}

void TextLayout::Data::finish() {
  for (const Row& row : rows) width = std::max(width, row.width);
  height = rows.empty() ? 0 : rows.size() * lineHeight() - style.lineSpacing;
  lines.reserve(rows.size());
  for (Row& row : rows) {
    if (style.align == Align::Centre) row.x = (width - row.width) / 2;
    if (style.align == Align::Right) row.x = width - row.width;
    Line& line = lines.emplace_back();
    line.width = row.width;
    for (int i = row.begin; i < row.end; i++) appendCharacter(line.text, text.characters[i].code);
  }
  for (const auto& c : text.characters) appendCharacter(plain, c.code);
}

TextLayout::TextLayout() {
  static const auto nothing = std::make_shared<const Data>();
  data_ = nothing;
}

TextLayout::TextLayout(std::string_view text, const TextStyle& style) {
  auto data = std::make_shared<Data>();
  data->style = style;
  data->hash = hashOf(text, style);
  data->text = readMarkup(text, style.colour, style.bold, style.markup);
  if (!data->breakLines(style.size) && style.shrink) {
    float smallest = std::min(kSmallest, style.size);
    // Whole sizes only, so that labels beside each other seldom differ by a hair.
    float low = smallest, high = std::ceil(style.size) - 1;
    while (low < high) {
      float middle = std::ceil((low + high) / 2);
      if (data->breakLines(middle)) low = middle;
      else high = middle - 1;
    }
    data->breakLines(std::max(smallest, low));
  }
  data->finish();
  data_ = std::move(data);
}

float TextLayout::width() const { return data_->width; }
float TextLayout::height() const { return data_->height; }
float TextLayout::fontSize() const { return data_->size; }
const std::vector<TextLayout::Line>& TextLayout::lines() const { return data_->lines; }
const std::string& TextLayout::plain() const { return data_->plain; }
int TextLayout::characters() const { return data_->rows.empty() ? 0 : data_->rows.back().end; }
bool TextLayout::cut() const { return data_->cut; }

Rect TextLayout::drawn(Point pivot) const {
  return {-pivot.x * width(), -pivot.y * height(), width(), height()};
}

// Calls found(left, right, row, link) for every piece of a link in a line.
template <class Do>
void TextLayout::Data::eachLink(Do&& found) const {
  if (text.links.empty()) return;
  for (size_t r = 0; r < rows.size(); r++) {
    float x = rows[r].x, left = x;
    int link = -1;
    for (int i = rows[r].begin; i < rows[r].end; i++) {
      const auto& c = text.characters[i];
      if (c.link != link) {
        if (link >= 0) found(left, x, int(r), link);
        left = x;
        link = c.link;
      }
      x += advance(c);
    }
    if (link >= 0) found(left, x, int(r), link);
  }
}

std::string TextLayout::link(Point place, Point pivot) const {
  const Data& d = *data_;
  float x = place.x + pivot.x * d.width, y = (1 - pivot.y) * d.height - place.y;
  // Fingers are thick: a touch just beside a link still means the nearest one.
  float nearest = d.size * 0.4f;
  int best = -1;
  d.eachLink([&](float left, float right, int row, int link) {
    float top = row * d.lineHeight();
    float dx = std::max({left - x, 0.f, x - right});
    float dy = std::max({top - y, 0.f, y - top - d.size * kLine});
    float distance = std::hypot(dx, dy);
    if (distance < nearest) nearest = distance, best = link;
  });
  return best < 0 ? "" : d.text.links[best];
}

std::vector<std::pair<Point, std::string>> TextLayout::links(Point pivot) const {
  const Data& d = *data_;
  std::vector<std::pair<Point, std::string>> result;
  int last = -1;
  d.eachLink([&](float left, float right, int row, int link) {
    if (link == last) return;
    last = link;
    float y = (row * d.lineHeight() + d.size * kLine / 2);
    result.push_back({{(left + right) / 2 - pivot.x * d.width, (1 - pivot.y) * d.height - y},
                      d.text.links[link]});
  });
  return result;
}

namespace {

// Lays a colour with an extra opacity (0..255) over a pixel that may be transparent itself.
void lay(uint32_t& pixel, uint32_t colour, unsigned ink) {
  unsigned a = (colour >> 24) * ink / 255;
  if (a == 0) return;
  unsigned below = pixel >> 24;
  if (a == 255 || below == 0) {
    pixel = a << 24 | (colour & 0xFFFFFF);
    return;
  }
  unsigned rest = below * (255 - a) / 255, sum = a + rest;
  auto channel = [&](int shift) {
    return ((colour >> shift & 255) * a + (pixel >> shift & 255) * rest) / sum << shift;
  };
  pixel = sum << 24 | channel(16) | channel(8) | channel(0);
}

}  // namespace

// Puts the ink of one line into the image or, for effects, into a mask of the same size.
void TextLayout::Data::paintRow(int r, float top, float scale, int margin, Image& image,
                                std::vector<uint8_t>* shape) const {
  const Row& row = rows[r];
  float x = row.x * scale + margin;
  int base = int(std::lround((top + size * kBase) * scale)) + margin;
  float upper = (top + size * 0.1f) * scale + margin, rise = size * scale;
  auto colourAt = [&](const Colour& colour, int y) {
    if (!style.gradient) return packed(colour);
    float part = std::clamp((y - upper) / rise, 0.f, 1.f);
    return packed(colour * mix(style.upper, style.lower, part));
  };
  auto dot = [&](int px, int y, uint32_t colour, unsigned ink) {
    if (px < 0 || px >= image.width) return;
    if (shape) {
      uint8_t& old = (*shape)[size_t(y) * image.width + px];
      old = std::max<unsigned>(old, ink);
    } else {
      lay(image.at(px, y), colour, ink);
    }
  };
  for (int i = row.begin; i < row.end; i++) {
    const auto& c = text.characters[i];
    const Colour& colour = text.colours[c.colour];
    const font::Glyph& glyph = font::glyph(c.code, c.bold, size * scale);
    int left = int(std::lround(x)) + glyph.left;
    for (int gy = 0; gy < glyph.height; gy++) {
      int y = base - glyph.top + gy;
      if (y < 0 || y >= image.height) continue;
      uint32_t shade = colourAt(colour, y);
      const uint8_t* ink = &glyph.ink[size_t(gy) * glyph.width];
      for (int gx = 0; gx < glyph.width; gx++)
        if (ink[gx]) dot(left + gx, y, shade, ink[gx]);
    }
    float next = x + advance(c) * scale;
    if (c.underlined) {
      int thick = std::max(1, int(std::lround(size * scale / 18)));
      int under = base + int(std::lround(size * scale * 0.14f));
      for (int y = under; y < std::min(under + thick, image.height); y++)
        for (int px = int(std::lround(x)); px < int(std::lround(next)); px++)
          dot(px, y, colourAt(colour, y), 255);
    }
    x = next;
  }
}

Image TextLayout::Data::paint(int first, int last, float scale, int margin) const {
  float rowHeight = lineHeight(), top = first * rowHeight;
  int w = int(std::ceil(width * scale)) + 2 * margin;
  int h = int(std::ceil(((last - first - 1) * rowHeight + size * kLine) * scale)) + 2 * margin;
  // Clear pixels have the text's colour too, or scaling would give the letters a dark edge.
  Image image(w, h, packed(text.colours[0]) & 0xFFFFFF);
  if (style.effect != TextStyle::Effect::None) {
    std::vector<uint8_t> shape(size_t(w) * h);
    for (int r = first; r < last; r++)
      paintRow(r, r * rowHeight - top, scale, margin, image, &shape);
    float px = size * scale;
    bool outline = style.effect == TextStyle::Effect::Outline;
    bool shadow = style.effect == TextStyle::Effect::Shadow;
    float reach = px * (outline ? 0.03f : shadow ? 0.05f : 0.08f);
    blur(shape, w, h, std::max(1, int(std::lround(reach))));
    int sink = shadow ? int(std::lround(px * 0.03f)) : 0;
    unsigned strength = outline ? 6 : 1;
    uint32_t colour = packed(style.effectColour);
    for (int y = sink; y < h; y++)
      for (int x = 0; x < w; x++)
        if (unsigned ink = shape[size_t(y - sink) * w + x])
          lay(image.at(x, y), colour, std::min(255u, ink * strength));
  }
  for (int r = first; r < last; r++)
    paintRow(r, r * rowHeight - top, scale, margin, image, nullptr);
  return image;
}

void TextLayout::draw(Canvas& canvas, Point at, Point pivot, const Colour& tint, int shown) const {
  const Data& d = *data_;
  if (d.rows.empty() || shown == 0 || tint.a <= 0 || d.size <= 0) return;
  // A button that sinks a little, or a popup that grows, stretches what is painted already.
  float ratio = canvas.localScale() / canvas.scale();
  float scale = canvas.scale() * std::exp2(std::round(2 * std::log2(std::max(ratio, 0.05f))) / 2);
  float left = at.x - pivot.x * d.width, top = at.y + (1 - pivot.y) * d.height;
  float line = d.lineHeight();
  bool effect = d.style.effect != TextStyle::Effect::None;
  int margin = int(std::ceil(d.size * scale * (effect ? 0.3f : 0.12f))) + 1;
  int count = int(d.rows.size());
  int perPiece = std::max(1, int(kPieceHeight / std::max(1.f, line * scale)));
  if (shown >= d.rows.back().end) shown = -1;

  for (int first = 0; first < count; first += perPiece) {
    int last = std::min(count, first + perPiece);
    if (shown >= 0 && d.rows[first].begin >= shown) break;
    float pieceTop = top - first * line, edge = margin / scale;
    float height = (last - first - 1) * line + d.size * kLine;
    if (!canvas.visible(
            {left - edge, pieceTop - height - edge, d.width + 2 * edge, height + 2 * edge}))
      continue;
    Hash key = d.hash;
    key.add(scale), key.add(uint64_t(first));
    TexturePtr texture = canvas.kept({key.a | 1ull << 63, key.b},
                                     [&] { return d.paint(first, last, scale, margin); });
    int w = textureWidth(texture), h = textureHeight(texture);
    auto put = [&](int y, int partWidth, int partHeight) {
      canvas.drawPart(texture, 0, y, partWidth, partHeight,
                      {left - edge, pieceTop + edge - (y + partHeight) / scale, partWidth / scale,
                       partHeight / scale},
                      {.tint = tint});
    };
    int whole = last;
    if (shown >= 0)
      for (whole = first; whole < last && d.rows[whole].end <= shown;) whole++;
    if (whole == last) {
      put(0, w, h);
      continue;
    }
    // The line that is being written: what lies above it, then its part.
    int y = whole > first ? margin + int(std::lround((whole - first) * line * scale)) : 0;
    int bottom = margin + int(std::lround(((whole - first) * line + d.size * kLine) * scale));
    if (y > 0) put(0, w, y);
    const Data::Row& row = d.rows[whole];
    if (shown > row.begin)
      put(y, std::min(w, margin + int(std::lround(d.xOf(row, shown) * scale))),
          std::min(h, bottom) - y);
    break;
  }
}

std::string withoutMarkup(std::string_view text) {
  std::string plain;
  for (const auto& c : readMarkup(text, {}, false, true).characters) appendCharacter(plain, c.code);
  return plain;
}
