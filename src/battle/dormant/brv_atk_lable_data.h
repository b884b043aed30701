#pragma once
#include "base/list.h"
#include "base/text.h"

class BattleRoleV;

// One hit that waits to be shown. Values are negative for damage.
struct BRV_AtkLableData : Counted {
  int m_uBodyV = 0, m_uMofaV = 0, m_uAddMp = 0;
  Ref<BattleRoleV> _BattleRoleV;  // who hit
  Text actionName, sShortName;

  // Adds the values of another hit.
  BRV_AtkLableData& op_Addition(const BRV_AtkLableData& b);
  int getSum() const;
  // The values as coloured texts.
  Text getBodyS() const;
  Text getMofaS() const;
  Text getAddMpS() const;
};
