#pragma once
// Purchases in an app store, which this game doesn't make.
#include "engine/component.h"

ENUM(XY_BuyE, AppStore, WeiXin, ZhiFuBao, Ads)

// The record of one purchase of jade.
struct XY_BuyC : Record {
  XY_BuyC() = default;
  // Stamps it with the local time.
  XY_BuyC(XY_BuyE kind, int amount, Text id, Text explanation);

  Text t, explain1, c_id;
  int num = 0;
  XY_BuyE e = XY_BuyE::AppStore;
  FIELDS(XY_BuyC, t, explain1, c_id, num, e)
};

class Ma_IAP : public Component {
  COMPONENT(Ma_IAP)
};
