#pragma once
#include "craft/zz_c.h"
#include "data/m_pdata.h"
#include "net/base_records.h"

// Replies of the server that the interaction popup shows.

// What the player's descendants have put aside, by name.
struct WS_FreeFS_GetSonLS_RC : WS_NormalRC {
  Dic<Text, double> m_oDic = New;
  FIELDS_OF(WS_FreeFS_GetSonLS_RC, WS_NormalRC, m_oDic)
};

// The player's place among the fighters, and his challenges left.
struct WS_FreeHD_GetZDL_RankRC : WS_NormalRC {
  int rank_times = 0, rank_num = 0;
  FIELDS_OF(WS_FreeHD_GetZDL_RankRC, WS_NormalRC, rank_times, rank_num)
};

// A person of another player.
struct WS_FreeRK_One_PD_InfoRC : WS_NormalRC {
  Ptr<M_PData> pd;
  int id = 0;
  Text sd_name;
  bool isJB = false, isYJ = false, isBattleInfo = false;
  List<Text> pd_sd_list;  // his companions
  FIELDS_OF(WS_FreeRK_One_PD_InfoRC, WS_NormalRC, pd, id, sd_name, isJB, isYJ, isBattleInfo,
            pd_sd_list)
};

// A planted plot as it is now; an empty one has none.
struct WS_ZZ_TuRangRC : WS_NormalRC {
  Ptr<ZZ_C> zz_c;
  int nowT = 0;
  FIELDS_OF(WS_ZZ_TuRangRC, WS_NormalRC, zz_c, nowT)
};
