#pragma once
// The content editor.

#include "interact/rules/mc_action.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

// 3103: uploads the nodes of an instance.
struct WS_ED_SaveActionC : Record {
  Dic<Text, Ptr<MC_ActionOne_D>> dic;  // interaction entries of the edited instance
  Text fb_id;                          // instance id as decimal text
  FIELDS(WS_ED_SaveActionC, dic, fb_id)
};
struct WS_ED_SaveActionRC : WS_NormalRC {
  FIELDS_OF(WS_ED_SaveActionRC, WS_NormalRC)
};
inline const Message<WS_ED_SaveActionC, WS_ED_SaveActionRC> kED_SaveAction{
    WS_Enum::WS_ED_SaveAction};

// 3104: the server has converted them.
inline const Push<NoBody> kED_ConvertEnd{WS_Enum::WS_ED_ConvertEnd};

// 3105: uploads which nodes have run.
struct WS_ED_SaveFB_ResultC : Record {
  Dic<Text, bool> dic_run = New;  // places whose persons move
  FIELDS(WS_ED_SaveFB_ResultC, dic_run)
};
struct WS_ED_SaveFB_ResultRC : WS_NormalRC {
  Dic<Text, bool> dic_run;  // places whose persons move
  FIELDS_OF(WS_ED_SaveFB_ResultRC, WS_NormalRC, dic_run)
};
inline const Message<WS_ED_SaveFB_ResultC, WS_ED_SaveFB_ResultRC> kED_SaveFB_Result{
    WS_Enum::WS_ED_SaveFB_Result};

// 3106: asks for a test aid, such as full health.
struct WS_ED_OneEventC : Record {
  Text key;  // editor event
  FIELDS(WS_ED_OneEventC, key)
};
struct WS_ED_OneEventRC : WS_NormalRC {
  Text key;
  FIELDS_OF(WS_ED_OneEventRC, WS_NormalRC, key)
};
inline const Message<WS_ED_OneEventC, WS_ED_OneEventRC> kED_OneEvent{WS_Enum::WS_ED_OneEvent};
