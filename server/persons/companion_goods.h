#pragma once
#include "server/goods/bag.h"

// What the player hands to his own people, and takes back from them.
namespace server::companionGoods {

// The saved form of one of his people; refuses for anybody else.
Ptr<PD_SD> person(Seat& seat, const Text& name);
// Sends a saved form that has changed.
void pushPerson(Seat& seat, const Ptr<PD_SD>& person);

// Teaches an art at this level, which he then uses instead of another one of its kind. It waits
// when arts of the other kind have taken both places. Its practice stays.
void useArt(PD_SD& person, const explainsData& art, int lv);

// Gives a piece of equipment, a book, or up to `count` fragments; returns how many were taken.
int give(Seat& seat, const Text& name, const bag::Held& goods, int count);
// Puts a piece that the person wears back into the player's bag.
void takeOff(Seat& seat, const Text& name, const Text& key);

}  // namespace server::companionGoods
