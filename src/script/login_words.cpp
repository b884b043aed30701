// Script words for the road into the online world.
//
//   enter 名字    from the start screen, by taps, through account, region and nickname into play.
//                A new player ends in his room, a returning one on the map. Without a name
//                he who entered last returns.
//   login 名字    only as far as the tap on "登录"
//   leave        from the map or the room back to the start screen, after a mirror check
//   port other   changes to the other-world server as the ancestor; `port son` as the descendant
//   port back    returns to the region
//   offline      fails when the game has started a server
//
// The account of 名字 is "player名字", and its password "secret名字".
#include "community/wo_fang_win.h"
#include "core/root/manage.h"
#include "data/manage_save.h"
#include "engine/clock.h"
#include "engine/script.h"
#include "net/local_server.h"
#include "net/login/loading.h"
#include "net/login/login4_user_name.h"
#include "net/login/login_his.h"
#include "net/login/start_menu.h"
#include "script/steering.h"
#include "ui/waiting_ma.h"

namespace {

// Plays frames until `holds` says yes.
void awaitLoginStep(ScriptPlayer& player, const char* what, const std::function<bool()>& holds) {
  // Generous, because checking a password takes real time.
  const double deadline = gameClock::real() + 60;
  while (!holds()) {
    if (gameClock::real() > deadline) throw ScriptFault(std::string("waiting for ") + what);
    player.frame();
  }
}

void retype(ScriptPlayer& player, const char* field, const Text& text) {
  player.tap(field);
  if (TextInput* input = TextInput::focused()) input->setValue("");
  player.run("type " + text.str());
}

void logIn(ScriptPlayer& player, const Text& name) {
  awaitLoginStep(player, "the start screen", [] { return bool(StartMenu::GI()); });
  if (!StartMenu::GI()->登录框_P->active()) {
    player.tap("online");
    if (player.comes("多人模式需注册账号", 0.1f)) player.tap("继续");
  }
  retype(player, "account", "player" + name);
  retype(player, "password", "secret" + name);
  player.tap("log in");
}

bool isInPlay() {
  Ref<Manage> root = Manage::GI();
  return root && !StartMenu::GI() && !WaitingMa::GI() && ManageSave::GI()->m_bIsLoadData &&
         (root->m_oExploreGo->position().x == 0 || root->isShowBattle());
}

void enterOnline(ScriptPlayer& player, const Text& named) {
  static Text name;
  if (!named.empty()) name = named;
  logIn(player, name);
  awaitLoginStep(player, "the list of regions", [&] {
    if (player.isShown("创建账号成功")) player.tap("确定");
    if (player.isShown("最近版本内容有所更新")) player.tap("取消");
    return bool(LoginHis::GI());
  });
  player.tap("choose");
  bool isNew = false;
  awaitLoginStep(player, "the game", [&] {
    if (!isNew && player.isShown("报上名来")) {
      isNew = true;
      retype(player, "name", name);
      player.tap("register");
    }
    return isInPlay() && (!isNew || WoFangWin::GI());
  });
  player.wait(0.1f);
}

void leaveOnline(ScriptPlayer& player, const Text&) {
  // The next entry downloads the save anew, which would hide a difference.
  if (Steering::GI().isServerRunning() && Manage::GetIsConnected()) player.run("mirror");
  BackStart::ask();
  player.tap("确定");
  awaitLoginStep(player, "the start screen", [] { return bool(StartMenu::GI()); });
}

void changePort(ScriptPlayer& player, const Text& where) {
  if (where == "back") Manage::BackPort();
  else if (where == "other" || where == "son") Manage::ChangePortPre(where == "other");
  else throw ScriptFault("port other|son|back");
  player.wait(1);
}

void expectNoServer(ScriptPlayer&, const Text&) {
  if (localServer::process()) throw ScriptFault("a server has been started");
}

const bool loginWordsKnown =
    registerScriptWord("offline", expectNoServer) && registerScriptWord("enter", enterOnline) &&
    registerScriptWord("login", logIn) && registerScriptWord("leave", leaveOnline) &&
    registerScriptWord("port", changePort);

}  // namespace
