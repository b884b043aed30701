#include "story/rules/day_event_data.h"

#include "base/log.h"
#include "core/session.h"
#include "core/time_manage.h"
#include "core/tools.h"
#include "data/game_data_load.h"
#include "data/game_hooks.h"

const Ptr<DayEventData>& DayEventData::GI() {
  static const Ptr<DayEventData> one = New;
  return one;
}

void DayEventData::Start() { m_oData = G_Fun::loadTable<DayEventList>("/config_day_event.json"); }

Ptr<DayEventOneData> DayEventData::getDByDay(int day) const {
  Ptr<DayEventOneData> found;
  for (const auto& [key, event] : m_oData->data) {
    if (event->Day == day) found = event;
  }
  return found;
}

void DayEventData::DayEnd() {
  if (!Session::isStory()) return;
  const int today = TimeManage::GI().getTimeD()->getNum();
  for (const auto& [key, event] : m_oData->data) {
    if (event->Day == today && event->dayEndKey == "显示过场对白") {
      gameHooks::showNight(event->dayEndV);
    }
  }
}

void DayEventData::DayStart() {
  const int today = TimeManage::GI().getTimeD()->getNum();
  for (const auto& [key, event] : m_oData->data) {
    if (event->Day != today || !event->eventKey) continue;
    try {
      gameHooks::runDayEvent(*event);
    } catch (...) {
      logCaught("event " + key.str() + " of day " + std::to_string(today));
    }
  }
}
