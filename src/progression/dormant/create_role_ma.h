#pragma once
// An earlier way to prepare a role for a world. No button opens it, and confirming only checks the
// choices: roles are made in `YiJieChooseMa`.
#include "data/m_pdata.h"
#include "ui/btn_c.h"
#include "ui/top_win_base.h"

struct WS_GetRoomListRC_One;
struct WS_PD_GetSonSaveRC;

// The gift that a new role starts with.
ENUM(CR_ChooseTianFuE, Default, Body, XiuZhen, MeiLi, RenKou, LianDan, LianQi)

// The button of one gift; its caption is the child "Name".
class CR_ChooseTianFu : public Component {
 public:
  void onClick() override;
  CR_ChooseTianFuE m_oE = CR_ChooseTianFuE::Default;
  COMPONENT(CR_ChooseTianFu, m_oE)
};

// Chooses a camp and a gift, and previews the person that they make.
class CreateRoleMa : public WinGeneral {
 public:
  NEWEST(CreateRoleMa, m_sCreateRoleMa)

  void OnStart(const WS_GetRoomListRC_One& d);
  // Shows how many roles are righteous and evil.
  void ShowZY_Num(int zy, int xe);
  void Choose(CR_ChooseTianFuE gift);
  void ClickZY(bool isRighteous);
  // Previews a person who has inherited from that son.
  void ChangeLoadP(const Ptr<M_PData>& person, const Text& sonName);
  void OK();
  // Closes the start screen too.
  void Remove();

  // Each caption has its value in the child "V".
  Ref<Label> m_oNameL, m_oHP_L, m_oMP_L, m_oBodyL, m_oXiuZhenL, m_oBodyZZ_L, m_oXiuZhenZZ_L,
      m_oMeiLiL, m_oRenkouL, m_oLD_L, m_oLQ_L;
  Ref<Label> m_oChooseZY_L, m_oChooseXE_L, m_oZY_TitleL;
  Ref<BtnC> m_oZY_C, m_oXE_C, m_oOK, m_oBack, m_oJiCheng;
  List<Ref<CR_ChooseTianFu>> ListO = New;
  COMPONENT_OF(CreateRoleMa, WinGeneral, m_oNameL, m_oHP_L, m_oMP_L, m_oBodyL, m_oXiuZhenL,
               m_oBodyZZ_L, m_oXiuZhenZZ_L, m_oMeiLiL, m_oRenkouL, m_oLD_L, m_oLQ_L, m_oChooseZY_L,
               m_oChooseXE_L, m_oZY_TitleL, m_oZY_C, m_oXE_C, m_oOK, m_oBack, m_oJiCheng, ListO)

 private:
  void Flush();
  void fetchSons();
  void mark(Label& label, bool isHighlighted) const;

  int m_uZY = 0;  // the camp; 0 before one is chosen
  int m_uRoomID = 0;
  Text m_oSelSonName;
  CR_ChooseTianFuE m_oE = CR_ChooseTianFuE::Default;
  Colour m_oInitCol;
  Ptr<M_PData> m_oLoadP;  // whom the preview starts from
};

// The sons of the last game; the role takes over the aptitudes and charm of one.
class CR_JiChengWin : public TopWinBase {
 public:
  void OnStart(const WS_PD_GetSonSaveRC& rc);

  Ptr<Template> m_oSonOne;
  Ref<Object> m_oP;
  COMPONENT_OF(CR_JiChengWin, TopWinBase, m_oSonOne, m_oP)
};

CreateRoleMa* ShowCreateRoleWin(const WS_GetRoomListRC_One& d);
CR_JiChengWin* ShowJiChengWin(const WS_PD_GetSonSaveRC& rc);
