#include "base/log.h"
#include "core/cell_key.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/tools.h"
#include "data/game_data_load.h"
#include "faction/shi_li_ma.h"
#include "story/rules/day_event_data.h"
#include "story/story_windows.h"
#include "world/rules/explore_pos.h"
#include "world/rules/player_move.h"

void DayEventData::DayEnd() {
  if (!Manage::isStory()) return;
  const int today = TimeManage::GI().getTimeD()->getNum();
  for (const auto& [key, event] : m_oData->data) {
    if (event->Day == today && event->dayEndKey == "显示过场对白") {
      ShowContinueWin(event->dayEndV);
    }
  }
}

void DayEventData::DayStart() {
  const int today = TimeManage::GI().getTimeD()->getNum();
  for (const auto& [key, event] : m_oData->data) {
    if (event->Day != today || !event->eventKey) continue;
    try {
      happen(*event);
    } catch (...) {
      logCaught("event " + key.str() + " of day " + std::to_string(today));
    }
  }
}

void DayEventData::happen(const DayEventOneData& event) {
  constexpr const char* kHeroMoves = "主角移动_";
  const Text& what = event.eventKey;
  if (what == "PosTo") {
    if (const auto& places = ExplorePosDataManage::GI()) places->RunPosD(event.eventV, true);
  } else if (what == "罗家进攻" || what == "罗家进攻2") {
    ShiLiMa::DayStart(false, what == "罗家进攻" ? 1 : 2);
  } else if (what.has(kHeroMoves)) {
    const int part = G_Fun::String2Int(what.replace(kHeroMoves, ""));
    const Vec2 cell = CellKey::getVecFromS(event.eventV);
    Manage::GI()->SetNowC_Part(make<PlayerMoveC>(part, int(cell.x), int(cell.y)), true);
  }
}
