#pragma once
#include "battle/rules/battle_result.h"

class BattleRoleC;
class Battles;
struct MB_RecData;

// The turns of one battle: does what a fighter decided, writes it down, and has him choose again.
class MB_RoleDoAction : public Counted {
 public:
  Battles* r_mb = nullptr;
  Text m_sRecName;
  bool bIsBattleEnd = false;

  void init(Battles& mb, const Text& name);
  // Has a fighter choose what comes next.
  void roleAskNewAction(BattleRoleC& c);
  // Does the action that a fighter has fired. An error loses that action, not the fight.
  void roleActionEnd(BattleRoleC& c);

 private:
  void perform(BattleRoleC& c);
  // Takes the action of a replay from its record; false when there is none for him.
  bool takeRecorded(BattleRoleC& c, MB_RecData& record);
  // Holds the fighters of a step against how a test says that they should be.
  void compareStep(const MB_RecData& record) const;
  void logGathered(BattleRoleC& c, const Text& action, const BattleResult& result);
};
