#include "core/root/dormant/manage_time.h"

#include "base/log.h"
#include "core/kv.h"
#include "core/loom.h"
#include "core/not_built.h"
#include "core/root/dormant/manage_thread.h"
#include "core/tools.h"
#include "data/manage_save.h"
#include "engine/clock.h"
#include "persons/rules/manage_person.h"
#include "ui/dormant/manage_win.h"
#include "ui/main_screen/top_bar.h"

const List<Text>& ManageKV::getActionTimeTitle() {
  static const List<Text> titles = {"早上", "中午", "下午", "晚上"};
  return titles;
}

Text ManageTime::partName(float part) {
  int i = int(part * 4);
  return part >= 0 && part < 1 && float(i) == part * 4 ? ManageKV::getActionByIdx(i) : Text("");
}

float ManageTime::getTimeSByPartS(const Text& _s) {
  int i = ManageKV::getActionTimeTitle().indexOf(_s);
  if (i < 0) logError("getTimeSByPartS " + _s.str());
  return i < 0 ? -1 : float(i) * 0.25f;
}

Ptr<TimeBase> ManageTime::getTimeBaseByNumber(float _s) {
  const int n = int(_s);
  auto tb = make<TimeBase>((n - 1) / 360 + 1, (n - 1) % 360 / 30 + 1, (n - 1) % 30 + 1);
  tb->fDayPart = _s - float(n);
  return tb;
}

Ptr<TimeBase> ManageTime::getTimeNextDay(const TimeBase& _tb) {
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

Ptr<TimeBase> ManageTime::getTimeBaseByString(const Text& _s) {
  const int y = _s.indexOf("年"), m = _s.indexOf("月"), d = _s.indexOf("日");
  if (y < 0 || m < y || d < m) throw GameError("\"" + _s.str() + "\" is no date");
  auto tb =
      make<TimeBase>(G_Fun::String2Int(_s.sub(0, y)), G_Fun::String2Int(_s.sub(y + 1, m - y - 1)),
                     G_Fun::String2Int(_s.sub(m + 1, d - m - 1)));
  Text part = _s.sub(d + 1);
  if (!part.empty()) tb->fDayPart = getTimeSByPartS(part);
  return tb;
}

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
  genOneMonthData(m_oTB->uMonth * 30, MT_DicCalData);
  genOneMonthData(m_oTB->uMonth * 30 + 30, MT_DicCalData);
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
  Loom::QueueOnMainThread([label = oUpMenu, date = getNowTimeString()] {
    if (label) label->setText(date);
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

void ManageTime::CheckIsFullAction4Continue() {
  const Text key = "CheckIsFullAction4Continue";
  NC::DC().Post(NC_Msg::Show_LabelCenter, this,
                make<Show_LabelCenterData>(key, "你需要设定当天的行程"));
  NC::DC().Post(NC_Msg::ShowNowTime4Calendar, this);
  NC::DC().Post(NC_Msg::Goto_BottomMenu, this, "日程");
  NC::DC().Post(NC_Msg::Click_SelRoleTask, this, "");
  isPause = true;
}

void ManageTime::setPause(bool b) {
  isPause = b;
  if (!b) NC::DC().Post(NC_Msg::Goto_BottomMenu, this, "个人");
  NC::DC().Post(NC_Msg::Click_TimeStart, this, b ? "pause" : "start");
}

void ManageTime::onStart() {
  if (KV::GI().bIsFastMode) m_fAddTime *= 10;
  repeat(0.05f, 0.05f, [this] { UpdateOne(); });
  auto on = [this](NC_Msg msg, std::function<void()> action) {
    NC::DC().AddO({msg, [action](const Notification&) { action(); }, this});
  };
  // The player's own plan for the day is never complete, so a tap asks for it.
  on(NC_Msg::Click_Time, [this] { CheckIsFullAction4Continue(); });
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
  if (m_fNowTime == 0) dayStart();
  m_fNowTime += m_fAddTime;
  if (StateTime* bar = StateTime::GI().get()) bar->SetNowTime(std::min(1.f, m_fNowTime));
  if (m_fNowTime > 0.25f && !isPlayerEnd) {
    isWaitingPlayEnd = true;
    printTimeInterval("onFlushPlayer4CompleteAllAction true " + toText(getNowTimeNumber()));
    return;
  }
  for (; partsTold < 3 && m_fNowTime > 0.25f * float(partsTold + 1); ++partsTold) {
    NC::DC().Post(NC_Msg::FlushPlayer4TimeAction, this, partsTold);
  }
  if (m_fNowTime <= 1 || !isThreadEnd) return;
  m_fNowTime = 0;
  isThreadEnd = false;
  dayEnd();
  CheckIsFullAction4Continue();
}

void ManageTime::dayStart() {
  isDayStart = true;
  notBuilt("events at a part of the day (ManageEvent)");
  if (ManageThread::GI()) ManageThread::StartThread4Complete4Battle();
}

void ManageTime::dayEnd() {
  printTimeInterval("onFlushPlayer4CompleteAllAction 02 false " + toText(getNowTimeNumber()));
  isDayStart = false;
  runTimeNextDay4Data();
  NC::DC().Post(NC_Msg::DayEnd, this);
  NC::DC().Post(NC_Msg::runHeroUIFlush, this);
  updataTimeL();
  ManagePerson::GI()->dayEnd();
  if (std::exchange(isDayEndSaveGame, false)) ManageSave::GI()->Save(true);
  partsTold = 0;
  isPlayerEnd = isWaitingPlayEnd = false;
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

Ptr<SaveData> SaveData::LoadData4Compress(const Text& name, Dic<Text, Ptr<M_PData>>& dic,
                                          bool isCompress) {
  Ptr<SaveData> sd = readSlot(name, isCompress);
  dic = sd->m_dicPD;
  if (ManageTime* clock = ManageTime::GI().get()) {
    const bool isNew = sd->m_uYear == -1;
    clock->setTime(isNew ? 1 : sd->m_uYear, isNew ? 1 : sd->m_uMonth, isNew ? 1 : sd->m_uDay);
  }
  return sd;
}
