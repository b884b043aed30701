#include "battle/battle_role_v4wh.h"

#include "battle/battle_role_v.h"
#include "battle/manager_battle.h"
#include "battle/rules/battle_role_c.h"
#include "battle/rules/battle_role_data_a.h"
#include "progression/rules/wu_xing_data.h"

void BattleRoleV4WH::setUp(BattleRoleV& own) {
  m_oV = &own;
  SetVisible(false);
}

void BattleRoleV4WH::SetVisible(bool b) {
  object()->setActive(b);
  if (m_oV) m_oV->SetNameVisible(!b);
}

void BattleRoleV4WH::AtkNow() {
  SetVisible(true);
  m_oDef->object()->setActive(false);
  m_oAtk->object()->setActive(true);
  const Ptr<BR_BaseAction> action = m_oV->m_oBRC->getNowAction();
  BR_WXType e = action->getWXType(0);
  Text names = nameOf(e);
  if (WuXingData::GI()->getDByName(names)) {
    names = "";
    for (const WX_CalClass& part : BR_NG::getListOne(e)) names += nameOf(part.atk);
  }
  m_oAtkV->setText(names + "属性");
  m_oAtkNameL->setText(m_oV->m_oBRC->m_oBRD->getNickName() + " · " + action->m_sName);
  m_oAtk->object()->setX(m_oV->m_oCardS->object()->position().x);
}

void BattleRoleV4WH::DefRoleC(BattleRoleC& attacker) {
  m_oAtk->object()->setActive(false);
  BattleRoleData& defender = *m_oV->m_oBRC->m_oBRD;
  Ptr<BR_BaseAction> action = attacker.getNowAction();
  List<Ptr<BR_NG_WH_FixOne>> fixes = BR_NG::fixesAgainst(*attacker.m_oBRD, defender, *action);
  fixes.sort([](const auto& a, const auto& b) { return a->rate < b->rate; });
  Ptr<BattleOneResult> trial =
      ManagerBattle::GI()->m_oMBC->getCalAtk(*attacker.m_oBRD, defender, action.get());
  ShowDefV(fixes, trial->sum(RE_Type::hp_sub_mofa) + trial->sum(RE_Type::hp_sub_body));
  m_oV->SetNameVisible(fixes.empty());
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
  arrangeDef(line);
}

void BattleRoleV4WH::arrangeDef(int count) {
  constexpr int kPerRow = 3;
  constexpr float kRow = 26, kMargin = 24, kCardTop = 62, kCardHalf = 165;
  m_oDef->object()->setActive(count > 0);
  if (count == 0) return;
  float column = 0;
  for (int i = 0; i < count; ++i) column = std::max(column, listDef[i]->printedWidth() + 10);
  const int columns = std::min(count, kPerRow), rows = (count - 1) / kPerRow + 1;
  for (int i = 0; i < count; ++i) {
    listDef[i]->object()->setPosition({column * (float(i % kPerRow) - float(columns - 1) / 2),
                                       kRow * (float(rows - 1) / 2 - float(i / kPerRow))});
  }
  const float width = column * float(columns) + kMargin, height = kRow * float(rows) + 14;
  m_oDef->setSize(width, height);
  // Above the seal, at the card's inner end; his states are listed above the outer one.
  const float inward = (m_oV->isLeft() ? 1.f : -1.f) * (kCardHalf - width / 2);
  m_oDef->object()->setPosition(
      {m_oV->m_oCardS->object()->position().x + inward, kCardTop + 2 + height / 2});
}
