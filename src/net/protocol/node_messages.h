#pragma once
// The nodes of an online map.

#include "activities/rules/trial_records.h"
#include "data/save_data.h"
#include "net/protocol/base_records.h"
#include "net/protocol/instance_records.h"
#include "net/protocol/message.h"
#include "net/protocol/puzzle_messages.h"

// So much jade of a realm may stand for what is missing; realm 0: none.
struct WS_TB_Info : Record {
  int tb_idx = 0, tb_num = 0;
  FIELDS(WS_TB_Info, tb_idx, tb_num)
};

// 654: runs a node.
struct WS_FreeFB_RunOneC : Record {
  Text id;    // the node
  Text f_id;  // the node that leads to it
  Text zb_n;  // the crafted piece that the player gives
  int x = 0, y = 0;
  SaveDataE s_e = SaveDataE::YueKa_Son;
  bool is_tb = false;  // jade pays for what is missing
  FIELDS(WS_FreeFB_RunOneC, id, f_id, zb_n, x, y, s_e, is_tb)
};
struct WS_FreeFB_RunOneRC : WS_NormalRC {
  Ptr<WS_TB_Info> tb = New;
  Text zb_n;  // a crafted piece is wanted
  FIELDS_OF(WS_FreeFB_RunOneRC, WS_NormalRC, tb, zb_n)
};
inline const Message<WS_FreeFB_RunOneC, WS_FreeFB_RunOneRC> kFreeFB_RunOne{
    WS_Enum::WS_FreeFB_RunOne};

// 657: asks what a node's task costs now.
struct WS_FreeFB_GetCostN_C : Record {
  Text id;  // node id
  FIELDS(WS_FreeFB_GetCostN_C, id)
};
struct WS_FreeFB_GetCostN_RC : WS_NormalRC {
  Ptr<FB_CostN> fb_n;  // cost name, cost amount and times used
  FIELDS_OF(WS_FreeFB_GetCostN_RC, WS_NormalRC, fb_n)
};
inline const Message<WS_FreeFB_GetCostN_C, WS_FreeFB_GetCostN_RC> kFreeFB_GetCostN{
    WS_Enum::WS_FreeFB_GetCostN};

// 658: gives up a node's task.
struct WS_FreeFB_FangQiC : Record {
  Text id;  // node id to give up
  FIELDS(WS_FreeFB_FangQiC, id)
};
struct WS_FreeFB_FangQiRC : WS_NormalRC {
  FIELDS_OF(WS_FreeFB_FangQiRC, WS_NormalRC)
};
inline const Message<WS_FreeFB_FangQiC, WS_FreeFB_FangQiRC> kFreeFB_FangQi{
    WS_Enum::WS_FreeFB_FangQi};

// 652: digs once.
struct WS_FreeFB_GrubC : Record {
  Text n;          // name of the target
  Text action_id;  // interaction id
  int fb_id = 0;   // the current chapter part
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_FreeFB_GrubC, n, action_id, fb_id, s_e)
};
struct WS_FreeFB_GrubRC : WS_NormalRC {
  bool is_d = false;  // the shovel broke
  Text e_id;          // what was found
  FIELDS_OF(WS_FreeFB_GrubRC, WS_NormalRC, is_d, e_id)
};
inline const Message<WS_FreeFB_GrubC, WS_FreeFB_GrubRC> kFreeFB_Grub{WS_Enum::WS_FreeFB_Grub};

// 850: fetches the quiz question of a node.
struct WS_F_Rand_GetDaTiC : WS_PosC {
  Text from_mca;  // node that started the quiz
  FIELDS_OF(WS_F_Rand_GetDaTiC, WS_PosC, from_mca)
};
struct WS_F_Rand_GetDaTiRC : WS_NormalRC {
  Text dt_id;  // id of the quiz question
  FIELDS_OF(WS_F_Rand_GetDaTiRC, WS_NormalRC, dt_id)
};
inline const Message<WS_F_Rand_GetDaTiC, WS_F_Rand_GetDaTiRC> kF_Rand_GetDaTi{
    WS_Enum::WS_F_Rand_GetDaTi};

// 851: hands in the answer to a node's quiz or puzzle.
struct WS_F_Rand_MCA_EndC : WS_PosC {
  Text from_mca;  // node that started it
  Text type;      // "答题" (quiz) or "天道"
  Text dt_id;     // quiz question id
  Text answer;    // the answer given
  Text td_moves;  // the moves of the puzzle
  FIELDS_OF(WS_F_Rand_MCA_EndC, WS_PosC, from_mca, type, dt_id, answer, td_moves)
};
struct WS_F_Rand_MCA_EndRC : WS_NormalRC {
  int result = 0;  // outcome
  Text run_id;     // node to run next
  Text type;       // echo of the kind
  FIELDS_OF(WS_F_Rand_MCA_EndRC, WS_NormalRC, result, run_id, type)
};
inline const Message<WS_F_Rand_MCA_EndC, WS_F_Rand_MCA_EndRC> kF_Rand_MCA_End{
    WS_Enum::WS_F_Rand_MCA_End};

// 852: fetches the puzzle of a node.
struct WS_F_Rand_GetTD_C : WS_PosC {
  Text from_mca;  // node that started it
  FIELDS_OF(WS_F_Rand_GetTD_C, WS_PosC, from_mca)
};
struct WS_F_Rand_GetTD_RC : WS_NormalRC {
  Ptr<WS_TD_GetRC> td_rc;  // the puzzle to show
  FIELDS_OF(WS_F_Rand_GetTD_RC, WS_NormalRC, td_rc)
};
inline const Message<WS_F_Rand_GetTD_C, WS_F_Rand_GetTD_RC> kF_Rand_GetTD{WS_Enum::WS_F_Rand_GetTD};

// 854: acts on a wandering person.
struct WS_F_Rand_ZX_ActionC : Record {
  Text type;    // action kind
  Text mca_id;  // node id
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_F_Rand_ZX_ActionC, type, mca_id, s_e)
};
struct WS_F_Rand_ZX_ActionRC : WS_NormalRC {
  Text run_mca_id;  // node to run; empty: none
  FIELDS_OF(WS_F_Rand_ZX_ActionRC, WS_NormalRC, run_mca_id)
};
inline const Message<WS_F_Rand_ZX_ActionC, WS_F_Rand_ZX_ActionRC> kF_Rand_ZX_Action{
    WS_Enum::WS_F_Rand_ZX_Action};
