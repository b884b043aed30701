// What the planned events of the story's days do to the running game.
#include "core/cell_key.h"
#include "core/root/manage.h"
#include "core/tools.h"
#include "data/game_hooks.h"
#include "faction/shi_li_ma.h"
#include "story/rules/day_event_data.h"
#include "story/story_windows.h"
#include "world/rules/explore_pos.h"
#include "world/rules/player_move.h"

namespace {

const bool showsNight = gameHooks::showNight.set([](const Text& s) { ShowContinueWin(s); });

const bool runsDayEvents = gameHooks::runDayEvent.set([](const DayEventOneData& event) {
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
});

}  // namespace
