// The way between the game and its server.
#include "activities/li_lian_ma.h"
#include "base/log.h"
#include "battle/mws_battle.h"
#include "community/chat_win.h"
#include "core/cell_key.h"
#include "core/kv.h"
#include "core/loom.h"
#include "core/root/manage.h"
#include "core/toast.h"
#include "data/game_hooks.h"
#include "data/manage_save.h"
#include "data/manage_setting.h"
#include "engine/scene.h"
#include "minigames/board_manager.h"
#include "net/local_server.h"
#include "net/login/loading.h"
#include "net/login/login4_user_name.h"
#include "net/login/start_menu.h"
#include "net/protocol/frames.h"
#include "net/socket/ws_run.h"
#include "story/xxyd_ui_ma.h"
#include "ui/confirm_win.h"
#include "ui/ui_manage.h"
#include "ui/waiting_ma.h"

void Manage::PostWS_Data(const Ptr<Record>& data, WS_Enum e, std::function<void(const Text&)> a,
                         bool isShowWait, bool isSend) {
  logInfo(nameOf(e));
  if (server)
    return Loom::QueueOnMainThread([a, reply = server(data, e)] {
      if (a) a(reply);
    });
  if (!GetIsConnected()) {
    return isStory() ? showToast("该功能剧情模式无法使用。") : ShowReLogin();
  }
  if (Ref<UIManage> ui = UIManage::GI(); ui && isShowWait) ui->ShowWaitTime(false);
  WS_Run::GI().WS_Post(data ? frames::body(*data) : frames::body(NoBody()), e, std::move(a),
                       isSend);
}

bool Manage::GetIsConnected() { return WS_Run::GI().getIsConnected(); }

void Manage::ConnectIP(int port, std::function<void()> a) {
  KV::GI().m_sPort = toText(port);
  WS_Run& run = WS_Run::GI();
  run.onConnected = a ? std::move(a) : &ConnectedWS;
  run.onLost = &CloseWS;
  run.Start();
}

void Manage::ConnectedWS() { Login4UserName::WS_Login4Verify(); }

void Manage::CloseWS() {
  if (isStory()) showToast("操作失败，请检测网络是否连接。");
  else ShowReLogin();
  logInfo("服务器断开");
}

// The next start screen leads back to the online save that is being played. In the film of an
// ascension there is none, and the ancestor comes next.
static void returnAfterReload() {
  KV& kv = KV::GI();
  kv.isAutoEnterWS = LiLianMa::isEnterWS;
  const SaveDataE kind = ManageSave::getSDE();
  if (StartMenu::GI() || kind > SaveDataE::YueKa_FS) return;
  kv.isAutoEnterFree = kv.isAutoLogin = kv.isUnLoadingSetMode = true;
  kv.isAutoEnterRoom = ManageSave::m_bIsLoadData && kind == SaveDataE::YueKa_Son;
}

void Manage::ShowReLogin() {
  Loom::QueueOnMainThread([] {
    static Ref<ConfirmWin> dialog;
    Ref<UIManage> ui = UIManage::GI();
    if (isReloading || !ui || dialog) return;
    endLife(Life::Trial);
    if (Ref<BoardManager> board = BoardManager::m_sBoardManager) board->Remove();
    logInfo("ShowReLogin");
    if (Ref<WaitingMa> ring = WaitingMa::GI()) ring->end();
    dialog = ui->ShowConfirmWin(
        Load_KV::noConnectionText(),
        [] {
          returnAfterReload();
          LoginAgain();
        },
        {.okCaption = "重连", .cancelCaption = "返回", .closesOnBackground = false});
  });
}

void Manage::ResetLogin() {
  KV& kv = KV::GI();
  if (kv.isTest) return;
  kv.isAutoEnterFree = kv.isUnLoadingSetMode = kv.isAutoLogin = kv.isAutoEnterRoom = false;
  kv.isAutoEnterWS = false;
}

void Manage::LoginAgain() {
  Loom::QueueOnMainThread([] {
    isReloading = true;
    MS::ManageSetting::GI().Reset();
    NC::DC().Clear();
    WS_Run::GI().ReConnect();
    if (Ref<Manage> root = GI()) root->BackLoading();
  });
}

void Manage::BackLoading() {
  HideExploreWin();
  hideBattleWin();
  StartMenu::isReLogin = true;
  endLife(Life::Game);
  localServer::revive();  // or the version check would end the game
  Scene::GI().load(KV::GI().isEditMode ? "Edit" : "Load");
}

// Nothing is open any more: the way back leads to the start screen.
bool Manage::onBack() {
  if (StartMenu::GI() || isShowBattle()) return false;
  BackStart::ask();
  return true;
}

void Manage::ClickStart() {
  showExploreWin();
  if (KV::GI().isAutoAtkCity) MWS_Battle::WS_BattleAtkCity(CellKey::getPosS(-3, -4), nullptr);
  if (Ref<XXYD_UI_Ma> guide = XXYD_UI_Ma::GI(true)) guide->StartCheck();
  if (KV::GI().isAutoOpenChat) ShowChatWin();
  Loom::QueueOnMainThread([] {
    if (MS::ManageSetting::GI().GetInt("MusicUnOpen") == 0) SetMusic(true);
  });
}

void Manage::ResetData() {
  logInfo("ResetData");
  endLife(Life::Save);
}

namespace {

// Plays by itself: a lost connection is taken up again.
const bool takesUpConnection = gameHooks::takeUpConnection.set([] {
  Ref<Manage> manage = Manage::GI();
  if (!manage) Scene::GI().loadInBackground("Load");
  else if (!Manage::GetIsConnected()) manage->LoginAgain();
});

}  // namespace
