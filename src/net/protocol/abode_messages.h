#pragma once
// The cave abode and its legion.

#include "data/save_data.h"
#include "faction/rules/abode_records.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"
#include "net/protocol/task_messages.h"

// 3600: fetches the spirit array.
struct WS_SLM_JLZ_GetRC : WS_NormalRC {
  Ptr<DB_JLZ_D> ls_d;  // spirit array record
  int oneExp_ls = 0;
  int max_dayls = 0;  // most spirit stones the array uses in a day at its level
  FIELDS_OF(WS_SLM_JLZ_GetRC, WS_NormalRC, ls_d, oneExp_ls, max_dayls)
};
inline const Message<NoBody, WS_SLM_JLZ_GetRC> kSLM_JLZ_Get{WS_Enum::WS_SLM_JLZ_Get};

// 3601: puts spirit stones into it.
struct WS_SLM_JLZ_AddLsC : Record {
  int ls = 0;  // spirit stones put in
  FIELDS(WS_SLM_JLZ_AddLsC, ls)
};
inline const Message<WS_SLM_JLZ_AddLsC, WS_TS_OneKeyInfoRC> kSLM_JLZ_AddLs{
    WS_Enum::WS_SLM_JLZ_AddLs};

// 3610: assigns the population to buildings.
struct WS_SLM_FeiPei_PopC : Record {
  Dic<Text, int> dic = New;  // building → population assigned
  FIELDS(WS_SLM_FeiPei_PopC, dic)
};
struct WS_SLM_FeiPei_PopRC : WS_NormalRC {
  FIELDS_OF(WS_SLM_FeiPei_PopRC, WS_NormalRC)
};
inline const Message<WS_SLM_FeiPei_PopC, WS_SLM_FeiPei_PopRC> kSLM_FeiPei_Pop{
    WS_Enum::WS_SLM_FeiPei_Pop};

// 3611: fetches the abode.
struct WS_SLM_GetDF_InfoC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  bool isHave_se = false;    // the save kind is given
  bool is_need_jlz = false;  // include the spirit array
  bool is_need_jt = false;   // include the legion
  FIELDS(WS_SLM_GetDF_InfoC, s_e, isHave_se, is_need_jlz, is_need_jt)
};
struct WS_SLM_GetDF_InfoRC : WS_NormalRC {
  Ptr<DB_Free4MapRes> m_oRes;  // resources of the cave abode
  Ptr<DB_JLZ_D> m_oJLZ_D;      // spirit array; absent: the window creates one
  Ptr<MapSL_JunTuan> m_oJT_D;  // legion
  FIELDS_OF(WS_SLM_GetDF_InfoRC, WS_NormalRC, m_oRes, m_oJLZ_D, m_oJT_D)
};
inline const Message<WS_SLM_GetDF_InfoC, WS_SLM_GetDF_InfoRC> kSLM_GetDF_Info{
    WS_Enum::WS_SLM_GetDF_Info};

// 3612: settles the abode's production.
struct WS_SLM_GetDF_ResRC : WS_NormalRC {
  Dic<Text, List<Ptr<MapAddRes>>> dic_add;  // resource → gains
  Dic<Text, List<Ptr<MapAddRes>>> dic_sub;  // resource → costs
  List<Text> list_full = New;               // resource names listed as full
  List<Text> list_zero = New;               // resource names listed as empty
  List<Text> list_dead_pd = New;            // persons who died
  int addTX_LS = 0;                         // amount shown when not 0
  int zm_num = 0;
  int add_lq = 0;  // spirit energy of the training ground
  FIELDS_OF(WS_SLM_GetDF_ResRC, WS_NormalRC, dic_add, dic_sub, list_full, list_zero, list_dead_pd,
            addTX_LS, zm_num, add_lq)
};
inline const Message<NoBody, WS_SLM_GetDF_ResRC> kSLM_GetDF_Res{WS_Enum::WS_SLM_GetDF_Res};

// 3613: upgrades a building.
struct WS_SLM_Up_BuidingC : Record {
  Text n;  // building
  FIELDS(WS_SLM_Up_BuidingC, n)
};
struct WS_SLM_Up_BuidingRC : WS_NormalRC {
  Ptr<DB_Free4MapRes> m_oRes;  // resources afterwards
  FIELDS_OF(WS_SLM_Up_BuidingRC, WS_NormalRC, m_oRes)
};
inline const Message<WS_SLM_Up_BuidingC, WS_SLM_Up_BuidingRC> kSLM_Up_Buiding{
    WS_Enum::WS_SLM_Up_Buiding};

// 3614: speeds an upgrade up.
struct WS_SLM_Up_QuickC : Record {
  bool isPre = false;  // only ask the time left
  Text type;           // payment kind
  Text n;              // building
  int num = 0;         // quantity
  FIELDS(WS_SLM_Up_QuickC, isPre, type, n, num)
};
struct WS_SLM_Up_QuickRC : WS_NormalRC {
  int nowT = 0;
  int xy_num = 0;              // the jade balance now
  int subT = 0;                // time taken off
  Ptr<DB_Free4MapRes> m_oRes;  // resources afterwards
  FIELDS_OF(WS_SLM_Up_QuickRC, WS_NormalRC, nowT, xy_num, subT, m_oRes)
};
inline const Message<WS_SLM_Up_QuickC, WS_SLM_Up_QuickRC> kSLM_Up_Quick{WS_Enum::WS_SLM_Up_Quick};

// 3615: researches.
struct WS_SLM_ResearchC : Record {
  Text n;  // research item
  FIELDS(WS_SLM_ResearchC, n)
};
struct WS_SLM_ResearchRC : WS_NormalRC {
  Ptr<DB_Free4MapRes> res;  // resources afterwards
  FIELDS_OF(WS_SLM_ResearchRC, WS_NormalRC, res)
};
inline const Message<WS_SLM_ResearchC, WS_SLM_ResearchRC> kSLM_Research{WS_Enum::WS_SLM_Research};

// 3616: a person leaves the abode.
struct WS_SLM_PD_LeftC : Record {
  Text n;  // person leaving the abode
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_SLM_PD_LeftC, n, s_e)
};
struct WS_SLM_PD_LeftRC : WS_NormalRC {
  FIELDS_OF(WS_SLM_PD_LeftRC, WS_NormalRC)
};
inline const Message<WS_SLM_PD_LeftC, WS_SLM_PD_LeftRC> kSLM_PD_Left{WS_Enum::WS_SLM_PD_Left};

// 3617: posts a person to a building.
struct WS_SLM_FeiPeiPD_C : Record {
  Text pd_n;      // person
  Text to_build;  // building assigned to
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_SLM_FeiPeiPD_C, pd_n, to_build, s_e)
};
struct WS_SLM_FeiPeiPD_RC : WS_NormalRC {
  Ptr<DB_Free4MapRes> res;  // resources afterwards
  FIELDS_OF(WS_SLM_FeiPeiPD_RC, WS_NormalRC, res)
};
inline const Message<WS_SLM_FeiPeiPD_C, WS_SLM_FeiPeiPD_RC> kSLM_FeiPeiPD{WS_Enum::WS_SLM_FeiPeiPD};

// 3618: recruits disciples.
struct WS_SLM_JT_ZhaoShouC : WS_NumCheck {
  FIELDS_OF(WS_SLM_JT_ZhaoShouC, WS_NumCheck)
};
struct WS_SLM_JT_ZhaoShouRC : WS_NormalRC {
  Ptr<MapSL_JunTuan> jt_d;  // legion afterwards
  Ptr<DB_Free4MapRes> res;  // resources afterwards
  FIELDS_OF(WS_SLM_JT_ZhaoShouRC, WS_NormalRC, jt_d, res)
};
inline const Message<WS_SLM_JT_ZhaoShouC, WS_SLM_JT_ZhaoShouRC> kSLM_JT_ZhaoShou{
    WS_Enum::WS_SLM_JT_ZhaoShou};

// 3619: dismisses disciples.
struct WS_SLM_JT_QianShanC : WS_NumCheck {
  int jj_idx = 0;  // realm index of the troops dismissed
  FIELDS_OF(WS_SLM_JT_QianShanC, WS_NumCheck, jj_idx)
};
struct WS_SLM_JT_QianShanRC : WS_NormalRC {
  Ptr<MapSL_JunTuan> jt_d;  // legion afterwards
  FIELDS_OF(WS_SLM_JT_QianShanRC, WS_NormalRC, jt_d)
};
inline const Message<WS_SLM_JT_QianShanC, WS_SLM_JT_QianShanRC> kSLM_JT_QianShan{
    WS_Enum::WS_SLM_JT_QianShan};

// 3620: the legion's losses in a fight.
struct WS_SLM_JT_ShowZS_WinRC : Record {
  Ptr<Sub4ZhanShunRC> sz_rc;  // battle report of the legion
  FIELDS(WS_SLM_JT_ShowZS_WinRC, sz_rc)
};
inline const Push<WS_SLM_JT_ShowZS_WinRC> kSLM_JT_ShowZS_Win{WS_Enum::WS_SLM_JT_ShowZS_Win};

// 3621: sets whether the legion joins fights.
struct WS_SLM_JT_SetJoinBattleC : Record {
  bool b = false;
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_SLM_JT_SetJoinBattleC, b, s_e)
};
struct WS_SLM_JT_SetJoinBattleRC : WS_NormalRC {
  Ptr<MapSL_JunTuan> jt_d;  // legion afterwards
  FIELDS_OF(WS_SLM_JT_SetJoinBattleRC, WS_NormalRC, jt_d)
};
inline const Message<WS_SLM_JT_SetJoinBattleC, WS_SLM_JT_SetJoinBattleRC> kSLM_JT_SetJoinBattle{
    WS_Enum::WS_SLM_JT_SetJoinBattle};

// 3622: sets whether the legion trains by itself.
struct WS_SLM_JT_SetAutoFlushC : Record {
  bool b = false;
  FIELDS(WS_SLM_JT_SetAutoFlushC, b)
};
struct WS_SLM_JT_SetAutoFlushRC : WS_NormalRC {
  Ptr<MapSL_JunTuan> jt_d;  // legion afterwards
  FIELDS_OF(WS_SLM_JT_SetAutoFlushRC, WS_NormalRC, jt_d)
};
inline const Message<WS_SLM_JT_SetAutoFlushC, WS_SLM_JT_SetAutoFlushRC> kSLM_JT_SetAutoFlush{
    WS_Enum::WS_SLM_JT_SetAutoFlush};

// 3623: a person joins the abode.
struct WS_SLM_PD_JoinC : Record {
  Text n;  // person joining the abode
  FIELDS(WS_SLM_PD_JoinC, n)
};
struct WS_SLM_PD_JoinRC : WS_NormalRC {
  FIELDS_OF(WS_SLM_PD_JoinRC, WS_NormalRC)
};
inline const Message<WS_SLM_PD_JoinC, WS_SLM_PD_JoinRC> kSLM_PD_Join{WS_Enum::WS_SLM_PD_Join};
