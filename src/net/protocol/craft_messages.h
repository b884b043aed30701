#pragma once
// Pills, equipment and transmutation.

#include "data/save_data.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

// 1500: makes a pill.
struct WS_FreeLS_LianDanC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text n;  // recipe name
  FIELDS(WS_FreeLS_LianDanC, s_e, n)
};
struct WS_FreeLS_LianDanRC : WS_NormalRC {
  FIELDS_OF(WS_FreeLS_LianDanRC, WS_NormalRC)
};
inline const Message<WS_FreeLS_LianDanC, WS_FreeLS_LianDanRC> kFreeLS_LianDan{
    WS_Enum::WS_FreeLS_LianDan};

// 1501: forges equipment.
struct WS_FreeLS_LianQiC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text n;      // recipe name
  Text type;   // window kind
  Text lqf_n;  // talisman instance used
  FIELDS(WS_FreeLS_LianQiC, s_e, n, type, lqf_n)
};
struct WS_FreeLS_LianQiRC : WS_NormalRC {
  Text n;  // item whose level rises by 1 (when read as the reply of 1503)
  FIELDS_OF(WS_FreeLS_LianQiRC, WS_NormalRC, n)
};
inline const Message<WS_FreeLS_LianQiC, WS_FreeLS_LianQiRC> kFreeLS_LianQi{
    WS_Enum::WS_FreeLS_LianQi};

// 1503: enhances equipment.
struct WS_FreeLS_QiangHuaC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text n;  // item to enhance
  FIELDS(WS_FreeLS_QiangHuaC, s_e, n)
};
inline const Message<WS_FreeLS_QiangHuaC, WS_FreeLS_LianQiRC> kFreeLS_QiangHua{
    WS_Enum::WS_FreeLS_QiangHua};

// 1504: makes a forging talisman.
struct WS_FreeLS_LianQiFuRC : WS_NormalRC {
  FIELDS_OF(WS_FreeLS_LianQiFuRC, WS_NormalRC)
};
inline const Message<NoBody, WS_FreeLS_LianQiFuRC> kFreeLS_LianQiFu{WS_Enum::WS_FreeLS_LianQiFu};

// 3500: puts goods into the spirit pool.
struct WS_LJ_LingChiTouRuC : Record {
  Text n;  // goods put into the spirit pool
  int num = 0;
  FIELDS(WS_LJ_LingChiTouRuC, n, num)
};
struct WS_LJ_LingChiTouRuRC : WS_NormalRC {
  FIELDS_OF(WS_LJ_LingChiTouRuRC, WS_NormalRC)
};
inline const Message<WS_LJ_LingChiTouRuC, WS_LJ_LingChiTouRuRC> kLJ_LingChiTouRu{
    WS_Enum::WS_LJ_LingChiTouRu};

// 3501: transmutes goods.
struct WS_LJ_GenC : Record {
  int num = 0;  // quantity
  Text n;
  Text tag;  // kind chosen in the window
  FIELDS(WS_LJ_GenC, num, n, tag)
};
struct WS_LJ_GenRC : WS_NormalRC {
  Text n;
  int nowT = 0;
  FIELDS_OF(WS_LJ_GenRC, WS_NormalRC, n, nowT)
};
inline const Message<WS_LJ_GenC, WS_LJ_GenRC> kLJ_Gen{WS_Enum::WS_LJ_Gen};

// 3502: resets an element of the spirit pool.
struct WS_LJ_ResetC : Record {
  Text n;  // element to reset
  FIELDS(WS_LJ_ResetC, n)
};
struct WS_LJ_ResetRC : WS_NormalRC {
  FIELDS_OF(WS_LJ_ResetRC, WS_NormalRC)
};
inline const Message<WS_LJ_ResetC, WS_LJ_ResetRC> kLJ_Reset{WS_Enum::WS_LJ_Reset};

// 3503: asks when transmutation was last used.
struct WS_LJ_GetTimeRC : WS_NormalRC {
  int time = 0;  // time value for the transmutation window
  FIELDS_OF(WS_LJ_GetTimeRC, WS_NormalRC, time)
};
inline const Message<NoBody, WS_LJ_GetTimeRC> kLJ_GetTime{WS_Enum::WS_LJ_GetTime};
