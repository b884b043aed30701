#pragma once
#include "world/rules/explore_pos.h"

// Which entries of a map's table hold, by the current save and calendar.

// The entries that put somebody on the map today, in the table's order.
List<Ptr<ExplorePosC_One_D>> entriesPlacedToday(const ExplorePosC_D& table);
// Notes in the save that an entry has run: those it names leave, and it comes or goes itself.
void markEntryRun(const ExplorePosC_One_D& entry);
