#pragma once
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

struct MoreGameOneD;

// The page of settings. Each choice counts at once and is kept.
class SettingMa : public Component {
 public:
  void FastBattleCB();
  void StartModeCB();
  // The publisher's other games; a chosen one opens in the browser.
  void MoreGameCB();
  void MoreGameCB(const Text& name);
  // Opens the page on which players join their chat group.
  static void QQ_JoinCB();
  void UpdateFastB();
  void UpdateStart();

  Ref<Object> m_oReset, m_oBackStart, m_oZZ, m_oError;
  Ref<Label> m_oFastBattleL, m_oStartModeL, m_oQunL;
  Ref<BtnC> m_oFastBattle, m_oStartMode, m_oMoreGame, m_oOneKeyJoinQQ;
  Dic<Text, Ptr<MoreGameOneD>> dic_game = New;

  void onStart() override;
  // The buttons of this page stand in two columns; those that aren't shown leave no gap.
  Vec2 step;
  COMPONENT(SettingMa, step, m_oReset, m_oBackStart, m_oZZ, m_oError, m_oFastBattleL, m_oStartModeL,
            m_oQunL, m_oFastBattle, m_oStartMode, m_oMoreGame, m_oOneKeyJoinQQ)

 private:
  void arrange();
};

// Opens a guide to the game.
class GuideClick : public Component {
 public:
  Text guide;
  void onClick() override;
  COMPONENT(GuideClick, guide)
};

// The same page in a window of its own.
class SettingWin : public TopWinBase {
 public:
  Ref<Label> m_oTitleL;
  COMPONENT_OF(SettingWin, TopWinBase, m_oTitleL)
};

// Shows who is logged in, below the settings.
class SettingClick : public Component {
 public:
  Ref<Label> m_oID;
  void onStart() override;
  COMPONENT(SettingClick, m_oID)
};

// Switches the music or the sound effects; its text says what a press will do.
class CloseMusic : public Component {
 public:
  bool isMusic = false;
  Ref<Label> m_oL;
  void onStart() override { show(); }
  void onClick() override;
  COMPONENT(CloseMusic, isMusic, m_oL)

 private:
  bool isOn() const;
  void show();
};

// Begins everything anew: deletes the story's saves, after a question and a video.
class ResetGame : public Component {
 public:
  void onClick() override;
  static void Ok();
  static void Again();
  static void Again2();
  // Handles the server's reply to the reset; callable on any thread.
  static void WS_ResetSaveDataFun(const Text& id);
  COMPONENT(ResetGame)
};

// Sends the publisher a report with the settings and the story's save, after a question.
class ReportError : public Component {
 public:
  void onClick() override;
  COMPONENT(ReportError)
};

SettingWin* ShowSetting();
