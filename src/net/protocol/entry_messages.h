#pragma once
// Entering a world, and changing between worlds.

#include "activities/rules/task_records.h"
#include "battle/rules/mb_rec_data.h"
#include "data/save_data.h"
#include "faction/rules/abode_records.h"
#include "net/protocol/base_records.h"
#include "net/protocol/instance_records.h"
#include "net/protocol/login_messages.h"
#include "net/protocol/message.h"
#include "trade/rules/shop_records.h"
#include "world/rules/special_res.h"

// 1001: fetches the ancestor's save.
struct WS_FreeFS_GetPD_C : Record {
  bool isYK = false;
  FIELDS(WS_FreeFS_GetPD_C, isYK)
};
struct WS_FreeFS_GetPD_RC : WS_NormalRC {
  Text sd;                       // the save as JSON text; empty: none
  Ptr<WS_SaveFB_C> fb_c;         // the instance scene to re-enter
  Ptr<MB_RecData> rec_data;      // a battle to run
  Ptr<WS_Login4VerifyC> m_oN_C;  // verification record for the world change
  FIELDS_OF(WS_FreeFS_GetPD_RC, WS_NormalRC, sd, fb_c, rec_data, m_oN_C)
};
inline const Message<WS_FreeFS_GetPD_C, WS_FreeFS_GetPD_RC> kFreeFS_GetPD{WS_Enum::WS_FreeFS_GetPD};

// 1002: makes the ancestor's first save.
struct WS_FreeFS_InitPD_C : Record {
  bool isYK = false;  // the month-card world
  FIELDS(WS_FreeFS_InitPD_C, isYK)
};
struct WS_FreeFS_InitPD_RC : WS_NormalRC {
  Text sd;  // the new save as JSON text
  FIELDS_OF(WS_FreeFS_InitPD_RC, WS_NormalRC, sd)
};
inline const Message<WS_FreeFS_InitPD_C, WS_FreeFS_InitPD_RC> kFreeFS_InitPD{
    WS_Enum::WS_FreeFS_InitPD};

// 420: asks for the room's realm and the time it has left; a line of the log answers.
inline const Message<NoBody, WS_FreeFS_GetPD_RC> kFreeGetXZJ_Info{WS_Enum::WS_FreeGetXZJ_Info};

// 400: fetches the descendant's save.
struct WS_GetFreeSaveDataRC : WS_NormalRC {
  Text sd;     // the online save as JSON text
  Text CityD;  // city data as JSON text
  Text dicZY;  // JSON text of a map from player id (decimal text) to camp
  int now = 0;
  int startTime = 0;         // start time of the online calendar
  int zy = 0;                // first number shown by the role creation window
  int xe = 0;                // second number shown there
  int r_id = 0;              // the room of the save
  bool isGameOver = false;   // the world has ended
  Ptr<WS_SaveFB_C> fb_c;     // the dungeon-instance scene to re-enter
  Ptr<MB_RecData> rec_data;  // a battle to run
  Ptr<FreeSpecialRes> resD;  // what the places yield
  bool isNoneSD = false;     // no save: the client goes back to the room choice
  FIELDS_OF(WS_GetFreeSaveDataRC, WS_NormalRC, sd, CityD, dicZY, now, startTime, zy, xe, r_id,
            isGameOver, fb_c, rec_data, resD, isNoneSD)
};
inline const Message<NoBody, WS_GetFreeSaveDataRC> kGetFreeSaveData{WS_Enum::WS_GetFreeSaveData};

// 505: announces a change of port; the reply holds the ticket for it.
struct WS_FreeChangeYJ_PreC : Record {
  int id = 0, ChatNum = 0, from_id = 0, xy_num = 0;
  Text daqu;
  bool isToFS = false;  // the change goes to the ascension world
  bool isThread = false;
  Ptr<SaveData> toFS_SD;
  Ptr<MapSL_JunTuan> jt_d;
  Ptr<DB_Free4MapRes> res_d;
  Dic<Text, Ptr<YK_NK_C>> Ka_Dic = New;
  FIELDS(WS_FreeChangeYJ_PreC, id, ChatNum, from_id, xy_num, daqu, isToFS, isThread, toFS_SD, jt_d,
         res_d, Ka_Dic)
};
struct WS_FreeChangeYJ_PreRC : WS_NormalRC {
  bool isToFS = false;          // the change goes to the ascension world
  Ptr<WS_Login4VerifyC> m_oVC;  // verification record for the next login
  FIELDS_OF(WS_FreeChangeYJ_PreRC, WS_NormalRC, isToFS, m_oVC)
};
inline const Message<WS_FreeChangeYJ_PreC, WS_FreeChangeYJ_PreRC> kFreeChangeYJ_Pre{
    WS_Enum::WS_FreeChangeYJ_Pre};

// 419: reports that the save is loaded; the reply may resume an instance.
struct WS_FreeInitSD_EndC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_FreeInitSD_EndC, s_e)
};
struct WS_FreeInitSD_EndRC : WS_NormalRC {
  Ptr<SaveData> m_oFB_SD;  // a dungeon-instance save to resume
  Ptr<WS_SaveFB_C> fb_c;   // its scene record
  Ptr<DB_TS_Dic> ts_dic;   // task-system counters of the world
  FIELDS_OF(WS_FreeInitSD_EndRC, WS_NormalRC, m_oFB_SD, fb_c, ts_dic)
};
inline const Message<WS_FreeInitSD_EndC, WS_FreeInitSD_EndRC> kFreeInitSD_End{
    WS_Enum::WS_FreeInitSD_End};

// 3400: asks to enter the ranking server.
struct WS_XK_EnterRC : WS_NormalRC {
  FIELDS_OF(WS_XK_EnterRC, WS_NormalRC)
};
inline const Message<NoBody, WS_XK_EnterRC> kXK_Enter{WS_Enum::WS_XK_Enter};

// 1000: ascends.
struct WS_FreeFS_StartFeiShengC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_FreeFS_StartFeiShengC, s_e)
};
struct WS_FreeFS_StartFeiShengRC : WS_NormalRC {
  Text sd;  // the save with which life goes on
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS_OF(WS_FreeFS_StartFeiShengRC, WS_NormalRC, sd, s_e)
};
inline const Message<WS_FreeFS_StartFeiShengC, WS_FreeFS_StartFeiShengRC> kFreeFS_StartFeiSheng{
    WS_Enum::WS_FreeFS_StartFeiSheng};

// 5004: asks for a script update.
struct WS_Update4LuaC : Record {
  int version = 0;     // client version number
  bool isIos = false;  // the device runs iOS
  FIELDS(WS_Update4LuaC, version, isIos)
};
struct WS_Update4LuaRC : WS_NormalRC {
  Text lua_s;  // script text
  FIELDS_OF(WS_Update4LuaRC, WS_NormalRC, lua_s)
};
inline const Message<WS_Update4LuaC, WS_Update4LuaRC> kUpdate4Lua{WS_Enum::WS_Update4Lua};
