#pragma once
#include "battle/rules/br_ng.h"
#include "engine/widget.h"

class BattleRoleC;
class BattleRoleV;

// While the player looks for a target: what element he attacks with, and how each enemy would take
// it. It stands beside the panel, so that it can be seen when that one is hidden.
class BattleRoleV4WH : public Component {
 public:
  List<Ref<Label>> listDef = New;  // two rows of three, on a plate above the card
  Ref<Label> m_oAtkV, m_oAtkNameL;
  Ref<Sprite> m_oAtk, m_oDef;  // the two plates; the first stands in for the hidden card
  Ref<BattleRoleV> m_oV;

  void setUp(BattleRoleV& own);
  void SetVisible(bool b);
  // On the panel of the one who acts.
  void AtkNow();
  // On the panel of somebody he could hit.
  void DefRoleC(BattleRoleC& attacker);
  COMPONENT(BattleRoleV4WH, listDef, m_oAtkV, m_oAtkNameL, m_oAtk, m_oDef)

 private:
  void ShowDefV(const List<Ptr<BR_NG_WH_FixOne>>& list, int subHP);
  // Places the first `count` labels, and fits the plate around them.
  void arrangeDef(int count);
};
