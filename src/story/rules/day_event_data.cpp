#include "story/rules/day_event_data.h"

#include "base/log.h"
#include "core/cell_key.h"
#include "core/session.h"
#include "core/time_manage.h"
#include "core/tools.h"
#include "data/game_data_load.h"
#include "world/rules/explore_pos.h"
#include "world/rules/player_move.h"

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
