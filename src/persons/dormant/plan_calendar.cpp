/*
 * Draws the weeks around the current month and handles the selection of a day.
 * `Calendar::showToday` rebuilds the cells from the clock's calendar data, then clicks today's
 * cell, so the first selection takes the same path as a tap. That path moves the marker and tells
 * the rest of the plan screen which cell was chosen. The small buttons below just turn taps into
 * notifications or a popup.
 */
#include "persons/dormant/plan_calendar.h"

#include "core/root/dormant/manage_time.h"
#include "data/ui_fun.h"
#include "persons/rules/dormant/manage_action.h"
#include "ui/dormant/manage_win.h"
#include "ui/dormant/tutorial_target.h"

namespace {

constexpr float kColumnStretch = 1.1f, kFirstToLastWeek = 530;
constexpr Colour kGreatDay = rgb(0xD9B8FF), kTodayNumber = rgb(0xD9B36A);

// No action, or a priority of 0 or less, reads 日常 in white. From 1 to 9 the action's name is
// white, from 10 to 100 yellow, and above 100 it takes `kGreatDay`. A priority above 0 also proves
// that `top` isn't null.
void nameCalendarDay(Label& label, int day) {
  const Ptr<MA_TimePAData> top = ManageAction::GI()->getTopTimePA(float(day));
  const int priority = top ? top->uPriority : 0;
  label.setText(priority > 0 ? top->name : Text("日常"));
  label.setColour(priority > 100 ? kGreatDay : priority > 9 ? UI_Fun::yellow : UI_Fun::white);
}

}  // namespace

// Days outside the current week do nothing, which matches their dimmed look in `showToday`.
void CalendarLabelClick::onClick() {
  const float day = DayClock::getTimeSum(m_uYear, m_uMonth, m_uDay, 0);
  if (DayClock::getTimeWeekCountByNumber(day) != ManageTime::GI()->getNowTimeWeekCount()) return;
  object()->above<Calendar>()->m_oMarker->setPosition(object()->position());
  const Ref<CalendarLabelClick> self = this;
  NC::DC().Post(NC_Msg::Click_CalendarLabel, self, self);
  NC::DC().Post(NC_Msg::Flush_PersonLayer, self);
}

// `ShowNowTime4Calendar` redraws in any case, but the day's end does so only while the calendar is
// visible. A hidden calendar therefore keeps its old cells until it is asked to show.
void Calendar::onCreate() {
  NC::DC().AddO({NC_Msg::ShowNowTime4Calendar, [this](const Notification&) { showToday(); }, this});
  const auto followDate = [this](const Notification&) {
    if (object()->activeInTree()) showToday();
  };
  NC::DC().AddO({NC_Msg::DayEnd, followDate, this});
}

// The first and last week are shown whole, since a week is planned across the end of a month.
void Calendar::showToday() {
  const ManageTime& clock = *ManageTime::GI();
  // Day numbers run on across months: if today is 45 and the 15th, the month begins at 31. The
  // `first + 29` below makes the last day 60, so a month counts 30 days.
  const int today = clock.getTimeNumber(), first = today - clock.m_oTB->uDay + 1;
  const int firstWeek = DayClock::getTimeWeekCountByNumber(float(first));
  const int lastWeek = DayClock::getTimeWeekCountByNumber(float(first + 29));
  // Spreads the rows over a fixed height. For weeks 5 to 9 a row takes 530 / 4 = 132.5, so week 7
  // lies at −265 and the last at −530.
  const float weekHeight = kFirstToLastWeek / float(lastWeek - firstWeek);
  m_oMonthL->setText(format("{0}年{1}月", clock.m_oTB->uYear, clock.m_oTB->uMonth));
  m_oCells->destroyChildren();
  for (const auto& [day, cell] : clock.MT_DicCalData) {
    if (cell->weekCount < firstWeek || cell->weekCount > lastWeek) continue;
    Object* shown = Object::copy(m_oCell, m_oCells.get());
    // Remembering the new object replaces the one just destroyed, and the click at the end finds
    // today's cell through it.
    cell->go = shown;
    shown->name = cell->tb->toTimeString();
    shown->setPosition(
        {cell->posX * kColumnStretch, -weekHeight * float(cell->weekCount - firstWeek)});
    shown->alpha = cell->weekCount == clock.getNowTimeWeekCount() ? 1 : 0.45f;
    auto& label = shown->need<CalendarLabelClick>();
    label.m_uYear = cell->tb->uYear;
    label.m_uMonth = cell->tb->uMonth;
    label.m_uDay = cell->tb->uDay;
    label.m_oDayL->setText(toText(label.m_uDay));
    if (day == today) label.m_oDayL->setColour(kTodayNumber);
    nameCalendarDay(*label.m_oNameL, day);
  }
  // Today's week lies between the first and the last, so its cell was made in the loop above. This
  // must stay after the loop, as it needs the new cell and its date.
  clock.MT_DicCalData[today]->go->need<CalendarLabelClick>().onClick();
}

// The default kind reports its object's name as the chosen part of the day. The other kind changes
// nothing and explains itself in a popup placed and sized by this button.
void Btn_CalendarSelTask::onClick() {
  if (m_oE == Btn_CalendarSelTaskTypeE::defalt) {
    return NC::DC().Post(NC_Msg::Click_SelRoleTask, Ref<Object>(object()), object()->name);
  }
  const Rect area = object()->need<Widget>().bounds();
  ManageWin::GI()->getWinOKClickPopups("提示", "人物毅力不足,不想主动学习了~",
                                       object()->worldPosition(), {area.width, area.height});
}

void Btn_CalendarOneKey::onCreate() {
  auto* target = object()->add<BT_Click_StartEnd>();
  target->setTag("日程_一键设置");
  target->setClickGo(object()->get<Widget>());
}
