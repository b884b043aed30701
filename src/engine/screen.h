#pragma once
#include "base/vec2.h"

// The visible part of the logical screen and the way between it and pixels. The layout is
// 720 × 1280; a higher screen shows more above and below, a wider one at both sides.
namespace screen {

float width();   // at least 720
float height();  // at least 1280
inline Vec2 size() { return {width(), height()}; }
// Pixels count from the lower left corner, as places do.
int pixelWidth();
int pixelHeight();
Vec2 toPixels(Vec2 world);
// Called by the main loop when the window's size has changed, and by tests.
void setPixels(int width, int height);

}  // namespace screen
