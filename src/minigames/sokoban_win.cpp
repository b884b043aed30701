#include "minigames/sokoban_win.h"

#include "core/toast.h"
#include "engine/touch.h"
#include "net/manage_ws4_normal.h"

void SokobanWin::initControls() {
  m_oStart->setCB([] { ManageWS4Normal::WS_TD_Get(true); });
  m_oUp->setCB([this] { ToPos('u', false); });
  m_oDown->setCB([this] { ToPos('d', false); });
  m_oLeft->setCB([this] { ToPos('l', false); });
  m_oRight->setCB([this] { ToPos('r', false); });
  m_oCanWuC->setCB([this] { CW(); });
  reset();
}

void SokobanWin::reset() {
  if (m_oSokClone) m_oSokClone->Remove();
  addPosS.clear();
  uStep = 0;
  m_oBack->need<TouchArea>().esc = true;
  showSteps();
  m_oStartP->setActive(true);
  m_oGameBtnP->setActive(false);
}

void SokobanWin::ShowGame(const SokobanInfoOneD& level) {
  reset();
  m_oStartP->setActive(false);
  m_oGameBtnP->setActive(true);
  m_oFangXiang->setActive(true);
  m_oCanWuC->object()->setActive(false);
  m_oSokClone = BoardManager::show(level, m_oBoardP.get(), *this);
  if (!m_oSokClone) reset();
}

void SokobanWin::SetRound(int round) { m_oRound->setText(format("难度:{0}", round)); }

void SokobanWin::showSteps() { m_oTimes->setText(format("步数:{0}", uStep)); }

void SokobanWin::ToPos(char letter, bool isImmediately) {
  constexpr int kMostButtonSteps = 300;
  if (uStep > kMostButtonSteps) return showToast("已经超出300次，无法再移动");
  if (m_oSokClone) m_oSokClone->MovePos(letter, isImmediately);
}

void SokobanWin::MoveEnd() {
  ++uStep;
  // The steps are lost when he goes back, so only the button does that.
  m_oBack->need<TouchArea>().esc = false;
  showSteps();
}

void SokobanWin::Win() {
  m_oFangXiang->setActive(false);
  m_oCanWuC->object()->setActive(true);
}

void SokobanWin::Back() {
  if (m_oStartP->active()) leave();
  else reset();
}
