#pragma once
#include "minigames/sokoban_win.h"
#include "net/protocol/puzzle_messages.h"

// The puzzle that an event of a trial sets. `FB_Ma` opens it, and closes it when the server has
// accepted the solution; backing out reports nothing.
class SokobanMa4CB : public SokobanWin {
 public:
  NEWEST(SokobanMa4CB, m_sSokobanMa4CB)

  // Shows the start view for this level.
  void Init(const WS_TD_GetRC& rc);

  Ref<BtnC> m_oContinueC;  // builds the board
  COMPONENT_OF(SokobanMa4CB, SokobanWin, m_oContinueC)

 private:
  void CW() override;
  void leave() override;
};

// Opens the window unless it is open.
void ShowTianDao4CB(const WS_TD_GetRC& rc);
