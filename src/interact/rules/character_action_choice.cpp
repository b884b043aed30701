// Which step a person begins with.
#include "base/log.h"
#include "battle/rules/post_cb_data.h"
#include "core/cell_key.h"
#include "core/kv.h"
#include "core/tools.h"
#include "data/manage_save.h"
#include "interact/rules/character_one_d.h"
#include "interact/rules/manage_character_action.h"
#include "persons/rules/manage_person.h"
#include "world/rules/explore_city.h"

namespace {

// What is known when the conditions of a step are weighed.
struct Asked {
  const Text& name;
  const Ptr<ExplorePosC_One_D>& place;
  const M_PData& player;
  Ptr<ExploreCityPosD_One> city;
};

// Whether a step passes with one more condition. `certain` makes it pass whatever follows.
bool passes(bool pass, const Text& c, const MC_ActionOne_D& step, const Asked& asked,
            bool& certain) {
  auto owned = [&](bool has) {
    certain = has;
    return has;
  };
  if (c.has("pos_")) {
    const int last = c.lastIndexOf("_"), from = c.indexOf("pos_") + 4;
    const Vec2 at{float(G_Fun::String2Int(c.sub(from, last - from))),
                  float(G_Fun::String2Int(c.sub(last + 1)))};
    return pass && asked.place && asked.place->m_vPos == at;
  }
  if (c.has("副本_")) return pass && ManageSave::GI()->SD->getFuBenCondi().has(c);
  if (c.has("拥有武功_")) return owned(bool(asked.player.getWGData(c.sub(5))));
  if (c.has("拥有物品_")) return owned(asked.player.m_dicGoodsNum.has(c.sub(5)));
  if (c.has("己方据点")) {
    return pass && (!asked.city || asked.city->isPlayerShiLi()) && !KV::GI().isTest;
  }
  if (c.has("压制叶知秋")) return bool(ManageSave::GI()->GetAppertain(CellKey::getPosS(0, 0)));
  if (c.has("可进入")) return pass && (!asked.city || asked.city->ToPart != -1);
  if (c.has("立场_")) {
    const int n = G_Fun::String2Int(c.replace("立场_", "")), own = asked.player.m_uLiChang;
    return pass && n != 0 && (n > 0 ? own >= n : own <= n);
  }
  const ManageSave& save = *ManageSave::GI();
  if (c == "有子") {
    return pass &&
           save.getPD_SD().values().find([&](const auto& one) { return one->mom == asked.name; });
  }
  return pass && (save.isExistP(c, asked.name) || save.isExistP(c, step.id));
}

}  // namespace

bool CondiGo::isIn(double v) const {
  switch (e) {
    case CondiGoE::大于: return v > num;
    case CondiGoE::大于等于: return v >= num;
    case CondiGoE::等于: return v == num;
    case CondiGoE::小于等于: return v <= num;
    case CondiGoE::小于: return v < num;
  }
  return false;
}

Text CondiGo::GetShowS() const {
  return format("需{0}{1}{2}才可进行此行动", n, nameOf(e), G_Fun::StringNumToLength1(num));
}

Ptr<MC_ActionOne_D> ManageCharacterAction::getPriorityAction(
    const Text& name, const Ptr<ExplorePosC_One_D>& _d) const {
  Asked asked{name, _d, *ManagePerson::GI()->m_oPlayerPD, nullptr};
  if (_d) asked.city = cityAt(CellKey::getPosS(_d->m_vPos));
  Ptr<MC_ActionOne_D> best;
  for (const Ptr<MC_ActionOne_D>& step : m_oData->name_data.get(name)) {
    if (step->priorityName.isNone() || step->priority <= (best ? best->priority : -1)) continue;
    bool pass = true, certain = false;
    try {
      for (const Text& c : step->priorityName) {
        if (!certain) pass = passes(pass, c, *step, asked, certain);
      }
    } catch (...) {
      logCaught("the conditions of the interaction step " + step->id.str());
      pass = false;
    }
    if (pass) best = step;
  }
  return best;
}

Ptr<MC_ActionOne_D> ManageCharacterAction::getActionByNameFriend(const Text& name, int f) const {
  const int a = std::min(100, f);
  const bool isPlayer = name == ManagePerson::GI()->m_oPlayerPD->getName();
  return m_oData->name_data.get(name).find([&](const Ptr<MC_ActionOne_D>& step) {
    return isPlayer || (step->minFriend <= a && a <= step->maxFriend &&
                        step->priorityName.isNone() && !step->resultTo.isNone());
  });
}

Ptr<MC_ActionOne_D> ManageCharacterAction::getFirstAction(const Text& name,
                                                          const Ptr<ExplorePosC_One_D>& _d) const {
  if (Ptr<MC_ActionOne_D> step = getPriorityAction(name, _d)) return step;
  return getActionByNameFriend(name, toInt(ManageSave::GI()->getFriend(name)));
}

Ptr<MC_ActionOne_D> ManageCharacterAction::getBattlePK_Info(const List<Text>& names) {
  Ptr<MC_ActionOne_D> step = New;
  step->actionText = New;
  step->resultTo = New;
  for (const Text& name : names) {
    step->actionText.add(name);
    step->resultTo.add("100026");
  }
  return step;
}

Ptr<MC_ActionOne_D> ManageCharacterAction::getMoreRoleBattle(const PostCB_Data& _postD,
                                                             List<Text>& _listRoleBattleName,
                                                             int startIdx) const {
  Ptr<MC_ActionOne_D> step = getCopyByID("100001");
  if (!step) return nullptr;
  step->actionText = New;
  step->resultTo = New;
  for (int i = startIdx; i < _postD.listCBD.count(); ++i) {
    const Text& fighter = _postD.listCBD[i]->name;
    _listRoleBattleName.add(fighter);
    step->actionText.add(fighter);
    step->resultTo.add("-1");
  }
  step->actionText.add("战斗");
  step->resultTo.add(_postD.resultTo);
  return step;
}
