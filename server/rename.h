#pragma once
#include "server/frame/account.h"
#include "server/frame/hooks.h"

namespace server {

// Gives a player a new nickname, also in his saves. Refuses one that `checkNickname` refuses.
void renamePlayer(Account& account, const Text& nick);

namespace hooks {
// A player has a new nickname; the text is his former one. For whatever files him by name.
inline Hook<Account&, const Text&> afterRename;
}  // namespace hooks

}  // namespace server
