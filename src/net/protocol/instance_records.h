#pragma once
// Records that the messages about nodes and instances extend or carry.

#include "activities/rules/trial_records.h"
#include "data/save_data.h"
#include "interact/rules/mc_action.h"
#include "world/rules/explore_pos.h"
#include "world/rules/fu_ben.h"

// What a request about a node of an instance begins with.
struct WS_FB_BaseInfo : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text f_id;   // id of the acting person or place
  Text to_id;  // id of the target
  Text p_id;   // chapter part (instance number) as decimal text
  int x = 0, y = 0;
  FIELDS(WS_FB_BaseInfo, s_e, f_id, to_id, p_id, x, y)
};

// What a request about a cell begins with.
struct WS_PosC : Record {
  int x = 0, y = 0;
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_PosC, x, y, s_e)
};

// The state of a visit to the illusion realm.
struct WS_HJ_D : Record {
  Ptr<F_HJ_Pos> fb_pos_d;        // position in the illusion realm
  Ptr<ExplorePosC_D> fb_pocC_D;  // place record
  int fb_winT = 0;               // wins in the realm
  FIELDS(WS_HJ_D, fb_pos_d, fb_pocC_D, fb_winT)
};

// The state of an instance to be entered again.
struct WS_SaveFB_C : Record {
  Text nowFB;                 // id of the instance the player is in
  Dic<Text, bool> dicFB_Run;  // places whose persons have moved
  Dic<Text, bool> OneTagDic;  // one-time tags
  int x = 0, y = 0;
  Ptr<WS_HJ_D> hjD;                          // illusion-realm state
  Dic<Text, Ptr<GenMapSaveGo>> gen_dic_map;  // generated map cells
  Ptr<MC_Action_D> mca;                      // the instance's interaction table
  FIELDS(WS_SaveFB_C, nowFB, dicFB_Run, OneTagDic, x, y, hjD, gen_dic_map, mca)
};
