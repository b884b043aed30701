#pragma once
// Purchases in an app store, which this game doesn't make.
#include "engine/component.h"
#include "net/protocol/dormant/unused_records.h"

// The record of one purchase of jade, stamped with the local time.
Ptr<XY_BuyC> newPurchase(XY_BuyE kind, int amount, const Text& id, const Text& explanation);

class Ma_IAP : public Component {
  COMPONENT(Ma_IAP)
};
