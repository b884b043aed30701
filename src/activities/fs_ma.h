#pragma once
#include <functional>

#include "base/text.h"
#include "core/lifetimes.h"

// The activities of the upper world. Each is one request, often after a question. None looks at
// what the player can afford: the server decides, and its refusal says why.
class FS_Ma {
 public:
  // Asks the player; `send` runs when he agrees, after the top popup has closed if `closesPopup`.
  static void confirm(const Text& question, bool closesPopup, std::function<void()> send);

  // Open the daily stocks of fragments, of 灵玉 and rare goods, and of vouchers.
  static void BuySuiPian();
  static void BuyTongBao();
  static void BuyEquip();
  // Opens the jade shop with the day's rate.
  static void WS_EC_GetXY_Rate();
  // Opens the stone store, or shows it anew.
  static void WS_EC_GetInfo();
  // Opens the privileges with the jade that the player has got in all.
  static void ShowLeiChong();

  // Spars with somebody whom the server chooses.
  static void WS_QieCuo();
  // Opens the window of duel appointments; `rank` is the player's place by power, 0 for none.
  static void WS_YueZhanWin(int rank);
  // Accepts the appointment `id` (`isOther`), or confirms the player's own and opens the chat.
  static void WS_YueZhan(int id, bool isOther, bool is_ld);
  // Opens the list of today's opponents; challenges one of them.
  static void WS_FreeHD_TiaoZhan_List();
  static void WS_FreeHD_TiaoZhan(int id);
  // Opens the shop for challenge points; buys there.
  static void WS_FreeHD_TZ_ScoreInfo();
  static void WS_FreeHD_TZ_Buy(const Text& name, int num);
  static inline int m_uTZ_Score = 0;  // those points, as the server told them last
  ENDS_WITH(Save, m_uTZ_Score);

  // Opens the list of the three realms' trials, or that of the five elements' (`isWh`).
  static void WS_FreeFB_FB_Info(bool isWh);
  static inline bool isWH_LL = false;  // the one asked for last
  ENDS_WITH(Game, isWH_LL);

  // Fetches the player's guide code (`isGet`), looks up whose code `jym` is and asks the player
  // (`isPre`), or takes that one as master.
  static void WS_FR_JieYinMa(bool isGet, bool isPre, const Text& jym);
  // Shows a page of the player's masters, pupils and friends.
  static void WS_FR_GetList(int page);

  // Appraises the five elements, once in a life.
  static void WS_WH_JianDing();
  // Studies the sword wall.
  static void WS_CanWuJS();
  // Searches the three realms for spirit stones.
  static void WS_TanXunLS();
  // Takes the descendant's spirit stones.
  static void WS_NaQuSonLS();
  // Asks for the permission to join the players' group.
  static void WS_FreeBuy_JiaQun(int num);

  // Buys a duel permit (`isJD`) or gives alms to the beggar. With `isCheck` the price is fetched,
  // and the player is asked first.
  static void WS_FreeFS_JueDouXuKe(bool isCheck, bool isJD);
};
