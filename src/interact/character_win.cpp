#include "interact/character_win.h"

#include <ctime>

#include "base/log.h"
#include "core/root/manage.h"
#include "data/tou_xiang_d.h"
#include "engine/tween.h"
#include "interact/action_btn_click.h"
#include "interact/character_win4zx.h"
#include "progression/character_state.h"
#include "progression/xiu_lian_manage.h"
#include "ui/click_guide.h"
#include "ui/windows.h"
#include "world/explore_manage.h"

namespace {

constexpr Vec2 kAway{0, 1280};  // where popups come from and go to
constexpr float kSlide = 0.2f;

const bool sheetKnown = addScriptOpener("ShowState", [](const List<Text>& words) {
  CharacterManage::GI()->getTopWin()->ShowState(true, words[0]);
});

}  // namespace

void CharacterBGClick::onClick() {
  Ref<CharacterWin> win = object()->above<CharacterWin>();
  Ref<CharacterManage> all = CharacterManage::GI();
  if (!isClick || !isUserSetCanClick || !all || !(all->getTopWin() == win)) return;
  all->StartRemoveCharacterWin();
}

void CharacterWin::startShow(Object* _p, int fixY, bool isAni) {
  Object* me = object();
  if (_p) me->setParent(_p, false);
  me->setScale({1, 1});
  const Vec2 end{0, float(fixY)};
  if (!isAni) {
    me->setPosition(end);
    return ShowOneEnd();
  }
  me->setPosition({0, kAway.y});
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
  // Covered by another one, it has no way to slide.
  if (isAtOnce || !object()->active()) return RemoveEnd();
  m_oBGClick->setCanClick(false);
  Tween::alpha(m_oBGClick->object(), 0, kSlide);
  Tween::position(object(), kAway, kSlide, [this] { RemoveEnd(); });
}

void CharacterWin::close() {
  Ref<CharacterManage> all = CharacterManage::GI();
  if (all && all->getTopWin() == this) return all->StartRemoveCharacterWin();
  startRemove();
}

void CharacterWin::closeUnlessFighting() {
  if (!isRemoveWin) close();
}

Text CharacterWin::cellKey() const { return m_oCOD ? CellKey::getPosS(m_oCOD->m_vPos) : Text(""); }

void CharacterWin::RemoveEnd() {
  Ref<CharacterManage> all = CharacterManage::GI();
  if (object()->destroyed() || !all) return;
  closing_ = true;
  all->removeWin(*this);
}

void CharacterWin::setD(const Ptr<CharacterOne_D>& _d, const PopupOptions& options) {
  const C_WinSetting& look = options.c_setting;
  m_oBGClick->SetUserSetCanClick(options.isCanClickBG);
  m_oC_D = _d;
  m_oCOD = options.COD;
  m_oE_Type = options.type;
  isNet = options.isNet;
  isAniShow = options.isAniShow;
  Manage::StopPlayMusic();
  delay(0.015f, [] { Manage::playerMusic("弹窗"); });

  m_oInput->object()->setActive(_d->isShowInput);
  m_oTextSV->object()->need<TouchArea>().enabled = look.click_sv;
  if (_d->name == "加群权限") m_oInput->SetDefaultS("输入加群礼包码");
  if (_d->input_default) m_oInput->SetDefaultS(_d->input_default);
  if (_d->m_Validata != 0) m_oInput->SetValidation(_d->m_Validata);

  m_oPostData = options.cbd;
  setTitle(_d->name);
  m_oTouXiangSp->setSprite(TouXiangD::GI()->pictureOf(_d->name));

  const Shown shown = setRoleInfo(options.isHjCheck);
  // A question shows its answers, also when it bears the name of a person with nodes.
  if (!_d->m_oCB) getMCA(shown.friendship);
  if (!m_MCA_One_D) m_MCA_One_D = _d->m_oMCA;
  if (!m_MCA_One_D) logError("nothing can be done with " + _d->name.str());
  dropButtons(shown);
  showCounts(shown);
  showModeExtras();
  makeButtons(look);
  // A sub-window shows the same person, but not his own node.
  if (m_oE_Type == CW_TypeEnum::Default) CharacterWin4ZX::AddZX_Btns(list_b, look, *this);
  if (_d->m_sLC) m_oLiChangL->setText(_d->m_sLC);
  if (_d->m_sMoney) m_oMoneyL->setText(_d->m_sMoney);
  setD4BattleInfo();
  if (_d->m_sFriend) m_oFriendL->setText(_d->m_sFriend);
  showSpeech();
  layOut();
}

Ref<CharacterWin> CharacterWin::GetLastPreWin() {
  Ref<CharacterWin> last = this;
  while (last->m_oPreWin) last = last->m_oPreWin;
  return last;
}

void CharacterWin::ShowState(bool isShow, const Text& type) {
  if (isShow) {
    if (!m_oStateGoClone) m_oStateGoClone = Object::copy(m_oStateGo, object());
    updateStateGo();
    m_oStateGoClone->need<CharacterState>().setType(type);
  } else if (m_oStateGoClone) {
    m_oStateGoClone->destroy();
  }
  m_oLabel->object()->setActive(!isShow);
  layOut();
}

void CharacterWin::updateStateGo() {
  if (m_oStateGoClone) m_oStateGoClone->need<CharacterState>().setD(title_);
}
