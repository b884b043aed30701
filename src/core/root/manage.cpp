#include "core/root/manage.h"

#include <chrono>

#include "base/log.h"
#include "base/type_of.h"
#include "core/game_lock.h"
#include "core/http.h"
#include "core/kv.h"
#include "core/loom.h"
#include "data/game_data_load.h"
#include "data/start_up.h"
#include "engine/clock.h"
#include "engine/screen.h"
#include "engine/services.h"
#include "net/login/start_menu.h"
#include "net/socket/ws_run.h"
#include "ui/ui_manage.h"
#include "ui/waiting_ma.h"

namespace {
Ref<Manage> m_sManage;
}

Ref<Manage> Manage::GI() { return m_sManage; }
bool Manage::IsMainThread() { return ::IsMainThread(); }

void Manage::onCreate() {
  const KV& kv = KV::GI();
  markMainThread();
  if (kv.isFastSpeed) gameClock::setScale(100);
  logInfo(kv.m_sURL.str() + " " + kv.m_sPort.str());
  logInfo(toText(screen::pixelWidth()).str() + " " + toText(screen::pixelHeight()).str());
  if (kv.m_uKVChapterPart != -1) m_uChapterPart = kv.m_uKVChapterPart;
  isReloading = false;
  deviceUniqueIdentifier = kv.LoginID.replace(" ", "");
  logInfo(deviceUniqueIdentifier);
  m_sManage = this;

  startStores();
  GameDataLoad::GI().Again();

  G_Fun::setWaitIndicator([](bool on) {
    Loom::QueueOnMainThread([on] {
      Ref<UIManage> ui = UIManage::GI();
      if (on && ui) ui->ShowWaitTime(true);
      if (Ref<WaitingMa> ring = WaitingMa::GI(); !on && ring) ring->end();
    });
  });
  NC::DC().AddO({NC_Msg::InitGameMsg, [this](const Notification& n) { onInitGameMsg(n); }, this});
  NC::DC().AddO(
      {NC_Msg::BattleEndOver, [this](const Notification& n) { onBattleEndOver(n); }, this});
}

void Manage::onStart() {
  auto begin = std::chrono::steady_clock::now();
  startManagers([this] { NC::DC().Post(NC_Msg::InitGameMsg, this, "isStartEnd"); });
  NC::DC().Post(NC_Msg::InitGameMsg, this, "isThreadLoadEnd");
  delay(0.001f, [this] { NC::DC().Post(NC_Msg::InitGameMsg, this, "isSetRunWinEnd"); });
  CheckNewGame();
  auto spent = std::chrono::steady_clock::now() - begin;
  logInfo("the managers have started in " +
          std::to_string(std::chrono::duration_cast<std::chrono::milliseconds>(spent).count()) +
          " ms");
}

// Start-up is complete when all three markers have come; each later message of this kind shows
// the start screen again, unless it is there.
void Manage::onInitGameMsg(const Notification& n) {
  Text marker = n.data.is<Text>() ? n.data.get<Text>() : Text();
  if (marker == "isThreadLoadEnd") isThreadLoadEnd = true;
  if (marker == "isStartEnd") isStartEnd = true;
  if (marker == "isSetRunWinEnd") isSetRunWinEnd = true;
  if (!isThreadLoadEnd || !isStartEnd || !isSetRunWinEnd) return;
  if (!StartMenu::GI()) ShowStartWin(m_sNickName.empty(), false);
}

namespace {

struct CheckNewD : Record {
  Text name, explain;
  Text url;  // where the new version is
  FIELDS(CheckNewD, name, explain, url)
};

void showNotice(const Ptr<CheckNewD>& notice) {
  Ref<UIManage> ui = UIManage::GI();
  if (!ui) return;
  ui->ShowConfirmWin(
      notice->explain, [url = notice->url] { platform::openPage(url); },
      {.okCaption = "前往下载", .cancelCaption = "下次再说", .closesOnBackground = false});
}

}  // namespace

// Asks the server, when there is one, whether a newer version of the game exists.
void Manage::CheckNewGame() {
  if (KV::GI().m_sURL.empty()) return;
  Text url = "http://" + KV::GI().m_sURL +
             "/Universal?fun=CheckNewGame&uid=" + G_Fun::urlEncode(platform::deviceId());
  logInfo(url);
  G_Fun::GetHttpWebRequestThread4Byte(url, nullptr, [](const std::string& reply) {
    auto notice = G_Fun::Byte2JsonGo<CheckNewD>(reply);
    if (notice) Loom::QueueOnMainThread([notice] { showNotice(notice); });
  });
}

void Manage::onQuit() {
  KV::GI().m_bQuitAPP = true;
  logInfo("the program ends");
  WS_Run::GI().Quit();
}

Text Manage::getFile(const Text& s, bool isAllowNull) { return G_Fun::readFile(s, isAllowNull); }

void Manage::LoadAgain() { GameDataLoad::GI().Again(); }
