#pragma once
#include "battle/rules/character_battle_data.h"
#include "battle/rules/mb_rec_data.h"

struct WS_BattleActionC;
struct WS_BattleAtkC;

// Fights chosen in an interaction, and the steps of a fight that the server runs.
namespace Manage4Battle {

// Sets up a fight of the player and his party against these persons. `type` says what it is about:
// "战斗", "请教" (no party), "进攻据点", "被攻击" (only the given defenders stand on the left).
void testBattle(const List<Ptr<CharacterBattleData>>& list, const Text& type, const Text& pos);

// Sets up a battle that the server runs, from the step at which its record stands. False when the
// record was refused.
bool joinNetBattle(const Ptr<MB_RecData>& rec);
// Plays an action that the server has resolved. One of another battle, or one that names a fighter
// or an art that isn't there, is ignored.
void WS_BattleActionFun(const WS_BattleActionC& push);
// Ends the running fight as this record of the server has it, when its last actions never came.
void endNetBattle(const MB_RecData& ended);
// Shows a single hit that the server has resolved.
void WS_BattleAtkCB(const WS_BattleAtkC& push);

// For development: logs as an error where the running fight has come apart from what the server
// says about its fighters. The second compares at the step that is being watched.
void DebugRecD(const List<Ptr<BattleRoleData>>& fighters, int step);
void DebugRecD(const MB_RecData& record);

}  // namespace Manage4Battle
