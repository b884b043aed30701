#include "core/wall_clock.h"

#include <atomic>

#include "core/tools.h"

namespace {
std::atomic<int (*)()> wallClockSource = nullptr;
}

void setWallClock(int (*now)()) { wallClockSource = now; }

int G_Fun::getNowTimeInt() {
  int (*source)() = wallClockSource;
  return source ? source() : int(std::time(nullptr));
}
