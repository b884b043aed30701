#pragma once
// Duels and challenges between players.

#include "community/rules/ranking_records.h"
#include "data/save_data.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

// 1600: asks for a duel, or accepts one.
struct WS_FreeHD_PK_C : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  WS_PK_Type pk_type = WS_PK_Type::QieCuo;  // duel kind
  bool isCreate = false;                    // open a challenge
  bool is_ld = false;                       // debate duel
  int pk_id = 0;                            // opponent or challenge id
  FIELDS(WS_FreeHD_PK_C, s_e, pk_type, isCreate, is_ld, pk_id)
};
struct WS_FreeHD_PK_RC : WS_NormalRC {
  WS_PK_Type pk_type = WS_PK_Type::QieCuo;  // duel kind
  FIELDS_OF(WS_FreeHD_PK_RC, WS_NormalRC, pk_type)
};
inline const Message<WS_FreeHD_PK_C, WS_FreeHD_PK_RC> kFreeHD_PK{WS_Enum::WS_FreeHD_PK};

// 1601: a duel begins.
struct WS_FreeHD_StartPK_RC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;  // save kind of the world the match belongs to
  Text pk_c;                             // the duel request as JSON text
  Text rec_data;                         // the battle record as JSON text of `MB_RecData`
  FIELDS(WS_FreeHD_StartPK_RC, s_e, pk_c, rec_data)
};
inline const Push<WS_FreeHD_StartPK_RC> kFreeHD_StartPK{WS_Enum::WS_FreeHD_StartPK};

// 1650: asks for the player's place among the fighters.
struct WS_FreeHD_GetZDL_RankC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_FreeHD_GetZDL_RankC, s_e)
};
struct WS_FreeHD_GetZDL_RankRC : WS_NormalRC {
  int rank_times = 0, rank_num = 0;
  FIELDS_OF(WS_FreeHD_GetZDL_RankRC, WS_NormalRC, rank_times, rank_num)
};
inline const Message<WS_FreeHD_GetZDL_RankC, WS_FreeHD_GetZDL_RankRC> kFreeHD_GetZDL_Rank{
    WS_Enum::WS_FreeHD_GetZDL_Rank};

// 1651: posts an open challenge.
struct WS_FreeHD_YueZhanC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  int ft = 0, ls = 0;
  bool is_ld = false;  // debate duel (toggle of the window)
  FIELDS(WS_FreeHD_YueZhanC, s_e, ft, ls, is_ld)
};
struct WS_FreeHD_YueZhanRC : WS_NormalRC {
  int wait_t = 0;  // waiting time shown
  FIELDS_OF(WS_FreeHD_YueZhanRC, WS_NormalRC, wait_t)
};
inline const Message<WS_FreeHD_YueZhanC, WS_FreeHD_YueZhanRC> kFreeHD_YueZhan{
    WS_Enum::WS_FreeHD_YueZhan};

// 1652: withdraws it.
struct WS_FreeHD_YueZhan_QX_C : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_FreeHD_YueZhan_QX_C, s_e)
};
struct WS_FreeHD_YueZhan_QX_RC : WS_NormalRC {
  FIELDS_OF(WS_FreeHD_YueZhan_QX_RC, WS_NormalRC)
};
inline const Message<WS_FreeHD_YueZhan_QX_C, WS_FreeHD_YueZhan_QX_RC> kFreeHD_YueZhan_QX{
    WS_Enum::WS_FreeHD_YueZhan_QX};

// 1653: asks how long it still stands.
struct WS_FreeHD_YueZhan_StateC : Record {
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_FreeHD_YueZhan_StateC, s_e)
};
struct WS_FreeHD_YueZhan_StateRC : WS_NormalRC {
  int wait_t = 0;  // waiting time
  FIELDS_OF(WS_FreeHD_YueZhan_StateRC, WS_NormalRC, wait_t)
};
inline const Message<WS_FreeHD_YueZhan_StateC, WS_FreeHD_YueZhan_StateRC> kFreeHD_YueZhan_State{
    WS_Enum::WS_FreeHD_YueZhan_State};

// 1654: lists the players who can be challenged.
struct WS_FreeHD_TiaoZhan_ListRC : WS_NormalRC {
  List<Ptr<HD_PD_TZ_D>> list = New;  // the challengers
  FIELDS_OF(WS_FreeHD_TiaoZhan_ListRC, WS_NormalRC, list)
};
inline const Message<NoBody, WS_FreeHD_TiaoZhan_ListRC> kFreeHD_TiaoZhan_List{
    WS_Enum::WS_FreeHD_TiaoZhan_List};

// 1655: challenges one of them.
struct WS_FreeHD_TiaoZhanC : Record {
  int id = 0;  // challenger id
  FIELDS(WS_FreeHD_TiaoZhanC, id)
};
struct WS_FreeHD_TiaoZhanRC : WS_NormalRC {
  FIELDS_OF(WS_FreeHD_TiaoZhanRC, WS_NormalRC)
};
inline const Message<WS_FreeHD_TiaoZhanC, WS_FreeHD_TiaoZhanRC> kFreeHD_TiaoZhan{
    WS_Enum::WS_FreeHD_TiaoZhan};

// 1656: asks for the challenge score.
struct WS_FreeHD_TZ_ScoreInfoRC : WS_NormalRC {
  int score = 0;  // challenge score
  FIELDS_OF(WS_FreeHD_TZ_ScoreInfoRC, WS_NormalRC, score)
};
inline const Message<NoBody, WS_FreeHD_TZ_ScoreInfoRC> kFreeHD_TZ_ScoreInfo{
    WS_Enum::WS_FreeHD_TZ_ScoreInfo};

// 1657: buys goods for challenge score.
struct WS_FreeHD_TZ_BuyC : Record {
  int num = 0;
  Text name;
  FIELDS(WS_FreeHD_TZ_BuyC, num, name)
};
struct WS_FreeHD_TZ_BuyRC : WS_NormalRC {
  int score = 0;  // challenge score left
  FIELDS_OF(WS_FreeHD_TZ_BuyRC, WS_NormalRC, score)
};
inline const Message<WS_FreeHD_TZ_BuyC, WS_FreeHD_TZ_BuyRC> kFreeHD_TZ_Buy{
    WS_Enum::WS_FreeHD_TZ_Buy};
