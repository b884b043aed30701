#pragma once
// What the server keeps of a player's purchases.

#include "base/fields.h"

// The player's points in the shop of the collection.
struct BuySXG_D : Record {
  int xc_score = 0;
  int flushT = 0;
  FIELDS(BuySXG_D, xc_score, flushT)
};

// The time stamps of a month or year card.
struct YK_NK_C : Record {
  int t = 0, c_t = 0;
  FIELDS(YK_NK_C, t, c_t)
};
