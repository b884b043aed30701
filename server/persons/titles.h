#pragma once
#include "server/call.h"

// The titles of config_chenghao.json and of the summit's places. They belong to the ancestor, and
// lapse when his save is loaded after their time.
namespace server::titles {

// Gives him the title that is won this way, if there is one; its days count from now.
void award(Seat& seat, const Text& kind, const Text& value);

}  // namespace server::titles
