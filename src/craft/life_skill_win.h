#pragma once
#include "engine/widget.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// The player's skills of life and cultivation, and below them his card and his jade.
class LifeSkillWin : public TopWinTitleWin {
 public:
  void init();
  // Shows the details of a skill.
  void ClickName(const Text& n);

  Ref<Label> m_oSelName, m_oSelExpain, m_oHard, m_oJJ, m_oXY_NumL, m_oTimeL;
  Ref<Object> m_oPractice;  // how far practice alone leads; not for the skills of cultivation
  COMPONENT_OF(LifeSkillWin, TopWinTitleWin, m_oSelName, m_oSelExpain, m_oHard, m_oJJ, m_oXY_NumL,
               m_oTimeL, m_oPractice)

 private:
  void flushT();
};

// One of its rows: name, progress and level.
class LifeSkillOne : public Component {
 public:
  Ref<BtnC> m_oC;
  Ref<Label> m_oName, m_Content, m_oLV;
  Ref<Object> m_oBG;  // marks the skill that is described
  COMPONENT(LifeSkillOne, m_oC, m_oName, m_Content, m_oLV, m_oBG)
};

void ShowOtherSkills();
