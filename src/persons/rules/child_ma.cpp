#include "persons/rules/child_ma.h"

#include <algorithm>
#include <cmath>

#include "base/log.h"
#include "core/random.h"
#include "core/tools.h"
#include "data/game_data_load.h"
#include "data/pd_sd.h"

void ChildAction::init() {
  rewardPartS = New;
  rewardPartNum = New;
  if (reward.isNone()) return;
  for (const Text& names : reward) {
    rewardPartS.add(split(names.replace("\n", "").replace("\r", ""), "&"));
  }
  for (const Text& amounts : rewardNumS) rewardPartNum.add(split(amounts.replace("\n", ""), "&"));
  if (rewardPartS.count() != rewardPartNum.count()) {
    logError("rewardGoods.Length != rewardNum.Count");
  }
  for (int i = 0; i < std::min(rewardPartS.count(), rewardPartNum.count()); ++i) {
    if (rewardPartS[i].count() != rewardPartNum[i].count()) logError("list1.Count != list2.Count");
  }
}

ChildMa& ChildMa::GI() {
  static ChildMa one = [] {  // the program's
    ChildMa loaded;
    loaded.init();
    return loaded;
  }();
  return one;
}

void ChildMa::init() {
  CAList = G_Fun::loadTable<ChildActionList>("/100/config_son_action.json");
  for (const auto& [id, action] : CAList->data) action->init();
}

Ptr<ChildAction> ChildMa::getCA(int age) const {
  for (const auto& [id, action] : CAList->data) {
    if (action->minAge <= age && age < action->maxAge) return action;
  }
  return getCAById("200");
}

Ptr<ChildAction> ChildMa::actionOfChance(int a) const {
  const Ptr<ChildAction> action = a > 0 ? getCAById(toText(a / kCodesOfAction)) : nullptr;
  return action && a % kCodesOfAction < action->cost.count() ? action : nullptr;
}

int ChildMa::drawChance(int age) const {
  const Ptr<ChildAction> action = getCA(age);
  int id = 0;
  if (!action || action->cost.empty() || !G_Fun::readInt(action->id, id)) return 0;
  return id * kCodesOfAction + chance::next(0, std::min(action->cost.count(), kCodesOfAction));
}

double ChildMa::priceOf(int a, const M_PData& father) const {
  const float cost = float(actionOfChance(a)->cost[a % kCodesOfAction]);
  const float price = 1 / (float(father.GetMeiLi()) / 60) * cost;
  return std::round(double(price) * 10) / 10;
}

void ChildMa::RunCA(int a, PD_SD& sd) const {
  const Ptr<ChildAction> action = actionOfChance(a);
  if (!action) return;
  const List<Text> names = action->getRPS().get(a % kCodesOfAction);
  const List<Text> amounts = action->getRPN().get(a % kCodesOfAction);
  for (int i = 0; i < std::min(names.count(), amounts.count()); ++i) {
    AddOne4SD(names[i], G_Fun::RandS2Num(amounts[i]), sd);
  }
}

void ChildMa::AddOne4SD(const Text& s, int num, PD_SD& sd) {
  if (s == "炼体") sd.m_body += num;
  if (s == "修真") sd.m_uXiuZhen += num;
  if (s == "炼体资质") sd.b_zz += num;
  if (s == "修真资质") sd.x_zz += num;
  if (s == "魅力") sd.m += num;
  for (int* gift : {&sd.b_zz, &sd.x_zz, &sd.m}) *gift = std::min(*gift, kHighestGift);
}

Text ChildMa::objectionToRenaming(const PD_SD& child) {
  return child.n == child.borthN ? nullptr : "一个角色只能修改一次名字。";
}
