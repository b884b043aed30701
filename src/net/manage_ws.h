#pragma once
#include "base/list.h"
#include "core/lifetimes.h"

enum class ChatMode : int;

// The requests that belong to the online world as a whole.
class ManageWS {
 public:
  // Fetch the growth, the clock and the rates after a save was loaded; then play begins. The first
  // is the ancestor's. The second is the descendant's: it also asks for the income of his cities
  // and the unread lines, and all three wait for the next batch.
  static void WS_FlushSeverInfo();
  static void WS_InitFlushSeverInfo();
  // Fetches the growth and the present day's counts and rates, without a word to the player.
  static void refreshBaseData();
  // Reports that the ancestor's save is loaded; the answer may resume a trial.
  static void WS_FreeInitSD_End();
  static void WS_Update4Lua();
  // Shows the map, and goes back into a fight that still runs.
  static void Start();

  // Cultivates "内功" or "心法" from now on, and opens the cultivation screen.
  static void WS_SetLastXL(const Text& s);
  // Collects the income of the player's cities; with `isC` their window opens.
  static void WS_FreeSL_GetCityAdd(bool isC, bool isSend);
  // Fetches the lines of a channel that are newer than the kept ones; `to_id` is a private partner.
  static void WS_FreeGetChatList(ChatMode e, int to_id);
  static void WS_FreeSendChatMsg(const Text& s, ChatMode m, int to_id);
  // Fetches a channel, and then the unread counts.
  static void FlushChat(ChatMode e);
  // Asks how many lines are unread in each channel.
  static void WS_FreeGetChatNum(bool isSend);
  // Reports the player with this id.
  static void WS_FreeJuBao(int id);
  // Replays a fight that the server has stored.
  static void WS_FreeGetBattleRec(const Text& id);
  static void WS_Ping();
  // Logs the time since the last ping.
  static void PingCost(const Text& tag);

  // Places the persons of the map anew, in the next frame.
  static void FlushNowMap();

  static inline int m_uChatTimes = 0;  // lines that the player may still send
  ENDS_WITH(Game, m_uChatTimes);
};
