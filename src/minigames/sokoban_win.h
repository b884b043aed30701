#pragma once
#include "minigames/board_manager.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// What the two puzzle windows share: a start view, and a view with the board, its direction pad and
// the move record.
class SokobanWin : public TopWinBase, public SokobanHost {
 public:
  void SetRound(int round);

  void ToPos(char letter, bool isImmediately) override;
  void AddPos(char letter) override { addPosS += letter; }
  void MoveEnd() override;
  void Win() override;

  Ref<BtnC> m_oStart, m_oUp, m_oDown, m_oLeft, m_oRight;
  Ref<BtnC> m_oCanWuC;                 // hands in the solved board
  Ref<Object> m_oStartP, m_oGameBtnP;  // the two views
  Ref<Object> m_oFangXiang;            // the direction pad
  Ref<Object> m_oBoardP;               // the board's parent
  Ref<Label> m_oTitle, m_oTimes, m_oRound;
  COMPONENT_OF(SokobanWin, TopWinBase, m_oStart, m_oUp, m_oDown, m_oLeft, m_oRight, m_oCanWuC,
               m_oStartP, m_oGameBtnP, m_oFangXiang, m_oBoardP, m_oTitle, m_oTimes, m_oRound)

 protected:
  // Binds the buttons, and shows the start view.
  void initControls();
  // Drops the board and its moves, and shows the start view.
  void reset();
  void ShowGame(const SokobanInfoOneD& level);
  // The player hands in the solved board.
  virtual void CW() {}
  // He goes back from the start view.
  virtual void leave() { Remove(); }

  std::string addPosS;  // the move record

 private:
  void Back() override;
  void showSteps();

  Ref<BoardManager> m_oSokClone;
  int uStep = 0;
};
