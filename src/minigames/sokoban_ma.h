#pragma once
#include "minigames/sokoban_win.h"
#include "net/protocol/puzzle_messages.h"

// The heaven's way (天道): the player chooses an art and learns it by solving a puzzle.
class SokobanMa : public SokobanWin {
 public:
  NEWEST(SokobanMa, m_sSokobanMa)
  void Init();
  // Shows the server's state: the running puzzle, or else the start view.
  void Flush(const WS_TD_GetRC& rc);

  Ref<BtnC> m_oOneKeyCanWuC;           // comprehends for jade
  Ref<BtnC> m_oChooseJJ, m_oChooseGF;  // choose the realm, the art
  COMPONENT_OF(SokobanMa, SokobanWin, m_oOneKeyCanWuC, m_oChooseJJ, m_oChooseGF)

 private:
  void showChoice(const Text& art);

  void CW() override;
  void OneKey();
  void comprehend(bool isOneKey);

  void ChooseJJ();
  void ChooseGF();
  void askOffer(bool isFlush);
  void showOffer(const WS_TD_GetListRewardRC& offer);
  void chooseArt(const Text& art);
};

// Opens the window unless it is open, and shows the reply in it.
void ShowTianDao(const WS_TD_GetRC& rc);
