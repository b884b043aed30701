#pragma once
#include "base/fields.h"

// What a sect asks before one of its officers teaches an art.
struct ZM_NPC_ED_SW_D : Record {
  ZM_NPC_ED_SW_D() = default;
  ZM_NPC_ED_SW_D(Text post, int minFriend, int subFriend, int minPrestige)
      : zhiwei(std::move(post)), min_f(minFriend), sub_f(subFriend), min_sw(minPrestige) {}

  Text zhiwei;     // post of the officer who teaches it
  int min_f = 0;   // least friendship with him
  int sub_f = 0;   // friendship that a lesson costs
  int min_sw = 0;  // least prestige in the sect
  FIELDS(ZM_NPC_ED_SW_D, zhiwei, min_f, sub_f, min_sw)
};

// An art that officers of a sect teach.
struct ZM_NPC_ED_D : Record {
  ZM_NPC_ED_D() = default;
  // Logs an error when the art has no price.
  ZM_NPC_ED_D(Text n, Text type, int br_lv, int jj_idx, Text wh, double Sell_BD_LS,
              Ptr<ZM_NPC_ED_SW_D> sw_d);

  // Spirit stones for a lesson that leads to this level.
  int need_ls(int to_lv) const;
  // Contribution for the same lesson.
  int NeedGX(int lv) const { return need_ls(lv) / 10; }
  // The prices of the first ten lessons and their sum, for the log.
  Text ToPrintString() const;

  Text n, type, wh;
  int br_lv = 0;
  int jj_idx = 0;
  double Sell_BD_LS = 0;
  Ptr<ZM_NPC_ED_SW_D> sw_d;
  FIELDS(ZM_NPC_ED_D, n, type, wh, br_lv, jj_idx, Sell_BD_LS, sw_d)
};
