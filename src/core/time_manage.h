#pragma once
#include "base/number.h"
#include "core/hook.h"
#include "core/time_data.h"

// The calendar of the running game, and the end and the start of its days.
class TimeManage {
 public:
  static TimeManage& GI();
  TimeManage() = default;

  const Ptr<TimeData>& getTimeD() const { return m_oD; }
  // Begins a new game's calendar; a loaded one goes on.
  void Start();
  void SetTime(int y, int m, int d);
  // The online world's date from two server times.
  void SetTime4Free(int startTime, int now);
  void AddDay(bool isFree, int addNum);
  void DayEnd4Free();
  // The end of a day, its second half, and the start of the next one.
  void DayEnd() { endDay(); }
  void DayEndLogic() { finishDay(); }
  void DayStart() { startDay(); }

  // The period of the story: 1 until day 31, 2 until day 901, 3 after it.
  int getTimeVerion() const;
  static Ptr<TimeData> getThiredTD() { return make<TimeData>(3, 7, 1); }
  Text getNextRoundS() const;
  // The date as the top bar shows it: "1月5日", later "1年3月".
  Text getTimeS() const;
  static Ptr<TimeData> NumToTD(int n) { return TimeData::NumToTD(n); }
  static Ptr<TimeData> getTimeD_ByIntNum(int v) { return NumToTD(v / kSecondsPerGameDay); }
  static Text getTimeS_ByIntNum(int v) { return NumToTD(v / kSecondsPerGameDay)->toTimeS(); }

  // What the features do then.
  static inline Hook<void()> endDay, finishDay, startDay;
  // Show the date, and how much of the day has passed.
  static inline Hook<void()> showDate;
  static inline Hook<void(float part)> showDayPart;

 private:
  Ptr<TimeData> m_oD = New;
};

// How money is named: copper in the first period, silver afterwards.
class VerUI_Ma {
 public:
  static VerUI_Ma& GI();
  Text getMoneyS(int64_t n) const;
  // The same without rounding: what is no whole number of 两 stays in copper.
  Text getExactMoneyS(int64_t n) const;
  Text getPD_PreTongQianS() const;
  Text getPD_TongQianS(double money) const;
};
