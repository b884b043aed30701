#pragma once
#include "net/protocol/gather_messages.h"

// The story's herb garden. It answers the three planting messages on the device, with the replies
// that the server would send, and keeps the plots in the saved game.
namespace Qox::FreeZZ {

// What grows at a cell, once the months that have passed are counted.
Ptr<WS_ZZ_TuRangRC> WS_ZZ_TuRang(int x, int y);
// Plants one seed for an action point. A refusal costs nothing.
Ptr<WS_ZZ_PlantRC> WS_ZZ_Plant(const Text& n, int x, int y);
// Tends the plant at a cell, or harvests it.
Ptr<WS_ZZ_ActionRC> WS_ZZ_Action(int x, int y, ZZ_E m_oE);

// The plot at a cell, or none.
Ptr<ZZ_C> getZZ_Info(int x, int y);

}  // namespace Qox::FreeZZ
