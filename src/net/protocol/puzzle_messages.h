#pragma once
// The box-pushing puzzle.

#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

// 2950: fetches the puzzle, or starts a new one.
struct WS_TD_GetC : Record {
  bool isStart = false;  // start a new puzzle
  FIELDS(WS_TD_GetC, isStart)
};
struct WS_TD_GetRC : WS_NormalRC {
  Text content;        // the puzzle layout; empty: none
  Text moves;          // moves made so far
  Text choose_reward;  // reward chosen
  int round = 0;       // puzzle number
  bool isStart = false;
  FIELDS_OF(WS_TD_GetRC, WS_NormalRC, content, moves, choose_reward, round, isStart)
};
inline const Message<WS_TD_GetC, WS_TD_GetRC> kTD_Get{WS_Enum::WS_TD_Get};

// 2951: hands in the solution.
struct WS_TD_WinC : Record {
  bool isOneKey = false;  // solved at once for a price
  Text moves;             // the moves that solved it
  FIELDS(WS_TD_WinC, isOneKey, moves)
};
struct WS_TD_WinRC : WS_NormalRC {
  int round = 0;  // next puzzle number
  FIELDS_OF(WS_TD_WinRC, WS_NormalRC, round)
};
inline const Message<WS_TD_WinC, WS_TD_WinRC> kTD_Win{WS_Enum::WS_TD_Win};

// 2953: chooses the realm of the rewards.
struct WS_TD_SetJJ_C : Record {
  int jj = 0;  // realm index chosen
  FIELDS(WS_TD_SetJJ_C, jj)
};
struct WS_TD_SetJJ_RC : WS_NormalRC {
  FIELDS_OF(WS_TD_SetJJ_RC, WS_NormalRC)
};
inline const Message<WS_TD_SetJJ_C, WS_TD_SetJJ_RC> kTD_SetJJ{WS_Enum::WS_TD_SetJJ};

// One reward.
struct WS_TD_GetListAllOne : Record {
  Text name;       // reward name
  int weight = 0;  // weight
  FIELDS(WS_TD_GetListAllOne, name, weight)
};

// 2954: lists all rewards with their weights.
struct WS_TD_GetListAllRC : WS_NormalRC {
  List<Ptr<WS_TD_GetListAllOne>> list_d;  // rewards with their weights
  int jj = 0;                             // realm index
  FIELDS_OF(WS_TD_GetListAllRC, WS_NormalRC, list_d, jj)
};
inline const Message<NoBody, WS_TD_GetListAllRC> kTD_GetListAll{WS_Enum::WS_TD_GetListAll};

// 2955: lists the rewards on offer.
struct WS_TD_GetListRewardC : Record {
  bool isFlush = false;  // draw new rewards
  FIELDS(WS_TD_GetListRewardC, isFlush)
};
struct WS_TD_GetListRewardRC : WS_NormalRC {
  List<Text> list_name;   // rewards offered
  int need_flush_xy = 0;  // price of a redraw
  FIELDS_OF(WS_TD_GetListRewardRC, WS_NormalRC, list_name, need_flush_xy)
};
inline const Message<WS_TD_GetListRewardC, WS_TD_GetListRewardRC> kTD_GetListReward{
    WS_Enum::WS_TD_GetListReward};

// 2956: chooses one of them.
struct WS_TD_SetRewardC : Record {
  Text name;  // reward chosen
  FIELDS(WS_TD_SetRewardC, name)
};
struct WS_TD_SetRewardRC : WS_NormalRC {
  FIELDS_OF(WS_TD_SetRewardRC, WS_NormalRC)
};
inline const Message<WS_TD_SetRewardC, WS_TD_SetRewardRC> kTD_SetReward{WS_Enum::WS_TD_SetReward};

// 2957: asks the price of having the puzzle solved.
struct WS_TD_GetOneKeyNeedXY_RC : WS_NormalRC {
  int xy = 0;  // price of solving at once
  FIELDS_OF(WS_TD_GetOneKeyNeedXY_RC, WS_NormalRC, xy)
};
inline const Message<NoBody, WS_TD_GetOneKeyNeedXY_RC> kTD_GetOneKeyNeedXY{
    WS_Enum::WS_TD_GetOneKeyNeedXY};
