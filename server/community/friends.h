#pragma once
// Masters, pupils, and the friends that they become.
#include <vector>

#include "server/call.h"

namespace server::friends {

bool areLinked(const Account& one, const Account& other);
// Everybody who is linked to an account, in either role.
std::vector<Account> partnersOf(const Account& account);

}  // namespace server::friends
