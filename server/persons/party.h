#pragma once
// The player's companions: joining (557), leaving (558), sponsoring (559), the gifts that win them
// (654), and their growth, which is booked when 406 reports it. A companion is a saved form beside
// the player's save.
#include "server/call.h"

namespace server::party {

// The saved form of a member of the player's party; refuses for anybody else.
Ptr<PD_SD> member(Seat& seat, const Text& name);
// Takes a person out of the party, if he is in it. Nothing is pushed.
void dismiss(Seat& seat, const Text& name);
// A new saved form of a person of the tables, with his talents in the slots from 1 on.
Ptr<PD_SD> savedFormOf(const Ptr<M_PData>& person);

}  // namespace server::party
