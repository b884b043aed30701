#pragma once

// The player's party, and the way into it.
namespace partyRules {

inline constexpr int kMostCompanions = 2;
// In a fight: the player, his companions, and allies as far as there is room.
inline constexpr int kPlaces = 1 + kMostCompanions;
// What a gift to a wanderer adds to his friendship.
inline constexpr int kFriendshipOfAGift = 10;

}  // namespace partyRules
