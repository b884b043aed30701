// `frames NAME` draws what is on the screen a hundred times, whole, and prints the milliseconds of
// processor time that 95 of them stay under. bench/windows.sh does so for every window.
#include <algorithm>
#include <array>
#include <cstdio>
#include <ctime>

#include "engine/draw/canvas.h"
#include "engine/scene.h"
#include "engine/screen.h"
#include "engine/script.h"
#include "engine/widget.h"

namespace {

double threadMilliseconds() {
  timespec time{};
  ::clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

void framesWord(ScriptPlayer& script, const Text& name) {
  script.wait(0.3f);  // until a window has opened
  const auto canvas = Canvas::inMemory(screen::pixelWidth(), screen::pixelHeight());
  std::array<double, 100> times{};
  for (double& time : times) {
    const double start = threadMilliseconds();
    Scene::GI().step(0);
    canvas->refresh();  // or a frame equal to the last one would be skipped
    canvas->begin();
    drawScene(*canvas, Scene::GI().root());
    canvas->end();
    time = threadMilliseconds() - start;
  }
  std::ranges::sort(times);
  std::printf("frames %.1f ms %s\n", times[94], name.c_str());
}

const bool framesWordKnown = registerScriptWord("frames", &framesWord);

}  // namespace
