#pragma once
// The sects of players.

#include "community/rules/sect_records.h"
#include "data/learn_skill.h"
#include "net/protocol/base_records.h"
#include "net/protocol/goods_messages.h"
#include "net/protocol/message.h"

// 2400: founds a sect.
struct WS_ZM_CreateC : Record {
  Text name;  // sect name
  FIELDS(WS_ZM_CreateC, name)
};
inline const Message<WS_ZM_CreateC, WS_FreeHuiShouRC> kZM_Create{WS_Enum::WS_ZM_Create};

// 2401: enters the grounds of the player's sect.
struct WS_ZM_InRC : WS_NormalRC {
  FIELDS_OF(WS_ZM_InRC, WS_NormalRC)
};
inline const Message<NoBody, WS_ZM_InRC> kZM_In{WS_Enum::WS_ZM_In};

// What a request from a cell of the sect's grounds begins with.
struct ZM_BaseC : Record {
  int x = 0, y = 0;
  FIELDS(ZM_BaseC, x, y)
};

// 2402: looks at a sect.
struct WS_ZM_ChaKanC : ZM_BaseC {
  int checkID = 0;  // sect to look at
  FIELDS_OF(WS_ZM_ChaKanC, ZM_BaseC, checkID)
};
struct WS_ZM_ChaKanRC : WS_NormalRC {
  Ptr<ZM_BaseInfoRC> zm_rc;  // the sect's information
  int min_ft = 0;            // lowest combat power to join
  FIELDS_OF(WS_ZM_ChaKanRC, WS_NormalRC, zm_rc, min_ft)
};
inline const Message<WS_ZM_ChaKanC, WS_ZM_ChaKanRC> kZM_ChaKan{WS_Enum::WS_ZM_ChaKan};

// 2403: appoints or dismisses the holder of a post.
struct WS_ZM_RenMianC : ZM_BaseC {
  bool isPre = false;   // only ask
  bool isRenM = false;  // appoint (true) or dismiss
  int idx = 0;          // office index
  int id = 0;           // member id
  FIELDS_OF(WS_ZM_RenMianC, ZM_BaseC, isPre, isRenM, idx, id)
};
struct WS_ZM_RenMianRC : WS_NormalRC {
  bool isPre = false;
  bool isRenM = false;       // appoint or dismiss
  Ptr<ZM_BaseInfoRC> zm_rc;  // the sect's information
  FIELDS_OF(WS_ZM_RenMianRC, WS_NormalRC, isPre, isRenM, zm_rc)
};
inline const Message<WS_ZM_RenMianC, WS_ZM_RenMianRC> kZM_RenMian{WS_Enum::WS_ZM_RenMian};

// 2404: asks for a member's nickname.
struct WS_ZM_GetNameC : Record {
  int id = 0;   // member id
  int idx = 0;  // office index
  FIELDS(WS_ZM_GetNameC, id, idx)
};
struct WS_ZM_GetNameRC : WS_NormalRC {
  Text nick;    // member nickname
  int idx = 0;  // office index
  int id = 0;   // member id
  FIELDS_OF(WS_ZM_GetNameRC, WS_NormalRC, nick, idx, id)
};
inline const Message<WS_ZM_GetNameC, WS_ZM_GetNameRC> kZM_GetName{WS_Enum::WS_ZM_GetName};

// 2405: joins a sect.
struct WS_ZM_JoinC : Record {
  int zm_id = 0;         // sect id
  bool isCheck = false;  // only ask
  FIELDS(WS_ZM_JoinC, zm_id, isCheck)
};
struct WS_ZM_JoinRC : WS_NormalRC {
  bool isCheck = false;
  Text name;  // sect name
  FIELDS_OF(WS_ZM_JoinRC, WS_NormalRC, isCheck, name)
};
inline const Message<WS_ZM_JoinC, WS_ZM_JoinRC> kZM_Join{WS_Enum::WS_ZM_Join};

// One member.
struct WS_ZM_AllPD_One : Record {
  Text nick;         // nickname
  int ft = 0;        // combat power
  int gx = 0;        // contribution
  int max_gx = 0;    // highest contribution
  int id = 0;        // member id
  int loginDay = 0;  // last login day
  FIELDS(WS_ZM_AllPD_One, nick, ft, gx, max_gx, id, loginDay)
};

// 2406: a page of the members.
struct WS_ZM_AllPD_C : Record {
  int zm_id = 0;  // sect id
  int page = 0;   // page number (1 first)
  FIELDS(WS_ZM_AllPD_C, zm_id, page)
};
struct WS_ZM_AllPD_RC : WS_NormalRC {
  List<Ptr<WS_ZM_AllPD_One>> list = New;  // members of the page
  int page = 0;
  bool isZongZhu = false;  // the player leads the sect
  FIELDS_OF(WS_ZM_AllPD_RC, WS_NormalRC, list, page, isZongZhu)
};
inline const Message<WS_ZM_AllPD_C, WS_ZM_AllPD_RC> kZM_AllPD{WS_Enum::WS_ZM_AllPD};

// 2407: lists the sect's skills.
struct WS_ZM_WuDaoListC : ZM_BaseC {
  bool isLearn = false;  // the learning view
  FIELDS_OF(WS_ZM_WuDaoListC, ZM_BaseC, isLearn)
};
struct WS_ZM_WuDaoListRC : WS_NormalRC {
  Dic<Text, Ptr<ZM_SkillC>> dic = New;  // skill name → sect skill
  int ls = 0;                           // spirit stones
  int lq = 0;                           // spirit energy
  int gx = 0;                           // contribution
  int max_lq = 0;                       // highest spirit energy
  int lv = 0;                           // level
  Text yx_name;                         // skill being practised
  bool isLearn = false;                 // learning view
  float rate = 0;                       // cost factor of practising
  FIELDS_OF(WS_ZM_WuDaoListRC, WS_NormalRC, dic, ls, lq, gx, max_lq, lv, yx_name, isLearn, rate)
};
inline const Message<WS_ZM_WuDaoListC, WS_ZM_WuDaoListRC> kZM_WuDaoList{WS_Enum::WS_ZM_WuDaoList};

// 2408: has the sect study a skill.
struct WS_ZM_YanXiC : Record {
  Text name;          // skill to practise
  bool isQX = false;  // cancel the practice
  FIELDS(WS_ZM_YanXiC, name, isQX)
};
struct WS_ZM_YanXiRC : WS_NormalRC {
  bool isFlush = false;  // refresh the window
  bool isQX = false;     // the practice was cancelled
  int ls = 0;            // spirit stones now
  int lq = 0;            // spirit energy now
  FIELDS_OF(WS_ZM_YanXiRC, WS_NormalRC, isFlush, isQX, ls, lq)
};
inline const Message<WS_ZM_YanXiC, WS_ZM_YanXiRC> kZM_YanXi{WS_Enum::WS_ZM_YanXi};

// 2409: learns a sect skill.
struct WS_ZM_XueXiC : Record {
  Text name;     // skill to learn
  Text pd_name;  // the learning person
  FIELDS(WS_ZM_XueXiC, name, pd_name)
};
struct WS_ZM_XueXiRC : WS_NormalRC {
  int lq = 0;  // spirit energy now
  int gx = 0;  // contribution now
  FIELDS_OF(WS_ZM_XueXiRC, WS_NormalRC, lq, gx)
};
inline const Message<WS_ZM_XueXiC, WS_ZM_XueXiRC> kZM_XueXi{WS_Enum::WS_ZM_XueXi};

// 2410: donates spirit stones.
struct WS_ZM_JuanXianC : Record {
  int num = 0;  // amount donated
  FIELDS(WS_ZM_JuanXianC, num)
};
struct WS_ZM_JuanXianRC : WS_NormalRC {
  int ls = 0;  // sect spirit stones added
  int gx = 0;  // contribution gained
  FIELDS_OF(WS_ZM_JuanXianRC, WS_NormalRC, ls, gx)
};
inline const Message<WS_ZM_JuanXianC, WS_ZM_JuanXianRC> kZM_JuanXian{WS_Enum::WS_ZM_JuanXian};

// 2411: leaves the sect, or expels a member.
struct WS_ZM_LeaveC : Record {
  bool isZhuChu = false;  // expel a member instead of leaving
  int id = 0;             // member to expel
  FIELDS(WS_ZM_LeaveC, isZhuChu, id)
};
struct WS_ZM_LeaveRC : WS_NormalRC {
  bool isZhuChu = false;  // a member was expelled
  int id = 0;             // the expelled member, removed from the list
  FIELDS_OF(WS_ZM_LeaveRC, WS_NormalRC, isZhuChu, id)
};
inline const Message<WS_ZM_LeaveC, WS_ZM_LeaveRC> kZM_Leave{WS_Enum::WS_ZM_Leave};

// 2412: expands the sect.
struct WS_ZM_KuoJianC : Record {
  bool pre = false;  // only ask for the cost
  FIELDS(WS_ZM_KuoJianC, pre)
};
struct WS_ZM_KuoJianRC : WS_NormalRC {
  int ls = 0;   // spirit stones needed or spent
  int fzd = 0;  // value shown with it
  bool pre = false;
  FIELDS_OF(WS_ZM_KuoJianRC, WS_NormalRC, ls, fzd, pre)
};
inline const Message<WS_ZM_KuoJianC, WS_ZM_KuoJianRC> kZM_KuoJian{WS_Enum::WS_ZM_KuoJian};

// 2413: sets the combat power needed to join.
struct WS_ZM_SetMinFT_C : Record {
  int ft = 0;  // lowest combat power to join
  FIELDS(WS_ZM_SetMinFT_C, ft)
};
struct WS_ZM_SetMinFT_RC : WS_NormalRC {
  FIELDS_OF(WS_ZM_SetMinFT_RC, WS_NormalRC)
};
inline const Message<WS_ZM_SetMinFT_C, WS_ZM_SetMinFT_RC> kZM_SetMinFT{WS_Enum::WS_ZM_SetMinFT};
