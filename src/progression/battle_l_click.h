#pragma once
#include "engine/component.h"

// Stands on a row of the party: a press opens the panel of that member, or else the player's.
class BattleLClick : public Component {
 public:
  void setD(const Text& d) { n = d; }
  void onClick() override { OnClick(); }
  void OnClick();
  Text n;  // the member's name
  COMPONENT(BattleLClick, n)
};
