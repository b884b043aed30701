/*
 * Builds an opponent for a given amount of experience, as a fresh person who is turned into a
 * fighter. The experience picks a stage, whose sub_jj steers arts and points, while its JJ_Idx
 * picks the gear. Arts and points go to the person, so they must be set before the fighter is made
 * from him; gear and scaling change the fighter alone.
 */
#include "server/battle/stage_fighter.h"

#include <algorithm>

#include "base/number.h"
#include "battle/rules/calculate.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/manage_wu_gong.h"
#include "progression/rules/xiu_lian_jing_jie.h"
#include "server/accounts/entry.h"
#include "server/persons/residents.h"

namespace server {
namespace {

constexpr int kLastStageWithoutPoints = 18;

void teachStageArts(M_PData& pd, int stage, const List<Text>& arts) {
  // A healer would be a much weaker opponent than the others.
  const auto helpsOwnSide = [](const Text& name) {
    const Ptr<BR_BaseAction> art = ManageWuGong::GI()->getBRByName(name);
    return !art->IsNG() && art->isTargetSameTeam;
  };
  Ptr<Resident> model;
  // The last matching row wins, so the table's order matters. A row of the same stage doesn't
  // count.
  for (const Ptr<Resident>& row : numbers<ResidentTable>("residents").rows) {
    if (row->stage < stage && !row->arts.find(helpsOwnSide)) model = row;
  }
  if (!model) return;
  // Arts from the caller replace the model's but still take its level; without a model none are
  // taught.
  for (const Text& art : arts ? arts : model->arts) {
    const bool isOuter = !ManageWuGong::GI()->getBRByName(art)->IsNG();
    pd.learnNewWG(isOuter, art, {.lv = model->artLevel, .isAddBag = true});
  }
}

void allotStagePoints(M_PData& pd, int stage) {
  // Stage 20 gives 2; 18 and below give 0.
  pd.m_uJJ_Idx = std::max(0, stage - kLastStageWithoutPoints);
  const int points = pd.JD_getMax() * 2 / 3;
  pd.JD_addPJ_Num(points);
  pd.JD_add("灵力", points / 2);
  // Takes the odd point: of 33, 16 go to the first and 17 here.
  pd.JD_add("体质", points - points / 2);
}

// The middle values of a realm's recipes; several for one place share it.
void addStageGear(BattleRoleData& fighter, int realm, double share) {
  List<Ptr<LianQiOne_D>> recipes;
  // A realm without recipes falls back to the next lower one that has some.
  for (; realm > 0 && recipes.empty(); --realm) recipes = LianQi_Ma::GI()->getListD4Idx(realm);
  Dic<Text, int> rivals = New;
  for (const Ptr<LianQiOne_D>& recipe : recipes) ++rivals.need(recipe->type);
  roleEquipEffect shown;
  for (const Ptr<LianQiOne_D>& recipe : recipes) {
    for (int i = 0; i < recipe->AddK.count(); ++i) {
      const double middle = (recipe->AddMMD[i]->min + recipe->AddMMD[i]->max) / 2.0;
      // With a range of 10 to 30, a share of 0.5 and two recipes of one type, each adds 5.
      Calculate::addEquipEffect(fighter, shown, recipe->AddK[i],
                                toInt(middle * share / rivals[recipe->type]));
    }
  }
}

}  // namespace

Ptr<BattleRoleData> makeStageFighter(const StageFighter& wanted) {
  const Ptr<SaveData> save = newAncestor(wanted.name);
  M_PData& pd = *save->m_oPlayer;
  pd.m_uBodyExp = pd.m_uXiuZhenExp = wanted.experience;
  const Ptr<JingJieOneData> stage =
      XiuLianJingJie::GI()->getD(toInt(wanted.experience), JJEnum::修真, true, true);
  teachStageArts(pd, stage->sub_jj, wanted.arts);
  allotStagePoints(pd, stage->sub_jj);

  const Ptr<BattleRoleData> fighter = Calculate::getOnlineFighter(save->m_oPlayer);
  addStageGear(*fighter, stage->JJ_Idx, wanted.gear);
  // Factor 1 still matters: it fills health up to the maximum that the gear has left.
  scaleFighter(*fighter, 1);
  return fighter;
}

// Works on the current values, so repeated calls multiply. max_mp keeps its size.
void scaleFighter(BattleRoleData& fighter, double factor) {
  for (int* value : {&fighter.max_hp, &fighter.body_atk, &fighter.mofa_atk, &fighter.body_def,
                     &fighter.mofa_def}) {
    *value = std::max(1, toInt(*value * factor));
  }
  fighter.hp = fighter.max_hp;
  fighter.mp = fighter.max_mp;
  fighter.setFT(0);
}

}  // namespace server
