#include "net/login/loading.h"

#include <thread>

#include "base/log.h"
#include "base/number.h"
#include "core/deployment.h"
#include "core/http.h"
#include "core/json.h"
#include "core/kv.h"
#include "core/loom.h"
#include "core/root/manage.h"
#include "data/save_files.h"
#include "engine/app.h"
#include "engine/scene.h"
#include "engine/services.h"
#include "promo/rules/ads_kv.h"
#include "ui/confirm_win.h"
#include "ui/info_win_ma.h"
#include "ui/main_screen/time_end_click.h"
#include "ui/ui_manage.h"

Text Load_KV::getURL(const Text& now_v) {
  game_ver = std::atoi(now_v.c_str());
  return "http://" + KV::GI().m_sURL + "/qox_version?v=" + now_v +
         "&uid=" + G_Fun::urlEncode(platform::deviceId()) + "&iosAppStore=0&ios=0";
}

Text Load_KV::getQ_Qun() {
  const Text number = Manage::getQ_Qun();
  return number.empty() ? Text("（未设）") : number;
}

Text Load_KV::noConnectionText() {
  const Text said = "服务器连接失败，请查看是否连接网络。", group = Manage::getQ_Qun();
  return group.empty() ? said : said + format("有问题可以加Q群{0}咨询。", group);
}

void Loading::onStart() {
  nowV = Manage::getVersion();
  const Text url = Load_KV::getURL(toText(nowV));
  if (KV::GI().m_sURL.empty()) return EnterGame();
  m_oProgressL->setText("如长时间没有反应，请检测网络后重试\n\n正在对比版本，请稍等");
  getVersion(url);
}

// The reply may be long in coming, so a thread waits for it and the screen goes on.
void Loading::getVersion(const Text& url) {
  std::thread([url, self = Ref<Loading>(this), request = G_Fun::httpUnderWay()] {
    Ptr<QoxVersionData> reply;
    try {
      reply = G_Fun::getObFromJosn<QoxVersionData>(G_Fun::GetHttpWebRequest(url));
    } catch (const std::exception& e) {
      logWarning(std::string("version check: ") + e.what());
    }
    Loom::QueueOnMainThread([self, reply] {
      if (self) self->checked(reply);
    });
  }).detach();
}

void Loading::checked(const Ptr<QoxVersionData>& reply) {
  if (!reply) {
    showWin(Load_KV::noConnectionText(), [] { quitApp(); });
  } else if (nowV < reply->version) {
    showWin(reply->title, [url = reply->url] { platform::openPage(url); });
  } else {
    ADS_KV::GI().LoadEndVersion(reply->list_ads_e, [this] { EnterGame(); });
  }
}

void Loading::showWin(const Text& title, std::function<void()> action) {
  Object* dialog = spawn("ui/confirm", object());
  dialog->setPosition({0, 0});
  dialog->need<ConfirmWin>().SetD(title, std::move(action),
                                  {.closesOnBackground = false, .onlyOk = true});
}

void Loading::EnterGame() {
  Scene::GI().loadInBackground(Load_KV::getGameSceneN());
  entering_ = true;
  onUpdate();
}

void Loading::onUpdate() {
  if (!entering_) return;
  m_oProgressL->setText("正在加载：" + toText(toInt(Scene::GI().progress() * 100)) + "%");
}

namespace {

Text whatLeavingCosts() {
  if (SaveFiles::hasFailed) return SaveFiles::kFailure + Text("现在离开，没存上的都得重来。");
  return Manage::m_uNowChapter > 1 ? "每月自动存档。现在离开，这个月得重来。"
                                   : "每晚自动存档。现在离开，今天得从早上重新来过。";
}

}  // namespace

void BackStart::Ok() {
  if (Ref<Manage> root = Manage::GI()) root->LoginAgain();
}

void BackStart::ask() {
  if (Manage::isStory() && !PingJia::G()->CheckPingJia(100, deployment("review_page"), true))
    return;
  Text question = "你确定要返回主界面么？";
  if (Manage::isStory()) question += "\n\n[A9A48F]" + whatLeavingCosts() + "[-]";
  if (Ref<UIManage> ui = UIManage::GI()) ui->ShowConfirmWin(question, &BackStart::Ok);
}

bool BackStart::mayClose() {
  static Ref<ConfirmWin> asked;
  Ref<UIManage> ui = UIManage::GI();
  if (!Manage::isStory() || !ui) return true;
  const Ref<TimeEndClick> night = ui->m_oParent->below<TimeEndClick>();
  if (night) {
    night->endDay();
    if (!SaveFiles::hasFailed) return true;
  }
  if (asked) return true;
  const auto leave = [night] {
    if (night) night->endDay();
    quitApp();
  };
  asked = ui->ShowConfirmWin(whatLeavingCosts(), leave, {.okCaption = "离开"});
  return false;
}
