#pragma once
#include <span>

#include "base/text.h"

// A post in an old sect.
struct ZM_NPC_IdxD {
  const char* n;         // its name
  int idx;               // its holder's major realm
  const char* add_f_ed;  // the antique that he likes
};

// The three posts that every old sect has, and what a gift is worth to their holders.
namespace ZM_CS {

inline constexpr const char *kSteward = "供奉", *kElder = "长老", *kMaster = "宗主";
inline constexpr int kMostFriendship = 100;

// From the lowest to the highest.
std::span<const ZM_NPC_IdxD> getZM_NPC_IdxList();
// The post of a major realm, or of a name; null when there is none.
const ZM_NPC_IdxD* getZM_NPC_IdxD(int idx);
const ZM_NPC_IdxD* getZM_NPC_D4Name(const Text& n);

// The friendship that one piece brings at the post `zw`: 0 for an antique below his taste, −1 for
// what is no antique or no post.
int ZengSong4F(const Text& zw, const Text& ed_n);
// How many of the `owned` pieces, each of this worth, can be given at once; at least 1.
int mostPieces(int worth, int friendship, int owned);

}  // namespace ZM_CS
