#pragma once
#include "server/call.h"

struct TotalRankOneD;

// The void summit: the other world's port, entered by the ancestor. Its contest is one of
// server/community/contest_lists.h; here are the Dao age, the groups' purses and their shop.
namespace server::summit {

bool isThere(const Account& account);
// Refuses on the summit, where arts and equipment stay as they are.
void refuseChangeOfGear(const Account& account);

// The group of a player's Dao age; none while he is too young.
Ptr<TotalRankOneD> groupOf(const Account& account);
// The Dao age in game years that the list `idx` shows. A resident has a fixed one of its group.
int listedAge(const Account& account, int idx);

// Adds points to the purse of a group, and tells him.
void givePoints(Account& account, int idx, int points);

}  // namespace server::summit
