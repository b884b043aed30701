#include "ui/main_screen/time_end_click.h"

#include "base/log.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "data/save_files.h"
#include "engine/scene.h"
#include "engine/tween.h"
#include "engine/widget.h"
#include "promo/manage_ads.h"
#include "promo/vandu_ads_helper.h"
#include "ui/ui_manage.h"

void TimeEndClick::onStart() {
  m_oRootGo = Scene::GI().find("UI Root");
  Manage::playerMusic("入夜");
  // From the second chapter on a turn is a month.
  if (Manage::isStory() && Manage::m_uNowChapter > 1) {
    object()->find("hint")->need<Label>().setText("轻触屏幕，一觉睡到下个月");
  }
}

void TimeEndClick::onClick() {
  if (isClick) return;
  const int days = ManageSave::GI()->SD->turn_day_end;
  // Every third day a video is offered, where there are any.
  Ref<UIManage> ui = UIManage::GI();
  if (days == 0 || days % 3 != 0 || !ManageAds::isAvailable() || !ui) return ClickStart();
  auto goOn = [self = Ref<TimeEndClick>(this)] {
    if (self) self->ClickStart();
  };
  ui->ShowConfirmWin(
      "你已经游玩一定时间了，可以适当休息一下，观看一段视频后可获取行动力物品奖励，你是否要观看呢？"
      "涉及收费的广告请谨慎操作。",
      [goOn] {
        ManageAds::LoadAds(
            false, nullptr,
            [goOn](bool isWatched) {
              VanduAdsHelper::AdsEnd(isWatched);
              goOn();
            },
            AdsPlacementE::全屏广告);
      },
      {.cancel = goOn, .okCaption = "观看", .cancelCaption = "不看", .closesOnBackground = false});
}

void TimeEndClick::ClickStart() {
  if (isClick) return;
  isClick = true;
  Tween::alpha(m_oRootGo.get(), 0, time, [self = Ref<TimeEndClick>(this)] {
    if (self) self->hideEnd();
  });
}

void TimeEndClick::endDay() {
  if (std::exchange(hasEnded_, true)) {
    if (SaveFiles::hasFailed) ManageSave::GI()->Save(true);  // there may be room by now
    return;
  }
  try {
    TimeManage::GI().DayEnd();
  } catch (...) {
    // Whatever went wrong, the screen comes back.
    logCaught("day end");
    showToast("这一天没能好好结束，详情见日志。");
  }
}

void TimeEndClick::hideEnd() {
  endDay();
  object()->alpha = 0;  // the morning comes without the night's words
  delay(0.01f, [this] { show(); });
}

void TimeEndClick::show() {
  Tween* in = Tween::alpha(m_oRootGo.get(), 1, time, [self = Ref<TimeEndClick>(this)] {
    if (self) self->object()->destroy();
    // A toast fades in the dark. Once he has made room, the morning is saved after all.
    if (Ref<UIManage> ui = UIManage::GI(); ui && SaveFiles::hasFailed) {
      const auto saveAgain = [] { ManageSave::GI()->Save(true); };
      ui->ShowConfirmWin(SaveFiles::kFailure, saveAgain, {.onlyOk = true});
    }
  });
  in->startDelay = time;
}
