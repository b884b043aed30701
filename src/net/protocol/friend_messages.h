#pragma once
// Masters, pupils and friends among players.

#include "community/rules/chat_records.h"
#include "net/protocol/base_records.h"
#include "net/protocol/family_messages.h"
#include "net/protocol/message.h"

// 2900: fetches or uses a master's code.
struct WS_FR_JieYinMaC : Record {
  bool isGet = false;  // ask for the player's own code
  bool isPre = false;  // only ask
  Text jym;            // code typed
  FIELDS(WS_FR_JieYinMaC, isGet, isPre, jym)
};
struct WS_FR_JieYinMaRC : WS_NormalRC {
  Text jym;   // the code
  Text nick;  // owner of the code
  bool isGet = false, isPre = false;
  FIELDS_OF(WS_FR_JieYinMaRC, WS_NormalRC, jym, nick, isGet, isPre)
};
inline const Message<WS_FR_JieYinMaC, WS_FR_JieYinMaRC> kFR_JieYinMa{WS_Enum::WS_FR_JieYinMa};

// One friend.
struct WS_FR_GetListRC_One : Record {
  Ptr<FriendMsgC> msgC;  // last message and unread state
  Text nick;             // friend nickname
  FIELDS(WS_FR_GetListRC_One, msgC, nick)
};

// 2901: a page of the friends.
struct WS_FR_GetListC : Record {
  int page = 0;
  FIELDS(WS_FR_GetListC, page)
};
struct WS_FR_GetListRC : WS_NormalRC {
  int page = 0;
  List<Ptr<WS_FR_GetListRC_One>> list = New;  // friends of the page
  FIELDS_OF(WS_FR_GetListRC, WS_NormalRC, page, list)
};
inline const Message<WS_FR_GetListC, WS_FR_GetListRC> kFR_GetList{WS_Enum::WS_FR_GetList};

// 2902: ends a friendship.
struct WS_FR_DuanJiaoC : Record {
  int id = 0;  // friend to drop
  FIELDS(WS_FR_DuanJiaoC, id)
};
inline const Message<WS_FR_DuanJiaoC, WS_FreeFS_ChuanChengRC> kFR_DuanJiao{WS_Enum::WS_FR_DuanJiao};

// 2903: gives a friend goods.
struct WS_FR_GeiYuC : Record {
  Text n;        // goods given
  int o_id = 0;  // receiving player id
  FIELDS(WS_FR_GeiYuC, n, o_id)
};
struct WS_FR_GeiYuRC : WS_NormalRC {
  FIELDS_OF(WS_FR_GeiYuRC, WS_NormalRC)
};
inline const Message<WS_FR_GeiYuC, WS_FR_GeiYuRC> kFR_GeiYu{WS_Enum::WS_FR_GeiYu};
