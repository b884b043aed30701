#pragma once
// Growth over time, and spending action points on it.

#include "data/pd_sd.h"
#include "data/save_data.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

// 406: collects the growth since the last report, with the clock and the rates.
struct WS_FreeGetPD_BaseC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text m_sLast;  // the player's last cultivation track
  FIELDS(WS_FreeGetPD_BaseC, s_e, m_sLast)
};
struct WS_FreeGetPD_BaseRC : WS_NormalRC {
  int start = 0;  // start time of the online calendar
  int now = 0, ZY = 0;
  int ChatTime = 0;                         // chat messages the player may still send
  double b = 0;                             // new body experience of the player
  double x = 0;                             // new cultivation experience of the player
  double add = 0;                           // experience gained since the last report
  double add4JLZ = 0;                       // extra gain from the spirit array
  double yj_rate = 0;                       // the rate of the other world
  double vip_rate = 0;                      // the rate of privileges
  int fullJJ = 0;                           // realm fullness state
  Text m_sLast;                             // cultivation track the gain went to
  Text m_sFengShui;                         // the feng-shui text
  List<Ptr<PD_SD_B_One>> list_dw_sd = New;  // the dao friends' saved states
  FIELDS_OF(WS_FreeGetPD_BaseRC, WS_NormalRC, start, now, ZY, ChatTime, b, x, add, add4JLZ, yj_rate,
            vip_rate, fullJJ, m_sLast, m_sFengShui, list_dw_sd)
};
inline const Message<WS_FreeGetPD_BaseC, WS_FreeGetPD_BaseRC> kFreeGetPD_Base{
    WS_Enum::WS_FreeGetPD_Base};

// 407: chooses the track to cultivate.
struct WS_FreeChangeLastC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text m_sLast;  // the track to cultivate from now on
  FIELDS(WS_FreeChangeLastC, s_e, m_sLast)
};
struct WS_FreeChangeLastRC : WS_NormalRC {
  Text m_sLast;  // the track now set
  FIELDS_OF(WS_FreeChangeLastRC, WS_NormalRC, m_sLast)
};
inline const Message<WS_FreeChangeLastC, WS_FreeChangeLastRC> kFreeChangeLastXL{
    WS_Enum::WS_FreeChangeLastXL};

// 421: turns action points into experience.
struct WS_FreeXL4XDL_C : WS_NumCheck {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text type;           // cultivation kind
  bool isPre = false;  // only ask for the cost
  FIELDS_OF(WS_FreeXL4XDL_C, WS_NumCheck, s_e, type, isPre)
};
struct WS_FreeXL4XDL_RC : WS_NormalRC {
  double add_num = 0;  // experience gained
  FIELDS_OF(WS_FreeXL4XDL_RC, WS_NormalRC, add_num)
};
inline const Message<WS_FreeXL4XDL_C, WS_FreeXL4XDL_RC> kFreeXL4XDL{WS_Enum::WS_FreeXL4XDL};
