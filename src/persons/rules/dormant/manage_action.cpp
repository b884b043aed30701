/*
 * Loads the catalogue of actions, files the times at which each is offered, and copies chosen
 * entries into the plans of persons. Dated and every-day rows go straight into m_dicTimePA, while
 * weekly rows wait in m_dicWeekPA until setTimeData spreads them over the coming days. Lookups
 * then join the rows of a day with the every-day rows of its part. Entries are shared, and so are
 * weekly rows, which stand in many days as the same object; only the copy made by genPlayerAction
 * belongs to a person.
 */
#include "persons/rules/dormant/manage_action.h"

#include "base/log.h"
#include "core/dormant/day_clock.h"
#include "core/list_tools.h"
#include "core/nc.h"
#include "core/tools.h"
#include "data/game_data_load.h"
#include "data/manage_goods.h"
#include "persons/rules/dormant/manage_event.h"
#include "persons/rules/manage_person.h"

namespace {

// Never minus zero, which might be another key than zero.
float everyDayKey(float part) { return 0 - part; }

bool SortTimePA4Priority(const Ptr<MA_TimePAData>& a, const Ptr<MA_TimePAData>& b) {
  return a->uPriority > b->uPriority;
}

// Runs only if the first target has the marker; otherwise the IDs stay as copied from the entry.
// Persons not found are left out, so the list of IDs can be shorter than that of targets, and only
// names without the marker are logged.
void resolveTargets(PlayerAction& action) {
  constexpr char kMarker[] = "PD_NAME_";
  if (action.battle_target.empty() || !action.battle_target[0].has(kMarker)) return;
  action.battle_targetID = New;
  for (const Text& target : action.battle_target) {
    const Ptr<M_PData> person = ManagePerson::GI()->getPDByBattleName(target);
    if (person) action.battle_targetID.add(person->id);
    else if (!target.has(kMarker)) logError("no battle target: " + target);
  }
}

}  // namespace

void ManageAction::init() {
  m_sMA = this;
  NC::DC().AddO(
      {NC_Msg::monthEnd, [this](const Notification& n) { onMonthEnd(n.data.get<int>()); }, this});
}

void ManageAction::startByData(const Text& text) {
  const Text json = text.empty() ? G_Fun::tableText("/config_player_action.json") : text;
  const Ptr<PlayerActionList> table =
      G_Fun::getObFromJosn<PlayerActionList>(json, "config_player_action");
  table->list_data = G_Fun::Dic2List(table->data);
  table->name_data = G_Fun::getDicByList(table->list_data, "name");
  // Set last, so a throw while reading leaves the former catalogue in use.
  m_oLoadPA_List = table;
}

void ManageAction::initOver() {
  for (const auto& [id, entry] : m_oLoadPA_List->data) entry->initAddKey();
  initBaseTimeData();
}

void ManageAction::initBaseTimeData() {
  for (const auto& [name, entry] : m_oLoadPA_List->name_data) {
    // The template is only a pattern for initEnd and addEventPA. This pass must come before
    // initEnd, or the events cloned from it would be filed here and offered from the start.
    if (name == kEventTemplate) continue;
    for (float value : entry->condi_parts) addRow(*entry, value);
  }
}

void ManageAction::addRow(const PlayerAction& entry, float value) {
  const Ptr<MA_TimePAData> row = New;
  row->name = entry.name;
  row->sType = entry.condi_type;
  row->isAuto = entry.isAuto;
  switch (entry.condi_type) {
    case MATimePADataType::EveryDay:
      row->fTag = everyDayKey(value);
      m_dicTimePA.need(row->fTag).add(row);
      // Leaves before the priority is copied, so every-day rows count as priority 0 and aren't
      // filed as events.
      return;
    case MATimePADataType::Week:
      // A weekly value packs three numbers: 23.5 means every 2nd week, weekday 3, part 0.5.
      row->fWeekInterval = float(int(value) / 10);
      row->fDay = row->fTag = float(int(value) % 10);
      row->fPartTime = value - std::floor(value);
      m_dicWeekPA.need(row->fDay).add(row);
      break;
    case MATimePADataType::Time:
      row->fTag = value;
      m_dicTimePA.need(value).add(row);
      break;
    default: return logError("getTimeFromCondiTime");
  }
  row->uPriority = entry.priority;
  row->isEvent = entry.uPACategory == PACategory::事件;
  if (row->isEvent) m_dicEventPA.need(row->fTag).add(row);
}

void ManageAction::initTimeData() {
  // Months have 30 days, counted from 1. Day 45 gives 30 and fills 31 to 91; the −1 keeps day 30
  // in the first month.
  const int before = (int(DayClock::now()->toNumber()) - 1) / 30 * 30;
  setTimeData(before + 1, before + 61);
}

void ManageAction::setTimeData(int from, int to) {
  for (int number = from; number <= to; ++number) {
    // Ranges can overlap, and filling a day twice would offer its weekly rows twice.
    if (!filledDays_.insert(number).second) continue;
    const auto day = float(number);
    const int weeksBefore = DayClock::getTimeWeekCountByNumber(day) - 1;
    const auto weekday = float(DayClock::getTimeWeekIdxByNumber(day));
    for (const Ptr<MA_TimePAData>& row : m_dicWeekPA.get(weekday)) {
      // An interval of 2 takes weeks 1, 3, 5 and so on. Zero is tested first because the remainder
      // would divide by it.
      if (row->fWeekInterval == 0 || weeksBefore % int(row->fWeekInterval) != 0) continue;
      m_dicTimePA.need(day).add(row);
      if (row->isEvent) m_dicEventPA.tryAdd(day, {row});
    }
  }
  // getTopTimePA takes the first row without sorting, so the stored lists must be in order.
  for (auto& [key, rows] : m_dicTimePA) rows.sort(&SortTimePA4Priority);
}

// For month 2 this drops days 31 to 60 and fills 91 to 121. Every-day keys are zero or below and
// so stay. Day 121 comes up again a month later, when filledDays_ holds it back.
void ManageAction::onMonthEnd(int months) {
  const int last = 30 * months;
  for (float key : m_dicTimePA.keys()) {
    if (key >= float(last - 29) && key <= float(last)) m_dicTimePA.remove(key);
  }
  filledDays_.erase(filledDays_.lower_bound(last - 29), filledDays_.upper_bound(last));
  setTimeData(last + 31, last + 61);
}

void ManageAction::initEnd() {
  for (const auto& [name, event] : ManageEvent::GI()->getEventDic4Name()) {
    const Ptr<PlayerAction> entry = getEventTemplatePA()->Clone();
    entry->name = name;
    entry->uPACategory = PACategory::事件;
    entry->introduce = event->introduce;
    entry->plot_data = event->file_name;
    // Makes completeAction hand the player's event to ManageEvent, and keeps automatic gains off
    // it.
    entry->isGenPA = true;
    entry->m_uEnum = MG::ManageGoods::GI()->keyOf(name);
    // Entered by name only, so getDicAction doesn't list the events.
    m_oLoadPA_List->name_data.add(name, entry);
  }
}

// Files the event under the every-day keys, so it is offered on each day from then on. isAuto
// stays false, which lets getPAList offer it.
void ManageAction::addEventPA(float time, const Text& eventName) {
  m_dicEventData.add(time, eventName);
  for (float part : getEventTemplatePA()->condi_parts) {
    const Ptr<MA_TimePAData> row = New;
    row->name = eventName;
    row->fTag = everyDayKey(part);
    row->sType = MATimePADataType::EveryDay;
    row->isGenEvent = true;
    m_dicTimePA.need(row->fTag).add(row);
  }
}

Ptr<PlayerAction> ManageAction::getLoadPAByName(const Text& name) const {
  return m_oLoadPA_List ? m_oLoadPA_List->name_data.get(name) : nullptr;
}

Ptr<PlayerAction> ManageAction::getPAByName(const Text& name, bool isClone) const {
  const Ptr<PlayerAction> entry = getLoadPAByName(name);
  return entry && isClone ? entry->Clone() : entry;
}

Dic<Text, Ptr<PlayerAction>> ManageAction::getDicAction() const {
  return m_oLoadPA_List ? m_oLoadPA_List->data : nullptr;
}

ManageAction::Rows ManageAction::getPAListByTB(const TimeBase& time, bool isOnlyAuto) const {
  Rows rows = New;
  for (const Ptr<MA_TimePAData>& row : m_dicTimePA.get(std::floor(time.toNumber()))) {
    if (row->fPartTime == time.fDayPart) rows.add(row);
  }
  // These rows come from another list, and addEventPA appends to it unsorted, hence the sort
  // below.
  rows.addAll(m_dicTimePA.get(everyDayKey(time.fDayPart)));
  if (isOnlyAuto) rows.removeIf([](const Ptr<MA_TimePAData>& row) { return !row->isAuto; });
  rows.sort(&SortTimePA4Priority);
  return rows;
}

List<Ptr<PlayerAction>> ManageAction::getPAList(const Ptr<TimeBase>& time, M_PData& person) const {
  List<Ptr<PlayerAction>> usable = New;
  for (const Ptr<MA_TimePAData>& row : getPAListByTB(*time, false)) {
    if (row->isAuto) continue;
    const Ptr<PlayerAction> entry = getLoadPAByName(row->name);
    if (!entry) {
      logError("getPAList Null " + row->name + (row->isGenEvent ? " True" : " False"));
      continue;
    }
    const PACanDoCheck answer = entry->isCanUse(time, person);
    if (answer != PACanDoCheck::Remove) usable.add(entry);
    // Rows come by falling priority, so this cuts off the less urgent ones; those already added
    // stay.
    if (answer == PACanDoCheck::BreakAndAdd) break;
  }
  return usable;
}

// Sees dated and weekly events only, as addEventPA doesn't file into m_dicEventPA.
bool ManageAction::isEventDay(const TimeBase& time) const {
  for (const Ptr<MA_TimePAData>& row : m_dicEventPA.get(std::floor(time.toNumber()))) {
    if (row->fPartTime == time.fDayPart) return true;
  }
  return false;
}

// With nothing usable, the person's plan is left as it was.
Ptr<PlayerAction> ManageAction::getRandPA(M_PData& person, const Ptr<TimeBase>& time) const {
  const List<Ptr<PlayerAction>> usable = getPAList(time, person);
  return usable.empty() ? nullptr : genPlayerAction(G_Fun::getListRand(usable), person, *time);
}

Ptr<PlayerAction> ManageAction::getPA(M_PData& person, const TimeBase& time,
                                      const Text& name) const {
  return genPlayerAction(m_oLoadPA_List->name_data[name], person, time);
}

Ptr<PlayerAction> ManageAction::genPlayerAction(const Ptr<PlayerAction>& entry, M_PData& person,
                                                const TimeBase& time) {
  // Overwrites the action in the person's plan, so the rolled amounts, targets and time must be
  // set after it. genPA4Complete later reads the day and part from here.
  const Ptr<PlayerAction> action = G_Fun::Copy(entry, person.getAllocPAByTB(time));
  action->addValue = action->rollAddValue();
  resolveTargets(*action);
  action->m_fPADay = time.toNumber();
  action->Sel_Condi = DayClock::getPartTimeSByTB(time);
  return action;
}

// Rebuilds the plan from the saved names, so the amounts are rolled again. Parts with no saved
// action, or one the catalogue lacks, are passed over.
void DayPlayerAction::init(M_PData& person) {
  if (!m_dicPA) m_dicPA = New;
  const Ptr<ManageAction> catalogue = ManageAction::GI();
  const Ptr<TimeBase> date = DayClock::getTimeBaseByNumber(float(m_uDay));
  for (const Text& title : ManageKV::getActionTimeTitle()) {
    const Ptr<PASaveD> saved = m_dicSavePA.get(title);
    if (!saved || !catalogue->getLoadPAByName(saved->name)) continue;
    m_dicPA.set(title, catalogue->getPA(person, *DayClock::atPart(*date, title), saved->name));
  }
}
