#pragma once
// The illusion realm.

#include "net/protocol/base_records.h"
#include "net/protocol/instance_records.h"
#include "net/protocol/message.h"

// 2100: gives up a cell.
struct WS_HJ_FQ_C : WS_FB_BaseInfo {
  FIELDS_OF(WS_HJ_FQ_C, WS_FB_BaseInfo)
};
struct WS_HJ_FQ_RC : WS_NormalRC {
  Text to_id;  // node whose actions follow
  FIELDS_OF(WS_HJ_FQ_RC, WS_NormalRC, to_id)
};
inline const Message<WS_HJ_FQ_C, WS_HJ_FQ_RC> kHJ_FQ{WS_Enum::WS_HJ_FQ};

// 2101: fetches the quiz question of a cell.
struct WS_HJ_DaTiC : WS_FB_BaseInfo {
  FIELDS_OF(WS_HJ_DaTiC, WS_FB_BaseInfo)
};
struct WS_HJ_DaTiRC : WS_NormalRC {
  Text dt_id;  // quiz question id
  Text f_id;   // sent back with the answer
  Text p_id;   // sent back with the answer
  int t = 0;   // time given
  int x = 0;   // sent back with the answer
  int y = 0;   // sent back with the answer
  FIELDS_OF(WS_HJ_DaTiRC, WS_NormalRC, dt_id, f_id, p_id, t, x, y)
};
inline const Message<WS_HJ_DaTiC, WS_HJ_DaTiRC> kHJ_DaTi{WS_Enum::WS_HJ_DaTi};

// 2102: answers that question.
struct WS_HJ_DaTi_AnswerC : WS_FB_BaseInfo {
  Text answer;  // the answer chosen
  FIELDS_OF(WS_HJ_DaTi_AnswerC, WS_FB_BaseInfo, answer)
};
struct WS_HJ_DaTi_AnswerRC : WS_NormalRC {
  Text f_id;  // node whose actions follow
  FIELDS_OF(WS_HJ_DaTi_AnswerRC, WS_NormalRC, f_id)
};
inline const Message<WS_HJ_DaTi_AnswerC, WS_HJ_DaTi_AnswerRC> kHJ_DaTi_Answer{
    WS_Enum::WS_HJ_DaTi_Answer};

// 2103: gives what a cell asks for.
struct WS_HJ_GeiYuC : WS_FB_BaseInfo {
  FIELDS_OF(WS_HJ_GeiYuC, WS_FB_BaseInfo)
};
struct WS_HJ_GeiYuRC : WS_NormalRC {
  Text f_id;  // node whose actions follow
  FIELDS_OF(WS_HJ_GeiYuRC, WS_NormalRC, f_id)
};
inline const Message<WS_HJ_GeiYuC, WS_HJ_GeiYuRC> kHJ_GeiYu{WS_Enum::WS_HJ_GeiYu};

// 2104: opens a chest.
struct WS_HJ_OpenBoxC : WS_FB_BaseInfo {
  FIELDS_OF(WS_HJ_OpenBoxC, WS_FB_BaseInfo)
};
struct WS_HJ_OpenBoxRC : WS_NormalRC {
  Text f_id;  // node whose actions follow
  FIELDS_OF(WS_HJ_OpenBoxRC, WS_NormalRC, f_id)
};
inline const Message<WS_HJ_OpenBoxC, WS_HJ_OpenBoxRC> kHJ_OpenBox{WS_Enum::WS_HJ_OpenBox};

// 2105: uses the cross of a cell.
struct WS_HJ_ShiZhiJ_C : WS_FB_BaseInfo {
  FIELDS_OF(WS_HJ_ShiZhiJ_C, WS_FB_BaseInfo)
};
struct WS_HJ_ShiZhiJ_RC : WS_NormalRC {
  Text f_id;  // node whose actions follow
  FIELDS_OF(WS_HJ_ShiZhiJ_RC, WS_NormalRC, f_id)
};
inline const Message<WS_HJ_ShiZhiJ_C, WS_HJ_ShiZhiJ_RC> kHJ_ShiZhiJ{WS_Enum::WS_HJ_ShiZhiJ};
