#pragma once
// The card that others see of a player or of one of his companions (1801).
#include "server/call.h"

namespace server::hooks {

// Sets the flag when the descendants of two accounts, the viewer's first, are in the same room.
inline Hook<Account&, Account&, bool&> shareRoom;

}  // namespace server::hooks
