#include "promo/gift_controls.h"

#include "core/toast.h"
#include "data/manage_setting.h"
#include "promo/vandu_ads_helper.h"
#include "ui/info_win_ma.h"

namespace {
const bool shareEndKnown = (ManageMsg::onShared = &HaoPingClick::FengXiangEnd4Android, true);
}

void HaoPingClick::FengXiangEnd4Android(const Text&) {
  showToast("分享成功");
  MS::ManageSetting::GI().SetInt("IsHaoPing", 1);
  VanduAdsHelper::WS_Buy4Ads();
}
