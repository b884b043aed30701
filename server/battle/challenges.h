#pragma once
// Sparring (1600, 1650), the daily challenge (1654, 1655), and the shop for the points that both
// bring (1656, 1657).
#include "server/call.h"

namespace server::challenges {

// Starts a bout against somebody of about the caller's power, or refuses.
void spar(Call& c);

int points(Account& account);

}  // namespace server::challenges
