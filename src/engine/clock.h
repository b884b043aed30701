#pragma once

// The game's own time. The main loop drives it, or a test, by hand: a year passes in seconds.
namespace gameClock {

// Seconds of game time since the start, and in this frame; both follow the scale.
double now();
float delta();
// The same in unscaled time.
double real();
float realDelta();
// Number of this frame.
long frame();

// 1 is normal, 10 and 100 are faster, 0 stands still.
float scale();
void setScale(float scale);

// Begins a frame of so many unscaled seconds: Scene::step does it.
void advance(float seconds);

}  // namespace gameClock
