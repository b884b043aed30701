#pragma once
#include <cmath>

#include "base/log.h"
#include "core/nc.h"
#include "core/time_data.h"
#include "engine/widget.h"
#include "ui/nc_parent.h"

// The titles of the four parts of a day.
struct ManageKV {
  static const List<Text>& getActionTimeTitle();
  static Text getActionByIdx(int idx) { return getActionTimeTitle()[idx]; }
};

// One cell of the calendar's view.
struct CalendarData : Record {
  int dayIdx = 0;  // column, from 1
  int weekCount = 0;
  float posX = 0, posY = 0;
  Ptr<TimeBase> tb;
  Ref<Object> go;
  CalendarData() = default;
  CalendarData(int y, int m, int d) : tb(make<TimeBase>(y, m, d)) {}
  FIELDS(CalendarData, dayIdx, weekCount, posX, posY, tb)
};

// Reckons with dates and parts of the day. As a component it is also a clock that runs a day by
// itself, part by part; the game ends its days by the player's taps and doesn't start it.
class ManageTime : public NC_Parent {
 public:
  // The running clock; none in the game.
  static Ref<ManageTime> GI() { return m_sST; }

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

  float m_fNowTime = 0;         // where the day stands; it ends above 1
  float m_fAddTime = 0.00675f;  // for each tick of 0.05 s
  Ptr<TimeBase> m_oTB = New;
  int m_uNowWeekCount = 0, m_uMonthCount = 0;
  bool isPause = true;
  std::atomic<bool> isThreadEnd{false};  // the persons have finished their day
  bool isPlayerEnd = false;
  Dic<int, Ptr<CalendarData>> MT_DicCalData = New;

  int getTimeNumber() const { return int(getNowTimeNumber()); }
  float getNowTimeNumber() const { return m_oTB->toNumber(); }
  Ptr<TimeBase> getNowTime() const { return m_oTB->clone(); }
  Ptr<TimeBase> getNowTimeNextDay() const { return getTimeNextDay(*m_oTB); }
  Text getNowTimeString() const { return m_oTB->toTimeString(); }
  int getNowTimeWeekIdx() const { return getTimeWeekIdxByNumber(getNowTimeNumber()); }
  int getNowTimeWeekCount() const { return getTimeWeekCountByNumber(getNowTimeNumber()); }
  int getNowTimeMonthCount() const { return getTimeMonthCountByNumber(getNowTimeNumber()); }
  float getNowDayTime() const { return m_fNowTime; }
  float getNowPartTime() const { return float(int(m_fNowTime * 4)) * 0.25f; }
  bool getIsDayStart() const { return isDayStart; }
  void setTime(int _y, int _m, int _d);
  void setPause(bool b);
  // The game is saved at the end of this day.
  void setIsDayEndSaveGame(bool b) { isDayEndSaveGame = b; }
  // Stops the clock and sends the player to the plan of his day.
  void CheckIsFullAction4Continue();
  void init();
  void initCalendarData();
  // Lays out the thirty cells of the month that holds a day.
  static void genOneMonthData(int startTime, Dic<int, Ptr<CalendarData>>& m_dicCalData);
  List<Ptr<TimeBase>> getSameWeekDay(int weekCount) const;

  // Logs how long the program has been running.
  static void printTimeInterval(const Text& s);

  // Stops the game at an error and shows the calls that led there.
  void LogCallback(const Text& condition, const Text& stackTrace, LogLevel type);

  Ref<Label> oUpMenu;     // shows the date
  Ref<Object> m_oRunWin;  // gives way to an error
  Ref<Label> m_oDebugLable;

  void onCreate() override { m_sST = this; }
  void onStart() override;
  // One tick.
  void UpdateOne();
  COMPONENT_OF(ManageTime, NC_Parent, m_fAddTime, oUpMenu, m_oRunWin, m_oDebugLable)

 private:
  static inline Ref<ManageTime> m_sST;
  static Text partName(float part);
  void updataTimeL();
  void dayStart();
  void dayEnd();
  void runTimeNextDay4Data();
  bool isDayStart = false, isWaitingPlayEnd = false, isDayEndSaveGame = false;
  int partsTold = 0;
};
