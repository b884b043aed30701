#include "interact/rules/mc_action.h"

#include "base/log.h"
#include "core/copy.h"
#include "core/tools.h"
#include "data/manage_explains.h"
#include "data/ui_fun.h"
#include "interact/rules/character_registry.h"
#include "world/rules/fu_ben.h"

void MC_ActionOne_D::init() {
  if (rewardName && rewardNum && rewardName.count() != rewardNum.count()) {
    logError("rewardName.Length != rewardNum.Length " + id.str() + " " + name.str());
  }
}

Text MC_ActionOne_D::getShowText(const Text& t_name) {
  if (m_oMCA_E != MCA_E::DiaoLuo) return showText;
  Ptr<CharacterOne_D> person =
      CharacterRegistry::current ? CharacterRegistry::current->getDByName(t_name) : nullptr;
  showText = format("你观察{0}身上 有 ", person && !person->isMale ? "她" : "他");
  const Dic<Text, bool>& tags = FuBenD_Ma::GI()->getOneTagDic();
  List<Text> pieces = New;
  for (int i = 0; i < rewardName.count(); ++i) {
    const Text& name = rewardName[i];
    if (tags.has(name)) continue;
    const float amount = rewardNum[i];
    const int chance = rewardRand.get(i);
    const Text count = amount == 1 ? Text("") : toText(amount) + "个";
    if (ME::ManageExplains::GI()->getExplainByName(name)) pieces.add(count + name);
    if (!name.has("-")) continue;
    pieces.add(count + (chance == 0 || chance == 100 ? name : format("{0}({1}%)", name, chance)));
  }
  for (int i = 0; i < pieces.count(); ++i) {
    const Text end = i + 1 < pieces.count() ? "，" : "。";
    showText += UI_Fun::getUILabelString({0, 1, 1, 1}, pieces[i] + end);
  }
  return showText;
}

Ptr<MC_ActionOne_D> MC_ActionOne_D::Clone() const {
  return G_Fun::copyOf(*this).as<MC_ActionOne_D>();
}

Ptr<MCA_XG_OneD> MC_ActionOne_D::getXG_One(const Text& s) const {
  const int i = xg_type.indexOf(s);
  if (i < 0) return nullptr;
  Ptr<MCA_XG_OneD> one = New;
  one->type = s;
  one->key = xg_k[i];
  one->num = xg_v[i];
  return one;
}
