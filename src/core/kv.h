#pragma once
#include <atomic>

#include "base/dic.h"

// The global switches and defaults. One record for the whole process, made at first use. Unless
// the configured server is this machine, every test switch is off.
class KV {
 public:
  static KV& GI();
  // A record of its own, for tests.
  explicit KV(const Text& serverAddress);

  std::atomic<bool> m_bQuitAPP{false};  // the program ends: the connection thread stops

  // Test switches.
  bool isAutoRank = false;     // opens the ranking
  bool isAutoAtkCity = false;  // entering play attacks a city
  bool isAutoOpenChat = false;
  bool isChangetChapter = false;  // an online save keeps the chapter
  bool isAutoTest = false;        // plays by itself
  bool isTest = false;            // lifts checks in many features
  bool isTmpTest = false;
  bool isSeverDumpError = false;
  bool isUnStartJQ = false;  // no opening story
  bool isNewUI = false, isNewBattleUI = false;
  bool isEditMode = false;      // content editor
  bool isEditModeData = false;  // tables come from the editor's folder
  bool isBattle_StartDebug = false;
  bool m_bLoadRes = false;   // tables come from the read-only data folder
  bool isFastSpeed = false;  // time runs a hundred times faster
  int auto_jQ_save_idx = 1;

  // How the program enters play by itself after a lost connection or by the player's setting.
  bool isAutoEnterFree = false, isAutoEnterRoom = false, isAutoEnterJuQing = false;
  bool isAutoLogin = false, isUnLoadingSetMode = false;
  bool isAutoEnterWS = false;  // the trial to be resumed was entered from the player's room

  float m_fBattleRate = 0.8f;  // pace of sword and spell animations
  int m_uKVChapterPart = 1;
  float fBattleTimeScale = 0.75f;  // pace of battle logic and views
  int uMarketRate = 10;

  Text m_sPort = "80";
  Text m_sURL;  // the game server's address; empty: this copy has no server
  int yj_id = 0;
  Text UserName = "";  // last account accepted at login
  Text Pwd = "";       // never filled: a password is not kept here
  int login_id = 2;
  int auto_login_qu_id = 1;
  Text LoginID;   // the device
  Text CheatKey;  // passphrase of the message cipher
  const Text& getKey() const { return CheatKey; }

  bool isShowMsg = true, isShowWS_Time = true;  // the connection logs ids and times
  bool isWS2Client = false;
  bool bIsClient = true;
  bool bIsFastMode = false;
  bool bIsLoadData = true, bIsSaveData = true;
  bool bIsShowBattleLog = false, bIsShowPostMsgLog = false, bIsShowPD_DayActionLog = false;
  bool bIsShowTutorial = false, bIsShowPlot = false;
  Dic<Text, Text> dicPlotColor = New;

 private:
  void init();
};
