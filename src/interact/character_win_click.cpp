// A press of the popup's buttons: what may hold it back, and the step behind it.
#include "activities/fb_ma.h"
#include "activities/huan_jing_ma.h"
#include "battle/rules/post_cb_data.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "engine/tween.h"
#include "faction/defenders.h"
#include "interact/character_win.h"
#include "interact/rules/node_costs.h"
#include "interact/rules/node_paths.h"
#include "interact/rules/node_rewards.h"
#include "persons/dw_ma.h"
#include "persons/rules/manage_person.h"
#include "ui/chat_window.h"
#include "world/rules/fu_ben.h"

namespace {

constexpr float kReadingTime = 1.6f;  // seconds, for the words before a fight

}  // namespace

void CharacterWin::ClickAction(int idx, bool isCheck, const Text& text_a) {
  Ref<CharacterManage> all = CharacterManage::GI();
  if ((isCheck && (Check4RunPos(idx) || hasChallenged_)) || Check4RoleName(idx)) return;
  const Text id = text_a ? text_a : m_MCA_One_D->resultTo[idx];
  const Ptr<MC_ActionOne_D> to = all->m_oMCA->getActionByID(id, false);
  if (!to || CheckDW(m_MCA_One_D, to)) return;
  const Ptr<CharacterOne_D> about = m_oC_D;
  isRemoveWin = false;
  if (to->isJumpToWin) {
    all->ShowCharacterWin(all->getDByName(to->name), {.isAdd = true});
    return;
  }
  for (const Text& name : to->rewardName) {
    if (!isSubWindowWord(name)) continue;
    const bool isJump = name == "子窗口_跳转";
    if (!isJump) startRemove(true);
    all->ShowCharacterWin(
        about, {.isAdd = true, .type = CW_TypeEnum::子窗口, .cbd = to, .isAniShow = !isJump});
    return;
  }

  const Text pressed = m_MCA_One_D->actionText.get(idx);
  if (pressed == "谈话") markTalked(*m_MCA_One_D);
  if (pressed == "快速战斗" && isCheck && !FuBenD_Ma::GI()->isPD_FB()) {
    showToast("在设置中可以开启一键自动快速战斗");
  }
  // Whatever is refused costs nothing.
  if (const Text why = objectionToRepeating(*to); why && !isConfirmed_) {
    showToast(why);
    return close();
  }
  // With a full party, stop before the node's text says that the person joins.
  if (Manage::isStory() && to->rewardName.has("加入队伍") && DW_Ma::GI()->isFull()) return close();
  if (startsFight(*to)) {
    if (isTooWeak() || isOutOfReach(*to)) return close();
    // The player sees first who stands against him; the step runs when he begins the fight.
    if (showLineUp(idx, to) || (isCheck && challenge(idx, to))) return;
  }
  if (isConfirmed_) {
    payCopper(*to, title_);
  } else if (CheckCost(to)) {
    return close();
  }

  if (!std::exchange(hasChallenged_, false) && !to->speakText.empty()) {
    ChatWindow::addText(ChatWindow::getRoleSayS(title_, to->speakText));
    to->isFirstShow = true;  // he doesn't greet with it afterwards
  }
  // The outcome shows a step's narration; a topic has no outcome.
  if (!to->rewardName && to->showText) {
    ChatWindow::addText(ChatWindow::getEnterPlaceS(to->getShowText(title_)));
  }
  getReward4A_CB(m_MCA_One_D->name, to, idx);
  markRewardTaken(*to);
  for (int i = 0; i < to->rewardName.count(); ++i) {
    getReward(to->rewardName[i], to->rewardNum ? to->rewardNum[i] : -1, idx, to, i);
  }
  // Unless a fight has taken the popup away.
  if (about->isRole && !object()->destroyed()) updataFriend();
}

bool CharacterWin::challenge(int idx, const Ptr<MC_ActionOne_D>& to) {
  if (!Manage::isStory() || (to->speakText.empty() && !to->showText)) return false;
  if (!to->speakText.empty()) ChatWindow::addText(ChatWindow::getRoleSayS(title_, to->speakText));
  // The outcome will write the narration to the log; until then it is only shown here.
  if (to->showText && ChatWindow::heard) ChatWindow::heard.add(to->showText);
  hasChallenged_ = true;
  delay(kReadingTime, [this, idx, to] {
    if (!isClosing()) ClickAction(idx, false, to->id);
  });
  return true;
}

void CharacterWin::runConfirmed(int idx, const Text& text_a) {
  isConfirmed_ = true;
  ClickAction(idx, false, text_a);
  isConfirmed_ = false;
}

void CharacterWin::runConfirmedUnseen(const Ptr<MC_ActionOne_D>& to, const Text& person) {
  if (opensPopup(*to) || startsFight(*to)) return;
  payCopper(*to, person);
  markRewardTaken(*to);
  const Text gained = ChatWindow::getRewardS_4Goods(to, person, {}, true);
  if (gained) ChatWindow::addText(gained);
}

bool CharacterWin::Check4RoleName(int idx) {
  if (idx >= listRoleBattleName.count()) return false;
  if (isNet) {
    MWS_Battle::WS_FreeGetB_GetPD(cellKey(), listRoleBattleName[idx], m_oPCBD->d_type);
    return true;
  }
  CharacterManage& all = *CharacterManage::GI();
  all.ShowCharacterWin(all.getDByName(listRoleBattleName[idx]),
                       {.isAdd = true, .type = CW_TypeEnum::仅返回, .isHjCheck = true});
  return true;
}

bool CharacterWin::Check4RunPos(int) const { return Tween::isRunning(object(), Tween::Position); }

bool CharacterWin::CheckDW(const Ptr<MC_ActionOne_D>& d, const Ptr<MC_ActionOne_D>& to_d) {
  if (HuanJingMa::isInHJ() || !Manage::isStory() || !to_d->battleEndTo) return false;
  for (const Ptr<PDDuiWuData>& one : player().getAryDW()) {
    const Ptr<M_PData> member = one->getPD();
    if (!member) continue;
    const Text name = member->getName();
    if (!(name == title_) && !d->roleNames.has(name)) continue;
    showToast("同伴" + name + "不同意你的做法。");
    close();
    return true;
  }
  return false;
}

void CharacterWin::getReward4A_CB(const Text& name, const Ptr<MC_ActionOne_D>& d, int idx) {
  if (d->a_cb_type.has("答题-")) {
    FB_Ma::WS_F_Rand_GetDaTi(name, d->id, idx);
    CharacterManage::GI()->RemoveAllCharacterWin();
  } else if (d->a_cb_type == "天道-修为") {
    FB_Ma::WS_F_Rand_GetTD(name, d->id, idx);
    CharacterManage::GI()->ShowAllWin(false);
  }
}
