#include "data/zx_pd_gen.h"

#include "base/log.h"
#include "core/tools.h"
#include "data/game_tools.h"
#include "data/manage_save.h"
#include "data/xing_ge_data.h"
#include "faction/rules/abode_tables.h"
#include "interact/rules/zx_action.h"

namespace {

// A rate of 25 with one more source and what the personalities do.
Ptr<ShowTagExplain> rate(const Text& n, const char* source, int num, const Ptr<M_PData>& pd,
                         const Ptr<M_PData>& player) {
  Ptr<ShowTagExplain> out = make<ShowTagExplain>(n, 0, List<Ptr<ShowTagExplainOne>>(New));
  ZX_PD_Gen::AddOneExplain(out, "基础值", 25, false);
  ZX_PD_Gen::AddOneExplain(out, source, num, false);
  ZX_PD_Gen::AddOneExplain(out, "性格", ZX_PD_Gen::getXG_FixRate(pd, player), false);
  return out;
}

}  // namespace

void ZX_PD_Gen::AddOneExplain(const Ptr<ShowTagExplain>& d, const Text& n, double num,
                              bool isRate) {
  if (num == 0) return;
  Ptr<ShowTagExplainOne> one = New;
  one->n = n;
  one->num = num;
  one->isRate = isRate;
  d->list_exp.add(one);
  d->Flush();
}

int ZX_PD_Gen::getMeiLiFixRate(int ml) { return G_Fun::getRangeInt(0, 30, (ml - 50) / 2); }
int ZX_PD_Gen::getFriendRate(int f) { return G_Fun::getRangeInt(0, 33, f / 3); }

int ZX_PD_Gen::getXG_FixRate(const Ptr<M_PData>& from_pd, const Ptr<M_PData>& to_pd) {
  const float r =
      XingGeData::GI()->getXG_Rate(from_pd->m_oTF_D->m_sTF_XG, to_pd->m_oTF_D->m_sTF_XG);
  return r > 1 ? 20 : r < 1 ? -20 : 0;
}

Ptr<ShowTagExplain> ZX_PD_Gen::getRate4ShiHao(const Text& n, const Ptr<M_PData>& pd,
                                              const Ptr<SaveData>& sd) {
  return rate(n, "魅力", getMeiLiFixRate(sd->m_oPlayer->m_uMeiLi), pd, sd->m_oPlayer);
}

Ptr<ShowTagExplain> ZX_PD_Gen::getRate4YaoQing(const Text& n, const Ptr<M_PData>& pd,
                                               const Ptr<SaveData>& sd) {
  return rate(n, "好友度", getFriendRate(toInt(ManageSave::GI()->getFriend(n, sd))), pd,
              sd->m_oPlayer);
}

Ptr<ZX_PD_GenBase> ZX_PD_Gen::getLD_Reward(const M_PData& pd) {
  static const List<Text> ld_reward = {"人口", "粮食", "木材", "矿物", "天衍值"};
  const Text key = G_Fun::getListRand(ld_reward);
  const Ptr<ZX_PD_GenBase> reward = New;
  reward->n = kTerritory + key;
  reward->num = GenerateMap::GI().getOneHourAdd(key) * G_Fun::getPD_JJ_Idx(pd) * 1.5;
  return reward;
}

void ZX_PD_Gen::AddOne(const ZX_ActionOne& e, const Ptr<M_PData>& pd, const Ptr<SaveData>& sd,
                       const Ptr<ZX_PD_GenBase>& goods) {
  const Text name = nameOf(e.e);
  dic_rate.add(name, e.is_battle
                         ? make<ShowTagExplain>(name, 100, List<Ptr<ShowTagExplainOne>>(New))
                         : getRate4ShiHao(name, pd, sd));
  Ptr<ZX_PD_CostOne> cost = New;
  cost->n = "行动力";
  const bool isMild = e.e == ZX_ActionTypeE::示好 || e.e == ZX_ActionTypeE::威逼;
  cost->num = isMild ? 1 : 3;
  dic_cost.add(name, {cost});

  List<Ptr<ZX_PD_RewardOne>> rewards = New;
  const auto give = [&](const Text& n, double num, int chance) {
    Ptr<ZX_PD_RewardOne> one = New;
    one->n = n;
    one->num = num;
    one->rate = chance;
    rewards.add(one);
  };
  if (isMild) {
    give("好友度", 20, 100);
  } else if (goods) {
    give(goods->n, goods->num, e.e == ZX_ActionTypeE::拉拢 ? 30 : 100);
  }
  if (e.e == ZX_ActionTypeE::拉拢) {
    const Ptr<ZX_PD_GenBase> stock = getLD_Reward(*pd);
    give(stock->n, stock->num, 100);
  }
  give(e.is_battle ? "邪恶值" : "正义值", 1, isMild ? 50 : 70);
  dic_reward.add(name, rewards);
}

Text ZX_PD_Gen::getCostRewardExplain(const Text& n) const {
  Text out = "";
  for (const Ptr<ZX_PD_CostOne>& one : dic_cost.get(n)) {
    out += format("{0} x{1}\n", one->n, G_Fun::StringNumToLength1(one->num));
  }
  if (out) out = "消耗:\n" + out + "\n";
  out += "奖励:\n";
  for (const Ptr<ZX_PD_RewardOne>& one : dic_reward.get(n)) {
    out += format("{0} x{1}{2}\n", one->n, G_Fun::StringNumToLength1(one->num),
                  one->rate == 100 ? Text("") : format("({0}%)", one->rate));
  }
  return out;
}

void ZX_PD_Gen::Print() const {
  for (const auto& [name, costs] : dic_cost) {
    Text paid = "";
    for (const auto& one : costs) paid += format("消耗 {0} 数量 {1:N1}", one->n, one->num);
    Text out = format("{0} {1} 成功率 {2}\n", name, paid, dic_rate[name]->num);
    for (const auto& one : dic_reward[name]) {
      out += format("{0} 数量 {1:N1} 概率 {2}\n", one->n, one->num, one->rate);
    }
    logDebug(out);
  }
}
