#pragma once
#include <algorithm>
#include <cstdint>

#include "base/text.h"
#include "core/time_data.h"

// The time of day in the online world, as the small panels over the map show it.
struct HourClock {
  static constexpr int kHoursOfADay = 24, kSecondsOfAnHour = kSecondsPerGameDay / kHoursOfADay;

  // Sets it by the server's seconds: when its world began, and now.
  void set(int start, int now) {
    const int64_t seconds = std::max<int64_t>(0, int64_t(now) - start);
    m_fSum = float(seconds % kSecondsOfAnHour) / kSecondsOfAnHour;
    m_uHour = int(seconds / kSecondsOfAnHour % kHoursOfADay);
  }
  // Returns whether an hour has ended.
  bool advance(float seconds) {
    m_fSum += seconds / kSecondsOfAnHour;
    if (m_fSum < 1) return false;
    m_fSum -= 1;
    m_uHour = (m_uHour + 1) % kHoursOfADay;
    return true;
  }
  Text caption() const { return "当前时间：" + toText(m_uHour) + "点"; }

  float m_fSum = 0;  // how much of the hour has passed
  int m_uHour = 0;
};
