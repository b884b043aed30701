#include "core/dormant/day_clock.h"

#include "base/log.h"
#include "core/tools.h"

const List<Text>& ManageKV::getActionTimeTitle() {
  static const List<Text> titles = {"早上", "中午", "下午", "晚上"};
  return titles;
}

Text DayClock::partName(float part) {
  int i = int(part * 4);
  return part >= 0 && part < 1 && float(i) == part * 4 ? ManageKV::getActionByIdx(i) : Text("");
}

float DayClock::getTimeSByPartS(const Text& _s) {
  int i = ManageKV::getActionTimeTitle().indexOf(_s);
  if (i < 0) logError("getTimeSByPartS " + _s.str());
  return i < 0 ? -1 : float(i) * 0.25f;
}

Ptr<TimeBase> DayClock::getTimeBaseByNumber(float _s) {
  const int n = int(_s);
  auto tb = make<TimeBase>((n - 1) / 360 + 1, (n - 1) % 360 / 30 + 1, (n - 1) % 30 + 1);
  tb->fDayPart = _s - float(n);
  return tb;
}

Ptr<TimeBase> DayClock::getTimeNextDay(const TimeBase& _tb) {
  auto next = make<TimeBase>(_tb.uYear, _tb.uMonth, _tb.uDay + 1);
  if (next->uDay > 30) {
    next->uDay = 1;
    ++next->uMonth;
  }
  if (next->uMonth > 12) {
    next->uMonth = 1;
    ++next->uYear;
  }
  return next;
}

Ptr<TimeBase> DayClock::getTimeBaseByString(const Text& _s) {
  const int y = _s.indexOf("年"), m = _s.indexOf("月"), d = _s.indexOf("日");
  if (y < 0 || m < y || d < m) throw GameError("\"" + _s.str() + "\" is no date");
  auto tb =
      make<TimeBase>(G_Fun::String2Int(_s.sub(0, y)), G_Fun::String2Int(_s.sub(y + 1, m - y - 1)),
                     G_Fun::String2Int(_s.sub(m + 1, d - m - 1)));
  Text part = _s.sub(d + 1);
  if (!part.empty()) tb->fDayPart = getTimeSByPartS(part);
  return tb;
}

Ptr<TimeBase> DayClock::atPart(const TimeBase& date, const Text& title) {
  Ptr<TimeBase> time = date.clone();
  time->fDayPart = getTimeSByPartS(title);
  return time;
}

Ptr<TimeBase> DayClock::now() {
  if (!running_) throw GameError("the clock of the day plan doesn't run");
  return running_->getNowTime();
}
