#pragma once
#include "server/frame/seat.h"

// The spirit pool, for features that are paid from it.
namespace server::spiritPool {

// Takes these amounts, by element, `times` over and pushes the pool. Refuses when one is short.
void take(Seat& seat, const Dic<Text, int>& amounts, int times = 1);

}  // namespace server::spiritPool
