#pragma once
#include "battle/rules/mb_rec_data.h"

struct WS_BattleRoleChooseC;
struct WS_DayStartRankRC;

// The client's side of the fights that the server runs: the requests that start one, the player's
// choices, and the pushes that drive it.
namespace MWS_Battle {

// Asks for the fight of node `toID`, which a button of node `fromID` leads to.
void WS_FreeFB_StartBattle(const Text& fromID, const Text& toID, bool isFastBattle);
// Attacks or besieges the city at a cell.
void WS_BattleAtkCity(const Text& pos, const Text& type);
// Fetches the fight of the daily ranking that the server has granted.
void doWS_Battle(const WS_DayStartRankRC& granted);

// Shows a server's record from where it stands, and asks whose turn it is. False, with a toast,
// when no battle can be set up from it.
bool show(const Ptr<MB_RecData>& rec);
void sendChoice(const WS_BattleRoleChooseC& choice);

}  // namespace MWS_Battle
