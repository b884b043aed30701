#include "core/root/dormant/manage_time.h"

#include "battle/dormant/day_battles.h"
#include "core/kv.h"
#include "core/loom.h"
#include "core/root/dormant/manage_thread.h"
#include "data/game_hooks.h"
#include "data/manage_save.h"
#include "engine/clock.h"
#include "persons/rules/dormant/manage_event.h"
#include "persons/rules/manage_person.h"
#include "trade/rules/dormant/manage_market.h"
#include "ui/dormant/manage_win.h"

void ManageTime::genOneMonthData(int startTime, Dic<int, Ptr<CalendarData>>& m_dicCalData) {
  const int first = startTime - (startTime - 1) % 30;
  int row = 0;
  for (int day = first; day < first + 30; ++day) {
    const int column = (day - 1) % 7;
    if (column == 0 && day != first) ++row;
    Ptr<TimeBase> tb = getTimeBaseByNumber(float(day));
    auto cell = make<CalendarData>(tb->uYear, tb->uMonth, tb->uDay);
    cell->dayIdx = column + 1;
    cell->weekCount = getTimeWeekCountByNumber(float(day));
    cell->posX = float(80 * column - 240);
    cell->posY = float(210 - 80 * row);
    m_dicCalData.tryAdd(day, cell);
  }
}

void ManageTime::initCalendarData() {
  const int monthEnd = getNowTimeMonthCount() * 30;
  genOneMonthData(monthEnd, MT_DicCalData);
  genOneMonthData(monthEnd + 30, MT_DicCalData);
}

List<Ptr<TimeBase>> ManageTime::getSameWeekDay(int weekCount) const {
  List<Ptr<TimeBase>> out = New;
  for (const auto& [day, cell] : MT_DicCalData) {
    if (cell->weekCount == weekCount) out.add(cell->tb);
  }
  return out;
}

void ManageTime::init() {
  m_uNowWeekCount = getNowTimeWeekCount();
  m_uMonthCount = getNowTimeMonthCount();
  updataTimeL();
}

void ManageTime::setTime(int _y, int _m, int _d) {
  m_oTB = make<TimeBase>(_y, _m, _d);
  updataTimeL();
}

void ManageTime::updataTimeL() {
  Loom::QueueOnMainThread([bar = oUpMenu, date = getNowTimeString()] {
    if (bar) bar->setTimeLable(date);
  });
  NC::DC().Post(NC_Msg::WorldTimeEnd, this, Ref<ManageTime>(this));
}

void ManageTime::printTimeInterval(const Text& s) {
  const double t = gameClock::real();
  char spent[32];
  std::snprintf(spent, sizeof spent, "%02d:%02d:%010.7f", int(t / 3600), int(t / 60) % 60,
                std::fmod(t, 60));
  logInfo(s + " PTI " + spent);
}

void ManageTime::LogCallback(const Text& condition, const Text& stackTrace, LogLevel type) {
  if (type != LogLevel::Error) return;
  if (m_oRunWin) m_oRunWin->setActive(false);
  if (m_oDebugLable) m_oDebugLable->setText(condition + "\n" + stackTrace);
  gameClock::setScale(0);
}

bool ManageTime::CheckIsFullAction4Continue() {
  const Ptr<M_PData>& person = ManagePerson::GI()->getPlayerD();
  if (person && person->getIsFullDefaultAction4Day(getTimeNumber())) return true;
  const Text key = "CheckIsFullAction4Continue";
  NC::DC().Post(NC_Msg::Show_LabelCenter, this,
                make<Show_LabelCenterData>(key, "你需要设定当天的行程"));
  NC::DC().Post(NC_Msg::ShowNowTime4Calendar, this);
  NC::DC().Post(NC_Msg::Goto_BottomMenu, this, "日程");
  NC::DC().Post(NC_Msg::Click_SelRoleTask, this, "");
  isPause = true;
  return false;
}

void ManageTime::setPause(bool b) {
  isPause = b;
  if (!b) NC::DC().Post(NC_Msg::Goto_BottomMenu, this, "个人");
  NC::DC().Post(NC_Msg::Click_TimeStart, this, b ? "pause" : "start");
}

void ManageTime::onCreate() { startRunning(); }

void ManageTime::onDestroy() {
  stopRunning();
  NC_Parent::onDestroy();
}

void ManageTime::onStart() {
  if (KV::GI().bIsFastMode) m_fAddTime *= 10;
  repeat(0.05f, 0.05f, [this] { UpdateOne(); });
  auto on = [this](NC_Msg msg, std::function<void()> action) {
    NC::DC().AddO({msg, [action](const Notification&) { action(); }, this});
  };
  on(NC_Msg::Click_Time, [this] {
    if (CheckIsFullAction4Continue()) setPause(!isPause);
  });
  on(NC_Msg::SetGamePause, [this] { setPause(true); });
  on(NC_Msg::SetGameStart, [this] { setPause(false); });
  on(NC_Msg::FlushPlayer4CompleteAllAction, [this] {
    isPlayerEnd = true;
    isWaitingPlayEnd = false;
    printTimeInterval("onFlushPlayer4CompleteAllAction 01 false " + toText(getNowTimeNumber()));
  });
}

void ManageTime::UpdateOne() {
  if (isPause || isWaitingPlayEnd) return;
  if (ManageEvent& events = *ManageEvent::GI(); events.isWaiting4Time(m_fNowTime)) {
    return events.startEvent(m_fNowTime);
  }
  if (m_fNowTime == 0) dayStart();
  m_fNowTime += m_fAddTime;
  for (const Ref<DayPanel>& panel : m_aryPs) {
    if (panel) panel->UpdateTime(m_fNowTime);
  }
  if (!Updata4PartTime()) return;
  if (m_fNowTime > 1) {
    if (!isThreadEnd) return;
    m_fNowTime = 0;
    isThreadEnd = false;
    dayEnd();
  }
  if (oUpMenu) oUpMenu->setTimeSprite(m_fNowTime);
  CheckIsFullAction4Continue();
}

bool ManageTime::Updata4PartTime() {
  if (m_fNowTime > 0.25f && !isPlayerEnd) {
    isWaitingPlayEnd = true;
    printTimeInterval("onFlushPlayer4CompleteAllAction true " + toText(getNowTimeNumber()));
    return false;
  }
  for (; partsTold < 3 && m_fNowTime > 0.25f * float(partsTold + 1); ++partsTold) {
    NC::DC().Post(NC_Msg::FlushPlayer4TimeAction, this, partsTold);
  }
  return true;
}

void ManageTime::dayStart() {
  isDayStart = true;
  if (Ptr<ManageThread> workers = ManageThread::GI()) workers->StartThread4Complete4Battle();
}

void ManageTime::dayEnd() {
  printTimeInterval("onFlushPlayer4CompleteAllAction 02 false " + toText(getNowTimeNumber()));
  isDayStart = false;
  runTimeNextDay4Data();
  ManageMarket::GI()->dayEnd();
  NC::DC().Post(NC_Msg::DayEnd, this);
  NC::DC().Post(NC_Msg::runHeroUIFlush, this);
  updataTimeL();
  ManagePerson::GI()->dayEnd();
  for (const Ref<DayPanel>& panel : m_aryPs) {
    if (panel) panel->dayEnd();
  }
  if (const Ref<DayBattles> battles = DayBattles::GI()) battles->onDayEnd();
  if (std::exchange(isDayEndSaveGame, false)) gameSave(false);
  partsTold = 0;
  isPlayerEnd = isWaitingPlayEnd = false;
}

void gameSave(bool isPostMsg) {
  if (isPostMsg) NC::DC().Post(NC_Msg::GameSaveEnd);
  logInfo(isPostMsg ? "gameSaved True" : "gameSaved False");
}

// While a week's or month's end is told, the counters still hold the one that ended.
void ManageTime::runTimeNextDay4Data() {
  m_oTB = getTimeNextDay(*m_oTB);
  const int week = getTimeWeekCountByNumber(m_oTB->toNumber());
  if (week != m_uNowWeekCount) {
    NC::DC().Post(NC_Msg::weekEnd, this);
    m_uNowWeekCount = week;
  }
  const int month = getTimeMonthCountByNumber(m_oTB->toNumber());
  if (month != m_uMonthCount) {
    m_uMonthCount = month - 1;
    genOneMonthData(m_uMonthCount * 30 + 60, MT_DicCalData);
    NC::DC().Post(NC_Msg::monthEnd, this, m_uMonthCount);
    m_uMonthCount = month;
  }
}

namespace {

const bool setsPlanDate = gameHooks::setPlanDate.set([](int year, int month, int day) {
  if (ManageTime* clock = ManageTime::GI().get()) clock->setTime(year, month, day);
});

}  // namespace
