#pragma once
#include <functional>

#include "base/fields.h"

// The advert networks.
ENUM(AdsE, ByteDanceAds, Admob, Vandu, IronSrc)

// The configuration of the adverts.
class ADS_KV {
 public:
  static ADS_KV& GI();
  // Takes the order of the networks from the version check, then runs `show_game`. None keeps the
  // built-in order.
  void LoadEndVersion(const List<int>& list, const std::function<void()>& show_game);
  // A toast; without a screen, a log line.
  static void ShowCenter(const Text& s);

  bool isTest = false;  // every video counts as watched at once
  bool isHaveLogin = true;
  List<AdsE> ads_list = {AdsE::ByteDanceAds, AdsE::Admob, AdsE::Vandu};  // the preferred one first

  Text game_name = "Lumvael";
  Text Vandu_RewardVideo_android = "Android_Rewarded", Vandu_RewardVideo_ios = "iOS_Rewarded";
  // The networks' ids: deployment values of the same names.
  Text tt_ios_game_id, tt_android_game_id, tt_reward_video_id_ios, tt_reward_video_id_android;
  Text tt_full_video_id_ios, tt_full_video_id_android, tt_banner_id_ios, tt_banner_id_android;
  Text Admob_RewardVideo_android, Admob_RewardVideo_ios, Admob_android_id, Admob_ios_id;
  Text Vandu_Android_id, Vandu_Ios_id;

 private:
  ADS_KV();
};
