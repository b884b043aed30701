#include "battle/mode_change_click.h"

#include "battle/player_control.h"
#include "core/root/manage.h"
#include "ui/ui_manage.h"

namespace {
struct ModeText {
  const char *label, *toast;
};
constexpr ModeText kModes[] = {
    {"攻击模式", "切换到攻击模式,点击角色将攻击角色。"},
    {"观察模式", "切换到观察模式,点击角色将显示信息。"},
    {"自动模式", "切换到自动模式,人物将自动行动。"},
};
}  // namespace

void ModeChangeClick::Updata() {
  if (m_oL) m_oL->setText(kModes[isMode].label);
}

void ModeChangeClick::setIsAutoMode(bool b) {
  isMode = b ? Automatic : Attack;
  Updata();
}

void ModeChangeClick::onClick() {
  bool isOnline = !Manage::isStory();
  isMode += isOnline ? 2 : 1;
  if (isMode > (isOnline ? Automatic : Observe)) isMode = Attack;
  if (Ref<UIManage> ui = UIManage::GI()) ui->ShowCenterText(kModes[isMode].toast, true);
  Updata();
  if (PlayerControl* player = PlayerControl::GI().get()) {
    player->isAtkMode = isMode != Observe;
    player->ChangeAutoMode(isMode == Automatic);
  }
}
