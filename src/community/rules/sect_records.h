#pragma once
// The sects of players, and a player's standing in the old ones.

#include <array>
#include <vector>

#include "base/fields.h"

// The posts of a players' sect.
namespace sectPosts {

inline constexpr const char *kLeader = "宗主", *kViceLeader = "副宗主";
inline constexpr const char *kElder = "长老", *kDisciple = "核心弟子";
inline constexpr std::array kSlots = {kLeader,   kViceLeader, kElder,    kElder,    kElder,
                                      kDisciple, kDisciple,   kDisciple, kDisciple, kDisciple};

}  // namespace sectPosts

// The instance that is the ground of every players' sect.
inline constexpr const char* kSectGroundId = "1000";
// A players' sect has room for so many members with each level.
inline constexpr int kSectMembersPerLevel = 20;

// The holder of a post.
struct ZM_BaseInfoOne : Record {
  int id = 0, ft = 0;
  Text name;
  FIELDS(ZM_BaseInfoOne, id, ft, name)
};

// One slot of `sectPosts::kSlots`.
struct ZM_PD_BaseC {
  // All slots, each post's filled with its holders in their order.
  static std::vector<ZM_PD_BaseC> getList(const Dic<Text, List<Ptr<ZM_BaseInfoOne>>>& dicHX_PD);
  // The post of a slot; none when there is no such slot.
  static Text getS(int idx);

  Text dw;                  // the post
  Ptr<ZM_BaseInfoOne> one;  // none while it is vacant
};

// A sect of players.
struct ZM_BaseInfoRC : Record {
  Dic<Text, List<Ptr<ZM_BaseInfoOne>>> dicHX_PD = New;  // holders by post
  Text zm_name;
  Text yx_name;   // the skill that it studies
  double ls = 0;  // spirit stones
  int numPD = 0;  // members
  int lv = 0;
  int lq = 0;  // spirit energy
  int zm_id = 0;
  int fzd = 0;  // development
  FIELDS(ZM_BaseInfoRC, dicHX_PD, zm_name, yx_name, ls, numPD, lv, lq, zm_id, fzd)
};

// The friendship with the holder of a post in an old sect.
struct DB_ZM_NPC_FriendD : Record {
  Text n;           // the post
  int friend_ = 0;  // 0 to 100
  FIELDS(DB_ZM_NPC_FriendD, n, friend_)
};

// The player's standing in an old sect.
struct DB_ZM_NPC_D : Record {
  // The friendship with the holder of a post; a change keeps it within 0 and 100.
  int getF(const Text& n) const;
  void addF(const Text& n, int v);

  int leaveT = 0;                                     // when he last left one
  int flushSW_T = 0, dayAddSW = 0;                    // the day's reputation
  int flushGX_T = 0, dayAddGX = 0;                    // the day's contribution
  Dic<Text, Ptr<DB_ZM_NPC_FriendD>> dic_npc_d = New;  // by post
  FIELDS(DB_ZM_NPC_D, leaveT, flushSW_T, dayAddSW, flushGX_T, dayAddGX, dic_npc_d)
};
