#pragma once
// The party, and the dao friends who can join it.

#include "data/jj_enum.h"
#include "data/save_data.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"
#include "persons/rules/dao_friend.h"

// 412: lists the dao friends on the map.
struct WS_FreeGetDWListRC : Record {
  List<Ptr<DW_Friend_C>> n;  // the dao friends to place on the map
  FIELDS(WS_FreeGetDWListRC, n)
};
inline const Message<NoBody, WS_FreeGetDWListRC> kFreeGetDWList{WS_Enum::WS_FreeGetDWList};

// 413: befriends a person.
struct WS_FreeGetDW_JieJiaoC : Record {
  Text name;  // the person to befriend
  FIELDS(WS_FreeGetDW_JieJiaoC, name)
};
struct WS_FreeGetDW_JieJiaoRC : WS_NormalRC {
  int t = 0;  // time until the invitation is possible
  int f = 0;  // friendship value to store
  Text n;     // the person
  FIELDS_OF(WS_FreeGetDW_JieJiaoRC, WS_NormalRC, t, f, n)
};
inline const Message<WS_FreeGetDW_JieJiaoC, WS_FreeGetDW_JieJiaoRC> kFreeGetDW_JieJiao{
    WS_Enum::WS_FreeGetDW_JieJiao};

// 414: gives a dao friend copper.
struct WS_FreeGetDW_ZengSongC : Record {
  Text name;  // the person to give to
  FIELDS(WS_FreeGetDW_ZengSongC, name)
};
struct WS_FreeGetDW_ZengSongRC : Record {
  Text name;  // the person
  int f = 0;
  int sub = 0;  // copper spent; −1 not enough copper, 0 already given
  int now = 0;  // the player's copper after the gift
  FIELDS(WS_FreeGetDW_ZengSongRC, name, f, sub, now)
};
inline const Message<WS_FreeGetDW_ZengSongC, WS_FreeGetDW_ZengSongRC> kFreeGetDW_ZengSong{
    WS_Enum::WS_FreeGetDW_ZengSong};

// 415: invites a dao friend.
struct WS_FreeGetDW_YaoQingC : Record {
  Text name;  // the person to invite
  FIELDS(WS_FreeGetDW_YaoQingC, name)
};
struct WS_FreeGetDW_YaoQingRC : Record {
  Text name;       // the person
  bool b = false;  // the person joins
  FIELDS(WS_FreeGetDW_YaoQingRC, name, b)
};
inline const Message<WS_FreeGetDW_YaoQingC, WS_FreeGetDW_YaoQingRC> kFreeGetDW_YaoQing{
    WS_Enum::WS_FreeGetDW_YaoQing};

// 416: the list of dao friends has changed.
inline const Push<NoBody> kFreeGetDW_Flush{WS_Enum::WS_FreeGetDW_Flush};

// 417: asks how long until another person can be befriended.
struct WS_FreeGetDW_JieJiaoT_RC : WS_NormalRC {
  int t = 0;  // time left
  FIELDS_OF(WS_FreeGetDW_JieJiaoT_RC, WS_NormalRC, t)
};
inline const Message<NoBody, WS_FreeGetDW_JieJiaoT_RC> kFreeGetDW_JieJiaoT{
    WS_Enum::WS_FreeGetDW_JieJiaoT};

// 557: a person joins the party.
struct WS_FreeJoinDW_C : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text fb_id;  // dungeon instance as decimal text
  Text a_id;   // node
  Text n;      // the person joining the player's party
  FIELDS(WS_FreeJoinDW_C, s_e, fb_id, a_id, n)
};
struct WS_FreeJoinDW_RC : WS_NormalRC {
  Text n;  // the person who joined
  FIELDS_OF(WS_FreeJoinDW_RC, WS_NormalRC, n)
};
inline const Message<WS_FreeJoinDW_C, WS_FreeJoinDW_RC> kFreeJoinDW{WS_Enum::WS_FreeJoinDW};

// 558: a person leaves the party.
struct WS_FreeLeftDW_C : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text n;  // the person leaving the player's party
  FIELDS(WS_FreeLeftDW_C, s_e, n)
};
struct WS_FreeLeftDW_RC : WS_NormalRC {
  Text n;  // the person who left
  FIELDS_OF(WS_FreeLeftDW_RC, WS_NormalRC, n)
};
inline const Message<WS_FreeLeftDW_C, WS_FreeLeftDW_RC> kFreeLeftDW{WS_Enum::WS_FreeLeftDW};

// 559: sponsors the growth of a party member.
struct WS_FreeZZDW_C : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text n;                   // the party member
  JJEnum e = JJEnum::炼体;  // which growth value
  int num = 0;              // the player's aptitude count + 1
  FIELDS(WS_FreeZZDW_C, s_e, n, e, num)
};
struct WS_FreeZZDW_RC : WS_NormalRC {
  Text n;                   // the party member
  JJEnum e = JJEnum::炼体;  // which growth value
  FIELDS_OF(WS_FreeZZDW_RC, WS_NormalRC, n, e)
};
inline const Message<WS_FreeZZDW_C, WS_FreeZZDW_RC> kFreeZZDW{WS_Enum::WS_FreeZZDW};
