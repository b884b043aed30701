#pragma once
#include "data/explains_data.h"
#include "server/frame/account.h"
#include "trade/rules/market_kinds.h"

namespace server::shops {

// The points that the rank lists pay and the points shop takes.
int points(Account& account);
void givePoints(Account& account, int count);

// What a shop or a daily stock asks in jade; 0 when none sells it for that.
int jadePrice(const explainsData& e);
// The free stones that a piece of jade turns into, by 灵石袋. Nothing else that it buys can be
// turned into more.
double stonesPerJade();
bool isBoundWhenBought(const explainsData& e, MarketTypeE currency);

// Everything that can be in a daily stock of a player of this realm, each with its price.
List<Ptr<explainsData>> possibleStock(int realm);

}  // namespace server::shops
