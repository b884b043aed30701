#pragma once
#include "battle/rules/br_ng.h"
#include "engine/widget.h"

class BattleRoleC;
class BattleRoleV;

// While the player looks for a target: what element he attacks with, and how each enemy would take
// it. It stands beside the panel, so that it can be seen when that one is hidden.
class BattleRoleV4WH : public Component {
 public:
  List<Ref<Label>> listDef = New;  // three lines in each of two columns
  Ref<Label> m_oAtkV;
  Ref<Object> m_oDef;
  Ref<BattleRoleV> m_oV;

  void setUp(BattleRoleV& own);
  void SetVisible(bool b);
  // On the panel of the one who acts.
  void AtkNow();
  // On the panel of somebody he could hit.
  void DefRoleC(BattleRoleC& attacker);
  COMPONENT(BattleRoleV4WH, listDef, m_oAtkV, m_oDef)

 private:
  void ShowDefV(const List<Ptr<BR_NG_WH_FixOne>>& list, int subHP);
  float leftPosX = 0, RightPosX = 0;
};
