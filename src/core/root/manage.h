#pragma once
#include "core/nc.h"
#include "core/random.h"
#include "core/session.h"
#include "engine/object.h"
#include "ui/nc_parent.h"

enum class WS_Enum : int;
struct CharacterBattleData;
struct MB_RecData;
struct PlayerMoveC;
struct WS_GetFreeSaveDataRC;
struct WS_SaveFB_C;

// The root component of the main scene. It starts every manager in its order, knows where the
// player is in the game, and joins screens, chapters, battles and the server connection. What it
// does lies in files by subject:
//
//   manage.cpp        start-up; the order of the managers is in data/start_up.cpp
//   world_entry.cpp   from a saved game to a running one
//   online_entry.cpp  the same for a save that the server sends
//   online_saves.cpp  trials with a save of their own; the report of a fault
//   ports.cpp         the end of a login, and the change of port
//   day_cycle.cpp     the end of a day, and the next morning
//   chapters.cpp      chapters, the maps of their parts, the two screens
//   battles.cpp       how fights begin, and what follows them
//   connection.cpp    the server, and the way back to the start screen
//   services.cpp      sound, names of files, versions, codes
//
// Its state is that of the one running game, so it is read without an instance:
// `Manage::m_uNowChapter`. `GI()` gives the component itself, none while no scene is loaded.
class Manage : public NC_Parent, public Session {
 public:
  static Ref<Manage> GI();
  static bool IsMainThread();

  // Follows the story's calendar into the next chapter; with `isFlush` its map is built at once.
  void UpdateChapter(bool isFlush);
  // Moves the player to another part and builds its map.
  void SetNowC_Part(const Ptr<PlayerMoveC>& move, bool isReset);
  void UpdateExplore(const Ptr<PlayerMoveC>& move, bool isReset);
  // Enters a dungeon instance in the state in which it was left.
  void AutoEnterFB(const Ptr<WS_SaveFB_C>& fb_c, bool isFlushTop, bool isRemoveWin);
  // Replays the moves (`posTo`) of the interaction nodes in `dicRun`.
  void RunPosTo(const Dic<Text, bool>& dicRun, bool isClear);

  // Shows the map or the fight in place of the other one.
  void showExploreWin();
  void showBattleWin();
  void HideExploreWin();
  bool isShowBattle() const;
  void RemoveSubWin();
  void ShowStartWin(bool showNick, bool isHaveFreeSD);
  Ref<Object> m_oExploreGo, m_oBattleGo;  // the roots of the two screens

  // Enters play from the start screen.
  void ClickStart();
  // Starts the story from a save slot; an empty name begins a new game.
  void WS_GetSD(const Text& n);
  void WS_GetSD_Fun(const Text& d);
  // Enters the upper world with the ancestor's save text `d`, unless a game is loaded. `fb_c` is
  // the trial to be resumed; `isInitSD` says that the save was just made.
  void WS_GetFreeSaveDataFun4_FS(const Text& d, const Ptr<WS_SaveFB_C>& fb_c, bool isUpdateWorld,
                                 bool isInitSD);
  // Enters the descendant's world; the second also closes the start screen and the list of worlds.
  bool WS_GetFreeSaveDataFun(const WS_GetFreeSaveDataRC& reply);
  void WS_GetFreeSaveDataFun2(const WS_GetFreeSaveDataRC& reply);
  // The server has accepted the ticket: asks for the save that belongs to this port.
  static void loginEnd();
  // Changes to the other-world server, as the ancestor (`isToFS`) or as the descendant.
  static void ChangePortPre(bool isToFS);
  static void WS_GetFreeSD();
  // Returns from there to the chosen region.
  static void BackPort();
  static inline bool isBacking = false;  // that return is under way
  ENDS_WITH(Game, isBacking);
  // Starts the day of the game that was loaded.
  void loadEnd();
  // Clears the previous game's state before another save is loaded. Callable on any thread.
  static void ResetData();
  // Returns to the loading scene; start-up runs again from there.
  void BackLoading();
  static void LoginAgain();
  static inline bool isGameOver = false;
  ENDS_WITH(Save, isGameOver);

  // Starts a battle with these persons: type "战斗", "进攻据点", "围攻据点", "被攻击", "请教" …
  void ShowBattle(const List<Ptr<CharacterBattleData>>& list_d, const Text& battleType,
                  const Text& pos, const Text& fromID, const Text& toID, bool isFastBattle);
  // Applies the end of a battle and returns to the map.
  void BattleEnd(bool isLeftWin, bool isRecData);
  void NetBattleEnd(bool isLeftWin, const Text& fubenID);
  // Shows the server's battle that waits in `m_oRunRecData`, if there is one, from where it stands.
  void StartRunBattle();
  // The rewards that the end of a battle will bring, as text; empty for none.
  static Text getSpoils(const MB_RecData& ended);
  // Runs the interaction node that follows a battle.
  void RunResultByID(const Text& id, const Text& type = {});
  void RunResultByID4ZX(const Text& id);
  static inline Ptr<CharacterBattleData> m_oShowCharacterBattleData;  // the first opponent
  static inline List<Ptr<CharacterBattleData>> m_oSCBD_List;          // all participants
  static inline Text m_sBattleType, m_sBattlePos;
  // "胜利" or "失败" end every battle at once; for tests.
  static inline Text battleEndType = "默认";
  ENDS_WITH(Game, battleEndType);
  static const Text& getBattleEndType() { return battleEndType; }
  static inline Ptr<MB_RecData> m_oRunRecData;  // a server battle waiting to be shown
  static inline Text m_sBattleEndS;
  ENDS_WITH(Save, m_oShowCharacterBattleData, m_oSCBD_List, m_sBattleType, m_sBattlePos,
            m_oRunRecData, m_sBattleEndS);
  static inline bool isStartBattle = false;  // the program's: each game begins with a battle

  // What `request` of net/request.h sends through; `a` gets the reply's text on the main thread.
  // Without a connection, as in the story, the player is told and the request is dropped.
  static void PostWS_Data(const Ptr<Record>& data, WS_Enum e, std::function<void(const Text&)> a,
                          bool isShowWait = true, bool isSend = true);
  // Answers requests in a test.
  static inline std::function<Text(const Ptr<Record>& data, WS_Enum e)> server;
  static bool GetIsConnected();
  // Asks whether to connect again. Callable on any thread, as the two above.
  static void ShowReLogin();
  // Connects to a port of the server; an earlier connection ends silently. When the socket has
  // opened, `a` runs, or else `ConnectedWS`.
  static void ConnectIP(int port, std::function<void()> a = {});
  static void ConnectedWS();
  // The connection was lost.
  static void CloseWS();
  // Forgets how the program was to enter play by itself.
  static void ResetLogin();

  static Text getFile(const Text& s, bool isAllowNull = false);
  // Reads the tables' files anew; for the editor.
  static void LoadAgain();
  // The tables of one map: its places, its persons' positions and what can be done there.
  static Text getPlaceFileName(int idx, int part);
  static Text getPosFileName(int idx, int part);
  static Text getActionFileName(int idx, int part);
  static int Next(int min, int max) { return chance::next(min, max); }
  static float Next(float min, float max) { return chance::next(min, max); }
  // Plays "菜单1", "弹窗", "关闭" or "走路".
  static void playerMusic(const Text& s);
  static void StopPlayMusic();
  static void SetMusicEffect(bool isOpen);
  static void SetMusic(bool isOpen);

  static int getVersion();
  // "年卡", "月卡" or "无月卡"; none before a login.
  static Text getYK_S();
  static Text getKaS() { return getYK_S(); }
  static Text getQ_Qun();  // the players' support group
  static int GetWeekOfYear(const std::tm& dt);
  // The codes that the publisher gives to the support group, for a day and for a week.
  static Text getYanZhengMaS();
  static Text getWeekYanZhengMaS();
  // Gives up waiting for an advert after four and a half seconds.
  void StartCheckAD();
  void CancelCheckAD();
  // With the switch `isTmpTest`: a check after entering the online world, in a second or now. It
  // acts once for each root.
  void DelayTest4Time();
  void DelayTest();
  // Sends a text, or a saved game, to the server.
  static void Save(const Text& s);
  static void testWebSave(const Record& d);
  static inline Text deviceUniqueIdentifier;  // the device's

  void onCreate() override;
  void onStart() override;
  bool onBack() override;
  void onQuit() override;
  COMPONENT(Manage, m_oExploreGo, m_oBattleGo)

 private:
  void onInitGameMsg(const Notification&);
  void onBattleEndOver(const Notification&);
  void CheckNewGame();
  void runBattleResult(bool isLeftWin);
  void hideBattleWin();
  void buildMap();
  void awaitBaseData();
  void CheckAD();
  int addT = 0;
  bool isDelayTest = false;
  // The program's: on the way back to the loading scene no further dialog opens.
  static inline bool isReloading = false;
  bool isThreadLoadEnd = false, isStartEnd = false, isSetRunWinEnd = false;
};
