#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/colour.h"
#include "engine/draw/rect.h"

struct SDL_Window;

// Pixels in memory, row by row from the top: 0xAARRGGBB, colour not multiplied by opacity.
struct Image {
  int width = 0, height = 0;
  std::vector<uint32_t> pixels;

  Image() = default;
  Image(int width, int height, uint32_t fill = 0)
      : width(width), height(height), pixels(size_t(width) * height, fill) {}
  uint32_t& at(int x, int y) { return pixels[size_t(y) * width + x]; }
};

// Reads a picture file. Logs the file and its fault and answers an empty image when it can't.
Image readImage(const std::string& file);

// A picture that a canvas can draw. Belongs to the canvas that made it.
class Texture;
using TexturePtr = std::shared_ptr<Texture>;
int textureWidth(const TexturePtr&);
int textureHeight(const TexturePtr&);

// How a picture is put on the screen.
struct Paint {
  enum class Side { Left, Right, Bottom, Top };
  // How a picture fills its rectangle: stretched, with corners that keep their size, or repeated.
  enum class Fit { Stretched, Sliced, Tiled };
  Colour tint;
  float rotation = 0;  // degrees, counter-clockwise, about the middle
  bool mirrored = false, upsideDown = false;
  float fraction = 1;        // only this part is drawn …
  Side from = Side::Left;    // … beginning at this side
  bool glowing = false;      // adds its light to what lies below
  Fit fit = Fit::Stretched;  // for drawSprite
};

// Moves everything that is drawn until it is taken back.
struct Placement {
  float x = 0, y = 0;
  float rotation = 0;            // degrees, counter-clockwise
  float scaleX = 1, scaleY = 1;  // negative mirrors
  float opacity = 1;
};

// The drawing target: a window, or memory for pictures without a screen.
//
// The logical screen has its origin in the middle, y upwards, and shows at least 720 × 1280 units;
// what a wider or higher screen has beyond that is visible too. All sizes below are such units.
class Canvas {
 public:
  // Names a picture that can be painted again: two hashes, or any two numbers.
  struct Key {
    uint64_t first = 0, second = 0;
    bool operator==(const Key&) const = default;
  };

  // Draws into `window`. Throws std::runtime_error when no renderer can be made.
  static std::unique_ptr<Canvas> forWindow(SDL_Window* window);
  // Draws into memory; needs no video device.
  static std::unique_ptr<Canvas> inMemory(int pixelWidth, int pixelHeight);
  ~Canvas();

  // Real pixels for one unit.
  float scale() const;
  // The visible part of the logical screen.
  Rect view() const;
  // The logical place of a point that the window reported (its units, y downwards from the top).
  Point fromWindow(float x, float y) const;
  // The opposite of fromWindow.
  Point toWindow(Point) const;

  // Starts a frame; follows a changed window size.
  void begin(const Colour& background = palette::screen);
  // Shows the frame. A frame equal to the last one costs next to nothing; then the answer is false.
  bool end();
  // Makes the next frame appear even if nothing changed, for instance after the window was covered.
  void refresh();

  void push(const Placement&);
  void pop();
  // Draws only inside `area` and the clips around it, until popClip.
  void pushClip(const Rect& area);
  void popClip();

  // Real pixels for one unit as drawn right now, with the placements that are in force.
  float localScale() const;

  // True when some of `area` can be seen: inside the screen and the clips in force.
  bool visible(const Rect& area) const;

  // A picture from pixels.
  TexturePtr texture(const Image&);
  // The picture kept under `key`. `paint` makes it when it is new or wasn't drawn for a while.
  TexturePtr kept(const Key& key, const std::function<Image()>& paint);

  void draw(const TexturePtr&, const Rect&, const Paint& = {});
  // Draws only the texture's pixels from (x, y), counted from its upper left corner.
  void drawPart(const TexturePtr&, int x, int y, int width, int height, const Rect&,
                const Paint& = {});
  // Keeps the corners' size; `border` counts the texture's own pixels, which are taken as units.
  void drawNineSlice(const TexturePtr&, const Rect&, float border, const Paint& = {});
  // Repeats the picture in its own size (its pixels taken as units) from the lower left corner.
  void drawTiled(const TexturePtr&, const Rect&, const Paint& = {});

  void fill(const Rect&, const Colour&);
  // Corners with a radius of half the height or more make a pill, or a circle.
  void fillRounded(const Rect&, float radius, const Colour&);
  // A rim of `width` inside the rectangle's edge.
  void outlineRounded(const Rect&, float radius, float width, const Colour&);
  void fillCircle(Point centre, float radius, const Colour&);
  void line(Point from, Point to, float width, const Colour&);
  // A rectangle whose colour runs from `left` to `right`.
  void fillAcross(const Rect&, const Colour& left, const Colour& right);

  // The pixels of the last shown frame.
  Image picture() const;
  // Writes the last shown frame as a PNG file; false, with a log line, when that fails.
  bool savePng(const std::string& file) const;

 private:
  struct Inside;
  explicit Canvas(std::unique_ptr<Inside>);
  std::unique_ptr<Inside> inside_;
};
