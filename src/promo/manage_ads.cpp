#include "promo/manage_ads.h"

#include <memory>
#include <utility>

#include "base/log.h"
#include "core/deployment.h"
#include "core/loom.h"
#include "core/tools.h"
#include "engine/services.h"
#include "engine/touch.h"
#include "promo/rules/ads_kv.h"

namespace {

constexpr float kSecondsUntilVideo = 3;
constexpr const char* kVideoTimeOut = "ShowAds4Delay";

void queueForAdvertFlow(std::function<void(ManageAds&)> action) {
  Loom::QueueOnMainThread([action] {
    if (const Ref<ManageAds> flow = ManageAds::GI()) action(*flow);
  });
}

void listenToVideos(const Text& placement) {
  adverts().setListener({
      .playStarted = &ManageAds::CancelCheckAD,
      .closed = &ManageAds::ShowAdsEnd,
      .playFailed =
          [](const Text& message) {
            logWarning("the video has failed: " + message);
            ManageAds::PlayFailed();
          },
      .other = [](const Text& event) { logInfo("adverts: " + event); },
  });
  adverts().loadAutomatically(placement);
}

}  // namespace

bool ManageAds::isAvailable() { return adverts().available(); }
bool ManageAds::IsNetworkWifi() { return adverts().network() == Adverts::Network::LocalArea; }

void ManageAds::LoadAds(bool _isReset, const Text& type, EndCB a, AdsPlacementE e,
                        const std::function<bool()>& skip_a) {
  const Ref<ManageAds> flow = GI();
  if (!flow || !isAvailable()) return ADS_KV::ShowCenter("本机没有广告可看。");
  if (adverts().network() == Adverts::Network::None) {
    return ADS_KV::ShowCenter("当前无网络，请连接后重试");
  }
  ADS_KV::ShowCenter("加载广告中，请稍后");
  if (flow->isLoad) return;
  flow->begin(_isReset, type, std::move(a), e);
  if ((skip_a && skip_a()) || ADS_KV::GI().isTest) return ShowAdsEnd(true);
  flow->cancel(kVideoTimeOut);
  flow->delay(
      kSecondsUntilVideo, [flow] { flow->ShowAds4Delay(); }, kVideoTimeOut);
  Zq_RewardVideo::GI()->Show();
}

void ManageAds::afterAnyOutcome(bool _isReset, const Text& type, std::function<void()> action) {
  if (!isAvailable()) return action();
  LoadAds(_isReset, type, [action, isDone = std::make_shared<bool>()](bool) {
    if (!std::exchange(*isDone, true)) action();
  });
}

void ManageAds::begin(bool _isReset, const Text& type, EndCB a, AdsPlacementE e) {
  touch::setEnabled(false);
  isLoad = true;
  m_ePlace = e;
  isReset = _isReset;
  ads_type = type;
  m_oEndCB = std::move(a);
  PreloadAllAds();
}

void ManageAds::ShowAds4Delay() {
  isLoad = false;
  ADS_KV::ShowCenter("暂无广告，请检测网络或稍后重试");
  ADS_KV::ShowCenter("若一直无广告，可尝试重启游戏");
  ShowAdsEnd(false);
}

void ManageAds::CancelCheckAD() {
  queueForAdvertFlow([](ManageAds& flow) { flow.cancel(kVideoTimeOut); });
}

void ManageAds::PlayFailed() {
  queueForAdvertFlow([](ManageAds& flow) {
    if (flow.isLoad) flow.ShowAdsEnd4MainThread(false);
  });
}

void ManageAds::ShowAdsEnd(bool b) {
  logInfo("ShowAdsEnd4MainThread");
  queueForAdvertFlow([b](ManageAds& flow) { flow.ShowAdsEnd4MainThread(b); });
}

void ManageAds::ShowAdsEnd4MainThread(bool b) {
  cancel(kVideoTimeOut);
  LastDT = G_Fun::getNowTimeInt();
  isReset = false;
  try {
    if (const EndCB callback = m_oEndCB) callback(b);
  } catch (...) {
    logCaught("the end of a video");  // input must come back all the same
  }
  isLoad = false;
  PreloadAllAds();
  touch::setEnabled(true);
}

// The service loads its videos by itself.
void ManageAds::PreloadAllAds() const {
  for (const AdsE network : ADS_KV::GI().ads_list) {
    logInfo("MMAdsLog PreloadAds " + nameOf(network) + " p_e:" + nameOf(m_ePlace));
  }
}

void ManageAds::onDestroy() {
  if (isLoad) touch::setEnabled(true);
}

void Zq_RewardVideo::onCreate() { startService(); }

void Zq_RewardVideo::startService() {
  placementId = deployment("ads_placement");
  adverts().setDebugLog(true);
  adverts().start(deployment("ads_app_id"), deployment("ads_app_key"),
                  [placement = placementId](bool isSuccess) {
                    if (isSuccess) listenToVideos(placement);
                  });
}

void Zq_RewardVideo::Show() {
  logInfo("Developer Show------");
  adverts().show(placementId);
}
