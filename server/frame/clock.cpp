#include "server/frame/clock.h"

#include <algorithm>
#include <ctime>

#include "base/number.h"
#include "core/tools.h"

namespace server {
namespace {
double clockTime = 0;
}

int now() { return toInt(clockTime); }
double exactNow() { return clockTime; }
void advanceClock(double time) { clockTime = std::max(clockTime, time); }
void resetClock(double time) { clockTime = time; }

int dayOf(int time) { return int((time + G_Fun::getDT_ByInt(time).tm_gmtoff) / kDay); }

// Day 0 was a Thursday.
int weekOf(int time) { return (dayOf(time) + 3) / 7; }
int weekdayOf(int time) { return (dayOf(time) + 3) % 7 + 1; }
int hourOf(int time) { return G_Fun::getDT_ByInt(time).tm_hour; }

int midnightAfter(int time) {
  std::tm date = G_Fun::getDT_ByInt(time);
  date.tm_hour = date.tm_min = date.tm_sec = 0;
  ++date.tm_mday;
  const int midnight = G_Fun::ConvertDateTimeToInt(date);
  // Summer time may skip the hour of midnight, which then reads as an hour before it.
  return dayOf(midnight) > dayOf(time) ? midnight : midnight + kHour;
}

}  // namespace server
