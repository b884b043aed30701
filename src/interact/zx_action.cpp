#include "interact/zx_action.h"

#include "core/not_built.h"
#include "core/root/game_tools.h"
#include "core/tools.h"
#include "craft/lian_qi_ma.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "interact/xing_ge_data.h"

namespace {

using Groups = Dic<Text, List<Ptr<ZX_ActionOne>>>;

Ptr<ZX_ActionOne> action(ZX_ActionTypeE e, double stance, CondiGoE than, const char* success) {
  Ptr<ZX_ActionOne> one = New;
  one->e = e;
  one->condi = make<CondiGo>("立场值", stance, than);
  one->suc_text = success;
  one->is_battle = than == CondiGoE::小于;
  if (one->is_battle) one->lose_text = "呵呵，你算哪根葱？";
  one->a_end_over = e == ZX_ActionTypeE::杀戮;
  return one;
}

const Groups& groups() {
  using E = ZX_ActionTypeE;
  static const Groups all = [] {
    Groups out = New;
    out.set("王道相关", {action(E::示好, -10, CondiGoE::大于, "嘿嘿，你这家伙还不错！"),
                         action(E::拉拢, 0, CondiGoE::大于, "嘿嘿，在下也该投桃报李才是！")});
    out.set("霸道相关",
            {action(E::威逼, 10, CondiGoE::小于, "你，你，算你狠！"),
             action(E::杀戮, 0, CondiGoE::小于, "唔，人的生命是有限的，看来我也该离开这里了。")});
    return out;
  }();
  return all;
}

Text amount(double num) { return G_Fun::StringNumToLength1(num); }

}  // namespace

// ---- the actions --------------------------------------------------------------------------------

List<Text> ZX_CS::getTopA_List() { return groups().keys(); }
List<Ptr<ZX_ActionOne>> ZX_CS::getZX_List(const Text& n) { return groups().get(n); }

Ptr<ZX_ActionOne> ZX_CS::getZX_A(const Text& n) {
  for (const auto& [group, all] : groups()) {
    for (const Ptr<ZX_ActionOne>& one : all) {
      if (nameOf(one->e) == n) return one;
    }
  }
  return nullptr;
}

Text ZX_CS::getExplain(const Text& n, const Ptr<M_PData>& pd, const Ptr<SaveData>& sd) {
  const Ptr<ZX_ActionOne> one = getZX_A(n);
  if (!one) return "";
  if (!pd->m_oZX_Gen) GenPD_DiaoLuo(pd, sd);
  const Text base = one->e == ZX_ActionTypeE::示好   ? "这将对该人物示好"
                    : one->e == ZX_ActionTypeE::拉拢 ? "这将拉拢该人物"
                    : one->e == ZX_ActionTypeE::威逼 ? "这将威胁该人物"
                                                     : "十步杀一人，千里不留行";
  return base + pd->m_oZX_Gen->dic_rate[n]->ToRateShowS(base + "。") +
         (one->is_battle ? "[FF0000]（需战斗）[-]" : "") + "。\n" +
         pd->m_oZX_Gen->getCostRewardExplain(n);
}

void ZX_CS::GenPD_DiaoLuo(const Ptr<M_PData>& pd, const Ptr<SaveData>& sd) {
  Ptr<ZX_PD_Gen> terms = New;
  const Ptr<ZX_PD_GenBase> goods = getRewardGoods(*pd);
  for (const auto& [group, all] : groups()) {
    for (const Ptr<ZX_ActionOne>& one : all) terms->AddOne(*one, pd, sd, goods);
  }
  pd->m_oZX_Gen = terms;
}

Ptr<ZX_PD_GenBase> ZX_CS::getRewardGoods(const M_PData& pd) {
  const int jj = G_Fun::getPD_JJ_Idx(pd);
  const ME::ManageExplains& catalogue = *ME::ManageExplains::GI();
  List<Ptr<explainsData>> candidates = New;
  for (const Ptr<LianQiOne_D>& recipe : LianQi_Ma::GI()->getListD4Idx(std::min(4, jj))) {
    if (Ptr<explainsData> entry = catalogue.getExplainByName(recipe->name)) candidates.add(entry);
  }
  candidates.addAll(catalogue.getGF(jj, {0, 1}));
  if (candidates.empty()) return nullptr;
  const Ptr<explainsData> pick = catalogue.getRandJJ_Goods(candidates);
  Ptr<ZX_PD_GenBase> out = New;
  const bool isStones = pick->Sell_BD_LS != 0 && G_Fun::getIsRandIn(30, 100);
  out->n = isStones ? Text("绑定灵石") : pick->name;
  out->num = isStones ? pick->Sell_BD_LS : 1;
  return out;
}

// ---- their terms --------------------------------------------------------------------------------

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

Ptr<ShowTagExplain> ZX_PD_Gen::getRate4ShiHao(const Text& n, const Ptr<M_PData>& pd,
                                              const Ptr<SaveData>& sd) {
  return rate(n, "魅力", getMeiLiFixRate(sd->m_oPlayer->GetMeiLi()), pd, sd->m_oPlayer);
}

Ptr<ShowTagExplain> ZX_PD_Gen::getRate4YaoQing(const Text& n, const Ptr<M_PData>& pd,
                                               const Ptr<SaveData>& sd) {
  return rate(n, "好友度", getFriendRate(toInt(ManageSave::GI()->getFriend(n, sd))), pd,
              sd->m_oPlayer);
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
  if (e.e == ZX_ActionTypeE::拉拢) notBuilt("goods of a territory as a reward (GenerateMap)");
  give(e.is_battle ? "邪恶值" : "正义值", 1, isMild ? 50 : 70);
  dic_reward.add(name, rewards);
}

Text ZX_PD_Gen::getCostRewardExplain(const Text& n) const {
  Text out = "";
  for (const Ptr<ZX_PD_CostOne>& one : dic_cost.get(n)) {
    out += format("{0} x{1}\n", one->n, amount(one->num));
  }
  if (out) out = "消耗:\n" + out + "\n";
  out += "奖励:\n";
  for (const Ptr<ZX_PD_RewardOne>& one : dic_reward.get(n)) {
    out += format("{0} x{1}{2}\n", one->n, amount(one->num),
                  one->rate == 100 ? Text("") : format("({0}%)", one->rate));
  }
  return out;
}
