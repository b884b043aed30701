/*
 * Lets the player select a day, open one of its parts and plan an action for it, or fill the rest
 * of the week at random. Messages from the calendar, the table and the buttons arrive at the
 * handlers set up in `onStart`, which share the selected day, the open part and the picked action.
 * A row has to be picked before a confirmation has any effect. `showDay` writes the labels and has
 * to run before `setClickBtn`, which colours them by their text.
 */
#include "persons/dormant/plan_window.h"

#include "core/root/dormant/manage_time.h"
#include "data/ui_fun.h"
#include "persons/dormant/plan_calendar.h"
#include "persons/rules/dormant/manage_action.h"
#include "persons/rules/manage_person.h"
#include "ui/dormant/manage_win.h"

namespace {

// Also serves as a mark: `setClickBtn` recognises an empty part by comparing the label with this
// text, so both uses must stay the same.
constexpr char kUnplanned[] = "[u] 未设定 [/u]";

// The number of the first day that can still be planned: on day 12 it is 12 before the day starts,
// and 13 once it runs.
int firstOpenDay() {
  const ManageTime& clock = *ManageTime::GI();
  return clock.getTimeNumber() + (clock.getIsDayStart() ? 1 : 0);
}

}  // namespace

void UI_SelRoleTask::onStart() {
  date_ = DayClock::now();
  const auto on = [this](NC_Msg message, std::function<void(const Any& data)> handler) {
    NC::DC().AddO({message, [handler](const Notification& n) { handler(n.data); }, this});
  };
  on(NC_Msg::Click_SelRoleTask, [this](const Any& data) { onClick_SelRoleTask(data.get<Text>()); });
  on(NC_Msg::Event_ManageStartOver,
     [](const Any&) { NC::DC().Post(NC_Msg::Click_SelRoleTask, {}, ""); });
  on(NC_Msg::Click_BtnTaskSelOne, [this](const Any& data) { m_sClickTableOne = data.get<Text>(); });
  on(NC_Msg::Click_SelRoleTaskOK, [this](const Any&) { clickPASel(PASelType::自用); });
  on(NC_Msg::Click_SelRoleTaskSell, [this](const Any&) { clickPASel(PASelType::出售); });
  on(NC_Msg::Click_CalendarLabel, [this](const Any& data) {
    const CalendarLabelClick& day = *data.get<Ref<CalendarLabelClick>>();
    onClick_CalendarLabel({day.m_uYear, day.m_uMonth, day.m_uDay});
  });
  on(NC_Msg::Click_CalendarOneKey, [this](const Any&) { onClick_CalendarOneKey(); });
}

void UI_SelRoleTask::showDay() {
  // A day without any plan gives null here, and all its parts then read as not set.
  const Ptr<DayPlayerAction> plan = player().getDPAByTB(date_->toNumber());
  for (int i = 0; i < m_aryTimeV_L.count(); ++i) {
    const Text title = ManageKV::getActionByIdx(i);
    const Ptr<PlayerAction> action = plan ? plan->m_dicPA.get(title) : nullptr;
    Label& part = *m_aryTimeV_L[i];
    part.setText(action ? "[u] " + action->getName() + " [/u]" : Text(kUnplanned));
    const bool isForSale = action && action->uSelType == PASelType::出售;
    part.object()->find("type")->need<Label>().setText(isForSale ? "卖" : "");
    // Asks about the single part and not the whole day, so one title can be green while its
    // neighbours are white.
    const bool isEvent = ManageAction::GI()->isEventDay(*DayClock::atPart(*date_, title));
    m_aryTime_L[i]->setColour(isEvent ? UI_Fun::green : UI_Fun::white);
  }
  m_GoName->setText(player().getName());
  NC::DC().Post(NC_Msg::Flush_PersonLayer, Ref<UI_SelRoleTask>(this));
}

void UI_SelRoleTask::setClickBtn(const Text& title) {
  constexpr Colour kGray{0.5f, 0.5f, 0.5f, 1};
  for (const Ref<Label>& part : m_aryTimeV_L) {
    Colour colour = part->text() == kUnplanned ? kGray : UI_Fun::white;
    // The open part is green even if nothing is planned for it, so this test comes after the
    // choice of grey or white. An empty title leaves no part green.
    if (part->object()->name == title) colour = UI_Fun::green;
    part->setColour(colour);
    part->object()->find("type")->need<Label>().setColour(colour);
  }
}

void UI_SelRoleTask::onClick_CalendarLabel(const TimeBase& date) {
  // The message handler passes a temporary, so the day has to be cloned to outlive this call.
  date_ = date.clone();
  m_GoData->setText(date_->toTimeString());
  showDay();
  setClickBtn("");
}

bool UI_SelRoleTask::refusesDate() {
  if (int(date_->toNumber()) >= firstOpenDay()) return false;
  NC::DC().Post(NC_Msg::Show_LabelCenter, Ref<UI_SelRoleTask>(this),
                make<Show_LabelCenterData>("", "以前日程不可在修改"));
  return true;
}

void UI_SelRoleTask::onClick_SelRoleTask(const Text& title) {
  // An empty title passes for past days too, as it merely brings the calendar back.
  if (!title.empty() && refusesDate()) return;
  // Forgets the picked row, so that a choice made for one part can't be confirmed for the next.
  m_sClickTableOne = "";
  m_sClickTimeType = title;
  m_oBtnSell->setActive(false);
  m_BtnOK->setActive(false);
  table_TaskSel->object()->setActive(!title.empty());
  oCalendar->setActive(title.empty());
  if (title.empty()) postDelay(0.01f, [] { NC::DC().Post(NC_Msg::ShowNowTime4Calendar); });
  else table_TaskSel->SetEnable(*date_);
  setClickBtn(title);
}

void UI_SelRoleTask::clickPASel(PASelType type) {
  const Text title = m_sClickTimeType;
  // The table may have stayed open while the day began.
  if (title.empty() || m_sClickTableOne.empty() || refusesDate()) return;
  const Ptr<TimeBase> time = DayClock::atPart(*date_, title);
  ManageAction::GI()->getPA(player(), *time, m_sClickTableOne)->uSelType = type;
  player().DPA_SetValue(*time, title);
  showDay();
  // Opens the same part again, which also clears the picked action; a second confirmation without
  // a new pick then does nothing.
  NC::DC().Post(NC_Msg::Click_SelRoleTask, Ref<UI_SelRoleTask>(this), title);
  // While the day runs, saving is left to the day's end by setting a flag; otherwise the game is
  // saved at once.
  if (ManageTime::GI()->getIsDayStart()) ManageTime::GI()->setIsDayEndSaveGame(true);
  else gameSave(false);
}

void UI_SelRoleTask::onClick_CalendarOneKey() {
  const ManageTime& clock = *ManageTime::GI();
  for (const Ptr<TimeBase>& day : clock.getSameWeekDay(clock.getNowTimeWeekCount())) {
    // Skips the days that have begun: in a week of days 10 to 16 with 13 as the first open one, 13
    // to 16 are filled. Parts that already have a plan aren't spared.
    if (int(day->toNumber()) < firstOpenDay()) continue;
    for (const Text& title : ManageKV::getActionTimeTitle()) {
      ManageAction::GI()->getRandPA(player(), DayClock::atPart(*day, title));
      player().DPA_SetValue(*day, title);
    }
  }
  showDay();
  NC::DC().Post(NC_Msg::Click_SelRoleTask, Ref<UI_SelRoleTask>(this), "");
}
