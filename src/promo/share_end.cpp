// What follows when the platform reports a finished share.
#include "core/not_built.h"
#include "core/toast.h"
#include "data/manage_setting.h"
#include "ui/info_win_ma.h"

namespace {

const bool shareEndKnown = [] {
  ManageMsg::onShared = [](const Text&) {
    showToast("分享成功");
    MS::ManageSetting::GI().SetInt("IsHaoPing", 1);
    notBuilt("the reward for sharing (HaoPingClick)");
  };
  return true;
}();

}  // namespace
