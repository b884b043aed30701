#pragma once
#include "base/text.h"
#include "base/vec2.h"
#include "core/hook.h"

class Widget;
struct DayEventOneData;
struct GoodsClickOptions;
struct GoodsInfoData;
class MC_ActionOne_D;
class SaveData;
struct WS_SaveFB_C;

// What members of the rules and the shared windows leave to the game.
namespace gameHooks {

// Of a saved game: plays a dungeon's own one, goes back to the player's, reports a fault.
inline Hook<void(const Ptr<SaveData>&, const Ptr<WS_SaveFB_C>&)> enterDungeonSave;
inline Hook<void()> leaveDungeonSave;
inline Hook<void()> reportFault;
// Sets the calendar of the day plan.
inline Hook<void(int year, int month, int day)> setPlanDate;

inline Hook<void(const Widget&, const Ptr<GoodsInfoData>&, const GoodsClickOptions&)> explainGoods;

// Of the story's days.
inline Hook<void(const Text&)> showNight;
inline Hook<void(const DayEventOneData&)> runDayEvent;

// Of the map. `showOnMap` says whether the map was there to show the text.
inline Hook<void(Vec2)> movePlayer;
inline Hook<void()> showPersonsAgain;
inline Hook<void()> hideMap;
inline Hook<bool(const Text&)> showOnMap;

inline Hook<void()> showTime;
inline Hook<void()> takeUpConnection;
inline Hook<Text(const Ptr<MC_ActionOne_D>&, const Text& name, bool isFromWin)> runOutcome;

}  // namespace gameHooks
