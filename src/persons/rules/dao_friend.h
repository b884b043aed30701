#pragma once
// The persons whom a player has befriended online.

#include "base/fields.h"

// One dao friend.
struct DW_Friend_C : Record {
  Text name;
  FIELDS(DW_Friend_C, name)
};
