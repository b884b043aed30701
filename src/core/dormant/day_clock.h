#pragma once
#include <cmath>

#include "core/time_data.h"

// The titles of the four parts of a day.
struct ManageKV {
  static const List<Text>& getActionTimeTitle();
  static Text getActionByIdx(int idx) { return getActionTimeTitle()[idx]; }
};

// The date of the day plan, and the arithmetic of dates and parts of the day. `ManageTime` derives
// from it and makes it run.
class DayClock {
 public:
  // The clock that runs; null in the game.
  static const DayClock* running() { return running_; }
  // A copy of its date; throws when none runs.
  static Ptr<TimeBase> now();

  // Dates as numbers: the day counts from 1, the fraction is the part of the day.
  static float getTimeSum(int y, int m, int d, float dPart) {
    return float(y * 360 + m * 30 + d - 390) + dPart;
  }
  static float getTimeSum(const TimeBase& tb) { return tb.toNumber(); }
  static Ptr<TimeBase> getTimeBaseByNumber(float _s);
  static Ptr<TimeBase> getTimeNextDay(const TimeBase& _tb);
  // Reads "3年7月1日下午".
  static Ptr<TimeBase> getTimeBaseByString(const Text& _s);
  static int getTimeWeekIdxByNumber(float _tb) { return (int(_tb) - 1) % 7 + 1; }
  static int getTimeWeekCountByNumber(float _tb) { return (int(_tb) - 1) / 7 + 1; }
  static int getTimeMonthCountByNumber(float _tb) { return (int(_tb) - 1) / 30 + 1; }
  // "早上", "中午", "下午", "晚上"; empty for anything else.
  static Text getPartTimeSByTB(const TimeBase& _tb) { return partName(_tb.fDayPart); }
  static Text getPartTimeSByNum(float _tb) { return partName(_tb - std::floor(_tb)); }
  // The reverse; −1, logged, for another word.
  static float getTimeSByPartS(const Text& _s);
  // The date at the part with that title.
  static Ptr<TimeBase> atPart(const TimeBase& date, const Text& title);

  int getTimeNumber() const { return int(getNowTimeNumber()); }
  float getNowTimeNumber() const { return m_oTB->toNumber(); }
  float getNowPartTime() const { return float(int(m_fNowTime * 4)) * 0.25f; }
  Ptr<TimeBase> getNowTime() const { return m_oTB->clone(); }
  Ptr<TimeBase> getNowTimeNextDay() const { return getTimeNextDay(*m_oTB); }
  Text getNowTimeString() const { return m_oTB->toTimeString(); }
  int getNowTimeWeekIdx() const { return getTimeWeekIdxByNumber(getNowTimeNumber()); }
  int getNowTimeWeekCount() const { return getTimeWeekCountByNumber(getNowTimeNumber()); }
  int getNowTimeMonthCount() const { return getTimeMonthCountByNumber(getNowTimeNumber()); }

  Ptr<TimeBase> m_oTB = New;
  float m_fNowTime = 0;  // where the day stands; it ends above 1

 protected:
  ~DayClock() { stopRunning(); }
  void startRunning() const { running_ = this; }
  void stopRunning() const {
    if (running_ == this) running_ = nullptr;
  }

 private:
  static Text partName(float part);
  static inline const DayClock* running_ = nullptr;
};
