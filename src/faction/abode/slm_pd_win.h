#pragma once
#include "faction/abode/abode_win.h"
#include "ui/widgets/row_list.h"

struct PD_SD;

// The abode's subordinates, to look at, to dismiss, or to call into the faction.
class SLM_PD_Win : public AbodeWin {
 public:
  // None while it isn't open.
  NEWEST(SLM_PD_Win, m_sSLM_PD_Win)
  // Ages are those at the server time `now`.
  void Init(int now);
  // Reads the persons from the save again.
  void Flush();

  Ref<Label> m_oTitle, m_oNoBodyL;
  Ref<RowList> m_oList;
  COMPONENT_OF(SLM_PD_Win, AbodeWin, m_oTitle, m_oNoBodyL, m_oList)

 private:
  // Writes what an empty list says.
  void FlushTitle();
  int nowT = 0;
};

// One subordinate; a tap opens his popup.
class SLM_PD_WinOne : public Component {
 public:
  void setD(const PD_SD& person, int nowT);

  Ref<Sprite> m_oSeal;
  Ref<Label> m_oNameL;
  Ref<Label> m_oB_L, m_oX_L, m_oLianDanL, m_oLianQiL;  // 杂务, 灵石, 宗门, 天衍
  Ref<Label> m_oNL, m_SM;                              // age, years left

  void onClick() override;
  COMPONENT(SLM_PD_WinOne, m_oSeal, m_oNameL, m_oB_L, m_oX_L, m_oLianDanL, m_oLianQiL, m_oNL, m_SM)

 private:
  Text pd_name;
};

void ShowSLM_PD_List(int now);
