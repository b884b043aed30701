#include "battle/rules/dormant/preset_actions.h"

BR_AtkAction::BR_AtkAction() {
  m_sName = "普攻";
  m_sShortName = "普";
  fA_ID = 1;
  m_fBodyAtk_BodyRate = 1;
  uTargetNum = 1;
  m_uSubNG_LV = 1;
}

BR_SkillAction::BR_SkillAction() { BR_SkillAction::init4New(); }

void BR_SkillAction::init4New() {
  BR_BaseAction::init4New();
  m_oNameColor = Colour{1, 0.92156863f, 0.015686275f, 1};
}

BR_SA_AddHP::BR_SA_AddHP() {
  m_sName = "治疗术";
  m_sShortName = "治";
  fA_ID = 3;
  isTargetSelf = true;
  m_fAddHp_BodyRate = 1;
  m_fAddHp_MofaRate = 0.5f;
  m_uSubMp = 4;
}

BR_SA_HuoQiu::BR_SA_HuoQiu() {
  m_sName = "小火球术";
  m_sShortName = "火";
  fA_ID = 2;
  uTargetNum = 3;
  m_fMofaAtk_MofaRate = 0.5f;
  m_fBodyAtk_BodyRate = 0.5f;
  m_uSubNG_LV = 10;
  m_uSubMp = 5;
}
