#include "world/dormant/map_buttons.h"

#include "core/root/manage.h"
#include "data/manage_setting.h"
#include "ui/ui_manage.h"

void MapPaiBanC::onClick() {
  UIManage::GI()->ShowConfirmWin("切换地图排版会重新进入游戏，你确定切换么？", [] {
    MS::ManageSetting& settings = MS::ManageSetting::GI();
    settings.SetInt("MapPaiBan", settings.GetInt("MapPaiBan") == 0 ? 1 : 0);
    if (Ref<Manage> root = Manage::GI()) root->LoginAgain();
  });
}
