#pragma once
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// Asks who of the party is to learn a sect's skill (mode "学习") or to comprehend an art (mode
// "天机参悟"). It hides while the window that it leads to is open.
class ZM_XueXiSel : public TopWinTitleWin {
 public:
  NEWEST(ZM_XueXiSel, m_sZM_XueXiSel)

  void Init(const Text& type);
  COMPONENT_OF(ZM_XueXiSel, TopWinTitleWin)
};

// One person of that list.
class ZM_XueXiSel_One : public Component {
 public:
  void SetD(const Text& n, const Text& jj, const Text& type);
  Ref<Label> m_oName, m_oJJ_L;
  Ref<BtnC> m_oC;
  COMPONENT(ZM_XueXiSel_One, m_oName, m_oJJ_L, m_oC)
};

ZM_XueXiSel* ShowZongMenXueXiSel(const Text& type);
