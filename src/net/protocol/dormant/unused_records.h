/*
 * Plain data holders in the same form as the live messages: defaults in the member initializers
 * and one macro per struct that lists its fields. Structs built on Record use FIELDS, while
 * replies built on WS_NormalRC use FIELDS_OF, which also names that base. A new member must be
 * added to the macro list as well, since the macro sees just the names it is given. To put a
 * record into use, a Message or Push constant has to pair it with a WS_Enum value, as the other
 * protocol headers do.
 */
#pragma once
// Records of the protocol that no message of this client carries.

#include "community/rules/chat_records.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/cheng_hao_data.h"
#include "data/goods_info_data.h"
#include "data/save_data.h"
#include "net/protocol/auction_messages.h"
#include "net/protocol/base_records.h"
#include "net/protocol/chat_messages.h"
#include "trade/rules/auction_records.h"

// How jade was bought.
ENUM(XY_BuyE, AppStore, WeiXin, ZhiFuBao, Ads)

struct WS_DayEndC : Record {
  Text SD;
  FIELDS(WS_DayEndC, SD)
};

// The save travels as one string inside the record, so its JSON has to be parsed in a second step
// after the record itself is read.
struct WS_DayNormalRankC : Record {
  Text data;  // the save game as JSON text
  FIELDS(WS_DayNormalRankC, data)
};

// Gain and loss are separate amounts, both 0 at first, so an untouched record asks for no change.
// Two defaults are not zero or false: lv starts at 1 and isPostMsg at true, so a sender that wants
// no message must clear it.
struct FlushPD_Bag4SeverC : Record {
  Text b_n;
  double add = 0, sub = 0;
  int id = 0;
  bool isShowCenter = false;
  int lv = 1;
  Text baseN = "";
  bool isPostMsg = true, isSend = false, is_BD = false, isBD_Sub = false;
  Ptr<LianQiID> lq_d;
  Ptr<GoodsInfoData> gid;
  bool isSaveDB = false;
  Ptr<LianQiFuID> lqf_d;
  int lq_zz = 0;
  FIELDS(FlushPD_Bag4SeverC, b_n, add, sub, id, isShowCenter, lv, baseN, isPostMsg, isSend, is_BD,
         isBD_Sub, lq_d, gid, isSaveDB, lqf_d, lq_zz)
};

struct FlushPD_Bag4SeverRC : WS_NormalRC {
  FIELDS_OF(FlushPD_Bag4SeverRC, WS_NormalRC)
};

struct SetChatNumC : Record {
  int id = 0, chatNum = 0;
  FIELDS(SetChatNumC, id, chatNum)
};

// yzm is an int, so leading zeros are not kept: 0123 and 123 typed as digits give the same value.
struct WS_Check_PhoneC : Record {
  int id = 0, yzm = 0;
  Text phone;
  bool isGet = false;
  FIELDS(WS_Check_PhoneC, id, yzm, phone, isGet)
};

struct WS_Check_PhoneRC : WS_NormalRC {
  bool isGet = false;
  Text phone;
  FIELDS_OF(WS_Check_PhoneRC, WS_NormalRC, isGet, phone)
};

struct WS_FreeAddCH4SeverC : Record {
  int id = 0;
  Ptr<ChengHaoOne> addOne;
  FIELDS(WS_FreeAddCH4SeverC, id, addOne)
};

struct WS_GoodsUseC : Record {
  Text n;
  FIELDS(WS_GoodsUseC, n)
};

struct WS_GoodsUseRC : WS_NormalRC {
  FIELDS_OF(WS_GoodsUseRC, WS_NormalRC)
};

struct WS_LoginC : Record {
  Text id;
  bool isIos = false;
  FIELDS(WS_LoginC, id, isIos)
};

struct WS_ResetRole4RoomC : Record {
  int yj_id = 0;
  FIELDS(WS_ResetRole4RoomC, yj_id)
};

struct WS_CreateRole4YJ_C : Record {
  FIELDS(WS_CreateRole4YJ_C)
};

struct WS_FreeChangeCity4OtherC : Record {
  Text pos, name, battleID;
  FIELDS(WS_FreeChangeCity4OtherC, pos, name, battleID)
};

// num is stored beside the list and not computed from it, so whoever fills the record sets both.
struct WS_FreeGetChatListRC_DB_One : Record {
  int num = 0;
  List<Ptr<WS_FreeGetChatListRC_One>> list = New;
  FIELDS(WS_FreeGetChatListRC_DB_One, num, list)
};

struct WS_FreeGetXZJ_InfoRC : WS_NormalRC {
  FIELDS_OF(WS_FreeGetXZJ_InfoRC, WS_NormalRC)
};

struct WS_FreeGetB_WeiGongGetDefRC : WS_NormalRC {
  // Declared without New, unlike the other containers in these records, so it begins in its
  // default state.
  List<Text> def;
  FIELDS_OF(WS_FreeGetB_WeiGongGetDefRC, WS_NormalRC, def)
};

struct WS_FreeSL_GetInfoRC_One : Record {
  int sum_ft = 0, city_num = 0;
  Text top_pd_name;
  FIELDS(WS_FreeSL_GetInfoRC_One, sum_ft, city_num, top_pd_name)
};

struct WS_FreeSL_GetInfoRC : WS_NormalRC {
  Dic<Text, Ptr<WS_FreeSL_GetInfoRC_One>> dic = New;
  FIELDS_OF(WS_FreeSL_GetInfoRC, WS_NormalRC, dic)
};

struct WS_FreeSL_GetOneInfoC : Record {
  int zy = 0;
  FIELDS(WS_FreeSL_GetOneInfoC, zy)
};

struct WS_FreeSL_GetOneInfoRC_One : Record {
  int id = 0, cityNum = 0, ft = 0, sl_num = 0, res_city_num = 0;
  Text nick;
  FIELDS(WS_FreeSL_GetOneInfoRC_One, id, cityNum, ft, sl_num, res_city_num, nick)
};

struct WS_FreeSL_WH_One : Record {
  List<Text> pos_list = New;
  int num = 0, init_num = 0;
  FIELDS(WS_FreeSL_WH_One, pos_list, num, init_num)
};

// Two separate dictionaries keyed by text; nothing here requires a key of one to appear in the
// other.
struct WS_FreeSL_GetOneInfoRC : WS_NormalRC {
  Dic<Text, Ptr<WS_FreeSL_GetOneInfoRC_One>> dic = New;
  Dic<Text, Ptr<WS_FreeSL_WH_One>> wh_dic = New;
  FIELDS_OF(WS_FreeSL_GetOneInfoRC, WS_NormalRC, dic, wh_dic)
};

struct WS_FreeSL_LQ_JL_C : Record {
  int id = 0;
  FIELDS(WS_FreeSL_LQ_JL_C, id)
};

struct WS_FreeSL_NeedShowLQ_C : Record {
  int id = 0;
  FIELDS(WS_FreeSL_NeedShowLQ_C, id)
};

struct WS_FreeFS_GetSonLS_C : Record {
  int id = 0;
  FIELDS(WS_FreeFS_GetSonLS_C, id)
};

// An untouched record names YueKa_Son, so a sender working on another save kind must set s_e.
struct WS_FreeFS_TanXunLS_C : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_FreeFS_TanXunLS_C, s_e)
};

struct WS_FreeFS_TiYanRC : WS_NormalRC {
  FIELDS_OF(WS_FreeFS_TiYanRC, WS_NormalRC)
};

struct WS_FreeFS_GetYueKaC : Record {
  FIELDS(WS_FreeFS_GetYueKaC)
};

// Message 1503 takes WS_FreeLS_LianQiRC as its reply instead, which has the same single field n.
struct WS_FreeLS_QiangHuaRC : WS_NormalRC {
  Text n;
  FIELDS_OF(WS_FreeLS_QiangHuaRC, WS_NormalRC, n)
};

// Message 1654 sends NoBody in place of this empty request.
struct WS_FreeHD_TiaoZhan_ListC : Record {
  FIELDS(WS_FreeHD_TiaoZhan_ListC)
};

struct WS_FreePM_JingPaiSubBackLS_C : Record {
  Ptr<WS_FreePM_JingPaiC> c;
  Ptr<PaiMaiOneC> last;
  Ptr<ChatRC_One4PaiMaiJP> jp;
  FIELDS(WS_FreePM_JingPaiSubBackLS_C, c, last, jp)
};

struct XY_BuyC : Record {
  Text t, explain1, c_id;
  int num = 0;
  XY_BuyE e = XY_BuyE::AppStore;
  FIELDS(XY_BuyC, t, explain1, c_id, num, e)
};

// Wraps the purchase as a nested record, so c must be set before its fields can be read.
struct WS_Buy4XY_C : Record {
  Ptr<XY_BuyC> c;
  FIELDS(WS_Buy4XY_C, c)
};

struct WS_Buy4XY_RC : WS_NormalRC {
  int xy = 0;
  FIELDS_OF(WS_Buy4XY_RC, WS_NormalRC, xy)
};

struct WS_ZM_CreateRC : WS_NormalRC {
  FIELDS_OF(WS_ZM_CreateRC, WS_NormalRC)
};

struct WS_ZM_InC : Record {
  FIELDS(WS_ZM_InC)
};

struct WS_ZM_NPC_KeTouRC : WS_NormalRC {
  FIELDS_OF(WS_ZM_NPC_KeTouRC, WS_NormalRC)
};

// Message 2501 is answered with WS_FreeSetWG_RC, not with this record.
struct WS_LD_PD_ResetJD_RC : WS_NormalRC {
  FIELDS_OF(WS_LD_PD_ResetJD_RC, WS_NormalRC)
};

struct WS_FR_DuanJiaoRC : WS_NormalRC {
  int id = 0;
  FIELDS_OF(WS_FR_DuanJiaoRC, WS_NormalRC, id)
};

struct WS_UI_IsBangDingC : Record {
  int id = 0;
  Text type, uid;
  FIELDS(WS_UI_IsBangDingC, id, type, uid)
};

struct WS_UI_IsBangDingRC : WS_NormalRC {
  bool isHave = false;
  FIELDS_OF(WS_UI_IsBangDingRC, WS_NormalRC, isHave)
};

struct WS_UI_FengXiangRC : WS_NormalRC {
  Text yqm;  // invitation code to share
  FIELDS_OF(WS_UI_FengXiangRC, WS_NormalRC, yqm)
};

struct WS_UI_YaoQingC : Record {
  Text yqm;
  FIELDS(WS_UI_YaoQingC, yqm)
};

struct WS_UI_YaoQingRC : WS_NormalRC {
  FIELDS_OF(WS_UI_YaoQingRC, WS_NormalRC)
};

struct WS_MI_GetShouCangRC : WS_NormalRC {
  Dic<Text, Ptr<GoodsInfoData>> dic = New;
  FIELDS_OF(WS_MI_GetShouCangRC, WS_NormalRC, dic)
};

struct WS_SLM_JLZ_AddLsRC : WS_NormalRC {
  FIELDS_OF(WS_SLM_JLZ_AddLsRC, WS_NormalRC)
};

struct WS_SLM_JT_SetJoinBattleC4Http : Record {
  int id = 0;
  bool b = false;
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_SLM_JT_SetJoinBattleC4Http, id, b, s_e)
};

// The report stays nested under c, and len is a separate value that the sender fills in; it does
// not follow changes to c.
struct WS_ReportErrorHttpC : Record {
  Ptr<WS_ReportErrorC> c;
  int len = 0;
  FIELDS(WS_ReportErrorHttpC, c, len)
};

struct SubXY_C4Http : Record {
  int id = 0, sub_xy = 0;
  FIELDS(SubXY_C4Http, id, sub_xy)
};

// Same shape as WS_Buy4XY_RC: the common reply base plus one xy value.
struct SubXY_RC4Http : WS_NormalRC {
  int xy = 0;
  FIELDS_OF(SubXY_RC4Http, WS_NormalRC, xy)
};
