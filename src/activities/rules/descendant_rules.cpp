#include "activities/rules/descendant_rules.h"

#include "data/camps.h"
#include "data/explains_data.h"
#include "net/protocol/base_records.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "promo/rules/card_time.h"
#include "trade/rules/item_use.h"

namespace descendantRules {

Camps countCamps(const Dic<Text, int>& campOfPlayer) {
  Camps count;
  for (const auto& [player, camp] : campOfPlayer) {
    ++(camp == camps::kRighteous ? count.righteous : count.evil);
  }
  return count;
}

List<Text> objectionsToCarrying(const M_PData& owner, const Dic<Text, int>& goods, int realm) {
  if (goods.count() > kMostKindsCarried) return {"只能携带5种物品"};
  int food = 0;
  for (const auto& [key, count] : goods) {
    if (count > kMostOfAKindCarried) return {"一种物品最多只能携带99个"};
    const Ptr<GoodsInfoData> held = owner.m_dicGoodsNum.get(key);
    const Ptr<explainsData> item = held ? held->toED(key, false) : nullptr;
    // Of a pill that cultivation has begun to eat, the rest counts as one.
    if (!item || count < 1 || count >= held->num + 1) return {"你没有这么多该物品"};
    if (const Text why = itemUse::objectionToParting(owner, key)) return {why};
    if (item->type == "食物") {
      food += count;
    } else if (item->JJ_Idx > realm) {
      return {"异界无法承受超出" + XiuLianJingJie::GI()->realmWord(realm) + "境界的物品",
              "更高境界物品只可携带食物类"};
    }
  }
  if (food > kMostFoodCarried) return {"最多只能携带20个食物"};
  return {};
}

Ptr<JingJieOneData> stageOfAscension(int realm) {
  constexpr int kStagesOfARealm = 9;
  return XiuLianJingJie::GI()->getSubJJ4Idx(realm * kStagesOfARealm);
}

bool canAscend(const M_PData& descendant, int realm) {
  return std::max(descendant.m_uBodyExp, descendant.m_uXiuZhenExp) >= stageOfAscension(realm)->from;
}

Storage storageOf(const F_BaseC& cards) {
  const Text card = kindOfCard(cards);
  return {card == "年卡" ? 100 : card == "月卡" ? 50 : 10, card};
}

}  // namespace descendantRules
