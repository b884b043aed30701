#pragma once
#include <set>

#include "server/frame/hooks.h"

namespace server::hooks {

// Adds the names of persons that a feature makes without the game's tables of persons.
inline Listeners<std::set<Text>&> reserveNames;

}  // namespace server::hooks
