#pragma once
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

struct WS_FreeSL_GetScoreOne;
struct WS_FreeSL_GetScoreRC;

// One player of the ranking; a tap shows his card.
class YJ_ZhenYinPD_One : public Component {
 public:
  void setD(const WS_FreeSL_GetScoreOne& one, int rank);

  Ref<Label> m_oName, m_oSumFt, m_oCityNum;
  Ref<BtnC> m_oC;
  COMPONENT(YJ_ZhenYinPD_One, m_oName, m_oSumFt, m_oCityNum, m_oC)
};

// The players of a descendant's world, by the places that they hold.
class YJ_ZhenYin : public TopWinTitleWin {
 public:
  NEWEST(YJ_ZhenYin, m_sYJ_ZhenYin)
  void Init(const WS_FreeSL_GetScoreRC& rc);

  Ref<BtnC> m_oShuoMing, m_oMe;
  COMPONENT_OF(YJ_ZhenYin, TopWinTitleWin, m_oShuoMing, m_oMe)
};

YJ_ZhenYin* ShowZhenYin(const WS_FreeSL_GetScoreRC& rc);

namespace YJ_Ma {
// Fetches the ranking and shows it.
void WS_FreeSL_GetInfo();
}  // namespace YJ_Ma
