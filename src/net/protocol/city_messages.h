#pragma once
// The cities of the other world: attack, defence and income.

#include "net/protocol/base_records.h"
#include "net/protocol/message.h"
#include "world/rules/explore_city.h"

// 403: attacks a city.
struct WS_BattleAtkCityC : Record {
  Text pos;   // map cell of the city as text
  Text type;  // battle kind
  FIELDS(WS_BattleAtkCityC, pos, type)
};
struct WS_BattleAtkCityRC : WS_NormalRC {
  Text recData;  // the battle record as JSON text of `MB_RecData`
  FIELDS_OF(WS_BattleAtkCityRC, WS_NormalRC, recData)
};
inline const Message<WS_BattleAtkCityC, WS_BattleAtkCityRC> kBattleAtkCity{
    WS_Enum::WS_BattleAtkCity};

// 404: a city has a new owner.
struct WS_FreeChangeCityC : Record {
  Text pos;                // map cell of the city
  Text name;               // new owner
  Ptr<ShiLiEndInfo> slei;  // the end-of-faction information
  FIELDS(WS_FreeChangeCityC, pos, name, slei)
};
inline const Push<WS_FreeChangeCityC> kFreeChangeCity{WS_Enum::WS_FreeChangeCity};

// 501: lists the defenders of a city.
struct WS_FreeGetB_GetDefendC : Record {
  Text pos;  // map cell of the place attacked
  FIELDS(WS_FreeGetB_GetDefendC, pos)
};
struct WS_FreeGetB_GetDefendRC : Record {
  List<Text> def;  // names of the defenders
  FIELDS(WS_FreeGetB_GetDefendRC, def)
};
inline const Message<WS_FreeGetB_GetDefendC, WS_FreeGetB_GetDefendRC> kFreeGetB_GetDefend{
    WS_Enum::WS_FreeGetB_GetDefend};

// 502: fetches one defender.
struct WS_FreeGetB_GetPD_C : Record {
  Text pos;   // map cell
  Text n;     // name of the person
  Text type;  // battle kind
  FIELDS(WS_FreeGetB_GetPD_C, pos, n, type)
};
struct WS_FreeGetB_GetPD_RC : WS_NormalRC {
  Text name;  // name of the other player's person
  int x = 0;  // cultivation experience of that person
  int b = 0;  // body-tempering experience
  int x_zz = 0, b_zz = 0;
  int m = 0;   // copper
  int zy = 0;  // stance
  FIELDS_OF(WS_FreeGetB_GetPD_RC, WS_NormalRC, name, x, b, x_zz, b_zz, m, zy)
};
inline const Message<WS_FreeGetB_GetPD_C, WS_FreeGetB_GetPD_RC> kFreeGetB_GetPD{
    WS_Enum::WS_FreeGetB_GetPD};

// 503: posts a person to a city.
struct WS_FreeB_PaiQianC : Record {
  Text n;   // the person dispatched
  Text to;  // the target city
  FIELDS(WS_FreeB_PaiQianC, n, to)
};
struct WS_FreeB_PaiQianRC : WS_NormalRC {
  Text n;   // the person dispatched
  Text to;  // the target city
  FIELDS_OF(WS_FreeB_PaiQianRC, WS_NormalRC, n, to)
};
inline const Message<WS_FreeB_PaiQianC, WS_FreeB_PaiQianRC> kFreeB_PaiQian{
    WS_Enum::WS_FreeB_PaiQian};

// 504: lists the defenders of a city under siege.
struct WS_FreeGetB_WeiGongGetDefC : Record {
  Text pos;  // map cell of the city besieged
  FIELDS(WS_FreeGetB_WeiGongGetDefC, pos)
};
inline const Message<WS_FreeGetB_WeiGongGetDefC, WS_FreeGetB_GetDefendRC> kFreeGetB_WeiGongGetDef{
    WS_Enum::WS_FreeGetB_WeiGongGetDef};

// 600: collects the income of the player's cities.
struct WS_FreeSL_GetCityAddC : Record {
  bool IsC = false;  // asked from the city window (the reply is shown there)
  FIELDS(WS_FreeSL_GetCityAddC, IsC)
};
struct WS_FreeSL_GetCityAddRC : Record {
  int addNum = 0;  // amount shown in the income line
  int nowT = 0;
  double addLS = 0;            // spirit stones added to the player's bag
  Dic<Text, double> addWH_LS;  // element stone name → amount added; absent or empty: none
  bool IsC = false;            // echo of the request
  FIELDS(WS_FreeSL_GetCityAddRC, addNum, nowT, addLS, addWH_LS, IsC)
};
inline const Message<WS_FreeSL_GetCityAddC, WS_FreeSL_GetCityAddRC> kFreeSL_GetCityAdd{
    WS_Enum::WS_FreeSL_GetCityAdd};

// One city.
struct WS_FreeSL_GetCityLS_RC_One : Record {
  Text n;           // city name
  Text pos;         // map cell as text
  double lave = 0;  // amount left
  FIELDS(WS_FreeSL_GetCityLS_RC_One, n, pos, lave)
};

// 601: lists what the cities have left of a resource.
struct WS_FreeSL_GetCityLS_C : Record {
  Text type;  // resource kind shown by the window
  FIELDS(WS_FreeSL_GetCityLS_C, type)
};
struct WS_FreeSL_GetCityLS_RC : Record {
  List<Ptr<WS_FreeSL_GetCityLS_RC_One>> list;  // one row per city
  FIELDS(WS_FreeSL_GetCityLS_RC, list)
};
inline const Message<WS_FreeSL_GetCityLS_C, WS_FreeSL_GetCityLS_RC> kFreeSL_GetCityLS{
    WS_Enum::WS_FreeSL_GetCityLS};

// 602: digs for a resource.
struct WS_FreeSL_GetWaJueLS_C : WS_NormalRC {
  Text type;  // resource kind to dig
  FIELDS_OF(WS_FreeSL_GetWaJueLS_C, WS_NormalRC, type)
};
struct WS_FreeSL_GetWaJueLS_RC : WS_NormalRC {
  FIELDS_OF(WS_FreeSL_GetWaJueLS_RC, WS_NormalRC)
};
inline const Message<WS_FreeSL_GetWaJueLS_C, WS_FreeSL_GetWaJueLS_RC> kFreeSL_GetWaJueLS{
    WS_Enum::WS_FreeSL_GetWaJueLS};
