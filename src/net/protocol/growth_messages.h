#pragma once
// Arts, attributes, talents, titles and the five elements.

#include "data/pd_sd.h"
#include "data/person_records.h"
#include "data/save_data.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"
#include "trade/rules/market_kinds.h"

// 556: learns an art.
struct WS_FreeWuGongLearnC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text n;                                               // martial art
  Text m_sPD_Name;                                      // the learning person
  int idx = 0;                                          // slot
  SWBPOneClickType _type = SWBPOneClickType::NullEnum;  // button pressed
  FIELDS(WS_FreeWuGongLearnC, s_e, n, m_sPD_Name, idx, _type)
};
struct WS_FreeWuGongLearnRC : WS_NormalRC {
  Text n;                                               // martial art
  Text pd_n;                                            // the learning person
  int sp_n = 0;                                         // slot
  SWBPOneClickType _type = SWBPOneClickType::NullEnum;  // button pressed
  FIELDS_OF(WS_FreeWuGongLearnRC, WS_NormalRC, n, pd_n, sp_n, _type)
};
inline const Message<WS_FreeWuGongLearnC, WS_FreeWuGongLearnRC> kFreeWuGongLearn{
    WS_Enum::WS_FreeWuGongLearn};

// 568: puts an art into a slot.
struct WS_FreeSetWG_C : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text n;           // martial art
  Text pd_n;        // the person
  int idx = 0;      // slot
  Text state_type;  // panel kind
  FIELDS(WS_FreeSetWG_C, s_e, n, pd_n, idx, state_type)
};
struct WS_FreeSetWG_RC : WS_NormalRC {
  Text n;       // martial art
  int idx = 0;  // slot
  FIELDS_OF(WS_FreeSetWG_RC, WS_NormalRC, n, idx)
};
inline const Message<WS_FreeSetWG_C, WS_FreeSetWG_RC> kFreeSetWG{WS_Enum::WS_FreeSetWG};

// 3203: studies an art.
struct WS_MI_CanWuGF_C : Record {
  Text n;     // martial art
  Text pd_n;  // the person
  FIELDS(WS_MI_CanWuGF_C, n, pd_n)
};
struct WS_MI_CanWuGF_RC : WS_NormalRC {
  FIELDS_OF(WS_MI_CanWuGF_RC, WS_NormalRC)
};
inline const Message<WS_MI_CanWuGF_C, WS_MI_CanWuGF_RC> kMI_CanWuGF{WS_Enum::WS_MI_CanWuGF};

// 2952: breaks through the limit of an art.
struct WS_TD_TuPoC : Record {
  Text n;     // martial art
  Text pd_n;  // the person
  FIELDS(WS_TD_TuPoC, n, pd_n)
};
struct WS_TD_TuPoRC : WS_NormalRC {
  FIELDS_OF(WS_TD_TuPoRC, WS_NormalRC)
};
inline const Message<WS_TD_TuPoC, WS_TD_TuPoRC> kTD_TuPo{WS_Enum::WS_TD_TuPo};

// 567: spends attribute points.
struct WS_FreeJiaDianC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text tag;               // the person
  Dic<Text, int> dicAdd;  // attribute → points added
  Text state_type;        // panel kind
  FIELDS(WS_FreeJiaDianC, s_e, tag, dicAdd, state_type)
};
struct WS_FreeJiaDianRC : WS_NormalRC {
  FIELDS_OF(WS_FreeJiaDianRC, WS_NormalRC)
};
inline const Message<WS_FreeJiaDianC, WS_FreeJiaDianRC> kFreeJiaDian{WS_Enum::WS_FreeJiaDian};

// 3202: resets the attribute points.
struct WS_MI_ChongZhiJiaDianRC : WS_NormalRC {
  FIELDS_OF(WS_MI_ChongZhiJiaDianRC, WS_NormalRC)
};
inline const Message<NoBody, WS_MI_ChongZhiJiaDianRC> kMI_ChongZhiJiaDian{
    WS_Enum::WS_MI_ChongZhiJiaDian};

// 575: changes a talent.
struct WS_FreeChangeTF_C : Record {
  Text pd_name;  // the person
  Text tf_name;  // talent chosen
  Text to_idx;   // target slot
  Text type;     // talent set
  FIELDS(WS_FreeChangeTF_C, pd_name, tf_name, to_idx, type)
};
struct WS_FreeChangeTF_RC : WS_NormalRC {
  Text type;  // talent set changed
  FIELDS_OF(WS_FreeChangeTF_RC, WS_NormalRC, type)
};
inline const Message<WS_FreeChangeTF_C, WS_FreeChangeTF_RC> kFreeChangeTF{WS_Enum::WS_FreeChangeTF};

// 3303: appraises talents or character.
struct WS_TA_JianDingTF_C : Record {
  Text n;  // what to appraise
  FIELDS(WS_TA_JianDingTF_C, n)
};
struct WS_TA_JianDingTF_RC : WS_NormalRC {
  Text n;  // "性格", "善" or "恶" lead to different results
  FIELDS_OF(WS_TA_JianDingTF_RC, WS_NormalRC, n)
};
inline const Message<WS_TA_JianDingTF_C, WS_TA_JianDingTF_RC> kTA_JianDingTF{
    WS_Enum::WS_TA_JianDingTF};

// 3307: resets the talents.
struct WS_TA_ResetTF_RC : WS_NormalRC {
  FIELDS_OF(WS_TA_ResetTF_RC, WS_NormalRC)
};
inline const Message<NoBody, WS_TA_ResetTF_RC> kTA_ResetTF{WS_Enum::WS_TA_ResetTF};

// 577: chooses the title to wear.
struct WS_FreeChangeCH_C : Record {
  Text s;  // title chosen
  FIELDS(WS_FreeChangeCH_C, s)
};
struct WS_FreeChangeCH_RC : WS_NormalRC {
  FIELDS_OF(WS_FreeChangeCH_RC, WS_NormalRC)
};
inline const Message<WS_FreeChangeCH_C, WS_FreeChangeCH_RC> kFreeChangeCH{WS_Enum::WS_FreeChangeCH};

// 3205: changes a battle setting.
struct WS_MI_SetB_AI_C : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text pd_name;   // the person
  Text key;       // AI setting chosen
  Text value;     // its new value
  Text type;      // panel kind
  int minHP = 0;  // HP threshold typed; −1000000 when the setting takes none
  FIELDS(WS_MI_SetB_AI_C, s_e, pd_name, key, value, type, minHP)
};
struct WS_MI_SetB_AI_RC : WS_NormalRC {
  FIELDS_OF(WS_MI_SetB_AI_RC, WS_NormalRC)
};
inline const Message<WS_MI_SetB_AI_C, WS_MI_SetB_AI_RC> kMI_SetB_AI{WS_Enum::WS_MI_SetB_AI};

// 2800: converts element experience.
struct WS_WH_ZhuanHuaC : Record {
  bool isB = false;  // convert into body (true) or cultivation experience
  int num = 0;       // amount
  Text pd_n;         // the person
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_WH_ZhuanHuaC, isB, num, pd_n, s_e)
};
struct WS_WH_ZhuanHuaRC : WS_NormalRC {
  int exp = 0;       // experience
  Ptr<PD_SD> pd_sd;  // the person afterwards
  FIELDS_OF(WS_WH_ZhuanHuaRC, WS_NormalRC, exp, pd_sd)
};
inline const Message<WS_WH_ZhuanHuaC, WS_WH_ZhuanHuaRC> kWH_ZhuanHua{WS_Enum::WS_WH_ZhuanHua};

// 2801: raises an element.
struct WS_WH_UpWuHangC : Record {
  Text n;              // element
  Text pd_n;           // the person
  bool isPre = false;  // only ask for the cost
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_WH_UpWuHangC, n, pd_n, isPre, s_e)
};
struct WS_WH_UpWuHangRC : WS_NormalRC {
  int full_need_exp = 0;  // experience for the full level
  int need_exp = 0;       // experience needed
  Text ls_name;           // cost item
  int ls_num = 0;         // cost amount
  Ptr<PD_WH_D> m_oWH;     // the person's five elements afterwards
  bool isPre = false;
  FIELDS_OF(WS_WH_UpWuHangRC, WS_NormalRC, full_need_exp, need_exp, ls_name, ls_num, m_oWH, isPre)
};
inline const Message<WS_WH_UpWuHangC, WS_WH_UpWuHangRC> kWH_UpWuHang{WS_Enum::WS_WH_UpWuHang};

// 2802: appraises the aptitudes for the elements.
struct WS_WH_JianDingRC : WS_NormalRC {
  Dic<Text, int> m_oDicZZ = New;  // element → aptitude
  int avg_num = 0;                // average aptitude
  FIELDS_OF(WS_WH_JianDingRC, WS_NormalRC, m_oDicZZ, avg_num)
};
inline const Message<NoBody, WS_WH_JianDingRC> kWH_JianDing{WS_Enum::WS_WH_JianDing};
