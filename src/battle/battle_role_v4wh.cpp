#include "battle/battle_role_v4wh.h"

#include "battle/battle_role_v.h"
#include "battle/manager_battle.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/battle_role_data_a.h"
#include "progression/rules/wu_xing_data.h"

void BattleRoleV4WH::setUp(BattleRoleV& own) {
  m_oV = &own;
  leftPosX = listDef[0]->object()->position().x;
  RightPosX = listDef[3]->object()->position().x;
  SetVisible(false);
}

void BattleRoleV4WH::SetVisible(bool b) {
  object()->setActive(b);
  if (m_oV) m_oV->SetNameVisible(!b);
}

void BattleRoleV4WH::AtkNow() {
  SetVisible(true);
  m_oDef->setActive(false);
  m_oAtkV->object()->setActive(true);
  BR_WXType e = m_oV->m_oBRC->getNowAction()->getWXType(0);
  Text names = nameOf(e);
  if (WuXingData::GI()->getDByName(names)) {
    names = "";
    for (const WX_CalClass& part : BR_NG::getListOne(e)) names += nameOf(part.atk);
  }
  m_oAtkV->setText(names + "属性");
  bool isLeft = m_oV->isLeft();
  m_oAtkV->pivot = {isLeft ? 1.f : 0.f, 0.5f};
  if (!isLeft) m_oAtkV->object()->setPosition({78, 112});
}

void BattleRoleV4WH::DefRoleC(BattleRoleC& attacker) {
  m_oAtkV->object()->setActive(false);
  m_oDef->setActive(true);
  BattleRoleData& defender = *m_oV->m_oBRC->m_oBRD;
  Ptr<BR_BaseAction> action = attacker.getNowAction();
  List<Ptr<BR_NG_WH_FixOne>> fixes = New;
  for (const auto& e : defender.m_oBRDA->m_DicNG) {
    if (auto* power = dynamic_cast<BR_NG*>(e.value.get())) {
      BR_NG::fixWuHang(0, *attacker.m_oBRD, defender, *action, *power, fixes);
    }
  }
  fixes.sort([](const auto& a, const auto& b) { return a->rate < b->rate; });
  Ptr<BattleOneResult> trial =
      ManagerBattle::GI()->m_oMBC->getCalAtk(*attacker.m_oBRD, defender, action.get());
  ShowDefV(fixes, trial->sum(RE_Type::hp_sub_mofa) + trial->sum(RE_Type::hp_sub_body));
  m_oV->SetNameVisible(fixes.empty());
  bool isLeft = m_oV->isLeft();
  for (int i = 0; i < listDef.count(); ++i) {
    bool first = i < 3;
    listDef[i]->object()->setX(isLeft ? (first ? RightPosX : leftPosX)
                                      : (first ? leftPosX : RightPosX) - 25);
  }
}

void BattleRoleV4WH::ShowDefV(const List<Ptr<BR_NG_WH_FixOne>>& list, int subHP) {
  for (const Ref<Label>& l : listDef) l->object()->setActive(false);
  int line = 0;
  auto show = [&](const Text& text, Colour colour) {
    if (line >= listDef.count()) return;
    Label& l = *listDef[line++];
    l.object()->setActive(true);
    l.setText(text);
    l.setColour(colour);
  };
  for (const Ptr<BR_NG_WH_FixOne>& one : list) {
    show(nameOf(one->wx) + ":" + (one->rate > 0 ? "+" : "") + one->rate + "%",
         one->rate < 1 ? Colour{0, 1, 0, 1} : Colour{1, 0, 0, 1});
  }
  const float grey = 154 / 255.f;
  if (subHP != 0) show(format("基:{0}", subHP), {grey, grey, grey, 1});
}
