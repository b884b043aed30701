#pragma once
// The sects of players, and a player's standing in those of the world.

#include "base/fields.h"

// The holder of a post.
struct ZM_BaseInfoOne : Record {
  int id = 0, ft = 0;
  Text name;
  FIELDS(ZM_BaseInfoOne, id, ft, name)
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

// The friendship with the holder of a post in a world sect.
struct DB_ZM_NPC_FriendD : Record {
  Text n;           // the post
  int friend_ = 0;  // 0 to 100
  FIELDS(DB_ZM_NPC_FriendD, n, friend_)
};

// The player's standing in a world sect.
struct DB_ZM_NPC_D : Record {
  int leaveT = 0;                                     // when he last left one
  int flushSW_T = 0, dayAddSW = 0;                    // the day's reputation
  int flushGX_T = 0, dayAddGX = 0;                    // the day's contribution
  Dic<Text, Ptr<DB_ZM_NPC_FriendD>> dic_npc_d = New;  // by post
  FIELDS(DB_ZM_NPC_D, leaveT, flushSW_T, dayAddSW, flushGX_T, dayAddGX, dic_npc_d)
};
