#pragma once
#include "server/frame/seat.h"

// The stone store that the chamber keeps for each save. What a player earns by pawning and at the
// auction waits on its auction side, and he may take only so much of it a day.
namespace server::stoneStore {

// Pays into the auction side.
void payIn(Seat& seat, double stones);
// Pays the seller of a lot, and counts the sale for the economy index.
void paySale(Seat& seller, double price);
// Pays into the jade side, which can be taken at once.
void payInForJade(Seat& seat, double stones);
// What waits on the auction side.
double auctionSide(Seat& seat);

}  // namespace server::stoneStore
