/*
 * Draws glowing sprites that fly out from the object's middle, shrinking and fading until their
 * time is up. No particle is stored: the update advances one age, and draw works out every place
 * from that age and a hash of the particle's index.
 */
#include <cmath>

#include "engine/clock.h"
#include "engine/controls.h"
#include "engine/draw/canvas.h"
#include "engine/draw/look.h"

namespace {

// The same number from 0 to 1 for the same particle each time.
float chance(int particle, int what) {
  uint32_t h = uint32_t(particle) * 0x9E3779B1u + uint32_t(what) * 0x85EBCA77u;
  h = (h ^ h >> 15) * 0x2C1B3C6Du;
  return float((h ^ h >> 13) & 0xFFFF) / 65536.f;
}

}  // namespace

void Burst::onUpdate() {
  if (seconds <= 0 || age_ >= seconds) return;
  age_ += gameClock::delta();
  if (age_ >= seconds && once) object()->destroy();
}

void Burst::draw(Canvas& canvas, float alpha) {
  if (seconds <= 0 || age_ >= seconds) return;
  // The flight slows towards its end: at half the time part is 0.5 and way is already 0.75.
  float part = age_ / seconds, way = 1 - (1 - part) * (1 - part);
  for (int i = 0; i < count; i++) {
    float angle = 2 * float(M_PI) * (float(i) + chance(i, 0)) / float(count);
    float far = speed * seconds * way * (0.35f + 0.65f * chance(i, 1));
    float s = size * (0.5f + 0.5f * chance(i, 2)) * (1 - 0.6f * part);
    drawSprite(canvas, sprite.str(),
               Rect::around(far * std::cos(angle), far * std::sin(angle), s, s),
               {.tint = colour.faded(alpha * (1 - part)), .glowing = true});
  }
}
