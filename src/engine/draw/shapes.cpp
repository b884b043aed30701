#include "engine/draw/shapes.h"

#include <algorithm>
#include <cmath>

namespace {

uint32_t white(float opacity) {
  return uint32_t(std::lround(std::clamp(opacity, 0.f, 1.f) * 255)) << 24 | 0xFFFFFF;
}

// Distance from a pixel's middle to the edge of a rounded rectangle, positive inside.
float depth(float x, float y, float width, float height, float radius) {
  float dx = std::fabs(x - width / 2) - (width / 2 - radius);
  float dy = std::fabs(y - height / 2) - (height / 2 - radius);
  return radius - std::hypot(std::max(dx, 0.f), std::max(dy, 0.f)) -
         std::min(std::max(dx, dy), 0.f);
}

}  // namespace

Image roundedShape(int width, int height, int radius, int rim) {
  Image image(width, height);
  for (int y = 0; y < height; y++)
    for (int x = 0; x < width; x++) {
      float inside = depth(x + 0.5f, y + 0.5f, width, height, radius);
      float opacity = std::clamp(inside + 0.5f, 0.f, 1.f);
      if (rim > 0) opacity -= std::clamp(inside - rim + 0.5f, 0.f, 1.f);
      image.at(x, y) = white(opacity);
    }
  return image;
}

Image slantedLine(int width, int height, float thickness, int margin) {
  Image image(width + 2 * margin, height + 2 * margin);
  float length = std::hypot(float(width), float(height));
  float ux = width / length, uy = -height / length;
  for (int y = 0; y < image.height; y++)
    for (int x = 0; x < image.width; x++) {
      float dx = x + 0.5f - margin, dy = y + 0.5f - margin - height;
      float along = dx * ux + dy * uy, aside = std::fabs(dx * uy - dy * ux);
      float end = std::min(along, length - along);
      image.at(x, y) = white(std::min({thickness / 2 - aside + 0.5f, end + 0.5f, 1.f}));
    }
  return image;
}

Image softDisc(int size) {
  Image image(size, size);
  for (int y = 0; y < size; y++)
    for (int x = 0; x < size; x++) {
      float away = std::hypot(x + 0.5f - size / 2.f, y + 0.5f - size / 2.f) / (size / 2.f);
      float light = std::max(0.f, 1 - away);
      image.at(x, y) = white(light * light);
    }
  return image;
}

Image gradient(int width, int height, const Colour& first, const Colour& last) {
  Image image(width, height);
  int count = width * height;
  auto byte = [](float channel) { return uint32_t(std::lround(channel * 255)); };
  for (int i = 0; i < count; i++) {
    Colour c = mix(first, last, count > 1 ? float(i) / (count - 1) : 0);
    image.pixels[i] = byte(c.a) << 24 | byte(c.r) << 16 | byte(c.g) << 8 | byte(c.b);
  }
  return image;
}

void blur(std::vector<uint8_t>& mask, int width, int height, int radius) {
  if (radius < 1) return;
  std::vector<uint8_t> line(std::max(width, height));
  int span = 2 * radius + 1;
  auto pass = [&](uint8_t* first, int count, int stride) {
    for (int i = 0; i < count; i++) line[i] = first[i * stride];
    int sum = 0;
    for (int i = 0; i < std::min(radius, count); i++) sum += line[i];
    for (int i = 0; i < count; i++) {
      if (i + radius < count) sum += line[i + radius];
      if (i - radius - 1 >= 0) sum -= line[i - radius - 1];
      first[i * stride] = uint8_t(sum / span);
    }
  };
  // Three box passes come close to a true soft glow.
  for (int time = 0; time < 3; time++) {
    for (int y = 0; y < height; y++) pass(&mask[size_t(y) * width], width, 1);
    for (int x = 0; x < width; x++) pass(&mask[x], height, width);
  }
}
