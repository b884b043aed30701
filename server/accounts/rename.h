#pragma once
#include "server/call.h"

namespace server {

// Gives a player a new nickname, also in his saves. Refuses one that `checkNickname` refuses.
void renamePlayer(Account& account, const Text& nick);

// The name that the client goes on using after a rename, until it enters again.
struct NameAtEntry : Record {
  Text name;
  FIELDS(NameAtEntry, name)
};
// Whether a name in a request means the player himself. None does.
bool namesPlayer(Call& c, const Text& name);

namespace hooks {
// A player has a new nickname; the text is his former one. For whatever files him by name.
inline Listeners<Account&, const Text&> afterRename;
}  // namespace hooks

}  // namespace server
