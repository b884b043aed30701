#pragma once

#include "engine/draw/canvas.h"

// Pixels of the shapes that a canvas puts together: white, with soft edges in their opacity.

// A rectangle with round corners; `rim` above 0 leaves only its edge of that width.
Image roundedShape(int width, int height, int radius, int rim);
// A line from the lower left to the upper right corner of width × height, in a frame of `margin`.
Image slantedLine(int width, int height, float thickness, int margin);
// A disc that fades towards its edge.
Image softDisc(int size);
// From `first` to `last`, along the longer side.
Image gradient(int width, int height, const Colour& first, const Colour& last);
// Softens opacities (one byte a pixel) with a radius in pixels.
void blur(std::vector<uint8_t>& mask, int width, int height, int radius);
