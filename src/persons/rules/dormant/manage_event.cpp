/*
 * Keeps at most one of the player's event actions for each quarter of the day and shows its plot
 * when the quarter starts. runEventPA files the action, startEvent posts it, and onPlotShowEnd
 * takes it out; the end of the day empties everything.
 */
#include "persons/rules/dormant/manage_event.h"

#include "base/log.h"
#include "core/list_tools.h"
#include "core/nc.h"
#include "data/game_data_load.h"
#include "data/manage_goods.h"

Ptr<ManageEvent> ManageEvent::GI() {
  static Ptr<ManageEvent> sManageEvent = New;
  return sManageEvent;
}

void ManageEvent::onStart() {
  onDayEnd();
  // Drops earlier handlers first, so that a second start doesn't leave each message handled twice.
  NC::DC().RemoveO(this);
  NC::DC().AddO({NC_Msg::DayEnd, [this](const Notification&) { onDayEnd(); }, this});
  const auto plotEnds = [this](const Notification& n) {
    // The message can carry other data, which is ignored.
    if (n.data.is<Ptr<PlayerAction>>()) onPlotShowEnd(n.data.get<Ptr<PlayerAction>>());
  };
  NC::DC().AddO({NC_Msg::PlotShowEnd, plotEnds, this});
  oEventDataList = G_Fun::loadTable<eventsDataList>("/config_events.json");
  oEventDataList->list_data = oEventDataList->data.values();
  oEventDataList->name_data = G_Fun::getDicByList(oEventDataList->list_data, "name");
}

void ManageEvent::init() {
  for (const Ptr<eventsData>& event : oEventDataList->list_data) {
    if (event->target_reward.empty()) continue;
    event->m_uRewardEnum = MG::ManageGoods::GI()->keyOf(event->target_reward);
  }
}

void ManageEvent::runEventPA(const Ptr<PlayerAction>& action) {
  const int quarter = quarterOf(*action);
  // A quarter that has started takes no more events, even if none was waiting.
  if (m_dicEventStarted.contains(quarter) || !m_dicEventPA.tryAdd(quarter, action)) {
    logError("runEventPA: the quarter has its event already; refused " + action->name);
  }
}

void ManageEvent::startEvent(float t) {
  const int quarter = quarterOf(t);
  // Marked before anything is posted, so a second call for the quarter does nothing until the day
  // ends.
  if (!m_dicEventStarted.insert(quarter).second) return;
  const Ptr<ManageEvent> self = this;
  const Ptr<PlayerAction> action = m_dicEventPA.get(quarter);
  NC::DC().Post(NC_Msg::SetGamePause, self);
  NC::DC().Post(NC_Msg::Goto_BottomMenu, self, "对话");
  NC::DC().Post(NC_Msg::ShowPlotEvent, self, make<Msg_ShowPlotData>(action, "event"));
}

void ManageEvent::onPlotShowEnd(const Ptr<PlayerAction>& action) {
  const int quarter = quarterOf(*action);
  const Ptr<PlayerAction> waiting = m_dicEventPA.get(quarter);
  // Compares the objects themselves, so the end of another action's plot doesn't remove the
  // waiting one.
  if (waiting == action) m_dicEventPA.remove(quarter);
  else if (waiting) logError("m_dicEventPA Remove Error");
}

void ManageEvent::onDayEnd() {
  m_dicEventPA.clear();
  m_dicEventStarted.clear();
}
