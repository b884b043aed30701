#pragma once
// The listings and bids of the auction house.

#include "data/goods_info_data.h"

// One listing.
struct PaiMaiC : Record {
  Ptr<GoodsInfoData> gid;
  Text name;  // the bag key
  Text owner_nick, owner_msg;
  Text type, o_type, dq_id;
  int owner_id = 0;
  int max_m = 0, start_m = 0;  // the price now, and at the start
  int num = 0;
  bool isOver = false;
  int t = 0;                          // when it was put up
  int lave_t = 0;                     // seconds left
  int lave_jp_t = 0;                  // seconds left for bids on an instant trade
  int js_start_t = 0;                 // not 0: an instant trade
  int jj = 0, jj_idx = 0, br_lv = 0;  // realm and grade
  bool isYKJ = false;                 // a fast trade
  bool isAutoSell = false;
  FIELDS(PaiMaiC, gid, name, owner_nick, owner_msg, type, o_type, dq_id, owner_id, max_m, start_m,
         num, isOver, t, lave_t, lave_jp_t, js_start_t, jj, jj_idx, br_lv, isYKJ, isAutoSell)
};

// A listing with its id.
struct PaiMaiMsgC : Record {
  int pm_id = 0;
  Ptr<PaiMaiC> pm_c;
  FIELDS(PaiMaiMsgC, pm_id, pm_c)
};

// One bid.
struct PaiMaiOneC : Record {
  Text nick;
  int p_id = 0;  // the bidder
  int m = 0;     // the amount
  int t = 0;
  Text from_dq;  // his region
  FIELDS(PaiMaiOneC, nick, p_id, m, t, from_dq)
};

// A number of listings.
struct PM_InfoNumC : Record {
  int n = 0;
  FIELDS(PM_InfoNumC, n)
};
