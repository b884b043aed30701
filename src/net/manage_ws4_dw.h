#pragma once
#include "base/text.h"

// The requests about dao friends (DW): the wanderers who stay at a descendant's seat for a year,
// and whom he can win for his faction.
namespace ManageWS4DW {

// Fetches the present guests and puts them on the map. Unless `isSend` it waits for the next batch.
void WS_FreeGetDWList(bool isSend);
// Begins a friendship, which takes time.
void WS_FreeGetDW_JieJiao(const Text& name);
// Gives a friend the copper that he asks.
void WS_FreeGetDW_ZengSong(const Text& name);
// Invites him into the faction.
void WS_FreeGetDW_YaoQing(const Text& name);

}  // namespace ManageWS4DW
