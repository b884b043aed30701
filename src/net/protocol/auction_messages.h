#pragma once
// The auction house.

#include "data/save_data.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"
#include "trade/rules/auction_records.h"

// The filter of a search.
struct WS_FreePM_GID_Type4Find : Record {
  Text name;
  Text type;       // goods type
  Text o_type;     // sub-type
  int jj_idx = 0;  // realm index
  int br_lv = 0;   // level; −1 when none is chosen
  bool is_kuaisu = false, is_js = false;
  FIELDS(WS_FreePM_GID_Type4Find, name, type, o_type, jj_idx, br_lv, is_kuaisu, is_js)
};

// 1700: counts the listings of each type.
struct WS_FreePM_GID_TypeC : Record {
  Text type;                           // goods type
  Ptr<WS_FreePM_GID_Type4Find> findD;  // search filter
  FIELDS(WS_FreePM_GID_TypeC, type, findD)
};
struct WS_FreePM_BaseTypeRC : WS_NormalRC {
  Dic<Text, Ptr<PM_InfoNumC>> dic = New;  // goods type → its counts
  FIELDS_OF(WS_FreePM_BaseTypeRC, WS_NormalRC, dic)
};
inline const Message<WS_FreePM_GID_TypeC, WS_FreePM_BaseTypeRC> kFreePM_BaseType{
    WS_Enum::WS_FreePM_BaseType};

// 1701: lists the goods of a type.
struct WS_FreePM_GID_TypeRC : WS_NormalRC {
  List<Ptr<PaiMaiMsgC>> list;  // the offers
  FIELDS_OF(WS_FreePM_GID_TypeRC, WS_NormalRC, list)
};
inline const Message<WS_FreePM_GID_TypeC, WS_FreePM_GID_TypeRC> kFreePM_GID_Type{
    WS_Enum::WS_FreePM_GID_Type};

// 1702: lists the offers of one kind of goods.
struct WS_FreePM_GID_NameC : Record {
  Text n;
  int page = 0;
  int min = 0;        // lowest price
  int max = 0;        // highest price
  bool isTZ = false;  // filter flag of the search window
  bool is_js = false;
  FIELDS(WS_FreePM_GID_NameC, n, page, min, max, isTZ, is_js)
};
struct WS_FreePM_GID_NameRC : WS_NormalRC {
  List<Ptr<PaiMaiMsgC>> list;  // the offers
  int page = 0;
  FIELDS_OF(WS_FreePM_GID_NameRC, WS_NormalRC, list, page)
};
inline const Message<WS_FreePM_GID_NameC, WS_FreePM_GID_NameRC> kFreePM_GID_Name{
    WS_Enum::WS_FreePM_GID_Name};

// 1703: fetches one listing with its bids.
struct WS_FreePM_GID_BuyOneC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  int pm_id = 0;        // offer id
  bool isFrom = false;  // not filled by the client
  bool isGZ = false;
  FIELDS(WS_FreePM_GID_BuyOneC, s_e, pm_id, isFrom, isGZ)
};
struct WS_FreePM_GID_BuyOneRC : WS_NormalRC {
  List<Ptr<PaiMaiOneC>> list_His;  // bid history; absent: none
  Ptr<PaiMaiMsgC> msgC;            // the offer
  Text nick;                       // the seller
  int t = 0;                       // time left
  bool isGZ = false;               // the player follows the offer
  FIELDS_OF(WS_FreePM_GID_BuyOneRC, WS_NormalRC, list_His, msgC, nick, t, isGZ)
};
inline const Message<WS_FreePM_GID_BuyOneC, WS_FreePM_GID_BuyOneRC> kFreePM_GID_BuyOne{
    WS_Enum::WS_FreePM_GID_BuyOne};

// 1704: bids.
struct WS_FreePM_JingPaiC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  int pm_id = 0;  // offer id
  int m = 0;      // bid
  int from_id = 0;
  Ptr<PaiMaiC> m_oSeverPM_C;
  List<Ptr<PaiMaiOneC>> m_oSeverPM_List;
  Text from_dq, from_nick;
  FIELDS(WS_FreePM_JingPaiC, s_e, pm_id, m, from_id, m_oSeverPM_C, m_oSeverPM_List, from_dq,
         from_nick)
};
struct WS_FreePM_JingPaiRC : WS_NormalRC {
  int pm_id = 0;  // offer id
  List<Ptr<PaiMaiOneC>> m_oSeverPM_ListRC;
  int max_m = 0, t = 0, js_start_t = 0;
  FIELDS_OF(WS_FreePM_JingPaiRC, WS_NormalRC, pm_id, m_oSeverPM_ListRC, max_m, t, js_start_t)
};
inline const Message<WS_FreePM_JingPaiC, WS_FreePM_JingPaiRC> kFreePM_JingPai{
    WS_Enum::WS_FreePM_JingPai};

// 1705: puts goods up for auction.
struct WS_FreePM_SellC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text n;
  Text own_msg;  // seller's message
  int ls = 0;    // price
  int num = 0;
  bool isYKJ = false;  // quick-trade offer
  bool is_js = false;
  FIELDS(WS_FreePM_SellC, s_e, n, own_msg, ls, num, isYKJ, is_js)
  Text objectionToModes() const {
    return isYKJ && is_js ? "快速交易和即时交易无法同时开启" : nullptr;
  }
};
struct WS_FreePM_SellRC : WS_NormalRC {
  FIELDS_OF(WS_FreePM_SellRC, WS_NormalRC)
};
inline const Message<WS_FreePM_SellC, WS_FreePM_SellRC> kFreePM_Sell{WS_Enum::WS_FreePM_Sell};

// 1706: follows a listing, or stops following it.
struct WS_FreePM_GuanZhuC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  bool isGZ = false;  // follow (true) or stop following
  int pm_id = 0;      // offer id
  FIELDS(WS_FreePM_GuanZhuC, s_e, isGZ, pm_id)
};
struct WS_FreePM_GuanZhuRC : WS_NormalRC {
  bool isGZ = false;  // follow state now
  FIELDS_OF(WS_FreePM_GuanZhuRC, WS_NormalRC, isGZ)
};
inline const Message<WS_FreePM_GuanZhuC, WS_FreePM_GuanZhuRC> kFreePM_GuanZhu{
    WS_Enum::WS_FreePM_GuanZhu};

// 1707: lists the listings followed.
struct WS_FreePM_GuanZhuListC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_FreePM_GuanZhuListC, s_e)
};
struct WS_FreePM_GuanZhuListRC : WS_NormalRC {
  List<Ptr<PaiMaiMsgC>> list;  // followed offers
  List<Text> listNick;         // sellers, in the same order
  List<int> del_list;          // ids of offers gone
  FIELDS_OF(WS_FreePM_GuanZhuListRC, WS_NormalRC, list, listNick, del_list)
};
inline const Message<WS_FreePM_GuanZhuListC, WS_FreePM_GuanZhuListRC> kFreePM_GuanZhuList{
    WS_Enum::WS_FreePM_GuanZhuList};

// 1708: the player was outbid.
struct WS_FreePM_FlushJP_RC : WS_NormalRC {
  Text pd_n;  // the outbidding player
  Text gid_n;
  int pm_id = 0;  // offer id
  int ls = 0;     // new price
  FIELDS_OF(WS_FreePM_FlushJP_RC, WS_NormalRC, pd_n, gid_n, pm_id, ls)
};
inline const Push<WS_FreePM_FlushJP_RC> kFreePM_FlushJP{WS_Enum::WS_FreePM_FlushJP};

// 1709: stops following the listings that have ended.
struct WS_FreePM_OneKeyQuXiaoRC : WS_FreePM_GuanZhuListRC {
  FIELDS_OF(WS_FreePM_OneKeyQuXiaoRC, WS_FreePM_GuanZhuListRC)
};
inline const Message<NoBody, WS_FreePM_OneKeyQuXiaoRC> kFreePM_OneKeyQuXiao{
    WS_Enum::WS_FreePM_OneKeyQuXiao};

// 1710: asks which goods the last task wanted.
struct WS_FreePM_GetLastFB_CostN_RC : WS_NormalRC {
  Text n;  // value shown by the search row
  FIELDS_OF(WS_FreePM_GetLastFB_CostN_RC, WS_NormalRC, n)
};
inline const Message<NoBody, WS_FreePM_GetLastFB_CostN_RC> kFreePM_GetLastFB_CostN{
    WS_Enum::WS_FreePM_GetLastFB_CostN};

// The last search, as the search window keeps it.
struct WS_PM_FindOne4SaveD : Record {
  List<Text> _list_s = New;  // stored search words
  List<Text> _next_s = New;  // stored next search words
  bool is_js = false;
  FIELDS(WS_PM_FindOne4SaveD, _list_s, _next_s, is_js)
};
