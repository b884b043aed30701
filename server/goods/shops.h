#pragma once
#include "data/explains_data.h"
#include "server/frame/account.h"

namespace server::shops {

// The points that the rank lists pay and the points shop takes.
int points(Account& account);
void givePoints(Account& account, int count);

// Everything that can be in a daily stock of a player of this realm, each with its price.
List<Ptr<explainsData>> possibleStock(int realm);

}  // namespace server::shops
