#pragma once
// What a descendant may carry into the other world, when he may ascend, and what the storage room
// holds.
#include "data/m_pdata.h"

struct F_BaseC;
struct JingJieOneData;

namespace descendantRules {

struct Camps {
  int righteous = 0, evil = 0;
};
// Of a world's players with their camps; whoever isn't righteous counts as evil.
Camps countCamps(const Dic<Text, int>& campOfPlayer);

inline constexpr int kMostKindsCarried = 5, kMostOfAKindCarried = 99, kMostFoodCarried = 20;

// Why these goods of `owner`'s bag, by key, can't go into a world of that major realm; empty when
// they can.
List<Text> objectionsToCarrying(const M_PData& owner, const Dic<Text, int>& goods, int realm);

// The ninth stage of a major realm.
Ptr<JingJieOneData> stageOfAscension(int realm);
// Whether he has reached that stage on either track.
bool canAscend(const M_PData& descendant, int realm);

struct Storage {
  int kinds = 0;
  Text card;  // the one that gives so many, as `kindOfCard` names it
};
Storage storageOf(const F_BaseC& cards);

}  // namespace descendantRules
