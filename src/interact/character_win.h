#pragma once
#include "engine/component.h"

// The interaction popup.
class CharacterWin : public Component {
 public:
  COMPONENT(CharacterWin)
};
