#pragma once
#include "engine/component.h"

// Grants the reward of a watched video.
class VanduAdsHelper : public Component {
 public:
  // The advert type that buys a search for a descendant in place of the common reward.
  static constexpr const char* kRoleSearch = "增加异界人物次数";

  NEWEST(VanduAdsHelper, m_sVanduAdsHelper)
  // The end callback for `ManageAds::LoadAds`: a watched video is announced and rewarded.
  static void AdsEnd(bool b);
  // Grants the reward that the type of the last flow names. The common one, of no type, is the
  // server's in the online world and an item in the story.
  static void WS_Buy4Ads();
  // The switch of an advert service that the game no longer has; it only says so.
  static void SetStart(bool b);

  // While set, the text of the next pushed gain goes into `m_sAdsGet` and isn't shown.
  bool isWaitingAds = false;
  Text m_sAdsGet;

  void onCreate() override;
  COMPONENT(VanduAdsHelper)
};
