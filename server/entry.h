#pragma once
#include "core/online_parts.h"
#include "data/save_data.h"

namespace server {

using onlinePart::kUpperWorld;

// The first save of an ancestor with this name; `Account::createSave` stores it. He leads a faction
// of the same name and knows the starting arts.
Ptr<SaveData> newAncestor(const Text& nick);

}  // namespace server
