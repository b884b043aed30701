#pragma once
#include "faction/abode/abode_win.h"

class TF_ChangeOne;

// The training ground (演武场): the disciples, their training and their aura.
class SLM_YWC_Info : public AbodeWin {
 public:
  void Init(const Ptr<WS_SLM_GetDF_InfoRC>& rc);

  Ref<BtnC> m_oZhaoShou, m_QianSan, m_oShuoMing, m_oJoinBattleBtn, m_oAutoXiuLian;
  // Captions; each has its value in the child "V".
  Ref<Label> m_oAllPop, m_oFeiPeiPop, m_oDZ_Num, m_oDZ_JJ, m_oBattleLQ, m_oJLZ_LS, m_oJoinBattleL,
      m_oAutoXiuLianL;
  COMPONENT_OF(SLM_YWC_Info, AbodeWin, m_oZhaoShou, m_QianSan, m_oShuoMing, m_oJoinBattleBtn,
               m_oAutoXiuLian, m_oAllPop, m_oFeiPeiPop, m_oDZ_Num, m_oDZ_JJ, m_oBattleLQ, m_oJLZ_LS,
               m_oJoinBattleL, m_oAutoXiuLianL)

 private:
  const MapSL_JunTuan& legion() const { return *m_oRC->m_oJT_D; }
  int sizeOfGroup(int idx) const;
  void FlushL();
  // Tells of a success and shows the legion that the reply has brought.
  void showLegion(const char* toast, const Ptr<MapSL_JunTuan>& jt_d);

  void askToRecruit();
  void recruit(int num);
  void switchAura();
  void switchTraining();

  // Dismissing: a list of the major realms, one of the chosen realm's groups, and the question.
  void listRealms();
  void listGroups(TF_ChangeOne& realmRow);
  void askToDismiss(TF_ChangeOne& groupRow, int idx);
  void dismiss(int idx, int num);

  Ptr<WS_SLM_GetDF_InfoRC> m_oRC;
  int last_click_idx = 0;                  // the major realm chosen
  Ref<TF_ChangeOne> m_pre_qs_one, qs_one;  // its row, and that of the group
};

void ShowSLM_YWC(const Ptr<WS_SLM_GetDF_InfoRC>& rc);
