#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/colour.h"
#include "engine/draw/rect.h"

class Canvas;

enum class Align { Left, Centre, Right };

// How a label looks.
struct TextStyle {
  enum class Effect { None, Shadow, Glow, Outline };

  float size = 26;
  Colour colour = palette::text;
  bool bold = false;
  bool markup = true;     // off: "[b]" and the like stay text
  bool gradient = false;  // `upper` and `lower` then tint each line from top to bottom
  Colour upper, lower;
  Align align = Align::Left;
  float lineSpacing = 0;  // added between two lines
  float letterSpacing = 0;
  float wrapWidth = 0;  // longer lines break; 0: never
  int maxLines = 0;     // what follows isn't shown; 0: no limit
  float maxHeight = 0;  // the same, by height
  bool shrink = false;  // text too large for wrapWidth and maxHeight gets smaller instead
  Effect effect = Effect::None;
  Colour effectColour = rgb(0, 0.6f);

  bool operator==(const TextStyle&) const = default;
};

// A text with its markup read and its lines broken: knows its size at once, needs no canvas.
//
// Markup: "[RRGGBB]" or "[RRGGBBAA]" until "[-]", "[b]…[/b]", "[u]…[/u]", "[url=payload]…[/url]".
// Any other bracket is text. Copies share their data.
//
// The text forms a block. Places inside it count from a pivot, given as parts of its width and
// height from the lower left corner: (0.5, 0.5) is the middle, (0, 1) the upper left corner.
class TextLayout {
 public:
  struct Line {
    std::string text;  // without markup
    float width = 0;
  };

  TextLayout();
  explicit TextLayout(std::string_view text, const TextStyle& = {});

  // The printed size; markup doesn't count.
  float width() const;
  float height() const;
  // The font size used, smaller than the style's after shrinking.
  float fontSize() const;
  const std::vector<Line>& lines() const;
  // The whole text without markup, as it was before breaking.
  const std::string& plain() const;
  // How many characters are shown, for a typewriter.
  int characters() const;
  // True when maxLines or maxHeight left something out.
  bool cut() const;
  // The drawn rectangle around a pivot that lies at (0, 0).
  Rect drawn(Point pivot = {0, 1}) const;
  // The payload of the link at `place`, counted from the pivot; empty when there is none.
  std::string link(Point place, Point pivot = {0, 1}) const;
  // The middle of every link, counted from the pivot, with its payload.
  std::vector<std::pair<Point, std::string>> links(Point pivot = {0, 1}) const;

  // Draws the block with its pivot at `at`; only the first `shown` characters unless below 0.
  void draw(Canvas&, Point at, Point pivot = {0, 1}, const Colour& tint = {}, int shown = -1) const;

  struct Data;

 private:
  std::shared_ptr<const Data> data_;
};

// The text without its markup.
std::string withoutMarkup(std::string_view text);
