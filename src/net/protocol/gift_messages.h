#pragma once
// Gifts, invitations, purchases and adverts.

#include "data/save_data.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

// 17: names the friend who recommended the game.
struct WS_RecommendFriendC : Record {
  Text name;  // the referrer's name typed by the player
  FIELDS(WS_RecommendFriendC, name)
};
struct WS_LiBaoRC : Record {
  bool isSuc = false;  // the gift was granted
  Text g_name;         // item name of the gift
  double num = 0;
  Text failedTips;  // toast text when not granted
  FIELDS(WS_LiBaoRC, isSuc, g_name, num, failedTips)
};
inline const Message<WS_RecommendFriendC, WS_LiBaoRC> kRecommendFriend{WS_Enum::WS_RecommendFriend};

// 19: a gift from the operator.
struct WS_GM_Add_GiftC : Record {
  Text name;       // item name
  double num = 0;  // quantity added to the player's bag
  FIELDS(WS_GM_Add_GiftC, name, num)
};
inline const Push<WS_GM_Add_GiftC> kGM_Add_Gift{WS_Enum::WS_GM_Add_Gift};

// 20: takes the gift for joining the players' group.
inline const Message<NoBody, WS_LiBaoRC> kJiaQun{WS_Enum::WS_JiaQun};

// 700: takes that gift in the online world.
struct WS_FreeBuy_JiaQunC : Record {
  int jq_num = 0;
  FIELDS(WS_FreeBuy_JiaQunC, jq_num)
};
struct WS_FreeBuy_JiaQunRC : WS_NormalRC {
  bool isUnJQ = false;  // false: not yet in the group
  FIELDS_OF(WS_FreeBuy_JiaQunRC, WS_NormalRC, isUnJQ)
};
inline const Message<WS_FreeBuy_JiaQunC, WS_FreeBuy_JiaQunRC> kFreeBuy_JiaQun{
    WS_Enum::WS_FreeBuy_JiaQun};

// 307: fetches the player's invitation code.
struct WS_GenYQM_AdsRC : WS_NormalRC {
  int yqm = 0;           // the player's invitation code
  bool need_bd = false;  // the account must be bound first
  FIELDS_OF(WS_GenYQM_AdsRC, WS_NormalRC, yqm, need_bd)
};
inline const Message<NoBody, WS_GenYQM_AdsRC> kGenYQM_Ads{WS_Enum::WS_GenYQM_Ads};

// 308: uses an invitation code.
struct WS_UseYQM_AdsC : Record {
  int yqm = 0;  // invitation code typed by the player
  FIELDS(WS_UseYQM_AdsC, yqm)
};
struct WS_UseYQM_AdsRC : WS_NormalRC {
  FIELDS_OF(WS_UseYQM_AdsRC, WS_NormalRC)
};
inline const Message<WS_UseYQM_AdsC, WS_UseYQM_AdsRC> kUseYQM_Ads{WS_Enum::WS_UseYQM_Ads};

// 1009: signs in for the day.
struct WS_FreeFS_QianDaoRC : WS_NormalRC {
  FIELDS_OF(WS_FreeFS_QianDaoRC, WS_NormalRC)
};
inline const Message<NoBody, WS_FreeFS_QianDaoRC> kFreeFS_QianDao{WS_Enum::WS_FreeFS_QianDao};

// 1012: takes the daily gift of the month card.
struct WS_FreeFS_GetYueKaRC : WS_NormalRC {
  FIELDS_OF(WS_FreeFS_GetYueKaRC, WS_NormalRC)
};
inline const Message<NoBody, WS_FreeFS_GetYueKaRC> kFreeFS_GetYueKa{WS_Enum::WS_FreeFS_GetYueKa};

// 1014: takes the festival gift, or asks for its text.
struct WS_FreeFS_GetJieRiC : Record {
  bool isPre = false;  // only ask for the text
  FIELDS(WS_FreeFS_GetJieRiC, isPre)
};
struct WS_FreeFS_GetJieRiRC : WS_NormalRC {
  bool isPre = false;
  Text s;  // text shown in the gift window
  FIELDS_OF(WS_FreeFS_GetJieRiRC, WS_NormalRC, isPre, s)
};
inline const Message<WS_FreeFS_GetJieRiC, WS_FreeFS_GetJieRiRC> kFreeFS_GetJieRi{
    WS_Enum::WS_FreeFS_GetJieRi};

// 2000: reports a purchase in the store.
struct WS_Buy4AppStoreC : Record {
  Text n;  // name of the store goods
  FIELDS(WS_Buy4AppStoreC, n)
};
struct WS_Buy4AppStoreRC : WS_NormalRC {
  int xy = 0;  // the jade balance now
  FIELDS_OF(WS_Buy4AppStoreRC, WS_NormalRC, xy)
};
inline const Message<WS_Buy4AppStoreC, WS_Buy4AppStoreRC> kBuy4AppStore{WS_Enum::WS_Buy4AppStore};

// 2001: takes the reward of an advert.
struct WS_Buy4AdsC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  bool isFree = false;  // true in chapter 100
  FIELDS(WS_Buy4AdsC, s_e, isFree)
};
struct WS_Buy4AdsRC : WS_NormalRC {
  int addTQ = 0;                // copper gained; 0: none
  bool isUnShowBanner = false;  // hide the banner ad
  bool need_yq = false;
  FIELDS_OF(WS_Buy4AdsRC, WS_NormalRC, addTQ, isUnShowBanner, need_yq)
};
inline const Message<WS_Buy4AdsC, WS_Buy4AdsRC> kBuy4Ads{WS_Enum::WS_Buy4Ads};

// 2003: reports that an advert has begun.
struct WS_Buy4GetAdsTimeC : WS_NormalRC {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS_OF(WS_Buy4GetAdsTimeC, WS_NormalRC, s_e)
};
inline const Message<WS_Buy4GetAdsTimeC, WS_NormalRC> kBuy4GetAdsTime{WS_Enum::WS_Buy4GetAdsTime};

// 3153: asks for the total ever paid.
struct WS_UI_GetLeiChongRC : WS_NormalRC {
  int m_oLC = 0;  // cumulative recharge shown by the privilege window
  FIELDS_OF(WS_UI_GetLeiChongRC, WS_NormalRC, m_oLC)
};
inline const Message<NoBody, WS_UI_GetLeiChongRC> kUI_GetLeiChong{WS_Enum::WS_UI_GetLeiChong};
