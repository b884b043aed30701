#pragma once
#include "faction/abode/abode_win.h"
#include "faction/rules/slm_cs.h"

// The abode's nine figures, each with its change in an hour. A figure's object is named like its
// key; a tap explains it.
class SLM_DF_Info : public AbodeWin {
 public:
  // Asks for the abode and opens the window.
  static void WS_SLM_GetDF_Info();
  void Init(const Ptr<WS_SLM_GetDF_InfoRC>& rc);

  Ref<BtnC> m_oRenKou, m_oLiangShi, m_oMuCai, m_oKuangWu, m_oLs, m_oKX_RenKou, m_oRenKou_Max, m_oZM,
      m_TY;
  COMPONENT_OF(SLM_DF_Info, AbodeWin, m_oRenKou, m_oLiangShi, m_oMuCai, m_oKuangWu, m_oLs,
               m_oKX_RenKou, m_oRenKou_Max, m_oZM, m_TY)

 private:
  Text valueOf(const Text& k) const;
  // The stock, and where the hourly change comes from.
  Text detailsOf(const Text& k) const;
  int peopleCap() const;
  void CB_Go(Object* go) const;

  Ptr<WS_SLM_GetDF_InfoRC> m_oRC;
  SLM_CS::Changes dic_add = New, dic_sub = New;
  SLM_CS::Merged dic_hebing = New;
};

void ShowSLM_DF_Info(const Ptr<WS_SLM_GetDF_InfoRC>& rc);
