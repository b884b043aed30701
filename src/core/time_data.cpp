#include "core/time_data.h"

Text TimeData::toTimeS() const { return format("{0}年{1}月{2}日", m_uY, m_uM, m_uD); }

Ptr<TimeData> TimeData::NumToTD(int n) {
  const int inYear = (n - 1) % 360;
  const int day = inYear % 30 + 1;
  return make<TimeData>((n - 1) / 360 + 1, inYear / 30 + 1, day == 0 ? 1 : day);
}

Text TimeBase::toTimeString() const { return format("{0}年{1}月{2}日", uYear, uMonth, uDay); }
