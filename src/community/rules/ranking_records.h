#pragma once
// The rows of rankings. `ft` is combat power.

#include "base/fields.h"

// The kind of a duel: sparring, an open challenge, or a contest.
ENUM(WS_PK_Type, QieCuo, YueZhan, BiWu)

// The places of the daily ranking.
inline constexpr int kDailyPlaces = 6;

// A place on the story's ladder.
struct RoleBaseC : Record {
  Text nickName, id;
  int x = 0, b = 0;  // cultivation and body experience
  Text uid;
  int rank_idx = 0;
  FIELDS(RoleBaseC, nickName, id, x, b, uid, rank_idx)
};

// A player who can be challenged.
struct HD_PD_TZ_D : Record {
  Text name;
  int pd_id = 0, FT = 0;
  FIELDS(HD_PD_TZ_D, name, pd_id, FT)
};

// A row of the ranking by spirit stones.
struct LS_RankMsg : Record {
  int id = 0, sumLS = 0, rank = 0, ft = 0;
  Text nick;
  FIELDS(LS_RankMsg, id, sumLS, rank, ft, nick)
};

// A row of a contest's ranking.
struct BiWuRankMsg : Record {
  int id = 0, ft = 0, winT = 0, lostT = 0, rank = 0;
  int zm_id = 0, zm_pd_ls = 0;  // in the sect war: the sect, and the spirit stones
  int daoling = 0;              // dao age
  Text nick;
  Text zm_zw;  // his post in the sect
  FIELDS(BiWuRankMsg, id, ft, winT, lostT, rank, zm_id, zm_pd_ls, daoling, nick, zm_zw)
};
