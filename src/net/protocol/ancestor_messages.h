#pragma once
// What the people of the upper world do for an ancestor.

#include "data/save_data.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

// 1003: asks how many spirit stones the descendants have put aside.
struct WS_FreeFS_GetSonLS_RC : WS_NormalRC {
  Dic<Text, double> m_oDic = New;  // name → amount
  FIELDS_OF(WS_FreeFS_GetSonLS_RC, WS_NormalRC, m_oDic)
};
inline const Message<NoBody, WS_FreeFS_GetSonLS_RC> kFreeFS_GetSonLS{WS_Enum::WS_FreeFS_GetSonLS};

// 1004: takes those spirit stones.
struct WS_FreeFS_NaQuSonLS_C : Record {
  int id = 0;
  SaveDataE s_e = SaveDataE::YueKa_Son;
  int num = 0;
  FIELDS(WS_FreeFS_NaQuSonLS_C, id, s_e, num)
};
struct WS_FreeFS_NaQuSonLS_RC : WS_NormalRC {
  Dic<Text, double> dic = New;  // name → amount
  FIELDS_OF(WS_FreeFS_NaQuSonLS_RC, WS_NormalRC, dic)
};
inline const Message<WS_FreeFS_NaQuSonLS_C, WS_FreeFS_NaQuSonLS_RC> kFreeFS_NaQuSonLS{
    WS_Enum::WS_FreeFS_NaQuSonLS};

// 1005: searches the three realms for spirit stones.
struct WS_FreeFS_TanXunLS_RC : WS_NormalRC {
  int add_ls = 0;  // amount gained
  FIELDS_OF(WS_FreeFS_TanXunLS_RC, WS_NormalRC, add_ls)
};
inline const Message<WS_FreeFS_NaQuSonLS_C, WS_FreeFS_TanXunLS_RC> kFreeFS_TanXunLS{
    WS_Enum::WS_FreeFS_TanXunLS};

// 1007: asks how often he has searched.
struct WS_FreeFS_GetTX_T_RC : WS_NormalRC {
  int t = 0;
  FIELDS_OF(WS_FreeFS_GetTX_T_RC, WS_NormalRC, t)
};
inline const Message<NoBody, WS_FreeFS_GetTX_T_RC> kFreeFS_GetTX_T{WS_Enum::WS_FreeFS_GetTX_T};

// 1006: buys a duel permit, or asks its price.
struct WS_FreeFS_JueDouXuKeC : Record {
  bool isCheck = false;  // only ask for the price
  bool isJD = false;     // which permit
  FIELDS(WS_FreeFS_JueDouXuKeC, isCheck, isJD)
};
struct WS_FreeFS_JueDouXuKeRC : WS_NormalRC {
  double ls = 0;  // price shown
  bool isCheck = false, isJD = false;
  FIELDS_OF(WS_FreeFS_JueDouXuKeRC, WS_NormalRC, ls, isCheck, isJD)
};
inline const Message<WS_FreeFS_JueDouXuKeC, WS_FreeFS_JueDouXuKeRC> kFreeFS_JueDouXuKe{
    WS_Enum::WS_FreeFS_JueDouXuKe};

// 1008: studies the boundary stone.
struct WS_FreeFS_CanWuJS_RC : WS_NormalRC {
  FIELDS_OF(WS_FreeFS_CanWuJS_RC, WS_NormalRC)
};
inline const Message<NoBody, WS_FreeFS_CanWuJS_RC> kFreeFS_CanWuJS{WS_Enum::WS_FreeFS_CanWuJS};
