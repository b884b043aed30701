#pragma once
#include "base/text.h"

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

}  // namespace rootEntries
