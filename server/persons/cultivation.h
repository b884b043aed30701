#pragma once
// What grows with time: idle cultivation and action points. Both are settled from time stamps
// whenever a save is loaded, so every handler sees them up to date.
#include "net/protocol/cultivation_messages.h"
#include "server/call.h"

namespace server {

// The rates that multiply idle cultivation and its speed-up: see `hooks::multiplyRate`.
inline constexpr const char* kCultivationRate = "cultivation";
// How fast action points grow, and up to how many.
inline constexpr const char *kPointGrowthRate = "point growth", *kPointCapRate = "point cap";

// How fast the world of a save lets people grow: 1 in the upper world, a room's rate in the other
// one, and 0 once the game there has ended.
double worldRateOf(Seat& seat);
// The same times his realm's rate and his privilege: what his own idle cultivation is multiplied
// by.
double idleRateOf(Seat& seat);

// The element that the present day favours.
Text fengShuiOfToday();

namespace hooks {

// Multiplies the rate of a save that lives in the other world.
inline Listeners<Seat&, double&> multiplyWorldRate;
// Completes the reply to 406 with what other features keep: chat messages left, the companions'
// growth, the spirit array's gain.
inline Listeners<Call&, WS_FreeGetPD_BaseRC&> describeGrowth;

}  // namespace hooks
}  // namespace server
