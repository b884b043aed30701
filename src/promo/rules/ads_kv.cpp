#include "promo/rules/ads_kv.h"

#include "base/log.h"

ADS_KV& ADS_KV::GI() {
  static auto* one = new ADS_KV;
  return *one;
}

void ADS_KV::LoadEndVersion(const List<int>& list) {
  if (list.isNone()) return;
  ads_list = New;
  for (int network : list) {
    logInfo(format("LoadEndVersion {0} {1}", ads_list.count(), nameOf(AdsE(network))));
    ads_list.add(AdsE(network));
  }
}
