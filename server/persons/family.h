#pragma once
// Wives and sons, of the ancestor and of the descendant. They are persons of the save; a grown son
// and a former ancestor's wife live on in the cave abode. One job for each save wakes it at the
// next birth or birthday, so weeks offline are caught up in order. Chances and prices are
// persons/rules/child_ma.h.
#include "server/call.h"

namespace server::family {

// How many wives the player has, without those of his predecessors.
int wifeCount(Seat& seat);
// Whether the rescue can still bring him a wife: only the ancestor, and up to a limit.
bool mayRescue(Seat& seat);
// Gives him a wife whom this save has never had, and tells the client of the rescue.
void rescueWife(Seat& seat);
// Tells of the death of somebody in the cave abode, if he is of the family.
void tellOfDeath(Seat& seat, const PD_SD& person);

}  // namespace server::family
