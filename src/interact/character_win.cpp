#include "interact/character_win.h"

#include <ctime>

#include "base/log.h"
#include "battle/post_cb_data.h"
#include "core/not_built.h"
#include "core/root/manage.h"
#include "core/tools.h"
#include "data/manage_save.h"
#include "data/tou_xiang_d.h"
#include "engine/tween.h"
#include "interact/action_btn_click.h"
#include "net/popup_records.h"
#include "persons/manage_person.h"
#include "progression/xiu_lian_manage.h"
#include "story/click_guide.h"
#include "ui/ui_fun.h"
#include "world/explore_manage.h"
#include "world/fu_ben.h"

namespace {

constexpr Vec2 kAway{0, 1280};  // where popups come from and go to
constexpr float kSlide = 0.2f;
constexpr float kBattleShift = 20000;


}  // namespace

void CharacterBGClick::onClick() {
  Ref<CharacterWin> win = object()->above<CharacterWin>();
  Ref<CharacterManage> all = CharacterManage::GI();
  if (!isClick || !isUserSetCanClick || !all || !(all->getTopWin() == win)) return;
  all->StartRemoveCharacterWin();
}

// ---- coming and going ---------------------------------------------------------------------------

void CharacterWin::startShow(Object* _p, bool isBattleShow, int fixY, bool isAni) {
  Object* me = object();
  if (_p) me->setParent(_p, false);
  me->setScale({1, 1});
  const float x = isBattleShow ? kBattleShift : 0;
  const Vec2 end{x, float(fixY)};
  if (!isAni) {
    me->setPosition(end);
    return ShowOneEnd();
  }
  me->setPosition({x, kAway.y});
  Tween::position(me, end, kSlide, [this] { ShowOneEnd(); });
}

void CharacterWin::ShowOneEnd() {
  m_oBGClick->setCanClick(true);
  delay(0.01f, [] { ClickGuide::happened("人物窗口显示"); });
}

void CharacterWin::startRemove(bool isAtOnce) {
  if (closing_ || object()->destroyed()) return;
  closing_ = true;
  if (Ref<XiuLianManage> training = XiuLianManage::GI()) training->ResetZZNum();
  logInfo("startRemove");
  if (isAtOnce) return RemoveEnd();
  m_oBGClick->setCanClick(false);
  Tween::position(object(), kAway, kSlide, [this] { RemoveEnd(); });
}

void CharacterWin::RemoveEnd() {
  Ref<CharacterManage> all = CharacterManage::GI();
  if (object()->destroyed() || !all) return;
  closing_ = true;
  all->removeWin(*this);
  if (isNet) all->CheckNet();
}

// ---- filling ------------------------------------------------------------------------------------

void CharacterWin::setD(const Ptr<CharacterOne_D>& _d, const Ptr<ExplorePosC_One_D>& _COD,
                        CW_TypeEnum type, const Any& _postData, bool CanClickBG, bool _isNet,
                        bool isHjCheck, bool _isAniShow, const Ptr<C_WinSetting>& c_setting) {
  m_oBGClick->SetUserSetCanClick(CanClickBG);
  m_oC_D = _d;
  m_oCOD = _COD;
  m_oE_Type = type;
  isNet = _isNet;
  isAniShow = _isAniShow;
  Manage::StopPlayMusic();
  delay(0.015f, [] { Manage::playerMusic("弹窗"); });

  m_oInput->object()->setActive(_d->isShowInput);
  if (_d->name == "加群权限") m_oInput->SetDefaultS("输入加群礼包码");
  if (_d->input_default) m_oInput->SetDefaultS(_d->input_default);
  if (_d->m_Validata != 0) m_oInput->SetValidation(_d->m_Validata);

  m_oPostData = _postData;
  setTitle(_d->name);
  const Text portrait = TouXiangD::GI()->getPD_TX(_d->name);
  m_oTouXiangSp->setSprite(portrait ? portrait : _d->name);

  const Shown shown = setRoleInfo(isHjCheck);
  getMCA(shown.friendship);
  if (!m_MCA_One_D) m_MCA_One_D = _d->m_oMCA;
  if (!m_MCA_One_D) logError("nothing can be done with " + _d->name.str());

  if (shown.city) {
    takeCopy();
    const ExploreCityPosD_One& city = *shown.city;
    if (city.ToPart == -1) removeMCA(m_MCA_One_D, "进入");
    removeMCA(m_MCA_One_D, "派遣");
    const List<Text> owners = city.getApperatain();
    const bool isTruce = city.slei && !city.slei->isEnd && owners &&
                         cityOwnerID(owners.get(0)) == Manage::m_sID;
    if (city.isPlayerShiLi() && !isTruce) removeMCA(m_MCA_One_D, "围攻");
  }
  if (type == CW_TypeEnum::仅遣散) {
    takeCopy();
    bool isMember = false;
    for (const Ptr<PDDuiWuData>& one : player().getAryDW()) isMember |= one->n == title_;
    removeMCA(m_MCA_One_D, isMember ? "加入队伍" : "遣散");
  }
  showCounts(shown);
  showModeExtras();
  makeButtons(c_setting);
  if (_d->isZX_A) notBuilt("stance actions of the popup");
  if (_d->m_sLC) m_oLiChangL->setText(_d->m_sLC);
  if (_d->m_sMoney) m_oMoneyL->setText(_d->m_sMoney);
  setD4BattleInfo();
  if (_d->m_sFriend) m_oFriendL->setText(_d->m_sFriend);
  showSpeech();
  layOut();
}

void CharacterWin::takeCopy() {
  if (m_MCA_One_D) m_MCA_One_D = m_MCA_One_D->Clone();
}

void CharacterWin::getMCA(double f) {
  const ManageCharacterAction& steps = *CharacterManage::GI()->m_oMCA;
  // A copy without these buttons.
  const auto without = [this](const Ptr<MC_ActionOne_D>& step,
                              std::initializer_list<const char*> buttons) {
    m_MCA_One_D = step ? step->Clone() : nullptr;
    for (const char* one : buttons) removeMCA(m_MCA_One_D, one);
  };
  const Ptr<FuBenOne_D> fb = m_oPostData.is<Ptr<FuBenOne_D>>()
                                 ? m_oPostData.get<Ptr<FuBenOne_D>>()
                                 : nullptr;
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
    case CW_TypeEnum::战斗信息: {
      const auto reply = m_oPostData.get<Ptr<WS_FreeRK_One_PD_InfoRC>>();
      without(steps.getFT_InfoAction(), {});
      if (reply->sd_name) removeMCA(m_MCA_One_D, "查看队友");
      return;
    }
    case CW_TypeEnum::战斗信息_战斗中:
      return without(steps.getFT_InfoAction(), {"查看队友", "简介", "装备"});
    case CW_TypeEnum::free_队友: {
      m_MCA_One_D = New;
      const auto reply = m_oPostData.get<Ptr<WS_FreeRK_One_PD_InfoRC>>();
      for (const Text& name : reply->pd_sd_list) {
        m_MCA_One_D->actionText.add(name);
        m_MCA_One_D->resultTo.add("100026");
      }
      return;
    }
    case CW_TypeEnum::挂机:
      without(steps.getFB_GuaAction(), {});
      if (fb && !fb->isSetTarget) {
        for (const char* one : {"在此历练", "设定奖励", "扫荡副本"}) removeMCA(m_MCA_One_D, one);
      }
      if (fb && fb->isDayOne) {
        for (const char* one : {"在此历练", "扫荡副本"}) removeMCA(m_MCA_One_D, one);
      }
      return;
    case CW_TypeEnum::人物副本:
      without(steps.getFuBenPassAction(), {});
      if (fb && !fb->isFT_RateFB()) removeMCA(m_MCA_One_D, "提升状态");
      return;
    case CW_TypeEnum::挂机奖励: return without(steps.getFB_GuaRewardAction(), {});
    case CW_TypeEnum::仅返回: m_MCA_One_D = steps.getBackAction(); return;
    case CW_TypeEnum::仅遣散: m_MCA_One_D = steps.getQianSanAction(); return;
    case CW_TypeEnum::攻陷: m_MCA_One_D = steps.getStormCityAction(); return;
    case CW_TypeEnum::改名: m_MCA_One_D = steps.getGaiMing(); return;
    case CW_TypeEnum::隐居: m_MCA_One_D = steps.getYinJu(); return;
    case CW_TypeEnum::副本: m_MCA_One_D = steps.getFuBenAction(); return;
    case CW_TypeEnum::free_me_队友: m_MCA_One_D = steps.getFreeMyDWAction(); return;
    case CW_TypeEnum::free_赠送物品: m_MCA_One_D = steps.getFreeZS_Action(); return;
    case CW_TypeEnum::种植: m_MCA_One_D = steps.getZZAction(); return;
    case CW_TypeEnum::宗门创建: m_MCA_One_D = steps.getZM_Create(); return;
    case CW_TypeEnum::宗门加入: m_MCA_One_D = steps.getZM_Join(); return;
    case CW_TypeEnum::捐献: m_MCA_One_D = steps.getZM_JuanXian(); return;
    case CW_TypeEnum::比武: m_MCA_One_D = steps.getBiWu(); return;
    case CW_TypeEnum::子窗口: m_MCA_One_D = m_oPostData.get<Ptr<MC_ActionOne_D>>(); return;
    case CW_TypeEnum::奇遇: return notBuilt("adventures in the popup");
    case CW_TypeEnum::举报: m_MCA_One_D = steps.getJuBaoAction(); return;
    case CW_TypeEnum::宗门战力要求: m_MCA_One_D = steps.getZM_SetFT(); return;
    case CW_TypeEnum::副本失败:
    case CW_TypeEnum::副本通过: m_MCA_One_D = steps.getFuBenFailAction(); return;
    case CW_TypeEnum::人物副本_提升: m_MCA_One_D = steps.getFuBenUpFT_Action(); return;
    case CW_TypeEnum::虚空之巅: m_MCA_One_D = steps.getXuKongZhiDieAction(); return;
  }
}

void CharacterWin::removeMCA(const Ptr<MC_ActionOne_D>&, const Text& s) {
  const int i = m_MCA_One_D ? m_MCA_One_D->actionText.indexOf(s) : -1;
  if (i < 0) return;
  m_MCA_One_D->actionText.removeAt(i);
  if (i < m_MCA_One_D->resultTo.count()) m_MCA_One_D->resultTo.removeAt(i);
}

void CharacterWin::showCounts(const Shown& shown) {
  const int others = m_MCA_One_D ? m_MCA_One_D->roleNames.count() : 0;
  if (m_oC_D->isRole) {
    if (!isCounted_) setCount(Text("人数:") + (others + 1));
  } else {
    m_oMoneyL->setText("");
    m_oLiChangL->setText("");
    if (m_MCA_One_D && m_MCA_One_D->roleNames) setCount(Text("队伍：") + (others + 1));
    if (m_oE_Type == CW_TypeEnum::捐献) {
      m_oMoneyL->setText("灵石:" + toText(toInt64(player().getLS_Num())));
    } else if (m_oE_Type == CW_TypeEnum::探寻灵石) {
      m_oMoneyL->setText("探寻次数:" + toText(m_oPostData.get<int>()));
    } else if (m_oE_Type == CW_TypeEnum::拿灵石) {
      const auto reply = m_oPostData.get<Ptr<WS_FreeFS_GetSonLS_RC>>();
      List<Text> all = New;
      for (const auto& [name, amount] : reply->m_oDic) {
        all.add(format("{0:F1}", amount) + "个" + name);
      }
      m_oLabel->setText(m_oLabel->text() + (all.empty() ? "\n\n异界子嗣没有可以拿取的灵石。"
                                                        : "\n\n异界子嗣中拥有：" + join(all, "，") + "。"));
    }
  }
  if (!shown.city) return;
  const Ptr<ExploreOne_D> cell = ExploreManage::GI()->getPosD_ByPos(m_oCOD->m_vPos);
  if (cell && cell->m_oResOne) {
    m_oMoneyL->setText(cell->m_oResOne->AddKey + ":" + toText(toInt64(cell->m_oResOne->num)));
  }
}

void CharacterWin::showModeExtras() {
  const auto ask = [this](const char* hint, int validation) {
    m_oInput->SetDefaultS(hint);
    m_oInput->SetValidation(validation);
  };
  switch (m_oE_Type) {
    case CW_TypeEnum::改名: return ask("请输入新的名字", CharacterWinInput::FileName);
    case CW_TypeEnum::宗门创建: return ask("请输入宗门的名字。", CharacterWinInput::FileName);
    case CW_TypeEnum::宗门加入: return ask("请输入宗门ID", CharacterWinInput::Integer);
    case CW_TypeEnum::捐献: return ask("请输入灵石数量", CharacterWinInput::Integer);
    case CW_TypeEnum::宗门战力要求:
      ask("请输入成员战力要求", CharacterWinInput::Integer);
      return m_oInput->SetLen(10);
    case CW_TypeEnum::挑战: {
      const auto reply = m_oPostData.get<Ptr<WS_FreeHD_GetZDL_RankRC>>();
      m_oMoneyL->setText(format("排名:{0}\n战力:{1}", reply->rank_num, player().getSumFT(true)));
      return m_oLiChangL->setText(
          UI_Fun::getUILabelString(UI_Fun::green, Text("切磋次数:") + reply->rank_times));
    }
    case CW_TypeEnum::战斗信息:
      return m_oFriendL->setText(
          Text("ID:") + m_oPostData.get<Ptr<WS_FreeRK_One_PD_InfoRC>>()->id);
    case CW_TypeEnum::挂机:
    case CW_TypeEnum::挂机奖励:
    case CW_TypeEnum::人物副本: {
      const auto fb = m_oPostData.get<Ptr<FuBenOne_D>>();
      if (!fb->fb_target) return;
      m_oLiChangL->setText("设定\n" + fb->fb_target);
      return m_oMoneyL->setText(Text("行动力:") + player().getXingDongLi());
    }
    default: return;
  }
}

// ---- small texts --------------------------------------------------------------------------------

namespace {

// One of four words by how much is left; none below 0.
Text stateWord(float now, float max, const std::array<const char*, 4>& words) {
  const float ratio = max == 0 ? 1 : now / max;
  if (ratio < 0) return "";
  const int i = ratio >= 0.75f ? 0 : ratio >= 0.5f ? 1 : ratio >= 0.25f ? 2 : 3;
  const Colour colours[] = {UI_Fun::yellow, rgb(0xCDCD00), rgb(0xCD0000), UI_Fun::red};
  return UI_Fun::getUILabelString(colours[i], words[size_t(i)]);
}

}  // namespace

Text CharacterWin::getHpS(float now, float max) {
  return stateWord(now, max, {"气血充盈，", "受了点伤，", "体力不支，", "随时要倒下去，"});
}

Text CharacterWin::getMpS(float now, float max) {
  return stateWord(now, max, {"神采奕奕。", "有点疲倦了。", "无精打采。", "真气枯竭。"});
}

Text CharacterWin::getLiChangS(int num) {
  const Text s = Text("立场:") + (num >= 1 ? "正义" : num < 0 ? "邪恶" : "中立");
  return UI_Fun::getUILabelString(num >= 1 ? UI_Fun::green : num < 0 ? UI_Fun::red : UI_Fun::white,
                                  s);
}

// The same for everybody on one day, and hard to guess on the next.
Text CharacterWin::getYanZhengMaS() {
  const std::tm today = G_Fun::getDT_ByInt(G_Fun::getNowTimeInt());
  const int64_t day = (today.tm_year + 1900) * 372 + today.tm_mon * 31 + today.tm_mday;
  return toText(day * day * 7919 % 9973);
}

void CharacterWin::setTitle(const Text& s) {
  title_ = s;
  m_oNameLabel->setText(s);
}

void CharacterWin::setCount(const Text& s) {
  isCounted_ = true;
  m_oRoleNumL->setText(s);
}

void CharacterWin::SetFriendL(const Text& s) {
  if (m_oFriendL) m_oFriendL->setText(s);
}
void CharacterWin::SetMoneyL(const Text& s) {
  if (m_oMoneyL) m_oMoneyL->setText(s);
}

void CharacterWin::updataFriend() {
  if (m_oE_Type == CW_TypeEnum::战斗信息 || m_oE_Type == CW_TypeEnum::战斗信息_战斗中) return;
  if (m_oE_Type == CW_TypeEnum::子窗口) return;  // tells only what was said
  const int f = toInt(ManageSave::GI()->getFriend(title_));
  if (f != -1) SetFriendL(Text("好友度：") + f);
}

Ref<CharacterWin> CharacterWin::GetLastPreWin() {
  Ref<CharacterWin> last = this;
  while (last->m_oPreWin) last = last->m_oPreWin;
  return last;
}

void CharacterWin::ShowState(bool isShow, const Text&) {
  if (isShow) notBuiltTap("sheet with a person's values (CharacterState)");
}
void CharacterWin::updateStateGo() {}

void CharacterWin::setD4BattleInfo() {
  if (m_oE_Type != CW_TypeEnum::战斗信息_战斗中) return;
  for (const Ref<Label>& one : {m_oLiChangL, m_oMoneyL, m_oFriendL, m_oRoleNumL}) one->setText("");
  ShowState(true, "默认");
}
