#pragma once
// The planting requests for the cell where the player stands. In the story the garden on the
// device answers them, online the server.
#include "data/zz_c.h"

namespace Planting {

// Plants `num` seeds `s`. With `isPre` it asks first how many plots are free, and lets the player
// choose the number. The story always plants one.
void WS_ZZ_Plant(const Text& s, bool isPre, int num);
// Tends the plant, or harvests it.
void WS_ZZ_Action(ZZ_E e);
// Online: asks whether the keeper shall tend ("委托") or harvest ("收获") every plot.
void WS_ZZ_Auto(const Text& t);

}  // namespace Planting
