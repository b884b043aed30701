#pragma once
#include "data/save_data.h"
#include "net/protocol/base_records.h"

// What the places of the online world's maps ask of the server.

// Digs once at the place `n`, for the step `action_id`, on the part `fb_id` of the chapter.
struct WS_FreeFB_GrubC : Record {
  Text n, action_id;
  int fb_id = 0;
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_FreeFB_GrubC, n, action_id, fb_id, s_e)
};
struct WS_FreeFB_GrubRC : WS_NormalRC {
  bool is_d = false;  // the shovel broke
  Text e_id;          // what was found
  FIELDS_OF(WS_FreeFB_GrubRC, WS_NormalRC, is_d, e_id)
};

// Enters a person's instance, or leaves it; the answer names the scene that the player is in then.
struct WS_F_PDFB_Enter_LeftC : Record {
  bool isEnter = false;
  Text fb_id;
  FIELDS(WS_F_PDFB_Enter_LeftC, isEnter, fb_id)
};
struct WS_F_PDFB_Enter_LeftRC : WS_NormalRC {
  bool isEnter = false;
  Text fb_id;
  Ptr<WS_SaveFB_C> fb_c;
  FIELDS_OF(WS_F_PDFB_Enter_LeftRC, WS_NormalRC, isEnter, fb_id, fb_c)
};

// Passes a turn of a person's instance; the answer names the steps that move somebody.
struct WS_F_PDFB_PassRoundC : Record {
  FIELDS(WS_F_PDFB_PassRoundC)
};
struct WS_F_PDFB_PassRoundRC : WS_NormalRC {
  Dic<Text, bool> dicFB_Run = New;
  FIELDS_OF(WS_F_PDFB_PassRoundRC, WS_NormalRC, dicFB_Run)
};

// How often the player has searched the three realms for spirit stones.
struct WS_FreeFS_GetTX_T_RC : WS_NormalRC {
  int t = 0;
  FIELDS_OF(WS_FreeFS_GetTX_T_RC, WS_NormalRC, t)
};

// Asks about the plot on a cell.
struct WS_ZZ_TuRangC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  int x = 0, y = 0;
  FIELDS(WS_ZZ_TuRangC, s_e, x, y)
};

struct WS_FreeHD_GetZDL_RankC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_FreeHD_GetZDL_RankC, s_e)
};
