#pragma once
#include "engine/component.h"

// The gift for a share, once on a device.
class HaoPingClick : public Component {
 public:
  // A share has been completed.
  static void FengXiangEnd4Android(const Text& tag);
  COMPONENT(HaoPingClick)
};
