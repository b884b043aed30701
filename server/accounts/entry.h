#pragma once
#include "core/online_parts.h"
#include "data/save_data.h"

namespace server {

using onlinePart::kUpperWorld;

// A save whose player is a copy of `model` and leads a faction of this name at the map's middle.
Ptr<SaveData> newSaveFrom(const Ptr<M_PData>& model, const Text& factionName);
// The first save of an ancestor with this name; `Account::createSave` stores it. He leads a faction
// of the same name and knows the starting arts.
Ptr<SaveData> newAncestor(const Text& nick);

}  // namespace server
