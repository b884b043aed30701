#include "interact/rules/node_costs.h"

#include <algorithm>

#include "activities/rules/illusion.h"
#include "activities/rules/trial_rules.h"
#include "core/kv.h"
#include "core/online_parts.h"
#include "core/session.h"
#include "core/tools.h"
#include "craft/rules/crafting.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "interact/rules/manage_character_action.h"
#include "interact/rules/word_key.h"
#include "persons/rules/child_ma.h"
#include "persons/rules/manage_person.h"
#include "progression/rules/cultivation.h"
#include "progression/rules/sponsorship.h"
#include "world/rules/map_additions.h"

namespace {

constexpr const char* kTalkedMark = "当天已谈话";
constexpr const char* kRewardedMark = "奖励已领取";

struct ConditionCheck {
  const M_PData& pd;
  const Text& person;
  List<Text> objections = New;

  void require(bool isMet, const Text& otherwise) {
    if (!isMet) objections.add(otherwise);
  }
  bool hasTitle(const Text& title) const { return pd.isHaveChengHao(title) || KV::GI().isTest; }
};

// Collecting protection money: the companions have a say.
void checkGangMember(ConditionCheck& check) {
  List<Text> upright = New;
  for (const Ptr<PDDuiWuData>& one : check.pd.getAryDW()) {
    const Ptr<M_PData> member = one->getPD();
    if (!member) continue;
    if (member->getName() == check.person) return check.require(false, "你不能对同伴收保护费。");
    if (member->m_uLiChang >= 1) upright.add(member->getName());
  }
  for (const Text& name : upright) check.require(false, name + "不同意你的行为。");
  if (upright.empty()) check.require(check.hasTitle("青竹帮帮众"), "你不是青竹帮帮众。");
}

struct ConditionRow {
  WordKey key;
  void (*check)(ConditionCheck&);
};

constexpr ConditionRow kConditionRows[] = {
    {"帮派准备就绪",
     [](ConditionCheck& c) { c.require(c.hasTitle("帮派准备就绪"), "目前帮派尚未准备就绪。"); }},
    {"渡劫没开始",
     [](ConditionCheck& c) { c.require(!SentMaps::isLeiJi_Lose, "你已经渡劫失败。"); }},
    {"free_洛阳铲",
     [](ConditionCheck& c) {
       const Text why = objectionToDigging(c.pd);
       c.require(why.empty(), why);
     }},
    {"是青竹帮帮众", checkGangMember},
};

constexpr const char* kPoints = "行动力";

void takePoint(NodeCosts& price, const Deal&) { price.goods.need(kPoints) += 1; }

template <JJEnum track>
void takeSponsorship(NodeCosts& price, const Deal& deal) {
  const Ptr<M_PData> receiver = ManagePerson::GI()->getPDByName(deal.person);
  if (!receiver) return;
  price.copper += Sponsorship::of(deal.payer, *receiver, track, deal.sponsorships + 1).copper;
}

// The gift makes the guest a friend, and he takes no second one.
void takeGuestsPrice(NodeCosts& price, const Deal& deal) {
  const Ptr<M_PData> guest = ManagePerson::GI()->getPDByName(deal.person);
  if (!guest || ManageSave::GI()->getFriend(deal.person) >= 100) return;
  price.copper += guest->getYaoQingNum(deal.payer.GetMeiLi());
}

void takeSmithsPrice(NodeCosts& price, const Deal& deal, const char* kind) {
  if (const Ptr<GoodsInfoData> piece = crafting::wornPiece(deal.payer, kind))
    price.copper += crafting::smithsPrice(piece->lv);
}

// What words cost by themselves. This only tells the price; the word takes it.
struct PriceRow {
  WordKey key;
  void (*take)(NodeCosts&, const Deal&);
};

constexpr PriceRow kPriceRows[] = {
    {"炼体", takePoint},
    {"修真", takePoint},
    {"请教", takePoint},
    {"求亲", takePoint},
    // Online the question before an attack names its price.
    {"进攻据点",
     [](NodeCosts& price, const Deal& deal) {
       if (Session::isStory()) takePoint(price, deal);
     }},
    {"缴纳保护费", takePoint},
    {"保护费失败", takePoint},
    {"休息",
     [](NodeCosts& price, const Deal& deal) {
       if (Session::isStory() && !cultivation::objectionToRest(deal.payer)) takePoint(price, deal);
     }},
    {"副本-炼体", takePoint},
    {"副本-修真", takePoint},
    {"副本-休息",
     [](NodeCosts& price, const Deal& deal) {
       if (!cultivation::objectionToRest(deal.payer)) takePoint(price, deal);
     }},
    {"资助炼体", takeSponsorship<JJEnum::炼体>},
    {"资助修真", takeSponsorship<JJEnum::修真>},
    {"强化武器", [](NodeCosts& price, const Deal& deal) { takeSmithsPrice(price, deal, "武器"); }},
    {"强化铠甲", [](NodeCosts& price, const Deal& deal) { takeSmithsPrice(price, deal, "铠甲"); }},
    {"强化头盔", [](NodeCosts& price, const Deal& deal) { takeSmithsPrice(price, deal, "头盔"); }},
    {"强化鞋子", [](NodeCosts& price, const Deal& deal) { takeSmithsPrice(price, deal, "鞋子"); }},
    {"邀请赠送", takeGuestsPrice},
    {"同房",
     [](NodeCosts& price, const Deal&) { price.goods.need(kPoints) += ChildMa::kPointsForANight; }},
    {"挖掘灵石", takePoint},
    {"提炼铜钱", takePoint},
    {"fs_幻境放弃", takePoint},
    {"fs_幻境给予",
     [](NodeCosts& price, const Deal& deal) { price.goods.need("灵石") += deal.stonesAsked; }},
};

bool hasNonZero(const List<int>& list) {
  return list.find([](int one) { return one != 0; }) != 0;
}

}  // namespace

NodeCosts costsOf(const MC_ActionOne_D& node) {
  NodeCosts costs;
  for (int i = 0; i < node.costName.count(); ++i) {
    const Text& name = node.costName[i];
    const int amount = i < node.costNum.count() ? node.costNum[i] : 1;
    if (name == "铜钱") {
      costs.copper += amount;
    } else if (ME::ManageExplains::GI()->getExplainByName(name)) {
      costs.goods.need(name) += amount;
    } else {
      costs.conditions.add(name);
    }
  }
  return costs;
}

NodeCosts priceOf(const MC_ActionOne_D& node, const Deal& deal) {
  NodeCosts price = costsOf(node);
  for (int i = 0; i < node.rewardName.count(); ++i) {
    const Text& word = node.rewardName[i];
    if (word == kPoints && node.rewardNum.get(i) <= 0) takePoint(price, deal);
    for (const PriceRow& row : kPriceRows) {
      if (row.key.matches(word)) row.take(price, deal);
    }
  }
  return price;
}

bool hasPrice(const MC_ActionOne_D& node) {
  return !node.costName.empty() || bool(node.rewardName.find([](const Text& word) {
    return word == kPoints || hasRowFor(kPriceRows, word);
  }));
}

bool isCostWord(const Text& word) {
  return word == "铜钱" || ME::ManageExplains::GI()->getExplainByName(word) ||
         hasRowFor(kConditionRows, word);
}

List<Text> unmetConditions(const M_PData& pd, const NodeCosts& costs, const Text& person) {
  ConditionCheck check{pd, person};
  for (const Text& condition : costs.conditions) {
    for (const ConditionRow& row : kConditionRows) {
      if (row.key.matches(condition)) row.check(check);
    }
  }
  return check.objections;
}

Text objectionToDigging(const M_PData& pd) {
  return pd.getGoodsNum("洛阳铲") < 1 ? "洛阳铲是挖掘的必需品。" : nullptr;
}

Dic<Text, double> stacksThatPay(const M_PData& pd, const NodeCosts& costs) {
  Dic<Text, double> stacks = New;
  for (const auto& [name, amount] : costs.goods) {
    const List<Text> finestFirst = trialRules::stacksOf(pd, name);
    double missing = amount;
    for (int i = finestFirst.count() - 1; i >= 0 && missing > 0; --i) {
      const double part = std::min(missing, pd.getGoodsNum(finestFirst[i]));
      if (part > 0) stacks.set(finestFirst[i], part);
      missing -= part;
    }
    if (missing > 0) return {};
  }
  return stacks;
}

bool canAfford(const M_PData& pd, const NodeCosts& costs) {
  return !stacksThatPay(pd, costs).isNone() && costs.copper <= pd.m_uTongQian;
}

Text objectionToFighting(const M_PData& pd) {
  const bool isTooWeak = pd.m_uPD_NowHP != -1 && pd.m_uPD_NowHP <= 10 && !KV::GI().isTest;
  return isTooWeak ? "你需要休息才能继续战斗" : nullptr;
}

Text ownRefusalText(const MC_ActionOne_D& node, const Text& person) {
  if (!node.costTo) return nullptr;
  const auto refusal = ManageCharacterAction::GI()->getActionByID(toText(node.costTo.get(1)));
  const Text text = refusal ? refusal->getShowText(person) : Text();
  return text ? text : Text("");
}

void payCopperTo(M_PData& pd, const Text& person, double copper) {
  pd.saveTongQian(pd.m_uTongQian - copper);
  const Ptr<M_PData> receiver = ManagePerson::GI()->getPDByName(person, false);
  if (receiver && !IllusionParts::isInHJ()) receiver->saveTongQian(receiver->m_uTongQian + copper);
}

bool isHomeMap() { return !Session::isStory() && onlinePart::isHome(Session::m_uChapterPart); }

Text objectionToRepeating(const MC_ActionOne_D& node) {
  const bool isTaken = node.isUnRepeatReward && ManageSave::GI()->isExistP(kRewardedMark, node.id);
  return isTaken ? "该行为一回合只能进行一次。" : nullptr;
}

void markRewardTaken(const MC_ActionOne_D& node) {
  if (node.rewardName) ManageSave::GI()->AddSaveP(kRewardedMark, node.id);
}

void markTalked(const MC_ActionOne_D& node) { ManageSave::GI()->AddSaveP(kTalkedMark, node.id); }

void forgetYesterdaysMarks() {
  ManageSave& saves = *ManageSave::GI();
  if (!isHomeMap() || !saves.SD) return;
  // The date stands among the marks, so that it travels with them.
  const std::tm now = G_Fun::getDT_ByInt(G_Fun::getNowTimeInt());
  const Text today = format("{0}-{1}-{2}", now.tm_year + 1900, now.tm_mon + 1, now.tm_mday);
  if (saves.isExistP(kRewardedMark, today)) return;
  saves.SD->m_dicSaveP.remove(kTalkedMark);
  saves.SD->m_dicSaveP.remove(kRewardedMark);
  saves.AddSaveP(kRewardedMark, today);
}

bool goesToServer(const MC_ActionOne_D& node) {
  if (node.a_cb_type) return false;
  return node.isCostNet || node.isFangQi || node.costName || node.posSave || node.isNet ||
         node.isUnCost || hasNonZero(node.rewardRand) || hasNonZero(node.rewardType);
}
