#pragma once
#include "base/fields.h"
#include "base/number.h"

// The online calendar against the server's clock.
inline constexpr int kSecondsPerGameDay = 120, kGameDaysPerYear = 360;
inline constexpr int kSecondsPerGameYear = kGameDaysPerYear * kSecondsPerGameDay;

// A date of the game: twelve months of thirty days. Month −1 marks a calendar not started yet.
struct TimeData : Record {
  int m_uM = -1, m_uD = -1, m_uY = 1;

  TimeData() = default;
  TimeData(int year, int month, int day) : m_uM(month), m_uD(day), m_uY(year) {}
  void SetM(int m) { m_uM = m; }
  void SetD(int d) { m_uD = d; }
  void SetY(int y) { m_uY = y; }
  int GetM() const { return m_uM; }
  int GetD() const { return m_uD; }
  int GetY() const { return m_uY; }

  // The day number: year 1, month 1, day 1 is day 1.
  int getNum() const { return toInt(m_uY * 360.0 + m_uM * 30.0 + m_uD - 390); }
  // The date in seconds of server time.
  int getNumStamp() const { return getNum() * kSecondsPerGameDay; }
  Text toTimeS() const;

  // The date of a day number. Before day 1 only the year means something: ages are counted by it.
  static Ptr<TimeData> NumToTD(int n);
  FIELDS(TimeData, m_uM, m_uD, m_uY)
};

// A date with a part of the day: 0 morning, 0.25 noon, 0.5 afternoon, 0.75 evening.
struct TimeBase : Record {
  int uYear = 0, uMonth = 0, uDay = 0;
  float fDayPart = 0;

  TimeBase() = default;
  TimeBase(int year, int month, int day) : uYear(year), uMonth(month), uDay(day) {}
  float getDayPart() const { return fDayPart; }
  void setDayPart(float t) { fDayPart = t; }
  float toNumber() const { return float(uYear * 360 + uMonth * 30 + uDay - 390) + fDayPart; }
  Text toTimeString() const;
  Text getTimeString() const { return toTimeString(); }
  bool IsEqual(const TimeBase& o) const {
    return uYear == o.uYear && uMonth == o.uMonth && uDay == o.uDay && fDayPart == o.fDayPart;
  }
  Ptr<TimeBase> clone() const { return make<TimeBase>(*this); }
  FIELDS(TimeBase, uYear, uMonth, uDay, fDayPart)
};

// A named time value; not 0 means that the entitlement is active.
struct TimeInfoC : Record {
  Text n;
  int t = 0;
  TimeInfoC() = default;
  TimeInfoC(const Text& n, int t) : n(n), t(t) {}
  FIELDS(TimeInfoC, n, t)
};
