#pragma once
#include <vector>

#include "base/colour.h"

// The colour of a fighter by his slot: numbers that he causes have it, too.
class BattleRoleSetting {
 public:
  static BattleRoleSetting& getInstance();
  void init();
  Colour getRoleColor(int idx) const { return m_aryRoleCol.at(size_t(idx)); }

 private:
  std::vector<Colour> m_aryRoleCol;
};
