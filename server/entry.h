#pragma once
#include "data/save_data.h"

namespace server {

// The part of chapter 100 in which an ancestor lives.
inline constexpr int kUpperWorld = 4;

// The first save of an ancestor with this name; `Account::createSave` stores it. He leads a faction
// of the same name and knows the starting arts.
Ptr<SaveData> newAncestor(const Text& nick);

}  // namespace server
