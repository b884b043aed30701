#pragma once
#include "base/dic.h"

class BattleRoleC;

// Finds the fighters of the running battles by name.
class ManagerObject : public Counted {
 public:
  using Fighters = Dic<Text, Ref<BattleRoleC>>;
  static ManagerObject& MO();

  // Adds a fighter; one whose key is taken in his battle is refused.
  void addRoleGo(BattleRoleC& o);
  // Takes exactly this fighter out.
  void subRoleGo(BattleRoleC& o);
  // The fighters of a battle by their keys.
  Fighters getDicObjs(const Text& recName) const { return m_dicObjs[recName]; }
  Ref<BattleRoleC> getRoleGo(const Text& name, const Text& recName) const;
  void Clear() { m_dicObjs.clear(); }

  Dic<Text, Fighters> m_dicObjs = New;
};
