// What a step of the popup costs.
#include "activities/li_lian_ma.h"
#include "activities/rules/illusion.h"
#include "core/kv.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/manage_explains.h"
#include "interact/character_win.h"
#include "persons/rules/manage_person.h"
#include "ui/chat_window.h"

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

// Whether a condition among the costs is met; the player is told when it isn't.
bool isMet(const Text& condition, const Text& target) {
  const auto refuse = [](const char* why) {
    showToast(why);
    return false;
  };
  if (condition == "帮派准备就绪") {
    return player().isHaveChengHao(condition) || KV::GI().isTest ||
           refuse("目前帮派尚未准备就绪。");
  }
  if (condition == "渡劫没开始") return !LiLianMa::isLeiJi_Lose || refuse("你已经渡劫失败。");
  if (condition == "free_洛阳铲") {
    return player().m_dicGoodsNum.has("洛阳铲") || refuse("洛阳铲是挖掘的必需品。");
  }
  return condition != "是青竹帮帮众" || mayCollect(target);
}

void payCopper(double copper, const Text& to) {
  const Text told = "你失去了" + toText(copper) + "铜钱。";
  ChatWindow::addText(ChatWindow::getCostS(told));
  showToast(told);
  player().saveTongQian(player().m_uTongQian - copper);
  const Ptr<M_PData> pd = ManagePerson::GI()->getPDByName(to, false);
  if (pd && !HuanJingMa::isInHJ()) pd->saveTongQian(pd->m_uTongQian + copper);
}

}  // namespace

bool CharacterWin::CheckCost(const Ptr<MC_ActionOne_D>& d) {
  Dic<Text, int> goods = New;
  double copper = 0;
  bool isPaid = true, isTold = false;
  for (int i = 0; i < d->costName.count(); ++i) {
    const Text& name = d->costName[i];
    const int amount = i < d->costNum.count() ? d->costNum[i] : 1;
    if (name == "铜钱") {
      copper += amount;
    } else if (Manage::isStory() && ME::ManageExplains::GI()->getExplainByName(name)) {
      goods.need(name) += amount;
    } else if (!isMet(name, title_)) {
      isPaid = false;
      isTold = true;
    }
  }
  isPaid &= copper <= player().m_uTongQian;
  for (const auto& [name, amount] : goods) {
    isPaid &= player().m_dicGoodsNum.has(name) && player().getGoodsNum(name) >= amount;
  }
  if (!isPaid) {
    if (!isTold) refuse(*d);
    return true;
  }
  if (copper > 0) payCopper(copper, title_);
  for (const auto& [name, amount] : goods) {
    player().subGoods4Bags(name, amount, true);
    ChatWindow::addText(ChatWindow::getCostS("你失去了" + name + "。"));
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
