#include "promo/vandu_ads_helper.h"

#include <utility>

#include "activities/other_world/create_yj_role_ma.h"
#include "core/nc.h"
#include "core/session.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "net/protocol/gift_messages.h"
#include "net/pushes/pushes.h"
#include "net/request.h"
#include "promo/manage_ads.h"
#include "trade/rules/buy_info_manage.h"

namespace {

constexpr const char* kStoryVideoGift = "妹妹的鼓励！";

// Loading a slot sets the calendar to its date, which saving writes back.
void addCopperToStorySlot(int copper) {
  const Ptr<TimeData> today = make<TimeData>(*TimeManage::GI().getTimeD());
  const Ptr<SaveData> slot = ManageSave::GI()->Load(true);
  if (slot->m_oPlayer) {
    slot->m_oPlayer->m_uTongQian += copper;
    slot->m_dicTongQian.set("秦天", slot->m_oPlayer->m_uTongQian);
    ManageSave::GI()->Save(true, slot);
  }
  TimeManage::GI().SetTime(today->GetY(), today->GetM(), today->GetD());
}

void showVideoReward(const WS_Buy4AdsRC& reply) {
  if (reply.isUnShowBanner) Session::isShowBanner = false;
  if (reply.addTQ == 0) return;
  showToast(format("你获得了 {0} 铜钱。", reply.addTQ));
  if (!Session::isStory()) return;  // the server has pushed it
  addCopperToStorySlot(reply.addTQ);
  if (const Ptr<M_PData> self = ManagePerson::GI()->m_oPlayerPD) {
    self->saveTongQian(self->m_uTongQian + reply.addTQ);
  }
}

}  // namespace

void VanduAdsHelper::onCreate() {
  takeAsAdvertReward = [](const Text& message) {
    const Ref<VanduAdsHelper> helper = GI();
    if (!helper || !std::exchange(helper->isWaitingAds, false)) return false;
    helper->m_sAdsGet = message;
    return true;
  };
}

void VanduAdsHelper::AdsEnd(bool b) {
  if (!b) return;
  NC::DC().Post(NC_Msg::Ads_End);
  WS_Buy4Ads();
}

void VanduAdsHelper::WS_Buy4Ads() {
  const Text type = ManageAds::GI()->getType();
  if (type == kRoleSearch) return CreateYJ_RoleMa::WS_AddRole4YJ_Times("广告", 1);
  if (!type.empty()) return;
  if (!Session::isStory()) {
    WS_Buy4AdsC ask;
    ask.isFree = true;
    return request(kBuy4Ads, ask, showVideoReward);
  }
  WS_GM_Add_GiftFun(kStoryVideoGift, 1);
  BuyInfoManage::FixBI(kStoryVideoGift, 1);
}

void VanduAdsHelper::SetStart(bool) { showToast("此功能暂未开启。"); }
