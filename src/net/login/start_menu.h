#pragma once
#include "engine/controls.h"
#include "ui/btn_c.h"

class StartClick;

// The start screen: story, played on this machine, or the online world.
class StartMenu : public Component {
 public:
  static Ref<StartMenu> GI() { return m_sStartMenu; }
  // The player came back from a game: nothing is chosen for him this time.
  static inline bool isReLogin = false;

  void SetShowPlot(bool showNick, bool isHaveFreeSD);
  // Starts the story.
  void JuQingClick();
  void PreMulPlayerModeCB();
  void MulPlayerModeCB();
  void Remove() { object()->destroy(); }

  Ref<StartClick> m_oJuQingClick;
  Ref<BtnC> m_oPreMulPlayerMode, m_oSetting, m_oLog;
  Ref<Label> m_oVersion;
  Ref<Object> m_oP, m_oPlot;  // what fades, and the opening text of a new game

  void onCreate() override;
  COMPONENT(StartMenu, m_oJuQingClick, m_oPreMulPlayerMode, m_oSetting, m_oLog, m_oVersion, m_oP,
            m_oPlot)

 private:
  static inline Ref<StartMenu> m_sStartMenu;
};

// The button of the story. It lets the player choose among several saves, loads one, and shows the
// opening text of a new game.
class StartClick : public Component {
 public:
  static Ref<StartClick> GI() { return m_sStartClick; }
  void Click();
  void ClickStart();
  // The save to be played; its choice starts the game.
  void SetSDName(const Text& s);
  void SetShowPlot(bool showNick) { isShowNick = showNick; }
  // The save is loaded: the screen fades.
  void Next();
  void end();

  bool click = false, canClick = false, isShowPlot = true, isShowNick = false;
  Text m_oSD_Name;
  void onStart() override;
  void onClick() override;
  COMPONENT(StartClick)

 private:
  static inline Ref<StartClick> m_sStartClick;
};

// The opening text of a new game, written out character by character.
class StartPlot : public Component {
 public:
  void show();
  void end();
  Ref<Object> m_oClickGo;
  Ref<Typewriter> m_oTE;
  void onCreate() override;
  void onStart() override;
  bool onBack() override;
  COMPONENT(StartPlot, m_oClickGo, m_oTE)

 private:
  void showButton(const Text& caption);
};

// Its button: first completes the text, then leads into the game.
class StartPlotClick : public Component {
 public:
  bool click = false;
  void onClick() override;
  COMPONENT(StartPlotClick)
};

StartMenu* ShowStartWin(bool showNick, bool isHaveFreeSD);
