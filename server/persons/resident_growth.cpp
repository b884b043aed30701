// Gives the residents the points, elements, talents and battle rules of their realm.
#include <algorithm>

#include "battle/rules/battle_ai.h"
#include "data/manage_wu_gong.h"
#include "progression/rules/person_growth.h"
#include "progression/rules/tian_fu_data.h"
#include "server/persons/residents.h"

namespace server {
namespace {

// Two thirds of what his cap allows: half for his better track's attack, the rest to last longer.
void allotResidentPoints(M_PData& pd, const Resident& row) {
  const int points = pd.JD_getMax() * 2 / 3;
  if (points == 0) return;
  pd.JD_addPJ_Num(points);
  pd.JD_add(row.bodyStage > row.stage ? "力量" : "灵力", points / 2);
  pd.JD_add(row.aptitude % 2 ? "体质" : "耐力", points - points / 2);
}

// The elements of his arts stand at half his own stage.
void raiseResidentElements(M_PData& pd, const Resident& row) {
  for (const Text& name : row.arts) {
    const Text element = nameOf(ManageWuGong::GI()->getBRByName(name)->getWXType(0));
    if (element == "无" || pd.GetWH(element) > 0) continue;
    for (int stage = 0; stage < row.stage / 2; ++stage) {
      pd.m_oWH_D->m_oDic.set(element, personGrowth::nextStep(pd, element).valueAfter);
    }
  }
}

// One talent for every two realms.
void teachResidentTalents(M_PData& pd, const Resident& row) {
  List<Ptr<TianFuDataOneD>> fitting = TianFuData::GI()->getDic().values();
  fitting.removeIf([&](const Ptr<TianFuDataOneD>& one) { return one->JJ_Idx > row.realm(); });
  for (int slot = 1; slot <= std::min(row.realm() / 2, 3); ++slot) {
    const Text& name = fitting[(row.aptitude + slot) % fitting.count()]->name;
    pd.m_oTF_D->learn_d->LearnOne4LV(toText(slot), name, row.realm());
  }
}

// From the third realm on he strikes the weakest, and heals only who is below half.
void setResidentRules(Seat& seat, const Resident& row) {
  if (row.realm() < 3) return;
  const Ptr<Battle_PD_AI> rules = New;
  for (const Text& art : {seat.player().m_sWaiGong2, seat.player().m_sWaiGong1}) {
    if (art) rules->idx_gf_AI.add(art);
  }
  for (const auto kind : {Battle_OneType_E::进攻技能, Battle_OneType_E::恢复技能}) {
    const int threshold = kind == Battle_OneType_E::恢复技能 ? 50 : 0;
    rules->dicOneAI.set(
        nameOf(kind), make<Battle_OneAI>(kind, Battle_OneAI_E::优先选择气血最少的目标, threshold));
  }
  seat.save().m_oB_AI = New;
  seat.save().m_oB_AI->dicAI.set(seat.player().getName(), rules);
}

const Feature kResidentGrowth("resident growth", [] {
  furnishResidents("growth", [](Seat& seat, const Resident& row) {
    allotResidentPoints(seat.player(), row);
    raiseResidentElements(seat.player(), row);
    teachResidentTalents(seat.player(), row);
    setResidentRules(seat, row);
  });
});

}  // namespace
}  // namespace server
