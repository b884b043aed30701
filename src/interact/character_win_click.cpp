// A press of the popup's buttons: what may hold it back, what it costs, and the step behind it.
#include "activities/illusion.h"
#include "activities/li_lian_ma.h"
#include "base/log.h"
#include "battle/post_cb_data.h"
#include "core/kv.h"
#include "core/not_built.h"
#include "core/toast.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "engine/tween.h"
#include "interact/character_win.h"
#include "persons/manage_person.h"
#include "ui/chat_window.h"
#include "ui/windows.h"
#include "world/fu_ben.h"
#include "world/player_move.h"

namespace {

constexpr const char* kTalked = "当天已谈话";
constexpr const char* kRewarded = "奖励已领取";

}  // namespace

void CharacterWin::ClickAction(int idx, bool isCheck, const Text& text_a) {
  Ref<CharacterManage> all = CharacterManage::GI();
  if (Check4RoleName(idx) || (isCheck && Check4RunPos(idx))) return;
  const Text id = text_a ? text_a : m_MCA_One_D->resultTo[idx];
  const Ptr<MC_ActionOne_D> to = all->m_oMCA->getActionByID(id, false);
  if (!to || CheckDW(m_MCA_One_D, to)) return;
  const Ptr<CharacterOne_D> about = m_oC_D;
  if (to->isJumpToWin) {
    all->ShowCharacterWin(all->getDByName(to->name), true);
    return;
  }
  for (const Text& name : to->rewardName) {
    const bool isJump = name == "子窗口_跳转";
    if (!isJump && !(name == "子窗口")) continue;
    if (!isJump) startRemove(true);
    all->ShowCharacterWin(about, true, nullptr, false, CW_TypeEnum::子窗口, to, 0, true, false,
                          false, !isJump);
    return;
  }

  ManageSave& saves = *ManageSave::GI();
  const Text pressed = m_MCA_One_D->actionText.get(idx);
  if (pressed == "谈话") saves.AddSaveP(kTalked, m_MCA_One_D->id);
  if (pressed == "快速战斗" && isCheck && !FuBenD_Ma::GI()->isPD_FB()) {
    showToast("在设置中可以开启一键自动快速战斗");
  }
  // Whatever is refused costs nothing.
  if (to->isUnRepeatReward && saves.isExistP(kRewarded, to->id)) {
    showToast("该行为一回合只能进行一次。");
    return all->StartRemoveCharacterWin();
  }
  if (isFight(*to)) {
    if (isTooWeak()) return all->StartRemoveCharacterWin();
    // The player sees first who stands against him; the step runs when he begins the fight.
    if (showLineUp(idx, to)) return;
  }
  if (CheckCost(to)) return all->StartRemoveCharacterWin();

  if (!to->speakText.empty()) {
    ChatWindow::addText(ChatWindow::getRoleSayS(title_, to->speakText));
  }
  getReward4A_CB(m_MCA_One_D->name, to, idx);
  if (to->rewardName) saves.AddSaveP(kRewarded, to->id);
  for (int i = 0; i < to->rewardName.count(); ++i) {
    getReward(to->rewardName[i], to->rewardNum ? to->rewardNum[i] : -1, idx, to, i);
  }
  if (about->isRole) updataFriend();
}

bool CharacterWin::Check4RoleName(int idx) {
  if (idx >= listRoleBattleName.count()) return false;
  if (isNet) {
    notBuiltTap("defenders of the online world (WS_FreeGetB_GetPD)");
    return true;
  }
  CharacterManage& all = *CharacterManage::GI();
  all.ShowCharacterWin(all.getDByName(listRoleBattleName[idx]), true, nullptr, false,
                       CW_TypeEnum::仅返回, {}, 0, true, false, true);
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
    CharacterManage::GI()->StartRemoveCharacterWin();
    return true;
  }
  return false;
}

// ---- costs --------------------------------------------------------------------------------------

namespace {

// Whether the player may collect protection money from `target`. His companions have a say.
bool mayCollect(const Text& target) {
  bool isCompanion = false, objects = false;
  const List<Ptr<PDDuiWuData>> party = player().getAryDW();
  for (const Ptr<PDDuiWuData>& one : party) {
    const Ptr<M_PData> member = one->getPD();
    if (!member || !(member->getName() == target)) continue;
    showToast("你不能对同伴收保护费。");
    isCompanion = true;
  }
  if (isCompanion) return false;
  for (const Ptr<PDDuiWuData>& one : party) {
    const Ptr<M_PData> member = one->getPD();
    if (!member || member->m_uLiChang < 1) continue;
    showToast(member->getName() + "不同意你的行为。");
    objects = true;
  }
  if (objects) return false;
  if (player().isHaveChengHao("青竹帮帮众") || KV::GI().isTest) return true;
  showToast("你不是青竹帮帮众。");
  return false;
}

}  // namespace

bool CharacterWin::CheckCost(const Ptr<MC_ActionOne_D>& d) {
  if (!d->costName) return false;
  struct Piece {
    Text key;
    int value;
  };
  std::vector<Piece> pieces;
  double copper = 0;
  bool isPaid = true, isTold = false;
  for (int i = 0; i < d->costName.count(); ++i) {
    const Text& name = d->costName[i];
    const int amount = i < d->costNum.count() ? d->costNum[i] : 1;
    const bool isCopper = name == "铜钱";
    if (!isCopper && Manage::isStory() && ME::ManageExplains::GI()->getExplainByName(name)) {
      double wanted = amount;
      for (const Piece& one : pieces) wanted += one.key == name ? one.value : 0;
      if (player().m_dicGoodsNum.has(name) && player().getGoodsNum(name) >= wanted) {
        pieces.push_back({name, amount});
      } else {
        isPaid = false;
      }
    }
    if (isCopper) {
      copper += amount;
      isPaid &= player().m_uTongQian >= copper;
    } else if (name == "帮派准备就绪") {
      if (player().isHaveChengHao(name) || KV::GI().isTest) continue;
      showToast("目前帮派尚未准备就绪。");
      isPaid = false;
      isTold = true;
    } else if (name == "渡劫没开始") {
      if (!LiLianMa::isLeiJi_Lose) continue;
      showToast("你已经渡劫失败。");
      return true;
    } else if (name == "free_洛阳铲") {
      if (player().m_dicGoodsNum.has("洛阳铲")) continue;
      showToast("洛阳铲是挖掘的必需品。");
      return true;
    } else if (name == "是青竹帮帮众" && !mayCollect(title_)) {
      isPaid = false;
      isTold = true;
    }
  }
  if (!isPaid) {
    if (!isTold) refuse(*d);
    return true;
  }
  if (copper > 0) {
    const Text told = "你失去了" + toText(copper) + "铜钱。";
    ChatWindow::addText(ChatWindow::getCostS(told));
    showToast(told);
    player().saveTongQian(player().m_uTongQian - copper);
    const Ptr<M_PData> pd = ManagePerson::GI()->getPDByName(title_, false);
    if (pd && !HuanJingMa::isInHJ()) pd->saveTongQian(pd->m_uTongQian + copper);
  }
  for (const Piece& one : pieces) {
    player().subGoods4Bags(one.key, one.value, true);
    ChatWindow::addText(ChatWindow::getCostS("你失去了" + one.key + "。"));
  }
  return false;
}

void CharacterWin::refuse(const MC_ActionOne_D& d) const {
  if (!d.costTo) return ChatWindow::addText(ChatWindow::getNoEnoughS(title_));
  const Ptr<MC_ActionOne_D> step =
      CharacterManage::GI()->m_oMCA->getActionByID(toText(d.costTo.get(1)), false);
  const Text told = step ? step->getShowText(title_) : Text("");
  if (told) ChatWindow::addText(ChatWindow::getEnterPlaceS(told));
}

// ---- ways to other chapters ---------------------------------------------------------------------

namespace {

Ptr<PlayerMoveC> step(int part, int x, int y, float seconds) {
  Ptr<PlayerMoveC> move = make<PlayerMoveC>(part, x, y);
  move->m_fMoveTime = move->m_fDelayTime = seconds;
  return move;
}

}  // namespace

void CharacterWin::GoToChunZhuang() {
  showWindow("ShowPlayerMove", List<Ptr<PlayerMoveC>>{step(2, 0, 1, 0.5f)}, true);
}

void CharacterWin::GoToQinJia() {
  showWindow("ShowPlayerMove", List<Ptr<PlayerMoveC>>{step(2, 0, 2, 1), step(3, -1, 2, 1)}, true);
}
