#pragma once
#include "core/nc.h"
#include "engine/component.h"

// Base of components that subscribe: their subscriptions end with them.
class NC_Parent : public Component {
 public:
  void onDestroy() override { NC::DC().RemoveO(this); }
  FIELDS(NC_Parent)
};
