#pragma once
#include "engine/component.h"

ENUM(AdsPlacementE, 激励视频, 全屏广告, 开屏)

// The flow of a rewarded video. The screen takes no input from its start to its end.
class ManageAds : public Component {
 public:
  using EndCB = std::function<void(bool isWatched)>;

  NEWEST(ManageAds, m_sManageAds)
  // Whether this device has an advert service. A desktop has none.
  static bool isAvailable();
  static bool IsNetworkWifi();

  // Shows a video. `a` gets each end report on the main thread, also one that comes after the
  // time-out. It isn't called without a service or a network, which a toast tells, nor while
  // another video runs. `type` routes the reward: see VanduAdsHelper. When `skip_a` answers true,
  // the video counts as watched at once.
  static void LoadAds(bool _isReset, const Text& type, EndCB a,
                      AdsPlacementE e = AdsPlacementE::激励视频,
                      const std::function<bool()>& skip_a = {});
  // For what follows a video whether it was watched or not: runs `action` once when the flow ends,
  // or at once on a device without adverts.
  static void afterAnyOutcome(bool _isReset, const Text& type, std::function<void()> action);

  // The service's reports; callable on any thread.
  static void ShowAdsEnd(bool b);
  static void CancelCheckAD();  // the video has begun
  static void PlayFailed();
  // Ends the flow as not watched, for a time-out kept elsewhere.
  static void ChaoShiEnd() { ShowAdsEnd(false); }

  // Of the running or the last flow.
  const Text& getType() const { return ads_type; }
  // When the last flow ended; 0 before the first.
  int getLastDT() const { return LastDT; }

  // Banners and splash adverts are switched off in this game.
  static bool LoadBanner(bool /*isAutoCloseBanner*/, int /*lunbo*/) { return false; }

  void onDestroy() override;
  COMPONENT(ManageAds)

 private:
  void begin(bool _isReset, const Text& type, EndCB a, AdsPlacementE e);
  void ShowAds4Delay();
  void ShowAdsEnd4MainThread(bool b);
  void PreloadAllAds() const;

  Text ads_type;
  bool isReset = false;
  bool isLoad = false;  // a flow is running
  int LastDT = 0;
  EndCB m_oEndCB;
  AdsPlacementE m_ePlace = AdsPlacementE::激励视频;
};

// Starts the advert service and passes its reports on to ManageAds.
class Zq_RewardVideo : public Component {
 public:
  NEWEST(Zq_RewardVideo, m_sKeyText)
  void Show();
  void startService();

  void onCreate() override;
  COMPONENT(Zq_RewardVideo)

 private:
  Text placementId;
};
