#pragma once
#include "base/text.h"
#include "core/lifetimes.h"

// The requests of the weekly contests: the tiers, the debate, the sect war and the void summit.
// A reply opens its window, or refreshes the open one. community/rules/contest_rules.h tells `idx`
// and `type`.
class BW_Rank_Ma {
 public:
  // A page of a rank list; `isInit` asks for the player's own standing too. In the sect war a
  // `zm_id` other than 0 asks for that sect's members.
  static void WS_FreeRK_FT_List(int page, bool isInit, int idx, int zm_id = 0);
  // A page of a contestant's fights in the list that was asked for last.
  static void WS_FreePK_GetBiWuZJ(int id, int page, const Text& nick);
  // Replays one of them; the list and the records are hidden meanwhile.
  static void WS_FreePK_GetBiWuZJ_Rec(int id, int idx);
  // Claims the rewards of all weeks that have ended.
  static void WS_FreePK_GetBiWuJiangLi();

  // Enter the player, or his sect, after a question.
  static void WS_FreePK_BiWuBaoMing(int idx, const Text& type = {});
  static void WS_FreePK_BiWuBaoMing4ZM();
  // Joins the queue for a fight, and asks how far it is.
  static void WS_FreePK_BiWuPiPai(const Text& type = {});
  static void WS_FreePK_BiWuPiPaiTime(bool isInit);

  // The debate's line-up.
  static void WS_LD_PD_List();

  // Lets the old man of the summit tell the player's Dao age and group.
  static void WS_XK_GetDaoLing();
  // The points of a summit group's purse, and the arts that they buy.
  static void WS_XK_GetScore(const Text& idx);

 private:
  static void ChooseXK_BuyScore(const Text& name);

  static inline int m_uNowXK_Score = 0;  // of the purse shown last
  ENDS_WITH(Save, m_uNowXK_Score);
};
