#pragma once
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// An art from which a further one can be comprehended.
struct CanWuGongFaD {
  Text n, cw_n;
  int lv = 0;
};

// Lists the arts of one person that yield fragments of a further art, once, for spirit stones.
class CanWuGongFa : public TopWinTitleWin {
 public:
  NEWEST(CanWuGongFa, m_sCanWuGongFa)

  void Init(const Text& name);
  void FlushSV();
  void ToPage(bool next);

  Ref<BtnC> m_oNext, m_oPre;
  Ref<Object> m_oNone;
  Ref<Label> m_oLS;
  COMPONENT_OF(CanWuGongFa, TopWinTitleWin, m_oNext, m_oPre, m_oNone, m_oLS)

 private:
  static constexpr int pageNum = 10;
  List<CanWuGongFaD> listBR = New;
  Text pd_name;  // empty for the player
};

// One row of that list.
class CWGF_One : public Component {
 public:
  void setD(const CanWuGongFaD& art, const Text& pd);
  Ref<Label> m_oN, m_oLV, m_oCW;
  Ref<BtnC> m_oC;
  COMPONENT(CWGF_One, m_oN, m_oLV, m_oCW, m_oC)
};

CanWuGongFa* ShowCanWuGF(const Text& name, Object* from);
