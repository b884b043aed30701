#include "ui/info_win_ma.h"

#include "core/deployment.h"
#include "core/tools.h"
#include "data/manage_setting.h"
#include "engine/services.h"
#include "ui/ui_manage.h"
#include "ui/windows.h"

namespace {

constexpr const char* kRules =
    "1.游戏开始：开始需在此界面寻找合适的人物，找到后才可以选择该人物进去异界。\n\n"
    "2.游戏结束：开始据点就是你的家族据点，该据点被攻陷两次，该玩家游戏即结束。\n\n"
    "3.关于奖励：此模式为获得五行灵石的主要途径，在异界获得灵石后可以在宗族处领取异界灵石。";

const bool infoWinMaKnown = addScriptOpener("showInfoWin", [](const List<Text>& words) {
  showInfoWin(nullptr, words.get(0), words.get(1));
});

}  // namespace

void InfoWinMa::OnStart(Object* from, const Text& title, const Text& content) {
  m_oTitleL->setText(title.empty() ? Text("游戏玩法") : title);
  m_oContentL->setText(content.empty() ? Text(kRules) : content);
  m_oFromGo = from;
  m_oSV->resetPosition();
}

void InfoWinBack::onClick() {
  if (auto* window = object()->above<InfoWinMa>()) window->Remove();
}

Ptr<PingJia> PingJia::G() {
  static Ptr<PingJia> one = New;  // the program's
  return one;
}

bool PingJia::CheckPingJia(int rand, const Text& url, bool isCheckSave) {
  auto& settings = MS::ManageSetting::GI();
  Ref<UIManage> manage = UIManage::GI();
  if (url.empty() || !manage) return true;
  if (isCheckSave && settings.GetInt("isPingJia") != 0) return true;
  if (!G_Fun::getIsRandIn(rand, 100, false)) return true;
  manage->ShowConfirmWin(
      "游戏发展离不开大家的支持，相信你对本游戏有一定的了解了，可以的话，去吐槽下游戏有什么优点和缺点？"
      "这样可以让开发组知道怎么改动，让游戏变得更好玩!",
      [url] {
        MS::ManageSetting::GI().SetInt("isPingJia", 1);
        platform::openPage(url);
      },
      {.okCaption = "前往", .cancelCaption = "下次"});
  return false;
}

void KanGongLue::onClick() {
  Text page = deployment("guide_page");
  if (page) platform::openPage(page);
}

void ManageMsg::ShareSuccess(const Text& tag) {
  if (onShared) onShared(tag);
}

InfoWinMa* showInfoWin(Object* from, const Text& title, const Text& content) {
  return openWindow<InfoWinMa>({.file = "ui/info"},
                               [&](InfoWinMa& w) { w.OnStart(from, title, content); });
}
