#pragma once
#include "battle/rules/br_base_action.h"

// All actions there are, by id, as templates; fighters get copies.
class MBR_Action : public Counted {
 public:
  Dic<float, Ptr<BR_BaseAction>> m_dicA = New;

  // Takes over the table of arts; a second call begins anew.
  void init();
  // The template itself; none when there is no such id.
  Ptr<BR_BaseAction> getA4Show(float id) const { return m_dicA.get(id); }
  // A fresh copy at a level; an unknown id is a fault.
  Ptr<BR_BaseAction> getA_ByID(float id, int lv) const;
  // The action of a recorded step, ready for the fighter who did it.
  Ptr<BR_BaseAction> createA_ByData(const BR_BaseAction& data,
                                    const Ref<BattleRoleData>& role) const;
};
