#pragma once
// Chat channels, and what travels in them.

#include "base/fields.h"

// A channel.
ENUM(ChatMode, Default, All, World, ZhengYi, XieE, SystemE, JiaZu, YueZhan, ShiTu, ZongMen)

// The kind of a line.
ENUM(ChatRC_OneEnum, Default, AtkCity, YueZhan, PaiMai, PaiMaiEnd, JiaZu = 6, Friend_Apply,
     ShiTu_Apply, ZongMen, YJ_DL)

// The notice to a bidder who was outbid.
struct ChatRC_One4PaiMaiJP : Record {
  int ls = 0;  // the new highest bid
  int pm_id = 0, t = 0;
  int p_id = 0;  // the new highest bidder
  Text nick;
  Text gid_n;  // the goods
  double nowLS = 0;
  FIELDS(ChatRC_One4PaiMaiJP, ls, pm_id, t, p_id, nick, gid_n, nowLS)
};

// The notice that a lot has ended.
struct ChatRC_One4PaiMaiEnd : Record {
  int ls = 0;        // the price
  int pm_count = 0;  // how many bids; 0: the goods went back
  int pm_id = 0, t = 0;
  int p_id = 0;            // the winner
  Text gid_n, nick;        // the goods; the winner
  bool isAddSave = false;  // to the seller: the price is in his stone store
  FIELDS(ChatRC_One4PaiMaiEnd, ls, pm_count, pm_id, t, p_id, gid_n, nick, isAddSave)
};

// A friend, master or pupil.
struct FriendMsgC : Record {
  int id = 0, unReadNum = 0;
  int lastT = 0;          // the last private message
  bool isShiFu = false;   // he is the player's master
  bool isChuShi = false;  // the apprenticeship is over
  FIELDS(FriendMsgC, id, unReadNum, lastT, isShiFu, isChuShi)
};
