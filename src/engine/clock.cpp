/*
 * Keeps a scaled and an unscaled clock, both moved by one call a frame.
 */
#include "engine/clock.h"

namespace {

double now_ = 0, real_ = 0;
float delta_ = 0, realDelta_ = 0, scale_ = 1;
long frame_ = 0;

}  // namespace

namespace gameClock {

double now() { return now_; }
float delta() { return delta_; }
double real() { return real_; }
float realDelta() { return realDelta_; }
long frame() { return frame_; }

float scale() { return scale_; }
// A negative scale becomes 0.
void setScale(float scale) { scale_ = scale > 0 ? scale : 0; }

void advance(float seconds) {
  realDelta_ = seconds;
  real_ += double(seconds);
  // At scale 10 a frame of 0.02 seconds adds 0.2 seconds of game time.
  delta_ = seconds * scale_;
  now_ += double(delta_);
  ++frame_;
}

}  // namespace gameClock
