#pragma once
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

struct WS_EC_GetInfoRC;

// The stone store: what the auction (PM) and jade (XY) have set aside for the player, and the
// economy index.
class JingJiWin : public TopWinBase {
 public:
  // The open one, or none.
  NEWEST(JingJiWin, m_sJingJiWin)

  void init(const WS_EC_GetInfoRC& reply);
  void Flush(const WS_EC_GetInfoRC& reply);

  Ref<BtnC> m_oC_PM, m_oC_XY;        // explain a side
  Ref<BtnC> m_oC_PM_LQ, m_oC_XY_LQ;  // claim it
  Ref<Label> m_oPM, m_oXY;           // the headings
  Ref<Label> m_oJingJiZhiShuL, m_oPM_SaveL, m_oXY_SaveL, m_oPD_LS_NumL, m_oPM_DayL, m_oXY_SumL;
  COMPONENT_OF(JingJiWin, TopWinBase, m_oC_PM, m_oC_XY, m_oC_PM_LQ, m_oC_XY_LQ, m_oPM, m_oXY,
               m_oJingJiZhiShuL, m_oPM_SaveL, m_oXY_SaveL, m_oPD_LS_NumL, m_oPM_DayL, m_oXY_SumL)

 private:
  void ClickShow(const Text& name, const Label& beside);
  void claim(const Text& side);
};

JingJiWin* showJingJiWin(const WS_EC_GetInfoRC& reply);
