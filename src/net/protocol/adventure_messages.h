#pragma once
// Adventures.

#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

// One adventure.
struct WS_QY_ListRC_One : Record {
  Text qy_id;                 // adventure id
  Text name;                  // adventure name
  int time = 0;               // start time
  int need_t = 0;             // time needed
  int sum_t = 0;              // time spent
  List<Text> costName = New;  // cost item names
  List<int> costNum = New;    // cost amounts, in the same order
  FIELDS(WS_QY_ListRC_One, qy_id, name, time, need_t, sum_t, costName, costNum)
};

// 2600: lists the adventures under way.
struct WS_QY_ListRC : WS_NormalRC {
  Dic<Text, Ptr<WS_QY_ListRC_One>> sel_dic = New;  // adventure key → adventure
  Text wh_fb_name;                                 // instance id; "-1" means none
  FIELDS_OF(WS_QY_ListRC, WS_NormalRC, sel_dic, wh_fb_name)
};
inline const Message<NoBody, WS_QY_ListRC> kQY_List{WS_Enum::WS_QY_List};

// 2601: finishes an adventure, or speeds it up.
struct WS_QY_GetOneC : Record {
  int idx = 0;                // adventure slot
  bool isJiaSu = false;       // speed it up
  bool isAds = false;         // after a rewarded ad
  bool isJiaSu4Time = false;  // speed up by time
  FIELDS(WS_QY_GetOneC, idx, isJiaSu, isAds, isJiaSu4Time)
};
struct WS_QY_GetOneRC : WS_NormalRC {
  int idx = 0;  // adventure slot
  bool isJiaSu4Time = false;
  FIELDS_OF(WS_QY_GetOneRC, WS_NormalRC, idx, isJiaSu4Time)
};
inline const Message<WS_QY_GetOneC, WS_QY_GetOneRC> kQY_GetOne{WS_Enum::WS_QY_GetOne};

// 2602: lists the adventures on offer.
struct WS_QY_GetChooseListC : Record {
  bool isFlush = false;  // draw a new choice (true) or show the current one
  FIELDS(WS_QY_GetChooseListC, isFlush)
};
struct WS_QY_GetChooseListRC : WS_NormalRC {
  Dic<Text, Ptr<WS_QY_ListRC_One>> dic = New;  // adventure key → adventure offered
  int NextFlushT = 0;                          // time of the next free redraw
  FIELDS_OF(WS_QY_GetChooseListRC, WS_NormalRC, dic, NextFlushT)
};
inline const Message<WS_QY_GetChooseListC, WS_QY_GetChooseListRC> kQY_GetChooseList{
    WS_Enum::WS_QY_GetChooseList};

// 2603: chooses one of them.
struct WS_QY_ChooseOneC : Record {
  int idx = 0;         // slot
  Text id;             // adventure chosen
  bool isPre = false;  // only ask
  FIELDS(WS_QY_ChooseOneC, idx, id, isPre)
};
struct WS_QY_ChooseOneRC : WS_NormalRC {
  bool isPre = false;
  Text ok_s;  // question text
  FIELDS_OF(WS_QY_ChooseOneRC, WS_NormalRC, isPre, ok_s)
};
inline const Message<WS_QY_ChooseOneC, WS_QY_ChooseOneRC> kQY_ChooseOne{WS_Enum::WS_QY_ChooseOne};

// 2604: an event of an adventure.
struct WS_QY_EventRC : WS_NormalRC {
  Text type;    // event kind
  Text value1;  // argument of the event
  FIELDS_OF(WS_QY_EventRC, WS_NormalRC, type, value1)
};
inline const Push<WS_QY_EventRC> kQY_Event{WS_Enum::WS_QY_Event};

// 2605: buys what an adventure offers.
struct WS_QY_BuyC : Record {
  Text type;  // first key of the goods added
  Text n;
  FIELDS(WS_QY_BuyC, type, n)
};
struct WS_QY_BuyRC : WS_NormalRC {
  FIELDS_OF(WS_QY_BuyRC, WS_NormalRC)
};
inline const Message<WS_QY_BuyC, WS_QY_BuyRC> kQY_Buy{WS_Enum::WS_QY_Buy};

// 2606: gives an adventure up.
struct WS_QY_FangQiC : Record {
  int idx = 0;  // slot given up
  FIELDS(WS_QY_FangQiC, idx)
};
struct WS_QY_FangQiRC : WS_NormalRC {
  FIELDS_OF(WS_QY_FangQiRC, WS_NormalRC)
};
inline const Message<WS_QY_FangQiC, WS_QY_FangQiRC> kQY_FangQi{WS_Enum::WS_QY_FangQi};

// 2607: studies the art that an adventure offers.
struct WS_QY_LearnGF_C : Record {
  Text n;     // martial art
  Text pd_n;  // the learning person
  FIELDS(WS_QY_LearnGF_C, n, pd_n)
};
struct WS_QY_LearnGF_RC : WS_NormalRC {
  Text end_s;
  FIELDS_OF(WS_QY_LearnGF_RC, WS_NormalRC, end_s)
};
inline const Message<WS_QY_LearnGF_C, WS_QY_LearnGF_RC> kQY_LearnGF{WS_Enum::WS_QY_LearnGF};
