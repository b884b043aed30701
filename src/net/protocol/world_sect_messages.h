#pragma once
// The sects of the world's own people.

#include "community/rules/sect_records.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

// 2450: joins a sect.
struct WS_ZM_NPC_JoinC : Record {
  Text zm_n;  // the sect applied to
  FIELDS(WS_ZM_NPC_JoinC, zm_n)
};
struct WS_ZM_NPC_JoinRC : WS_NormalRC {
  FIELDS_OF(WS_ZM_NPC_JoinRC, WS_NormalRC)
};
inline const Message<WS_ZM_NPC_JoinC, WS_ZM_NPC_JoinRC> kZM_NPC_Join{WS_Enum::WS_ZM_NPC_Join};

// 2451: leaves it.
struct WS_ZM_NPC_LeaveRC : WS_NormalRC {
  FIELDS_OF(WS_ZM_NPC_LeaveRC, WS_NormalRC)
};
inline const Message<NoBody, WS_ZM_NPC_LeaveRC> kZM_NPC_Leave{WS_Enum::WS_ZM_NPC_Leave};

// 2452: kowtows to the master.
inline const Message<NoBody, WS_ZM_NPC_JoinRC> kZM_NPC_KeTou{WS_Enum::WS_ZM_NPC_KeTou};

// 2453: learns a skill from the holder of a post.
struct WS_ZM_NPC_XueXiC : Record {
  Text n;   // skill to learn
  Text zw;  // office of the teaching sect person
  FIELDS(WS_ZM_NPC_XueXiC, n, zw)
};
struct WS_ZM_NPC_XueXiRC : WS_NormalRC {
  int sub_f = 0;  // friendship lost
  FIELDS_OF(WS_ZM_NPC_XueXiRC, WS_NormalRC, sub_f)
};
inline const Message<WS_ZM_NPC_XueXiC, WS_ZM_NPC_XueXiRC> kZM_NPC_XueXi{WS_Enum::WS_ZM_NPC_XueXi};

// 2454: asks for the friendship with him.
struct WS_ZM_NPC_FriendC : Record {
  Text n;  // office of the sect person
  FIELDS(WS_ZM_NPC_FriendC, n)
};
struct WS_ZM_NPC_FriendRC : WS_NormalRC {
  int f = 0;  // friendship
  FIELDS_OF(WS_ZM_NPC_FriendRC, WS_NormalRC, f)
};
inline const Message<WS_ZM_NPC_FriendC, WS_ZM_NPC_FriendRC> kZM_NPC_Friend{
    WS_Enum::WS_ZM_NPC_Friend};

// 2455: fetches the player's standing.
struct WS_ZM_NPC_GetD_RC : WS_NormalRC {
  Ptr<DB_ZM_NPC_D> d;  // the sect persons' records
  FIELDS_OF(WS_ZM_NPC_GetD_RC, WS_NormalRC, d)
};
inline const Message<NoBody, WS_ZM_NPC_GetD_RC> kZM_NPC_GetD{WS_Enum::WS_ZM_NPC_GetD};

// 2456: gives him goods.
struct WS_ZM_NPC_ZengSongC : Record {
  int num = 0;  // quantity
  Text n;       // goods given
  Text zw;      // office of the sect person
  FIELDS(WS_ZM_NPC_ZengSongC, num, n, zw)
};
struct WS_ZM_NPC_ZengSongRC : WS_NormalRC {
  int addF = 0;  // friendship gained
  FIELDS_OF(WS_ZM_NPC_ZengSongRC, WS_NormalRC, addF)
};
inline const Message<WS_ZM_NPC_ZengSongC, WS_ZM_NPC_ZengSongRC> kZM_NPC_ZengSong{
    WS_Enum::WS_ZM_NPC_ZengSong};

// 2457: asks how much reputation or contribution can still be gained today.
struct WS_ZM_NPC_DayGetInfoC : Record {
  bool is_sw = false;  // prestige (true) or contribution
  FIELDS(WS_ZM_NPC_DayGetInfoC, is_sw)
};
struct WS_ZM_NPC_DayGetInfoRC : WS_NormalRC {
  int can_get_v = 0;  // amount that can still be gained today
  FIELDS_OF(WS_ZM_NPC_DayGetInfoRC, WS_NormalRC, can_get_v)
};
inline const Message<WS_ZM_NPC_DayGetInfoC, WS_ZM_NPC_DayGetInfoRC> kZM_NPC_DayGetInfo{
    WS_Enum::WS_ZM_NPC_DayGetInfo};
