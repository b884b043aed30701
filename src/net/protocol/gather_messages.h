#pragma once
// Planting and mining.

#include "data/save_data.h"
#include "data/zz_c.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

// 2200: asks about the plot on a cell.
struct WS_ZZ_TuRangC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  int x = 0;  // column of the field cell
  int y = 0;  // row of the field cell
  FIELDS(WS_ZZ_TuRangC, s_e, x, y)
};
struct WS_ZZ_TuRangRC : WS_NormalRC {
  Ptr<ZZ_C> zz_c;  // state of the field; absent: empty field
  int nowT = 0;
  FIELDS_OF(WS_ZZ_TuRangRC, WS_NormalRC, zz_c, nowT)
};
inline const Message<WS_ZZ_TuRangC, WS_ZZ_TuRangRC> kZZ_TuRang{WS_Enum::WS_ZZ_TuRang};

// 2201: plants seeds.
struct WS_ZZ_PlantC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text n;  // seed name
  int x = 0, y = 0;
  int zz_num = 0;      // number to plant
  bool isPre = false;  // only ask how many may be planted
  FIELDS(WS_ZZ_PlantC, s_e, n, x, y, zz_num, isPre)
};
struct WS_ZZ_PlantRC : WS_NormalRC {
  bool isPre = false;
  int canZZ_Num = 0;  // how many may be planted
  FIELDS_OF(WS_ZZ_PlantRC, WS_NormalRC, isPre, canZZ_Num)
};
inline const Message<WS_ZZ_PlantC, WS_ZZ_PlantRC> kZZ_Plant{WS_Enum::WS_ZZ_Plant};

// 2202: tends or harvests a plot.
struct WS_ZZ_ActionC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  int x = 0, y = 0;
  ZZ_E m_oE = ZZ_E::正常;  // planting action
  FIELDS(WS_ZZ_ActionC, s_e, x, y, m_oE)
};
struct WS_ZZ_ActionRC : WS_NormalRC {
  FIELDS_OF(WS_ZZ_ActionRC, WS_NormalRC)
};
inline const Message<WS_ZZ_ActionC, WS_ZZ_ActionRC> kZZ_Action{WS_Enum::WS_ZZ_Action};

// 2203: has the plots tended.
struct WS_ZZ_AutoC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text type;  // commission kind
  FIELDS(WS_ZZ_AutoC, s_e, type)
};
struct WS_ZZ_AutoRC : WS_NormalRC {
  int num = 0;  // amount told by "采药老者"
  Text type;
  FIELDS_OF(WS_ZZ_AutoRC, WS_NormalRC, num, type)
};
inline const Message<WS_ZZ_AutoC, WS_ZZ_AutoRC> kZZ_Auto{WS_Enum::WS_ZZ_Auto};

// 2300: starts a round of mining.
struct WS_WK_StartRC : WS_NormalRC {
  Dic<Text, int> dic = New;  // ore name → count for the round
  FIELDS_OF(WS_WK_StartRC, WS_NormalRC, dic)
};
inline const Message<NoBody, WS_WK_StartRC> kWK_Start{WS_Enum::WS_WK_Start};

// 2301: ends it, with the ore mined.
struct WS_WK_OverC : Record {
  Dic<Text, int> dic = New;  // ore name → count mined
  FIELDS(WS_WK_OverC, dic)
};
struct WS_WK_OverRC : WS_NormalRC {
  FIELDS_OF(WS_WK_OverRC, WS_NormalRC)
};
inline const Message<WS_WK_OverC, WS_WK_OverRC> kWK_Over{WS_Enum::WS_WK_Over};

// 2302: has several rounds mined.
struct WS_WK_AutoC : Record {
  int times = 0;  // number of rounds
  FIELDS(WS_WK_AutoC, times)
};
struct WS_WK_AutoRC : WS_NormalRC {
  FIELDS_OF(WS_WK_AutoRC, WS_NormalRC)
};
inline const Message<WS_WK_AutoC, WS_WK_AutoRC> kWK_Auto{WS_Enum::WS_WK_Auto};
