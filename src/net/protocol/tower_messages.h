#pragma once
// The demon tower.

#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

// 870: asks how many tries are left.
struct WS_Free_SYT_GetT_RC : WS_NormalRC {
  bool need_ads = false;  // an ad must be watched first
  int r = 0;              // count shown by the tower window
  FIELDS_OF(WS_Free_SYT_GetT_RC, WS_NormalRC, need_ads, r)
};
inline const Message<NoBody, WS_Free_SYT_GetT_RC> kFree_SYT_GetT{WS_Enum::WS_Free_SYT_GetT};

// 871: adds a try after an advert.
inline const Message<NoBody, WS_NormalRC> kFree_SYT_AddAds{WS_Enum::WS_Free_SYT_AddAds};

// 872: starts a climb.
inline const Message<NoBody, WS_NormalRC> kFree_SYT_Play{WS_Enum::WS_Free_SYT_Play};

// 873: the climb has reached a floor.
struct WS_Free_SYT_Play_BattleRC : WS_NormalRC {
  int round = 0;  // floor reached
  FIELDS_OF(WS_Free_SYT_Play_BattleRC, WS_NormalRC, round)
};
inline const Push<WS_Free_SYT_Play_BattleRC> kFree_SYT_Play_Battle{
    WS_Enum::WS_Free_SYT_Play_Battle};
