#pragma once
// The home screen: idle tasks and the automatic trial.

#include "activities/rules/task_records.h"
#include "activities/rules/trial_records.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

// What runs at home while the player is away.
struct WoShiBaseRC : Record {
  Text lastTask;      // id of the running idle task; empty: none
  Text jiyu_pd_n;     // person of the chance
  Text auto_fb_id;    // instance of the automatic trial; empty: none
  int fb_t = 0;       // start time of the automatic trial
  int last_ta_t = 0;  // time of the last task
  FIELDS(WoShiBaseRC, lastTask, jiyu_pd_n, auto_fb_id, fb_t, last_ta_t)
};

// 3302: fetches the state of the home screen.
struct WS_TA_WoShiBaseRC : WS_NormalRC {
  Ptr<WoShiBaseRC> baseC = New;  // home-task state
  int nowT = 0;
  Dic<Text, Ptr<FB_WS_D>> fb_ws_d = New;  // instance id → home state of the instance
  FIELDS_OF(WS_TA_WoShiBaseRC, WS_NormalRC, baseC, nowT, fb_ws_d)
};
inline const Message<NoBody, WS_TA_WoShiBaseRC> kTA_WoShiBase{WS_Enum::WS_TA_WoShiBase};

// 3301: lists the idle tasks that run.
struct WS_TA_GetRC : WS_NormalRC {
  Dic<Text, Ptr<GJ_TaskOne>> dicTask = New;  // task key → idle task
  FIELDS_OF(WS_TA_GetRC, WS_NormalRC, dicTask)
};
inline const Message<NoBody, WS_TA_GetRC> kTA_Get{WS_Enum::WS_TA_Get};

// 3300: starts an idle task, or takes its reward.
struct WS_TA_CompleteC : Record {
  Text n;  // task name
  FIELDS(WS_TA_CompleteC, n)
};
struct WS_TA_CompleteRC : WS_NormalRC {
  FIELDS_OF(WS_TA_CompleteRC, WS_NormalRC)
};
inline const Message<WS_TA_CompleteC, WS_TA_CompleteRC> kTA_Complete{WS_Enum::WS_TA_Complete};

// 3304: starts the automatic trial.
struct WS_TA_AutoLiLianC : Record {
  Text id;  // instance of the automatic trial
  FIELDS(WS_TA_AutoLiLianC, id)
};
struct WS_TA_AutoLiLianRC : WS_NormalRC {
  Ptr<WoShiBaseRC> ws_d;  // home-task state
  int nowT = 0;
  FIELDS_OF(WS_TA_AutoLiLianRC, WS_NormalRC, ws_d, nowT)
};
inline const Message<WS_TA_AutoLiLianC, WS_TA_AutoLiLianRC> kTA_AutoLiLian{
    WS_Enum::WS_TA_AutoLiLian};

// 3305: chooses the goods that a trial is trained for.
struct WS_TA_SetTargetC : Record {
  Text id;        // instance id
  Text gid_name;  // target goods
  FIELDS(WS_TA_SetTargetC, id, gid_name)
};
struct WS_TA_SetTargetRC : WS_NormalRC {
  Dic<Text, Ptr<FB_WS_D>> fb_ws_d;  // instance id → home state of the instance
  FIELDS_OF(WS_TA_SetTargetRC, WS_NormalRC, fb_ws_d)
};
inline const Message<WS_TA_SetTargetC, WS_TA_SetTargetRC> kTA_SetTarget{WS_Enum::WS_TA_SetTarget};

// 3306: chooses the person who looks for chances.
struct WS_TA_ChangeJiYuPD_C : Record {
  Text n;  // person chosen for the chance
  FIELDS(WS_TA_ChangeJiYuPD_C, n)
};
struct WS_TA_ChangeJiYuPD_RC : WS_NormalRC {
  Dic<Text, Ptr<FB_WS_D>> fb_ws_d;  // instance id → home state of the instance
  FIELDS_OF(WS_TA_ChangeJiYuPD_RC, WS_NormalRC, fb_ws_d)
};
inline const Message<WS_TA_ChangeJiYuPD_C, WS_TA_ChangeJiYuPD_RC> kTA_ChangeJiYuPD{
    WS_Enum::WS_TA_ChangeJiYuPD};
