/*
 * Turns the machine's date and its counter into the world's time, which is kept as a lead over the
 * counter. `timeAtStart` settles the first lead, and each call of `at` adds the counter to the
 * current one. A new date can only raise the lead, after it has kept step with the counter for ten
 * minutes.
 */
#include "server/frame/world_time.h"

#include <algorithm>
#include <cmath>
#include <ctime>

#include "base/log.h"
#include "core/tools.h"
#include "server/frame/clock.h"

namespace server {
namespace {

constexpr double kFirstTime = 1735689600;  // 1 January 2025
constexpr double kLastTime = 2114380800;   // 1 January 2037
constexpr double kMostAheadAtStart = 730 * kDay, kMostAheadLater = 3 * kHour;
constexpr double kSecondsToTrust = 10 * kMinute;  // the network corrects a wrong date before
constexpr double kSmallCorrection = kMinute;

Text dateText(double time) {
  const auto seconds = std::time_t(time);
  std::tm date{};
  if (!localtime_r(&seconds, &date)) return toText(time);
  char text[64];
  return std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &date) ? text : toText(time);
}

double secondsOf(clockid_t clock) {
  std::timespec time{};
  ::clock_gettime(clock, &time);
  return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

// A world that has begun without a date, less than a day ago, follows any.
bool mayFollow(double date, double time, double mostAhead) {
  return date - time < mostAhead || time < kFirstTime + kDay;
}

}  // namespace

MachineClocks MachineClocks::read() {
  return {.date = secondsOf(CLOCK_REALTIME), .counter = secondsOf(CLOCK_BOOTTIME)};
}

bool isPossibleTime(double time) { return time >= kFirstTime && time < kLastTime; }

double timeAtStart(double stored, double date) {
  // A machine that starts in 1970 gives a new world the first possible time, while a stored time
  // from 2026 is kept, since the replaced date lies behind it.
  if (!isPossibleTime(date)) date = kFirstTime;
  if (!isPossibleTime(stored)) return date;
  return mayFollow(date, stored, kMostAheadAtStart) ? std::max(stored, date) : stored;
}

WorldTime::WorldTime(const MachineClocks& machine)
    : lead_(timeAtStart(exactNow(), machine.date) - machine.counter),
      dateLead_(machine.date - machine.counter),
      startedAt_(machine.counter),
      dateSetAt_(machine.counter) {}

double WorldTime::at(const MachineClocks& machine) {
  const double dateLead = machine.date - machine.counter;
  const double time = machine.counter + lead_;
  // Both clocks advance alike, so a changed difference means that the date was set. `dateLead_`
  // stays put below a minute, so small corrections add up until they count as one.
  if (std::abs(dateLead - dateLead_) > kSmallCorrection) {
    dateLead_ = dateLead;
    dateSetAt_ = machine.counter;
    warnOfDate(machine.date, time);
  }
  // What counts is when the date was set, not when it is trusted: one set after 55 minutes keeps
  // the wide limit, though it is followed after 65.
  const double mostAhead = dateSetAt_ - startedAt_ < kHour ? kMostAheadAtStart : kMostAheadLater;
  const bool isTrusted = machine.counter - dateSetAt_ >= kSecondsToTrust &&
                         isPossibleTime(machine.date) && mayFollow(machine.date, time, mostAhead);
  if (isTrusted) lead_ = std::max(lead_, dateLead);
  return std::min(machine.counter + lead_, kLastTime);
}

void warnOfDate(double date, double worldTime) {
  logWarning(format("the machine's date is {0}; the world goes on from {1}", dateText(date),
                    dateText(worldTime)));
}

}  // namespace server
