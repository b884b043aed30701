#pragma once
// Buying, using and exchanging goods.

#include "data/explains_data.h"
#include "data/save_data.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"
#include "trade/rules/market_kinds.h"
#include "trade/rules/shop_records.h"

// 553: buys, sells or gives goods in a shop.
struct WS_FreeBuyGoods4GameC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text name;
  Text tagN;   // name of the person it is for
  int lv = 0;  // level
  int num = 0;
  SWBPOneClickType e = SWBPOneClickType::NullEnum;  // button pressed
  MarketTypeE m_oType = MarketTypeE::Normal;        // shop
  Text isRandType;                                  // random-shop marker
  FIELDS(WS_FreeBuyGoods4GameC, s_e, name, tagN, lv, num, e, m_oType, isRandType)
};
struct WS_FreeBuyGoods4GameRC : Record {
  bool isSuc = false;                               // the purchase went through
  Text tag;                                         // toast text
  SWBPOneClickType e = SWBPOneClickType::NullEnum;  // button pressed
  MarketTypeE m_oType = MarketTypeE::Normal;        // shop
  int num = 0;
  Text name;
  Text tagN;  // the person it is for
  FIELDS(WS_FreeBuyGoods4GameRC, isSuc, tag, e, m_oType, num, name, tagN)
};
inline const Message<WS_FreeBuyGoods4GameC, WS_FreeBuyGoods4GameRC> kFreeBuyGoods4Game{
    WS_Enum::WS_FreeBuyGoods4Game};

// 555: uses goods.
struct WS_FreeUseGoodsC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text n;
  Text tag;  // name of the person it is used on
  int num = 0;
  SWBPOneClickType _type = SWBPOneClickType::NullEnum;  // button pressed
  FIELDS(WS_FreeUseGoodsC, s_e, n, tag, num, _type)
};
struct WS_FreeUseGoodsRC : Record {
  bool isSuc = false;  // the use went through
  Text tag;            // toast text on failure
  Text c_tag;          // text passed back to the bag action
  Text n;
  int num = 0;
  SWBPOneClickType _type = SWBPOneClickType::NullEnum;  // button pressed
  FIELDS(WS_FreeUseGoodsRC, isSuc, tag, c_tag, n, num, _type)
};
inline const Message<WS_FreeUseGoodsC, WS_FreeUseGoodsRC> kFreeUseGoods{WS_Enum::WS_FreeUseGoods};

// 569: hands goods back.
struct WS_FreeHuiShouC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text n;  // goods to sell back
  FIELDS(WS_FreeHuiShouC, s_e, n)
};
struct WS_FreeHuiShouRC : WS_NormalRC {
  FIELDS_OF(WS_FreeHuiShouRC, WS_NormalRC)
};
inline const Message<WS_FreeHuiShouC, WS_FreeHuiShouRC> kFreeHuiShou{WS_Enum::WS_FreeHuiShou};

// 571: combines or splits goods.
struct WS_FreeHeChengC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  Text n;
  int num = 0;        // quantity
  bool isHC = false;  // combine (true) or split
  FIELDS(WS_FreeHeChengC, s_e, n, num, isHC)
};
struct WS_FreeHeChengRC : WS_NormalRC {
  FIELDS_OF(WS_FreeHeChengRC, WS_NormalRC)
};
inline const Message<WS_FreeHeChengC, WS_FreeHeChengRC> kFreeHeCheng{WS_Enum::WS_FreeHeCheng};

// 506: exchanges one kind of goods for another.
struct WS_FreeDuiHuanED_C : Record {
  Text f_n;   // goods given
  Text to_n;  // goods wanted
  int num = 0;
  FIELDS(WS_FreeDuiHuanED_C, f_n, to_n, num)
};
struct WS_FreeDuiHuanED_RC : WS_NormalRC {
  FIELDS_OF(WS_FreeDuiHuanED_RC, WS_NormalRC)
};
inline const Message<WS_FreeDuiHuanED_C, WS_FreeDuiHuanED_RC> kFreeDuiHuanED{
    WS_Enum::WS_FreeDuiHuanED};

// 15: buys goods for ranking score.
struct WS_BuyOneC : Record {
  Text name;  // item name
  int num = 0;
  FIELDS(WS_BuyOneC, name, num)
};
struct WS_BuyOneRC : Record {
  int nowNum = 0;      // stock left
  Text name;           // item name added to the bag
  int num = 0;         // quantity added
  bool isSuc = false;  // the purchase went through
  FIELDS(WS_BuyOneRC, nowNum, name, num, isSuc)
};
inline const Message<WS_BuyOneC, WS_BuyOneRC> kBuyOne{WS_Enum::WS_BuyOne};

// 16: uses goods that the server counts.
struct WS_BuyOne4UseC : Record {
  Text name;  // item name
  FIELDS(WS_BuyOne4UseC, name)
};
struct WS_BuyOne4UseRC : Record {
  Text name;           // item name
  bool isSuc = false;  // the purchase went through
  FIELDS(WS_BuyOne4UseRC, name, isSuc)
};
inline const Message<WS_BuyOne4UseC, WS_BuyOne4UseRC> kBuyOne4Use{WS_Enum::WS_BuyOne4Use};

// 1010: lists the random shop.
struct WS_FreeFS_GetRandShopC : WS_NormalRC {
  Text type;  // shop kind
  FIELDS_OF(WS_FreeFS_GetRandShopC, WS_NormalRC, type)
};
struct WS_FreeFS_GetRandShopRC : WS_NormalRC {
  Text type;                               // echo of the shop kind
  Dic<Text, Ptr<explainsData>> dic = New;  // goods name → catalogue entry offered
  FIELDS_OF(WS_FreeFS_GetRandShopRC, WS_NormalRC, type, dic)
};
inline const Message<WS_FreeFS_GetRandShopC, WS_FreeFS_GetRandShopRC> kFreeFS_GetRandShop{
    WS_Enum::WS_FreeFS_GetRandShop};

// 1015: lists the equipment shop.
struct WS_FreeFS_GetEquipShopRC : WS_NormalRC {
  Dic<Text, Ptr<explainsData>> dic = New;  // goods name → catalogue entry
  FIELDS_OF(WS_FreeFS_GetEquipShopRC, WS_NormalRC, dic)
};
inline const Message<NoBody, WS_FreeFS_GetEquipShopRC> kFreeFS_GetEquipShop{
    WS_Enum::WS_FreeFS_GetEquipShop};

// 3206: buys from the shop of the collection.
struct WS_Mi_Buy4SXG_C : WS_NumCheck {
  bool isPre = false;  // only ask
  bool isSP = false;   // shop flag of the window
  Text n;
  FIELDS_OF(WS_Mi_Buy4SXG_C, WS_NumCheck, isPre, isSP, n)
};
struct WS_Mi_Buy4SXG_RC : WS_NormalRC {
  bool isPre = false;
  Ptr<BuySXG_D> sxg_d;  // purchase information shown
  FIELDS_OF(WS_Mi_Buy4SXG_RC, WS_NormalRC, isPre, sxg_d)
};
inline const Message<WS_Mi_Buy4SXG_C, WS_Mi_Buy4SXG_RC> kMi_Buy4SXG{WS_Enum::WS_Mi_Buy4SXG};

// One kind of goods to pawn.
struct WS_Mi_Sell4BD_LS_One : Record {
  Text name;
  double num = 0;
  double one_ls = 0;  // price of one
  FIELDS(WS_Mi_Sell4BD_LS_One, name, num, one_ls)
};

// 3207: pawns goods; bound ones bring bound stones.
struct WS_Mi_Sell4BD_LS_C : Record {
  Dic<Text, Ptr<WS_Mi_Sell4BD_LS_One>> dic = New;  // goods name → row to sell
  bool isPre = false;                              // only ask for the price
  FIELDS(WS_Mi_Sell4BD_LS_C, dic, isPre)
};
struct WS_Mi_Sell4BD_LS_RC : WS_NormalRC {
  bool isPre = false;
  double now_pm_ls = 0;  // income balance now
  double add_ls = 0;     // income gained
  FIELDS_OF(WS_Mi_Sell4BD_LS_RC, WS_NormalRC, isPre, now_pm_ls, add_ls)
};
inline const Message<WS_Mi_Sell4BD_LS_C, WS_Mi_Sell4BD_LS_RC> kMi_Sell4BD_LS{
    WS_Enum::WS_Mi_Sell4BD_LS};

// 2700: asks the price of jade.
struct WS_EC_GetXY_RateRC : WS_NormalRC {
  double xy_rate = 0;  // exchange rate of the market "神秘商人"
  FIELDS_OF(WS_EC_GetXY_RateRC, WS_NormalRC, xy_rate)
};
inline const Message<NoBody, WS_EC_GetXY_RateRC> kEC_GetXY_Rate{WS_Enum::WS_EC_GetXY_Rate};

// 2701: fetches the state of the economy.
struct WS_EC_GetInfoRC : WS_NormalRC {
  double jj_zhishu = 0;     // economy index shown
  double pm_ls = 0;         // auction income
  double un_get_pm_ls = 0;  // auction income not yet taken
  double un_get_xy_ls = 0;  // exchange income not yet taken
  int xy_ls = 0;            // exchange income
  int pm_pd_count = 0;      // number of auction traders
  FIELDS_OF(WS_EC_GetInfoRC, WS_NormalRC, jj_zhishu, pm_ls, un_get_pm_ls, un_get_xy_ls, xy_ls,
            pm_pd_count)
};
inline const Message<NoBody, WS_EC_GetInfoRC> kEC_GetInfo{WS_Enum::WS_EC_GetInfo};

// 2702: takes the income from jade or auctions.
struct WS_EC_GetLS_C : Record {
  Text type;  // "仙玉" or "拍卖": which income to take
  FIELDS(WS_EC_GetLS_C, type)
};
struct WS_EC_GetLS_RC : WS_NormalRC {
  FIELDS_OF(WS_EC_GetLS_RC, WS_NormalRC)
};
inline const Message<WS_EC_GetLS_C, WS_EC_GetLS_RC> kEC_GetLS{WS_Enum::WS_EC_GetLS};
