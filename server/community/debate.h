#pragma once
// The debate: everybody fights with the same three debaters, made from assets/server/debate.json.
// They lie beside the account, apart from its saves. Only their battle rules are in the ancestor's
// save, since the client reads them there.
#include <vector>

#include "server/battle/fights.h"

namespace server::debate {

// One of a player's debaters, to be read or changed; refuses any other name.
Ptr<M_PData> debater(Account& account, const Text& name);
// The key of his battle rules; it sets the debater who bears the player's name apart from him.
Text rulesKeyOf(const Account& account, const Text& name);

// The debaters of a player or a resident with their rules, as a stored team.
fights::Side teamOf(const Account& account);
// The residents who enter each week's debate.
std::vector<Account> residentDebaters();

}  // namespace server::debate
