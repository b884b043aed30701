#pragma once
#include "ui/btn_c.h"

// How a chapter or the game has ended. From here the player only gets back to the start screen.
class GameEndWin : public Component {
 public:
  NEWEST(GameEndWin, m_sGameEndWin)

  // Shows the panel that belongs to `type`, or with none the plain one of a victory or a defeat.
  void SetWin(bool b, const Text& type);
  void Back();
  void Ok();

  Ref<Object> m_oWin, m_oLose;
  Ref<Object> m_oWin1, m_oWin2, m_oLose2, m_oLose3, m_oEnd3;  // of chapters 2 and 3
  Ref<BtnC> m_oBack;
  Dic<Text, Ref<Object>> dicWinGo = New;

  void onStart() override;
  COMPONENT(GameEndWin, m_oWin, m_oLose, m_oWin1, m_oWin2, m_oLose2, m_oLose3, m_oEnd3, m_oBack)
};

GameEndWin* ShowGameEndWin(bool b, const Text& type);
