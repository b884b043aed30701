// With which step a popup begins, and which of its buttons are shown.
#include "activities/qi_yu_win.h"
#include "battle/rules/post_cb_data.h"
#include "core/root/manage.h"
#include "interact/character_win.h"
#include "net/protocol/ranking_messages.h"
#include "persons/rules/manage_person.h"
#include "world/explore_manage.h"
#include "world/rules/fu_ben.h"

namespace {

using Step = Ptr<MC_ActionOne_D>;

}  // namespace

Step CharacterWin::fixedStep(const ManageCharacterAction& steps, CW_TypeEnum type) {
  switch (type) {
    case CW_TypeEnum::仅返回: return steps.getBackAction();
    case CW_TypeEnum::仅遣散: return steps.getQianSanAction();
    case CW_TypeEnum::攻陷: return steps.getStormCityAction();
    case CW_TypeEnum::改名: return steps.getGaiMing();
    case CW_TypeEnum::隐居: return steps.getYinJu();
    case CW_TypeEnum::副本: return steps.getFuBenAction();
    case CW_TypeEnum::挂机奖励: return steps.getFB_GuaRewardAction();
    case CW_TypeEnum::free_me_队友: return steps.getFreeMyDWAction();
    case CW_TypeEnum::free_赠送物品: return steps.getFreeZS_Action();
    case CW_TypeEnum::种植: return steps.getZZAction();
    case CW_TypeEnum::宗门创建: return steps.getZM_Create();
    case CW_TypeEnum::宗门加入: return steps.getZM_Join();
    case CW_TypeEnum::捐献: return steps.getZM_JuanXian();
    case CW_TypeEnum::比武: return steps.getBiWu();
    case CW_TypeEnum::举报: return steps.getJuBaoAction();
    case CW_TypeEnum::宗门战力要求: return steps.getZM_SetFT();
    case CW_TypeEnum::副本失败:
    case CW_TypeEnum::副本通过: return steps.getFuBenFailAction();
    case CW_TypeEnum::人物副本_提升: return steps.getFuBenUpFT_Action();
    case CW_TypeEnum::虚空之巅: return steps.getXuKongZhiDieAction();
    case CW_TypeEnum::战斗信息:
    case CW_TypeEnum::战斗信息_战斗中: return steps.getFT_InfoAction();
    case CW_TypeEnum::挂机: return steps.getFB_GuaAction();
    case CW_TypeEnum::人物副本: return steps.getFuBenPassAction();
    case CW_TypeEnum::奇遇: return steps.getQiYuAction();
    case CW_TypeEnum::队友:
    case CW_TypeEnum::驻守: return steps.getActionByID("100001");
    case CW_TypeEnum::free_队友: return steps.getActionByID("100026");
    default: return nullptr;
  }
}

void CharacterWin::getMCA(double f) {
  const ManageCharacterAction& steps = *CharacterManage::GI()->m_oMCA;
  const auto without = [this](std::initializer_list<const char*> buttons) {
    for (const char* one : buttons) removeMCA(m_MCA_One_D, one);
  };
  switch (m_oE_Type) {
    case CW_TypeEnum::Default:
    case CW_TypeEnum::拿灵石:
    case CW_TypeEnum::挑战:
    case CW_TypeEnum::探寻灵石: {
      const Text& name = m_oC_D->HJ_Name ? m_oC_D->HJ_Name : m_oC_D->name;
      m_MCA_One_D = steps.getPriorityAction(name, m_oCOD);
      if (!m_MCA_One_D) m_MCA_One_D = steps.getActionByNameFriend(name, toInt(f));
      return;
    }
    case CW_TypeEnum::队友:
    case CW_TypeEnum::驻守:
      m_oPCBD = m_oPostData.get<Ptr<PostCB_Data>>();
      m_MCA_One_D = steps.getMoreRoleBattle(*m_oPCBD, listRoleBattleName,
                                            m_oE_Type == CW_TypeEnum::队友 ? 1 : 0);
      return;
    case CW_TypeEnum::战斗信息:
      m_MCA_One_D = steps.getFT_InfoAction();
      if (m_oPostData.get<Ptr<WS_FreeRK_One_PD_InfoRC>>()->sd_name) without({"查看队友"});
      return;
    case CW_TypeEnum::战斗信息_战斗中:
      m_MCA_One_D = steps.getFT_InfoAction();
      return without({"查看队友", "简介", "装备"});
    case CW_TypeEnum::free_队友:
      m_MCA_One_D = ManageCharacterAction::getBattlePK_Info(
          m_oPostData.get<Ptr<WS_FreeRK_One_PD_InfoRC>>()->pd_sd_list);
      return;
    case CW_TypeEnum::挂机: {
      const auto fb = m_oPostData.get<Ptr<FuBenOne_D>>();
      m_MCA_One_D = steps.getFB_GuaAction();
      takeCopy();
      if (!fb->isSetTarget) without({"在此历练", "设定奖励", "扫荡副本"});
      if (fb->isDayOne) without({"在此历练", "扫荡副本"});
      return;
    }
    case CW_TypeEnum::人物副本:
      m_MCA_One_D = steps.getFuBenPassAction();
      takeCopy();
      if (!m_oPostData.get<Ptr<FuBenOne_D>>()->isFT_RateFB()) without({"提升状态"});
      return;
    case CW_TypeEnum::子窗口: m_MCA_One_D = m_oPostData.get<Ptr<MC_ActionOne_D>>(); return;
    case CW_TypeEnum::奇遇: {
      const auto row = QiYuData::GI().getD(m_oPostData.get<Ref<QiYu_WinOne>>()->getChooseID());
      m_MCA_One_D =
          row->a_to_id.empty() ? steps.getQiYuAction() : steps.getActionByID(row->a_to_id);
      return;
    }
    default: m_MCA_One_D = fixedStep(steps, m_oE_Type);
  }
}

void CharacterWin::removeMCA(const Ptr<MC_ActionOne_D>&, const Text& s) {
  const int i = m_MCA_One_D ? m_MCA_One_D->actionText.indexOf(s) : -1;
  if (i < 0) return;
  m_MCA_One_D->actionText.removeAt(i);
  if (i < m_MCA_One_D->resultTo.count()) m_MCA_One_D->resultTo.removeAt(i);
}

void CharacterWin::takeCopy() {
  if (m_MCA_One_D) m_MCA_One_D = m_MCA_One_D->Clone();
}

void CharacterWin::dropButtons(const Shown& shown) {
  if (shown.city) {
    takeCopy();
    const ExploreCityPosD_One& city = *shown.city;
    // When his game is over, it leads back to the upper world.
    if (city.ToPart == -1 && !Manage::isGameOver) removeMCA(m_MCA_One_D, "进入");
    removeMCA(m_MCA_One_D, "派遣");
    const List<Text> owners = city.getApperatain();
    const bool isTruce =
        city.slei && !city.slei->isEnd && owners && cityOwnerID(owners.get(0)) == Manage::m_sID;
    if (city.isPlayerShiLi() && !isTruce) removeMCA(m_MCA_One_D, "围攻");
  }
  bool isMember = false;
  for (const Ptr<PDDuiWuData>& one : player().getAryDW()) isMember |= one->n == title_;
  if (m_oE_Type == CW_TypeEnum::仅遣散) {
    takeCopy();
    removeMCA(m_MCA_One_D, isMember ? "加入队伍" : "遣散");
  } else if (isMember && m_MCA_One_D) {
    dropInvitations();
  }
}

void CharacterWin::dropInvitations() {
  const Step shown = m_MCA_One_D;
  for (int i = 0; i < shown->actionText.count(); ++i) {
    const Text id = shown->resultTo.get(i);
    const Step to = id ? CharacterManage::GI()->m_oMCA->getActionByID(id, true) : nullptr;
    if (!to || !to->rewardName.has("加入队伍")) continue;
    if (m_MCA_One_D == shown) takeCopy();
    removeMCA(m_MCA_One_D, shown->actionText[i]);
  }
}
