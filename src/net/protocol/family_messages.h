#pragma once
// Marriage, children and inheritance.

#include "data/pd_sd.h"
#include "data/save_data.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

// 450: shares a room with a spouse.
struct WS_FreeJZ_TongFangC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text n;  // the person (key of the save's person table)
  FIELDS(WS_FreeJZ_TongFangC, s_e, n)
};
struct WS_FreeJZ_TongFangRC : WS_NormalRC {
  Text n;       // the person (key of the save's person table)
  int hyT = 0;  // pregnancy time; 0 means nothing happened
  FIELDS_OF(WS_FreeJZ_TongFangRC, WS_NormalRC, n, hyT)
};
inline const Message<WS_FreeJZ_TongFangC, WS_FreeJZ_TongFangRC> kFreeJZ_TongFang{
    WS_Enum::WS_FreeJZ_TongFang};

// 451: asks when a child is due.
struct WS_FreeJZ_HuaiYunT_C : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text n;  // the person (key of the save's person table)
  FIELDS(WS_FreeJZ_HuaiYunT_C, s_e, n)
};
struct WS_FreeJZ_HuaiYunT_RC : WS_NormalRC {
  int t = 0;  // expected time in server time
  Text n;     // the wife
  FIELDS_OF(WS_FreeJZ_HuaiYunT_RC, WS_NormalRC, t, n)
};
inline const Message<WS_FreeJZ_HuaiYunT_C, WS_FreeJZ_HuaiYunT_RC> kFreeJZ_HuaiYunT{
    WS_Enum::WS_FreeJZ_HuaiYunT};

// 471: names a child.
struct WS_FreePD_Son_Set_NameC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text n;     // the person (key of the save's person table)
  Text newN;  // the new name
  FIELDS(WS_FreePD_Son_Set_NameC, s_e, n, newN)
};
struct WS_FreePD_Son_Set_NameRC : Record {
  bool isSuc = false;  // the name was accepted
  Text n;              // old key
  Text newN;           // new name
  FIELDS(WS_FreePD_Son_Set_NameRC, isSuc, n, newN)
};
inline const Message<WS_FreePD_Son_Set_NameC, WS_FreePD_Son_Set_NameRC> kFreePD_Son_Set_Name{
    WS_Enum::WS_FreePD_Son_Set_Name};

// 472: gives a child money.
struct WS_FreePD_Son_GeiYuC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text n;  // the person (key of the save's person table)
  FIELDS(WS_FreePD_Son_GeiYuC, s_e, n)
};
struct WS_FreePD_Son_GeiYuRC : WS_NormalRC {
  bool b = false;  // false: not enough money
  FIELDS_OF(WS_FreePD_Son_GeiYuRC, WS_NormalRC, b)
};
inline const Message<WS_FreePD_Son_GeiYuC, WS_FreePD_Son_GeiYuRC> kFreePD_Son_GeiYu{
    WS_Enum::WS_FreePD_Son_GeiYu};

// 473: lets a child retire.
struct WS_FreePD_Son_YinJuC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text n;  // the person (key of the save's person table)
  FIELDS(WS_FreePD_Son_YinJuC, s_e, n)
};
struct WS_FreePD_Son_YinJuRC : WS_NormalRC {
  bool b = false;  // the child retired
  FIELDS_OF(WS_FreePD_Son_YinJuRC, WS_NormalRC, b)
};
inline const Message<WS_FreePD_Son_YinJuC, WS_FreePD_Son_YinJuRC> kFreePD_Son_YinJu{
    WS_Enum::WS_FreePD_Son_YinJu};

// 474: a child has left the save.
struct WS_FreePD_Son_RemoveRC : Record {
  Text n;  // the person to remove from the save
  FIELDS(WS_FreePD_Son_RemoveRC, n)
};
inline const Push<WS_FreePD_Son_RemoveRC> kFreePD_Son_Remove{WS_Enum::WS_FreePD_Son_Remove};

// 418: lists the children who can inherit.
struct WS_PD_GetSonSaveRC : WS_NormalRC {
  List<Ptr<PD_SD>> list;  // the children that can inherit
  FIELDS_OF(WS_PD_GetSonSaveRC, WS_NormalRC, list)
};
inline const Message<NoBody, WS_PD_GetSonSaveRC> kPD_GetSonSave{WS_Enum::WS_PD_GetSonSave};

// 1013: hands the save on to an heir.
struct WS_FreeFS_ChuanChengC : Record {
  Text n;  // the person who inherits
  FIELDS(WS_FreeFS_ChuanChengC, n)
};
struct WS_FreeFS_ChuanChengRC : WS_NormalRC {
  Text sd;  // the new save as JSON text
  FIELDS_OF(WS_FreeFS_ChuanChengRC, WS_NormalRC, sd)
};
inline const Message<WS_FreeFS_ChuanChengC, WS_FreeFS_ChuanChengRC> kFreeFS_ChuanCheng{
    WS_Enum::WS_FreeFS_ChuanCheng};
