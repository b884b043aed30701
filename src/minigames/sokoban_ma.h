#pragma once
#include "minigames/board_manager.h"
#include "net/protocol/puzzle_messages.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// The heaven's way (天道): the player chooses an art and learns it by solving a puzzle.
class SokobanMa : public TopWinBase, public SokobanHost {
 public:
  static inline Ref<SokobanMa> m_sSokobanMa;

  void Init();
  // Shows the server's state: the running puzzle, or else the start view.
  void Flush(const WS_TD_GetRC& rc);
  void SetRound(int round);

  void ToPos(char letter, bool isImmediately) override;
  void AddPos(char letter) override { addPosS += letter; }
  void MoveEnd() override;
  void Win() override;
  bool onBack() override;

  Ref<BtnC> m_oBack, m_oStart, m_oUp, m_oDown, m_oLeft, m_oRight;
  Ref<BtnC> m_oCanWuC, m_oOneKeyCanWuC;  // comprehend: by the solved board, or for jade
  Ref<BtnC> m_oChooseJJ, m_oChooseGF;    // choose the realm, the art
  Ref<Object> m_oStartP, m_oGameBtnP;    // the two views
  Ref<Object> m_oFangXiang;              // the direction pad
  Ref<Object> m_oBoardP;                 // the board's parent
  Ref<Label> m_oTimes, m_oRound, m_oTitle;
  COMPONENT_OF(SokobanMa, TopWinBase, m_oBack, m_oStart, m_oUp, m_oDown, m_oLeft, m_oRight,
               m_oCanWuC, m_oOneKeyCanWuC, m_oChooseJJ, m_oChooseGF, m_oStartP, m_oGameBtnP,
               m_oFangXiang, m_oBoardP, m_oTimes, m_oRound, m_oTitle)

 private:
  // Drops the board and its moves, and shows the start view.
  void reset();
  void ShowGame(const SokobanInfoOneD& level);
  void back();
  void showSteps();
  void showChoice(const Text& art);

  void CW();
  void OneKey();
  void comprehend(bool isOneKey);

  void ChooseJJ();
  void ChooseGF();
  void askOffer(bool isFlush);
  void showOffer(const WS_TD_GetListRewardRC& offer);
  void chooseArt(const Text& art);

  Ref<BoardManager> m_oSokClone;
  int uStep = 0;
  std::string addPosS;  // the move record
};

// Opens the window unless it is open, and shows the reply in it.
void ShowTianDao(const WS_TD_GetRC& rc);
