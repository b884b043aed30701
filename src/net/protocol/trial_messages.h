#pragma once
// Trials and other instances.

#include "activities/rules/trial_records.h"
#include "data/save_data.h"
#include "interact/rules/mc_action.h"
#include "net/protocol/base_records.h"
#include "net/protocol/home_messages.h"
#include "net/protocol/instance_records.h"
#include "net/protocol/message.h"
#include "world/rules/fu_ben.h"

// 651: enters a trial.
struct WS_FreeFB_EnterC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text fb_id;            // instance id
  int game_version = 0;  // client version number
  FIELDS(WS_FreeFB_EnterC, s_e, fb_id, game_version)
};
struct WS_FreeFB_EnterRC : WS_NormalRC {
  Dic<Text, bool> oneTagDic;                 // one-time tags of the instance
  Text fb_id;                                // instance id (decimal text)
  int yzm = 0;                               // not 0
  Dic<Text, bool> dicRun;                    // places whose persons move
  Ptr<WS_HJ_D> HJ_D;                         // illusion-realm state, when the instance is one
  Dic<Text, Ptr<GenMapSaveGo>> gen_dic_map;  // generated map cells
  Ptr<MC_Action_D> mca;                      // the instance's interaction table
  Ptr<SaveData> fb_sd;                       // the instance save to switch to
  FIELDS_OF(WS_FreeFB_EnterRC, WS_NormalRC, oneTagDic, fb_id, yzm, dicRun, HJ_D, gen_dic_map, mca,
            fb_sd)
};
inline const Message<WS_FreeFB_EnterC, WS_FreeFB_EnterRC> kFreeFB_Enter{WS_Enum::WS_FreeFB_Enter};

// 653: leaves the trial.
struct WS_FreeFB_LeftC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_FreeFB_LeftC, s_e)
};
struct WS_FreeFB_LeftRC : WS_NormalRC {
  FIELDS_OF(WS_FreeFB_LeftRC, WS_NormalRC)
};
inline const Message<WS_FreeFB_LeftC, WS_FreeFB_LeftRC> kFreeFB_Left{WS_Enum::WS_FreeFB_Left};

// 655: sweeps a trial that was cleared before.
struct WS_FreeFB_SaoDangC : Record {
  int id = 0;        // instance id
  int sd_times = 1;  // number of sweeps
  Text type;         // sweep kind
  SaveDataE s_e = SaveDataE::YueKa_FS;
  FIELDS(WS_FreeFB_SaoDangC, id, sd_times, type, s_e)
  FIELD_NOTES(WS_FreeFB_SaoDangC, {"s_e", AlwaysWritten})
};
struct WS_FreeFB_SaoDangRC : WS_NormalRC {
  int fb_id = 0;          // instance id
  Text type;              // sweep kind
  Ptr<WoShiBaseRC> ws_d;  // new home-task state
  FIELDS_OF(WS_FreeFB_SaoDangRC, WS_NormalRC, fb_id, type, ws_d)
};
inline const Message<WS_FreeFB_SaoDangC, WS_FreeFB_SaoDangRC> kFreeFB_SaoDang{
    WS_Enum::WS_FreeFB_SaoDang};

// 656: asks how many sweeps are left.
struct WS_FreeFB_FB_InfoRC : WS_NormalRC {
  int sdNum = 0;  // sweeps left
  FIELDS_OF(WS_FreeFB_FB_InfoRC, WS_NormalRC, sdNum)
};
inline const Message<NoBody, WS_FreeFB_FB_InfoRC> kFreeFB_FB_Info{WS_Enum::WS_FreeFB_FB_Info};

// 659: hands in the verification code of a trial.
struct WS_FreeFB_YZM_C : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  int yzm = 0;  // the verification code typed
  FIELDS(WS_FreeFB_YZM_C, s_e, yzm)
};
struct WS_FreeFB_YZM_RC : WS_NormalRC {
  FIELDS_OF(WS_FreeFB_YZM_RC, WS_NormalRC)
};
inline const Message<WS_FreeFB_YZM_C, WS_FreeFB_YZM_RC> kFreeFB_YZM{WS_Enum::WS_FreeFB_YZM};

// 800: passes a turn of a person's instance.
struct WS_F_PDFB_PassRoundC : Record {
  FIELDS(WS_F_PDFB_PassRoundC)
};
struct WS_F_PDFB_PassRoundRC : WS_NormalRC {
  Dic<Text, bool> dicFB_Run = New;  // places whose persons move
  FIELDS_OF(WS_F_PDFB_PassRoundRC, WS_NormalRC, dicFB_Run)
};
inline const Message<WS_F_PDFB_PassRoundC, WS_F_PDFB_PassRoundRC> kF_PDFB_PassRound{
    WS_Enum::WS_F_PDFB_PassRound};

// 801: trains or rests in a person's instance.
struct WS_F_PDFB_XiuLianC : Record {
  bool isFullHP = false;  // restore HP to full
  Text type;              // training kind
  int x = 0, y = 0;
  FIELDS(WS_F_PDFB_XiuLianC, isFullHP, type, x, y)
};
struct WS_F_PDFB_XiuLianRC : WS_NormalRC {
  bool isFullHP = false;  // HP was restored
  FIELDS_OF(WS_F_PDFB_XiuLianRC, WS_NormalRC, isFullHP)
};
inline const Message<WS_F_PDFB_XiuLianC, WS_F_PDFB_XiuLianRC> kF_PDFB_XiuLian{
    WS_Enum::WS_F_PDFB_XiuLian};

// 802: takes the reward of a person's instance.
struct WS_F_PDFB_GetRewardC : Record {
  Text fb_id;  // instance id
  FIELDS(WS_F_PDFB_GetRewardC, fb_id)
};
struct WS_F_PDFB_GetRewardRC : WS_NormalRC {
  FIELDS_OF(WS_F_PDFB_GetRewardRC, WS_NormalRC)
};
inline const Message<WS_F_PDFB_GetRewardC, WS_F_PDFB_GetRewardRC> kF_PDFB_GetReward{
    WS_Enum::WS_F_PDFB_GetReward};

// 803: resets a person's instance.
struct WS_F_PDFB_ResetC : Record {
  Text n;  // instance to reset
  FIELDS(WS_F_PDFB_ResetC, n)
};
struct WS_F_PDFB_ResetRC : WS_NormalRC {
  Dic<Text, Ptr<FB_WS_D>> fb_ws_d;  // instance id → home state of the instance
  FIELDS_OF(WS_F_PDFB_ResetRC, WS_NormalRC, fb_ws_d)
};
inline const Message<WS_F_PDFB_ResetC, WS_F_PDFB_ResetRC> kF_PDFB_Reset{WS_Enum::WS_F_PDFB_Reset};

// 804: raises the difficulty of a person's instance.
struct WS_F_PDFB_UP_FT_C : Record {
  Text fb_id;   // instance id
  Text type;    // upgrade kind
  int num = 0;  // quantity
  FIELDS(WS_F_PDFB_UP_FT_C, fb_id, type, num)
};
struct WS_F_PDFB_UP_FT_RC : WS_NormalRC {
  Dic<Text, Ptr<FB_WS_D>> fb_ws_d;  // instance id → home state of the instance
  FIELDS_OF(WS_F_PDFB_UP_FT_RC, WS_NormalRC, fb_ws_d)
};
inline const Message<WS_F_PDFB_UP_FT_C, WS_F_PDFB_UP_FT_RC> kF_PDFB_UP_FT{WS_Enum::WS_F_PDFB_UP_FT};

// 805: enters or leaves a person's instance.
struct WS_F_PDFB_Enter_LeftC : Record {
  bool isEnter = false;  // enter (true) or leave
  Text fb_id;            // instance id
  FIELDS(WS_F_PDFB_Enter_LeftC, isEnter, fb_id)
};
struct WS_F_PDFB_Enter_LeftRC : WS_NormalRC {
  bool isEnter = false;
  Text fb_id;
  Ptr<WS_SaveFB_C> fb_c;  // scene record of the instance to enter
  FIELDS_OF(WS_F_PDFB_Enter_LeftRC, WS_NormalRC, isEnter, fb_id, fb_c)
};
inline const Message<WS_F_PDFB_Enter_LeftC, WS_F_PDFB_Enter_LeftRC> kF_PDFB_Enter_Left{
    WS_Enum::WS_F_PDFB_Enter_Left};

// 853: enters or leaves a random instance.
struct WS_F_Rand_Enter_LeftC : Record {
  Text fb_id;  // instance id
  Text a_id;   // node id
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_F_Rand_Enter_LeftC, fb_id, a_id, s_e)
};
struct WS_F_Rand_Enter_LeftRC : WS_F_PDFB_Enter_LeftRC {
  FIELDS_OF(WS_F_Rand_Enter_LeftRC, WS_F_PDFB_Enter_LeftRC)
};
inline const Message<WS_F_Rand_Enter_LeftC, WS_F_Rand_Enter_LeftRC> kF_Rand_Enter_Left{
    WS_Enum::WS_F_Rand_Enter_Left};
