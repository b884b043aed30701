#include "battle/battle_role_setting.h"

BattleRoleSetting& BattleRoleSetting::getInstance() {
  static BattleRoleSetting one;  // the program's
  return one;
}

void BattleRoleSetting::init() {
  m_aryRoleCol = {{1, 237 / 255.f, 0, 1},
                  {1, 69 / 255.f, 0, 1},
                  {0, 202 / 255.f, 1, 1},
                  {0, 1, 12 / 255.f, 1},
                  {1, 0, 174 / 255.f, 1}};
}
