#pragma once
#include "engine/component.h"

// Opens the popup about the player himself.
class MyStateClick : public Component {
 public:
  void onClick() override;
  COMPONENT(MyStateClick)
};
