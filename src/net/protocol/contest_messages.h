#pragma once
// Contests and debates.

#include "battle/rules/battle_result.h"
#include "community/rules/ranking_records.h"
#include "data/m_pdata.h"
#include "net/protocol/base_records.h"
#include "net/protocol/growth_messages.h"
#include "net/protocol/message.h"

// 1802: a page of a contest's ranking.
struct WS_FreePK_GetBiWuRankC : Record {
  int page = 0;
  int idx = 0;          // ranking index (100 with a sect id: that sect's ranking)
  int zm_id = 0;        // sect id
  bool needMy = false;  // also send the player's own place
  FIELDS(WS_FreePK_GetBiWuRankC, page, idx, zm_id, needMy)
};
struct WS_FreePK_GetBiWuRankRC : WS_NormalRC {
  List<Ptr<BiWuRankMsg>> listMsg = New;  // ranking rows
  int rank = 0;                          // the player's place
  int page = 0;
  int winT = 0;     // wins
  int sum = 0;      // number of rows
  int BiWuNum = 0;  // contest number
  int idx = 0;      // ranking index
  int zm_id = 0;    // sect id
  Text zm_name;     // sect name for the title
  bool needMy = false, isXK_Score = false;
  FIELDS_OF(WS_FreePK_GetBiWuRankRC, WS_NormalRC, listMsg, rank, page, winT, sum, BiWuNum, idx,
            zm_id, zm_name, needMy, isXK_Score)
};
inline const Message<WS_FreePK_GetBiWuRankC, WS_FreePK_GetBiWuRankRC> kFreePK_GetBiWuRank{
    WS_Enum::WS_FreePK_GetBiWuRank};

// 1803: a page of a player's contest fights.
struct WS_FreePK_GetBiWuZJ_C : Record {
  int id = 0, page = 0;
  Text nick;  // player nickname
  FIELDS(WS_FreePK_GetBiWuZJ_C, id, page, nick)
};
struct WS_FreePK_GetBiWuZJ_RC : WS_NormalRC {
  List<Ptr<BattleRecC>> listMsg = New;  // battle rows
  int page = 0, id = 0;
  int idx = 0;  // ranking index
  Text nick;    // nickname shown
  FIELDS_OF(WS_FreePK_GetBiWuZJ_RC, WS_NormalRC, listMsg, page, id, idx, nick)
};
inline const Message<WS_FreePK_GetBiWuZJ_C, WS_FreePK_GetBiWuZJ_RC> kFreePK_GetBiWuZJ{
    WS_Enum::WS_FreePK_GetBiWuZJ};

// 1804: fetches one of those fights.
struct WS_FreePK_GetBiWuZJ_RecC : Record {
  int save_id = 0;          // stored battle id
  int save_idx = 0;         // its index
  int yz_id = 0;            // challenge id
  bool isAutoTest = false;  // run by the auto-test driver
  FIELDS(WS_FreePK_GetBiWuZJ_RecC, save_id, save_idx, yz_id, isAutoTest)
};
struct WS_FreePK_GetBiWuZJ_RecRC : WS_NormalRC {
  Text recD;  // the battle record compressed as LZ4 and Base64
  bool isAutoTest = false;
  int save_idx = 0;
  FIELDS_OF(WS_FreePK_GetBiWuZJ_RecRC, WS_NormalRC, recD, isAutoTest, save_idx)
};
inline const Message<WS_FreePK_GetBiWuZJ_RecC, WS_FreePK_GetBiWuZJ_RecRC> kFreePK_GetBiWuZJ_Rec{
    WS_Enum::WS_FreePK_GetBiWuZJ_Rec};

// 1805: takes the contest reward.
struct WS_FreePK_GetBiWuJiangLiRC : WS_NormalRC {
  FIELDS_OF(WS_FreePK_GetBiWuJiangLiRC, WS_NormalRC)
};
inline const Message<NoBody, WS_FreePK_GetBiWuJiangLiRC> kFreePK_GetBiWuJiangLi{
    WS_Enum::WS_FreePK_GetBiWuJiangLi};

// 1806: signs up for a contest.
struct WS_FreePK_BiWuBaoMingC : Record {
  Text type;    // contest kind
  int idx = 0;  // contest index
  FIELDS(WS_FreePK_BiWuBaoMingC, type, idx)
};
struct WS_FreePK_BiWuBaoMingRC : WS_NormalRC {
  FIELDS_OF(WS_FreePK_BiWuBaoMingRC, WS_NormalRC)
};
inline const Message<WS_FreePK_BiWuBaoMingC, WS_FreePK_BiWuBaoMingRC> kFreePK_BiWuBaoMing{
    WS_Enum::WS_FreePK_BiWuBaoMing};

// 1807: joins the matching.
struct WS_FreePK_BiWuPiPaiC : Record {
  Text type;  // contest kind
  FIELDS(WS_FreePK_BiWuPiPaiC, type)
};
struct WS_FreePK_BiWuPiPaiRC : WS_NormalRC {
  FIELDS_OF(WS_FreePK_BiWuPiPaiRC, WS_NormalRC)
};
inline const Message<WS_FreePK_BiWuPiPaiC, WS_FreePK_BiWuPiPaiRC> kFreePK_BiWuPiPai{
    WS_Enum::WS_FreePK_BiWuPiPai};

// 1808: asks how far the matching is.
struct WS_FreePK_BiWuPiPaiTimeC : Record {
  bool isInit = false;  // first query of the matching window
  FIELDS(WS_FreePK_BiWuPiPaiTimeC, isInit)
};
struct WS_FreePK_BiWuPiPaiTimeRC : WS_NormalRC {
  int idx = 0;          // round index (shown + 1)
  int battleT = 0;      // battles running
  bool isOver = false;  // the matching has ended
  FIELDS_OF(WS_FreePK_BiWuPiPaiTimeRC, WS_NormalRC, idx, battleT, isOver)
};
inline const Message<WS_FreePK_BiWuPiPaiTimeC, WS_FreePK_BiWuPiPaiTimeRC> kFreePK_BiWuPiPaiTime{
    WS_Enum::WS_FreePK_BiWuPiPaiTime};

// 1809: signs the sect up for the sect war.
struct WS_FreePK_BiWuBaoMing4ZM_RC : WS_NormalRC {
  FIELDS_OF(WS_FreePK_BiWuBaoMing4ZM_RC, WS_NormalRC)
};
inline const Message<NoBody, WS_FreePK_BiWuBaoMing4ZM_RC> kFreePK_BiWuBaoMing4ZM{
    WS_Enum::WS_FreePK_BiWuBaoMing4ZM};

// 2500: fetches a person of the debate line-up.
struct WS_LD_PD_OneC : Record {
  int idx = 0;  // slot of the debate line-up
  FIELDS(WS_LD_PD_OneC, idx)
};
struct WS_LD_PD_OneRC : WS_NormalRC {
  Ptr<M_PData> m_oPD;  // the person of that slot
  FIELDS_OF(WS_LD_PD_OneRC, WS_NormalRC, m_oPD)
};
inline const Message<WS_LD_PD_OneC, WS_LD_PD_OneRC> kLD_PD_One{WS_Enum::WS_LD_PD_One};

// 2501: resets that person's attribute points.
struct WS_LD_PD_ResetJD_C : Record {
  Text n;  // the person whose attribute points are reset
  FIELDS(WS_LD_PD_ResetJD_C, n)
};
inline const Message<WS_LD_PD_ResetJD_C, WS_FreeSetWG_RC> kLD_PD_ResetJD{WS_Enum::WS_LD_PD_ResetJD};

// One person of the debate line-up.
struct WS_LD_PD_ListRC_One : Record {
  Text n;                   // person name
  bool is_full_jd = false;  // all attribute points are spent
  FIELDS(WS_LD_PD_ListRC_One, n, is_full_jd)
};

// 2502: lists the debate line-up.
struct WS_LD_PD_ListRC : WS_NormalRC {
  List<Ptr<WS_LD_PD_ListRC_One>> list = New;  // the debate line-up
  FIELDS_OF(WS_LD_PD_ListRC, WS_NormalRC, list)
};
inline const Message<NoBody, WS_LD_PD_ListRC> kLD_PD_List{WS_Enum::WS_LD_PD_List};

// 3401: asks for the player's dao age.
struct WS_XK_GetDaoLingRC : WS_NormalRC {
  int idx = 0;     // ranking index; not 0 names the place to sign up
  int birthT = 0;  // a time shown as a date
  float year = 0;
  FIELDS_OF(WS_XK_GetDaoLingRC, WS_NormalRC, idx, birthT, year)
};
inline const Message<NoBody, WS_XK_GetDaoLingRC> kXK_GetDaoLing{WS_Enum::WS_XK_GetDaoLing};

// 3402: buys goods for contest score.
struct WS_XK_Buy4ScoreC : WS_NumCheck {
  Text name;  // goods bought with score
  FIELDS_OF(WS_XK_Buy4ScoreC, WS_NumCheck, name)
};
struct WS_XK_Buy4ScoreRC : WS_NormalRC {
  int score = 0;  // score left
  FIELDS_OF(WS_XK_Buy4ScoreRC, WS_NormalRC, score)
};
inline const Message<WS_XK_Buy4ScoreC, WS_XK_Buy4ScoreRC> kXK_Buy4Score{WS_Enum::WS_XK_Buy4Score};

// 3403: asks for the contest score.
struct WS_XK_GetScoreC : Record {
  Text idx;  // ranking index as text
  FIELDS(WS_XK_GetScoreC, idx)
};
struct WS_XK_GetScoreRC : WS_NormalRC {
  int score = 0;  // score now
  FIELDS_OF(WS_XK_GetScoreRC, WS_NormalRC, score)
};
inline const Message<WS_XK_GetScoreC, WS_XK_GetScoreRC> kXK_GetScore{WS_Enum::WS_XK_GetScore};
