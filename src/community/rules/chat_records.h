#pragma once
// Chat channels, and what travels in them.

#include "base/fields.h"

// A channel.
ENUM(ChatMode, Default, All, World, ZhengYi, XieE, SystemE, JiaZu, YueZhan, ShiTu, ZongMen)

// Why a player can't write a line there; none when he can.
inline Text objectionToLine(ChatMode e, const Text& text) {
  if (text.replace("　", " ").trim().empty()) return "发送内容不能为空。";
  const bool isOpen = e == ChatMode::World || e == ChatMode::ShiTu || e == ChatMode::ZongMen;
  return isOpen ? nullptr : "请切换到世界频道再发送。";
}

// The kind of a line.
ENUM(ChatRC_OneEnum, Default, AtkCity, YueZhan, PaiMai, PaiMaiEnd, JiaZu = 6, Friend_Apply,
     ShiTu_Apply, ZongMen, YJ_DL)

// A stronghold has fallen.
struct ChatRC_One4AtkCity : Record {
  Text n, o_n;  // attacker; defender, if any
  Text pos;     // the city's cell
  Text b_id;    // the fight's record
  int pd_id = 0, def_pd_id = 0;
  bool isPreEnd = false;  // it was the defender's family seat
  bool isEnd = false;     // it was his last one
  FIELDS(ChatRC_One4AtkCity, n, o_n, pos, b_id, pd_id, def_pd_id, isPreEnd, isEnd)
};

// An open duel appointment.
struct ChatRC_One4YueZhan : Record {
  int ls = 0;  // the stake
  int ft = 0;  // combat power
  int id = 0;  // of the appointment
  int now_ft = 0;
  bool is_ld = false;  // a debate
  Text preS;           // leads the line
  FIELDS(ChatRC_One4YueZhan, ls, ft, id, now_ft, is_ld, preS)
};

// Somebody has beaten the other world's 法尊.
struct ChatRC_One4YJ_DL : Record {
  Text n;
  int o_zy = 0;  // his camp
  FIELDS(ChatRC_One4YJ_DL, n, o_zy)
};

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
