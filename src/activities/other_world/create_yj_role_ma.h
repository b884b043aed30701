#pragma once
#include "activities/rules/descendant_records.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

// The finder of descendants. It shows the candidates that the server keeps, searches for more, and
// in the mode `kDispatch` hands the chosen one to the preparation window.
class CreateYJ_RoleMa : public TopWinBase {
 public:
  static constexpr const char *kDispatch = "派遣", *kView = "查看";
  NEWEST(CreateYJ_RoleMa, m_sCreateYJ_RoleMa)

  // Fetches the candidates and opens the window in that mode.
  static void GetInfo(const Text& mode);
  // Buys searches; `type` is "仙玉" or "广告".
  static void WS_AddRole4YJ_Times(const Text& type, int num);

  void init(const Ptr<DB_YJ_CreateRole>& found, const Text& mode);
  void SetTimes(int t);

  // Each caption has its value in the child "V".
  Ref<Label> m_oNameL, m_oHP_L, m_oMP_L, m_oBodyL, m_oXiuZhenL, m_oBodyZZ_L, m_oXiuZhenZZ_L,
      m_oMeiLiL, m_oLD_L, m_oFT_L;
  Ref<Sprite> m_oTX;
  Ref<Label> m_oTitleL, m_oTX_Times, m_oPD_Num;
  Ref<BtnC> m_oOK, m_oSM, m_oLieBiao, m_oPaiQianC;
  COMPONENT_OF(CreateYJ_RoleMa, TopWinBase, m_oNameL, m_oHP_L, m_oMP_L, m_oBodyL, m_oXiuZhenL,
               m_oBodyZZ_L, m_oXiuZhenZZ_L, m_oMeiLiL, m_oLD_L, m_oFT_L, m_oTX, m_oTitleL,
               m_oTX_Times, m_oPD_Num, m_oOK, m_oSM, m_oLieBiao, m_oPaiQianC)

 private:
  // Shows a candidate on the card.
  void Flush(const PD_SD& candidate);
  void showList();
  void showFindMenu();
  void search();
  void dispatch();

  Text m_sType;
  Ptr<DB_YJ_CreateRole> role_d;
  Text pd_name;  // of the candidate on the card
};

// Opens the finder with the candidates found so far; `from` is hidden meanwhile.
void ShowYJ_CreateRoleWin(const Ptr<DB_YJ_CreateRole>& found, const Text& mode, Object* from);
