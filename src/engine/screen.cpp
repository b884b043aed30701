#include "engine/screen.h"

#include <algorithm>

namespace {
int pixelWidth_ = 720, pixelHeight_ = 1280;
// Pixels for one unit.
float scale() { return std::min(float(pixelWidth_) / 720, float(pixelHeight_) / 1280); }
}  // namespace

namespace screen {

float width() { return float(pixelWidth_) / scale(); }
float height() { return float(pixelHeight_) / scale(); }
int pixelWidth() { return pixelWidth_; }
int pixelHeight() { return pixelHeight_; }

Vec2 toPixels(Vec2 world) {
  return {float(pixelWidth_) / 2 + world.x * scale(), float(pixelHeight_) / 2 + world.y * scale()};
}

void setPixels(int width, int height) {
  pixelWidth_ = std::max(width, 1);
  pixelHeight_ = std::max(height, 1);
}

}  // namespace screen
