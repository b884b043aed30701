#pragma once
// Rankings.

#include "battle/rules/mb_rec_data.h"
#include "community/rules/ranking_records.h"
#include "data/m_pdata.h"
#include "data/save_data.h"
#include "net/protocol/base_records.h"
#include "net/protocol/message.h"

// 10: fetches the ladder of the story.
struct WS_GetN_RankStateC : Record {
  int day = 0;  // game day number
  FIELDS(WS_GetN_RankStateC, day)
};
struct WS_GetN_RankStateRC : Record {
  Dic<int, Ptr<RoleBaseC>> dicRole;  // the competitors of the ranking window
  int nowIdx = 0;                    // the player's current place
  bool isHaveSD = false;
  int rankScore = 0;   // current score
  int uRankTimes = 0;  // count shown in the ranking window
  FIELDS(WS_GetN_RankStateRC, dicRole, nowIdx, isHaveSD, rankScore, uRankTimes)
};
inline const Message<WS_GetN_RankStateC, WS_GetN_RankStateRC> kGetN_RankState{
    WS_Enum::WS_GetN_RankState};

// 11: challenges a place on that ladder.
struct WS_DayStartRankC : Record {
  int day = 0;    // game day number
  int o_idx = 0;  // position of the chosen opponent
  FIELDS(WS_DayStartRankC, day, o_idx)
};
struct WS_DayStartRankRC : Record {
  Text roleID, o_roleID, error;
  int addScore = 0;  // score gained
  int day = 0;
  FIELDS(WS_DayStartRankRC, roleID, o_roleID, error, addScore, day)
};
inline const Message<WS_DayStartRankC, WS_DayStartRankRC> kDayStartRank{WS_Enum::WS_DayStartRank};

// 1: fetches the fight of that challenge.
inline const Message<WS_DayStartRankRC, MB_RecData> kGetBattleDate{WS_Enum::WS_GetBattleDate};

// 12: the challenge was won.
struct WS_RankWinResultC : Record {
  int WinIdx = 0;    // new ranking place
  int addSocre = 0;  // score gained
  FIELDS(WS_RankWinResultC, WinIdx, addSocre)
};
inline const Push<WS_RankWinResultC> kRankWinResult{WS_Enum::WS_RankWinResult};

// One row of the ranking by combat power.
struct WS_FreeRK_FT_OneC : Record {
  int b = 0;     // body experience of the row
  int x = 0;     // cultivation experience
  int rank = 0;  // place
  int id = 0;
  int ft = 0;  // ranking value
  Text n;      // name
  FIELDS(WS_FreeRK_FT_OneC, b, x, rank, id, ft, n)
};

// 1800: a page of the ranking by combat power.
struct WS_FreeRK_FT_ListC : Record {
  int page = 0;
  bool needMy = false;  // also send the player's own place
  FIELDS(WS_FreeRK_FT_ListC, page, needMy)
};
struct WS_FreeRK_FT_ListRC : WS_NormalRC {
  List<Ptr<WS_FreeRK_FT_OneC>> list;  // ranking rows
  int rank = 0;                       // the player's place
  int page = 0;
  FIELDS_OF(WS_FreeRK_FT_ListRC, WS_NormalRC, list, rank, page)
};
inline const Message<WS_FreeRK_FT_ListC, WS_FreeRK_FT_ListRC> kFreeRK_FT_List{
    WS_Enum::WS_FreeRK_FT_List};

// 1801: fetches a person of another player.
struct WS_FreeRK_One_PD_InfoC : Record {
  int id = 0;
  Text sd_name;       // name of the person asked for
  bool isJB = false;  // ask for the family view
  bool isYJ = false;  // other-world person
  SaveDataE s_e = SaveDataE::YueKa_Son;
  FIELDS(WS_FreeRK_One_PD_InfoC, id, sd_name, isJB, isYJ, s_e)
};
struct WS_FreeRK_One_PD_InfoRC : WS_NormalRC {
  Ptr<M_PData> pd;  // the person
  int id = 0;
  Text sd_name;
  bool isJB = false;  // family view
  bool isYJ = false;
  bool isBattleInfo = false;  // battle information only
  List<Text> pd_sd_list;      // names of the person's team
  FIELDS_OF(WS_FreeRK_One_PD_InfoRC, WS_NormalRC, pd, id, sd_name, isJB, isYJ, isBattleInfo,
            pd_sd_list)
};
inline const Message<WS_FreeRK_One_PD_InfoC, WS_FreeRK_One_PD_InfoRC> kFreeRK_One_PD_Info{
    WS_Enum::WS_FreeRK_One_PD_Info};

// 1820: a page of the ranking by spirit stones.
struct WS_Free_GetLS_RankC : Record {
  int page = 0;
  bool needMy = false;  // also send the player's own place
  FIELDS(WS_Free_GetLS_RankC, page, needMy)
};
struct WS_Free_GetLS_RankRC : WS_NormalRC {
  List<Ptr<LS_RankMsg>> listMsg = New;  // ranking rows
  int rank = 0;                         // the player's place
  int page = 0;
  int sumLS = 0;  // total
  FIELDS_OF(WS_Free_GetLS_RankRC, WS_NormalRC, listMsg, rank, page, sumLS)
};
inline const Message<WS_Free_GetLS_RankC, WS_Free_GetLS_RankRC> kFree_GetLS_Rank{
    WS_Enum::WS_Free_GetLS_Rank};

// One row of the ranking of sects.
struct WS_Free_GetZM_RankOne : Record {
  Text name;          // sect name
  int id = 0;         // sect id
  int ft = 0;         // ranking value
  int skill_num = 0;  // number of skills
  FIELDS(WS_Free_GetZM_RankOne, name, id, ft, skill_num)
};

// 1821: a page of the ranking of sects.
struct WS_Free_GetZM_RankC : Record {
  int page = 0;
  FIELDS(WS_Free_GetZM_RankC, page)
};
struct WS_Free_GetZM_RankRC : WS_NormalRC {
  List<Ptr<WS_Free_GetZM_RankOne>> list_rc = New;  // sect rows
  int page = 0;
  FIELDS_OF(WS_Free_GetZM_RankRC, WS_NormalRC, list_rc, page)
};
inline const Message<WS_Free_GetZM_RankC, WS_Free_GetZM_RankRC> kFree_GetZM_Rank{
    WS_Enum::WS_Free_GetZM_Rank};

// One row of a daily ranking.
struct WS_DR_GetListRC_One : Record {
  Text n;         // name
  int score = 0;  // score
  int id = 0;
  FIELDS(WS_DR_GetListRC_One, n, score, id)
};

// 3000: a page of a daily ranking.
struct WS_DR_GetListC : Record {
  Text type;  // ranking kind
  int page = 0;
  bool needMy = false;  // also send the player's own place
  FIELDS(WS_DR_GetListC, type, page, needMy)
};
struct WS_DR_GetListRC : WS_NormalRC {
  List<Ptr<WS_DR_GetListRC_One>> list = New;  // rows of the page
  int score = 0;                              // the player's score
  int rank = 0;                               // the player's place
  int page = 0;
  bool needMy = false;
  FIELDS_OF(WS_DR_GetListRC, WS_NormalRC, list, score, rank, page, needMy)
};
inline const Message<WS_DR_GetListC, WS_DR_GetListRC> kDR_GetList{WS_Enum::WS_DR_GetList};

// 3001: asks for the score of the daily rankings.
struct WS_DR_GetShopScoreRC : WS_NormalRC {
  int score = 0;  // score available in the score shop
  FIELDS_OF(WS_DR_GetShopScoreRC, WS_NormalRC, score)
};
inline const Message<NoBody, WS_DR_GetShopScoreRC> kDR_GetShopScore{WS_Enum::WS_DR_GetShopScore};
