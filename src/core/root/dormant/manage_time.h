#pragma once
#include <atomic>

#include "base/log.h"
#include "core/dormant/day_clock.h"
#include "core/nc.h"
#include "engine/widget.h"
#include "ui/dormant/date_page.h"
#include "ui/nc_parent.h"

// One cell of the calendar's view.
struct CalendarData : Record {
  int dayIdx = 0;  // column, from 1
  int weekCount = 0;
  float posX = 0, posY = 0;
  Ptr<TimeBase> tb;
  CalendarData() = default;
  CalendarData(int y, int m, int d) : tb(make<TimeBase>(y, m, d)) {}
  FIELDS(CalendarData, dayIdx, weekCount, posX, posY, tb)
  Ref<Object> go;
};

// A person's panel that follows the clock.
class DayPanel : public NC_Parent {
 public:
  // `t` is the time of day, 0 to 1.
  virtual void UpdateTime(float t) = 0;
  virtual void dayEnd() = 0;
  FIELDS(DayPanel)
};

// The save step of the day plan. Nothing of the plan is saved: it only reports.
void gameSave(bool isPostMsg);

// A clock that runs a day by itself, part by part. The game ends its days by the player's taps and
// doesn't start it.
class ManageTime : public NC_Parent, public DayClock {
 public:
  // The running clock; none in the game.
  NEWEST(ManageTime, m_sST)

  float m_fAddTime = 0.00675f;  // for each tick of 0.05 s
  int m_uNowWeekCount = 0, m_uMonthCount = 0;
  bool isPause = true;
  std::atomic<bool> isThreadEnd{false};  // the persons have finished their day
  bool isPlayerEnd = false;
  Dic<int, Ptr<CalendarData>> MT_DicCalData = New;

  float getNowDayTime() const { return m_fNowTime; }
  bool getIsDayStart() const { return isDayStart; }
  void setTime(int _y, int _m, int _d);
  void setPause(bool b);
  // The game is saved at the end of this day.
  void setIsDayEndSaveGame(bool b) { isDayEndSaveGame = b; }
  // Whether the player has planned all of today. If not, stops the clock and sends him to the plan.
  bool CheckIsFullAction4Continue();
  void init();
  void initCalendarData();
  // Lays out the thirty cells of the month that holds a day.
  static void genOneMonthData(int startTime, Dic<int, Ptr<CalendarData>>& m_dicCalData);
  List<Ptr<TimeBase>> getSameWeekDay(int weekCount) const;

  // Logs how long the program has been running.
  static void printTimeInterval(const Text& s);

  // Stops the game at an error and shows the calls that led there.
  void LogCallback(const Text& condition, const Text& stackTrace, LogLevel type);

  List<Ref<DayPanel>> m_aryPs = New;
  Ref<UpMenu> oUpMenu;    // shows the date and the time of day
  Ref<Object> m_oRunWin;  // gives way to an error
  Ref<Label> m_oDebugLable;

  void onCreate() override;
  void onDestroy() override;
  void onStart() override;
  // One tick.
  void UpdateOne();
  COMPONENT_OF(ManageTime, NC_Parent, m_fAddTime, oUpMenu, m_oRunWin, m_oDebugLable)

 private:
  // Announces the parts that have passed; false while the player's actions aren't complete.
  bool Updata4PartTime();
  void updataTimeL();
  void dayStart();
  void dayEnd();
  void runTimeNextDay4Data();
  bool isDayStart = false, isWaitingPlayEnd = false, isDayEndSaveGame = false;
  int partsTold = 0;
};
