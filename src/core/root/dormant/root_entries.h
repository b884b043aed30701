#pragma once
#include "base/fields.h"

struct CharacterBattleData;

// Entry points of the root component that nothing in the game calls.
namespace rootEntries {

// Takes a login's result, a WS_SucResultC as JSON, and shows the map or the start screen.
void Login(const Text& data);
// Pings the server every two seconds, until the scene ends.
void startPing();
// Loads the connection with fifty requests.
void testWS();
// Takes a WS_LD_PD_OneRC as JSON and shows its person.
void WS_LD_PD_OneRC(const Text& d);

// Sets up a local battle of the root's present type and place, without showing it.
void testBattle(const List<Ptr<CharacterBattleData>>& list_d);
// Returns from a replay to the map.
void BattleEnd4RecSave();
// Asks for the daily ranking's battle without naming an opponent.
void doDayNormalRank();
// Whether a map's action table is loaded.
bool isHaveFile(int idx, int part);

}  // namespace rootEntries
