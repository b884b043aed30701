#include "promo/rules/ads_kv.h"

#include "base/log.h"
#include "core/deployment.h"
#include "core/toast.h"

ADS_KV::ADS_KV()
    : tt_ios_game_id(deployment("tt_ios_game_id")),
      tt_android_game_id(deployment("tt_android_game_id")),
      tt_reward_video_id_ios(deployment("tt_reward_video_id_ios")),
      tt_reward_video_id_android(deployment("tt_reward_video_id_android")),
      tt_full_video_id_ios(deployment("tt_full_video_id_ios")),
      tt_full_video_id_android(deployment("tt_full_video_id_android")),
      tt_banner_id_ios(deployment("tt_banner_id_ios")),
      tt_banner_id_android(deployment("tt_banner_id_android")),
      Admob_RewardVideo_android(deployment("Admob_RewardVideo_android")),
      Admob_RewardVideo_ios(deployment("Admob_RewardVideo_ios")),
      Admob_android_id(deployment("Admob_android_id")),
      Admob_ios_id(deployment("Admob_ios_id")),
      Vandu_Android_id(deployment("Vandu_Android_id")),
      Vandu_Ios_id(deployment("Vandu_Ios_id")) {}

ADS_KV& ADS_KV::GI() {
  static auto* one = new ADS_KV;
  return *one;
}

void ADS_KV::LoadEndVersion(const List<int>& list, const std::function<void()>& show_game) {
  if (!list.isNone()) ads_list = New;
  for (int network : list) {
    logInfo(format("LoadEndVersion {0} {1}", ads_list.count(), nameOf(AdsE(network))));
    ads_list.add(AdsE(network));
  }
  show_game();
}

void ADS_KV::ShowCenter(const Text& s) { showToast(s); }
