// Hits shown with one label for each attacker, which names what he did.
#include <cstdlib>

#include "battle/battle_role_v.h"
#include "battle/dormant/brv_atk_lable_data.h"
#include "battle/manager_battle_label.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/mb_init_action.h"

BRV_AtkLableData& BRV_AtkLableData::op_Addition(const BRV_AtkLableData& b) {
  m_uBodyV += b.m_uBodyV;
  m_uMofaV += b.m_uMofaV;
  m_uAddMp += b.m_uAddMp;
  return *this;
}

int BRV_AtkLableData::getSum() const {
  return std::abs(m_uBodyV) + std::abs(m_uMofaV) + std::abs(m_uAddMp);
}

Text BRV_AtkLableData::getBodyS() const { return BattleRoleV::getBodyS(m_uBodyV); }
Text BRV_AtkLableData::getMofaS() const { return BattleRoleV::getMofaS(m_uMofaV); }
Text BRV_AtkLableData::getAddMpS() const { return BattleRoleV::getAddMpS(m_uAddMp); }

bool BattleRoleV::SortBRV_LD4Sum(const Ptr<BRV_AtkLableData>& a, const Ptr<BRV_AtkLableData>& b) {
  return a->getSum() > b->getSum();
}

void BattleRoleV::atkedAction(int body, int mofa, int addMP, BattleRoleV& attacker) {
  Ptr<BRV_AtkLableData> hit = New;
  hit->m_uBodyV = body, hit->m_uMofaV = mofa, hit->m_uAddMp = addMP;
  hit->_BattleRoleV = &attacker;
  if (Ptr<BR_BaseAction> action = attacker.m_oBRC->getNowAction()) {
    hit->actionName = action->m_sName;
    hit->sShortName = action->m_sShortName;
  }
  const int idx = attacker.m_oBRC->m_oBRD->m_uIdx;
  List<Ptr<BRV_AtkLableData>>& hits = m_dicAtkData.need(idx);
  if (!hits) hits = New;
  hits.add(hit);
  if (object()->activeInTree() && hits.count() == 1) StartAtkedActionShow(idx);
}

void BattleRoleV::waitAtkedAction(int idx) {
  delay(0.5f, [this, idx] { StartAtkedActionShow(idx); });
}

void BattleRoleV::StartAtkedActionShow(int idx) {
  atkedActionShow(idx);
  m_dicAtkData.remove(idx);
}

void BattleRoleV::atkedActionShow(int idx) {
  const List<Ptr<BRV_AtkLableData>> hits = m_dicAtkData.get(idx);
  Dic<Text, Ptr<BRV_AtkLableData>> sums = New;
  for (const Ptr<BRV_AtkLableData>& hit : hits) {
    if (!hit->_BattleRoleV) continue;
    const Text who = hit->_BattleRoleV->object()->name;
    if (sums.has(who)) sums[who]->op_Addition(*hit);
    else sums.add(who, hit);
  }
  float taken = 0;
  for (const auto& [who, sum] : sums) {
    BattleAtkLabel* label =
        ManagerBattleLabel::GI()->getOneBAL(object()->name + " " + who, object());
    Label &action = *label->getUILabel(), &value = *label->m_oValueL;
    action.setText(hits.count() > 1 ? sum->sShortName : sum->actionName);
    action.setGradient(action.colour, sum->_BattleRoleV->roleColour());
    value.setText(sum->getBodyS() + sum->getMofaS() + sum->getAddMpS());
    value.object()->setPosition({action.printedWidth(), 0});
    label->startMove(m_oBRC->m_oInitMB.get(), isLeft(), idx, taken, true);
    taken = action.printedWidth() + value.printedWidth();
  }
}
