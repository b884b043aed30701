#pragma once
#include "data/m_pdata.h"

// The player's party, and the way into it.
namespace partyRules {

inline constexpr int kMostCompanions = 2;
// Why nobody else can come along; none when there is room.
inline Text objectionToAnother(const M_PData& leader) {
  const bool isFull = leader.getDW().count() >= kMostCompanions;
  return isFull ? "你的队友已经满员，请遣散一个队友。" : nullptr;
}
// In a fight: the player, his companions, and allies as far as there is room.
inline constexpr int kPlaces = 1 + kMostCompanions;
// What a gift to a wanderer adds to his friendship.
inline constexpr int kFriendshipOfAGift = 10;

}  // namespace partyRules
