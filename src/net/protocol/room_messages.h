#pragma once
// The rooms of the other world, and the descendants who enter them.

#include "activities/rules/descendant_records.h"
#include "data/goods_info_data.h"
#include "data/pd_sd.h"
#include "net/protocol/base_records.h"
#include "net/protocol/entry_messages.h"
#include "net/protocol/message.h"

// One room.
struct WS_GetRoomListRC_One : Record {
  int startTime = 0;  // time the room started
  int id = 0;         // room id
  int jj_idx = 0;     // realm index of the room
  List<Text> wh_list;
  bool p_in = false;        // the player is in this room
  Dic<Text, int> dicZY_PD;  // player id → camp
  FIELDS(WS_GetRoomListRC_One, startTime, id, jj_idx, wh_list, p_in, dicZY_PD)
};

// 300: lists the rooms.
struct WS_GetRoomListC : Record {
  int id = 0;  // the login id when the list is fetched again after a role reset
  int jj_idx = 0;
  int r_type = 0;  // room kind chosen in the room window
  FIELDS(WS_GetRoomListC, id, jj_idx, r_type)
};
struct WS_GetRoomListRC : Record {
  int r_type = 0;
  int yj_score = 0;  // other-world score
  int now = 0;
  List<Ptr<WS_GetRoomListRC_One>> listR;  // the rooms
  FIELDS(WS_GetRoomListRC, r_type, yj_score, now, listR)
};
inline const Message<WS_GetRoomListC, WS_GetRoomListRC> kGetRoomList{WS_Enum::WS_GetRoomList};

// 301: gives up the descendant of the current room.
struct WS_ResetRole4RoomRC : WS_NormalRC {
  FIELDS_OF(WS_ResetRole4RoomRC, WS_NormalRC)
};
inline const Message<NoBody, WS_ResetRole4RoomRC> kResetRole4Room{WS_Enum::WS_ResetRole4Room};

// 302: finds a new descendant.
struct WS_CreateRole4YJ_RC : WS_NormalRC {
  Ptr<PD_SD> pd_sd;  // the new other-world person
  int times = 0;
  FIELDS_OF(WS_CreateRole4YJ_RC, WS_NormalRC, pd_sd, times)
};
inline const Message<NoBody, WS_CreateRole4YJ_RC> kCreateRole4YJ{WS_Enum::WS_CreateRole4YJ};

// 303: lists the descendants found.
struct WS_GetRole4YJ_RC : WS_NormalRC {
  Ptr<DB_YJ_CreateRole> role_d;  // the player's other-world persons and creation count
  FIELDS_OF(WS_GetRole4YJ_RC, WS_NormalRC, role_d)
};
inline const Message<NoBody, WS_GetRole4YJ_RC> kGetRole4YJ{WS_Enum::WS_GetRole4YJ};

// 304: buys more tries at finding a descendant.
struct WS_AddRole4YJ_TimesC : WS_NumCheck {
  Text type;  // how the extra creation is paid
  FIELDS_OF(WS_AddRole4YJ_TimesC, WS_NumCheck, type)
};
struct WS_AddRole4YJ_TimesRC : WS_NormalRC {
  int times = 0;
  FIELDS_OF(WS_AddRole4YJ_TimesRC, WS_NormalRC, times)
};
inline const Message<WS_AddRole4YJ_TimesC, WS_AddRole4YJ_TimesRC> kAddRole4YJ_Times{
    WS_Enum::WS_AddRole4YJ_Times};

// 305: exchanges other-world score for goods.
struct WS_YJ_ScoreExchangeC : WS_NumCheck {
  Text n;  // name of the goods to exchange for score
  FIELDS_OF(WS_YJ_ScoreExchangeC, WS_NumCheck, n)
};
struct WS_YJ_ScoreExchangeRC : WS_NormalRC {
  int nowScore = 0;  // score after the exchange
  FIELDS_OF(WS_YJ_ScoreExchangeRC, WS_NormalRC, nowScore)
};
inline const Message<WS_YJ_ScoreExchangeC, WS_YJ_ScoreExchangeRC> kYJ_ScoreExchange{
    WS_Enum::WS_YJ_ScoreExchange};

// 401: joins a room with a descendant.
struct WS_CreateRoleSaveData4FreeC : Record {
  int r_id = 0;                         // the chosen room
  int zy = 0;                           // the chosen camp
  Text uid;                             // the device id
  Text yj_pd_name;                      // name of the other-world person to play
  Dic<Text, int> ChooseGoodsDic = New;  // item name → quantity chosen to take along
  List<Text> ChooseSonList = New;       // names of the children chosen to take along
  FIELDS(WS_CreateRoleSaveData4FreeC, r_id, zy, uid, yj_pd_name, ChooseGoodsDic, ChooseSonList)
};
inline const Message<WS_CreateRoleSaveData4FreeC, WS_GetFreeSaveDataRC> kCreateRole{
    WS_Enum::WS_CreateRole};

// One player's score.
struct WS_FreeSL_GetScoreOne : Record {
  Text nick;  // player nickname
  int id = 0;
  int score = 0;      // score
  int place_num = 0;  // number of places held
  int ft = 0;         // second sort value
  int zy = 0;         // camp
  FIELDS(WS_FreeSL_GetScoreOne, nick, id, score, place_num, ft, zy)
};

// 605: lists the scores of the room's players.
struct WS_FreeSL_GetScoreRC : WS_NormalRC {
  Dic<int, Ptr<WS_FreeSL_GetScoreOne>> dic = New;  // player id → score row (keys as decimal text)
  FIELDS_OF(WS_FreeSL_GetScoreRC, WS_NormalRC, dic)
};
inline const Message<NoBody, WS_FreeSL_GetScoreRC> kFreeSL_GetScore{WS_Enum::WS_FreeSL_GetScore};

// 606: takes the reward of a finished room.
struct WS_FreeSL_LQ_JL_RC : WS_NormalRC {
  int add = 0;  // score added to the room window
  FIELDS_OF(WS_FreeSL_LQ_JL_RC, WS_NormalRC, add)
};
inline const Message<NoBody, WS_FreeSL_LQ_JL_RC> kFreeSL_LQ_JL{WS_Enum::WS_FreeSL_LQ_JL};

// 607: asks whether that reward waits.
struct WS_FreeSL_NeedShowLQ_RC : WS_NormalRC {
  bool lq = false;  // score waits, and 606 pays it
  FIELDS_OF(WS_FreeSL_NeedShowLQ_RC, WS_NormalRC, lq)
};
inline const Message<NoBody, WS_FreeSL_NeedShowLQ_RC> kFreeSL_NeedShowLQ{
    WS_Enum::WS_FreeSL_NeedShowLQ};

// 3200: lists the storage room.
struct WS_MI_GetChangKuRC : WS_NormalRC {
  Dic<Text, Ptr<GoodsInfoData>> dic = New;  // by item key
  int max_num = 0;
  FIELDS_OF(WS_MI_GetChangKuRC, WS_NormalRC, dic, max_num)
};
inline const Message<NoBody, WS_MI_GetChangKuRC> kMI_GetChangKu{WS_Enum::WS_MI_GetChangKu};

// 3201: puts goods into that storage, or takes them out.
struct WS_MI_AddSubChangKuC : Record {
  Text n;  // item key
  double num = 0;
  bool add = false;  // store (true) or take out
  FIELDS(WS_MI_AddSubChangKuC, n, num, add)
};
struct WS_MI_AddSubChangKuRC : WS_NormalRC {
  FIELDS_OF(WS_MI_AddSubChangKuRC, WS_NormalRC)
};
inline const Message<WS_MI_AddSubChangKuC, WS_MI_AddSubChangKuRC> kMI_AddSubChangKu{
    WS_Enum::WS_MI_AddSubChangKu};
