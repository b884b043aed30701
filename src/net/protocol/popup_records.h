#pragma once
#include "data/m_pdata.h"
#include "data/save_data.h"
#include "data/zz_c.h"
#include "net/protocol/base_records.h"

// What the interaction popup asks of the server, and the replies that it shows.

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

// Runs the step `id` from the step `f_id`, at a place of the map.
struct WS_FreeFB_RunOneC : Record {
  Text id, f_id;
  Text zb_n;  // the crafted piece that the player gives
  int x = 0, y = 0;
  SaveDataE s_e = SaveDataE::YueKa_Son;
  bool is_tb = false;  // jade pays for it
  FIELDS(WS_FreeFB_RunOneC, id, f_id, zb_n, x, y, s_e, is_tb)
};

// So much jade of a realm may stand for what is missing; realm 0: none.
struct WS_TB_Info : Record {
  int tb_idx = 0, tb_num = 0;
  FIELDS(WS_TB_Info, tb_idx, tb_num)
};
struct WS_FreeFB_RunOneRC : WS_NormalRC {
  Ptr<WS_TB_Info> tb;
  Text zb_n;  // a crafted piece is wanted
  FIELDS_OF(WS_FreeFB_RunOneRC, WS_NormalRC, tb, zb_n)
};

// A request about one step: what its task costs now, or to give it up.
struct WS_FreeFB_StepC : Record {
  Text id;
  FIELDS(WS_FreeFB_StepC, id)
};
struct FB_CostN : Record {
  List<Text> costName;
  List<int> costNum;
  int create_t = 0;
  Text special_type, tag;
  int times = 0;  // tasks done so far
  int jj_idx = 0, fq_t = 0;
  FIELDS(FB_CostN, costName, costNum, create_t, special_type, tag, times, jj_idx, fq_t)
};
struct WS_FreeFB_GetCostN_RC : WS_NormalRC {
  Ptr<FB_CostN> fb_n;
  FIELDS_OF(WS_FreeFB_GetCostN_RC, WS_NormalRC, fb_n)
};
