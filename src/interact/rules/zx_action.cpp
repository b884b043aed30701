#include "interact/rules/zx_action.h"

#include "core/random.h"
#include "core/tools.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/game_tools.h"
#include "data/manage_explains.h"
#include "data/manage_save.h"
#include "data/ui_fun.h"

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

// FNV-1a: unlike std::hash, it is the same in every build.
uint64_t seedOfName(const Text& name) {
  uint64_t hash = 0xcbf29ce484222325;
  for (const unsigned char byte : name.str()) hash = (hash ^ byte) * 0x100000001b3;
  return hash;
}

}  // namespace

Text ZX_ActionOne::getSayText(const Text& name, const Text& s) {
  return UI_Fun::getUILabelString(UI_Fun::yellow, name + "：" + s);
}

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
  GenPD_DiaoLuo(pd, sd);
  const Text base = one->e == ZX_ActionTypeE::示好   ? "这将对该人物示好"
                    : one->e == ZX_ActionTypeE::拉拢 ? "这将拉拢该人物"
                    : one->e == ZX_ActionTypeE::威逼 ? "这将威胁该人物"
                                                     : "十步杀一人，千里不留行";
  return base + pd->m_oZX_Gen->dic_rate[n]->ToRateShowS(base + "。") +
         (one->is_battle ? "[FF0000]（需战斗）[-]" : "") + "。\n" +
         pd->m_oZX_Gen->getCostRewardExplain(n);
}

Ptr<ZX_PD_Gen> ZX_CS::getTerms(const Ptr<M_PData>& pd, const Ptr<SaveData>& sd) {
  chance::Generator generator(seedOfName(pd->getName()));
  const chance::DrawFrom seeded(generator);
  Ptr<ZX_PD_Gen> terms = New;
  const Ptr<ZX_PD_GenBase> goods = getRewardGoods(*pd);
  for (const auto& [group, all] : groups()) {
    for (const Ptr<ZX_ActionOne>& one : all) terms->AddOne(*one, pd, sd, goods);
  }
  return terms;
}

void ZX_CS::GenPD_DiaoLuo(const Ptr<M_PData>& pd, const Ptr<SaveData>& sd) {
  pd->m_oZX_Gen = getTerms(pd, sd);
}

List<Ptr<LianQiOne_D>> ZX_CS::getRewardRecipes(const M_PData& pd) {
  return LianQi_Ma::GI()->getListD4Idx(std::min(4, G_Fun::getPD_JJ_Idx(pd)));
}

Ptr<ZX_PD_GenBase> ZX_CS::getRewardGoods(const M_PData& pd) {
  const int jj = G_Fun::getPD_JJ_Idx(pd);
  const ME::ManageExplains& catalogue = *ME::ManageExplains::GI();
  List<Ptr<explainsData>> candidates = New;
  for (const Ptr<LianQiOne_D>& recipe : getRewardRecipes(pd)) {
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
