#pragma once
#include "base/fields.h"

// The advert networks.
ENUM(AdsE, ByteDanceAds, Admob, Vandu, IronSrc)

// The configuration of the adverts.
class ADS_KV {
 public:
  static ADS_KV& GI();
  // Takes the order of the networks from the version check. None keeps the built-in order.
  void LoadEndVersion(const List<int>& list);

  List<AdsE> ads_list = {AdsE::ByteDanceAds, AdsE::Admob, AdsE::Vandu};  // the preferred one first
};
