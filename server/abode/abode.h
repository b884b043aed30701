#pragma once
// The cave abode. The ancestor and the descendant each have one beside their save; it comes into
// being when it is first entered or given something. Every operation here first settles the whole
// hours that have passed, with the arithmetic that its windows show (faction/rules/slm_cs.h).
#include "data/pd_sd.h"
#include "server/battle/fights.h"

namespace server::abode {

// Settles the hours that have passed. Does nothing for a save without an abode.
void settle(Seat& seat);

// Adds the disciples' aura to the seat's side of a fight, if he has disciples and this is the day's
// first use or he has switched it on. Trial fights get it by themselves. The losses are booked and
// pushed when the fight ends, provided that `side.account` is his.
void addAura(Seat& seat, fights::Side& side);

// Abilities, birth and lifespan for a person who would move in now. They are drawn by chance,
// unless assets/server/abode.json has a row for him; `age` in years replaces the row's.
Ptr<PD_SL_D> abilitiesFor(const Text& name, std::optional<int> age = {});
// Refuses when the abode has no room for another invited person.
void needRoom(Seat& seat);
// Stores a person in the save as `PD_SL`, also in a full abode, and pushes him. `preE` stays as the
// caller has set it. He gets `abilitiesFor` unless he has a lifespan already.
void addPerson(Seat& seat, const Ptr<PD_SD>& person);
// Takes a person out of the save, his post, the party and the faction, and pushes that; what he
// wears goes to the bag.
void removePerson(Seat& seat, const Text& name);

// Adds to a stock ("人口", "粮食", "木材", "矿物", "天衍值"), up to its cap.
void addStock(Seat& seat, const Text& key, double amount);

}  // namespace server::abode
