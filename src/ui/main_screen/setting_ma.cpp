#include "ui/main_screen/setting_ma.h"

#include "base/type_of.h"
#include "core/deployment.h"
#include "core/http.h"
#include "core/json.h"
#include "core/kv.h"
#include "core/loom.h"
#include "core/root/manage.h"
#include "data/manage_save.h"
#include "data/manage_setting.h"
#include "engine/services.h"
#include "net/login/login4_user_name.h"
#include "net/login/start_menu.h"
#include "net/protocol/sever_info.h"
#include "promo/manage_ads.h"
#include "promo/rules/more_game.h"
#include "ui/info_win_ma.h"
#include "ui/simple_sel_win.h"
#include "ui/ui_manage.h"
#include "ui/update_win.h"
#include "ui/windows.h"

namespace {

MS::ManageSetting& settings() { return MS::ManageSetting::GI(); }

void show(const Ref<Object>& thing, bool on) {
  if (thing) thing->setActive(on);
}

}  // namespace

void SettingMa::onStart() {
  const SeverInfo::Region region = SeverInfo::GI().getNowD();
  const Text group = region && region->Q_Qun ? region->Q_Qun : Manage::getQ_Qun();
  const Text groupPage = deployment("group_page");
  m_oQunL->setText(group ? "官方Q群:" + group : Text(""));
  m_oFastBattle->setCB([this] { FastBattleCB(); });
  m_oStartMode->setCB([this] { StartModeCB(); });
  m_oMoreGame->setCB([this] { MoreGameCB(); });
  m_oOneKeyJoinQQ->setCB(&SettingMa::QQ_JoinCB);
  UpdateFastB();
  UpdateStart();
  const bool isAtStart = bool(StartMenu::GI()), isOnline = !isAtStart && !Manage::isStory();
  show(m_oReset, !isOnline);
  show(m_oBackStart, !isAtStart);
  show(m_oFastBattle->object(), isOnline);
  show(m_oZZ, false);
  // What this copy of the game has nobody for.
  const bool hasServer = !KV::GI().m_sURL.empty();
  show(m_oError, Manage::isStory() ? bool(Login4UserName::getVC()) : hasServer);
  show(m_oMoreGame->object(), hasServer || !MoreGame::GI()->getDic4QuDao("tap").empty());
  show(m_oOneKeyJoinQQ->object(), !groupPage.empty());
  show(object()->needBelow<KanGongLue>().object(), !deployment("guide_page").empty());
  arrange();
}

void SettingMa::arrange() {
  Vec2 first;
  int count = 0;
  for (const Ref<Object>& one : object()->children()) {
    if (!one->active() || !one->get<Button>()) continue;
    if (count == 0) first = one->position();
    one->setPosition(first + Vec2{step.x * float(count % 2), -step.y * float(count / 2)});
    ++count;
  }
  // The group number and the player's id follow below the last row.
  const float below = first.y - step.y * float((count + 1) / 2);
  m_oQunL->object()->setY(below);
  object()->needBelow<SettingClick>().object()->setY(below - m_oQunL->height);
}

void GuideClick::onClick() { ShowUpdate(nullptr, guide); }

void SettingMa::FastBattleCB() {
  settings().SetInt("FastBattle", settings().GetInt("FastBattle") == 0 ? 1 : 0);
  UpdateFastB();
}

void SettingMa::UpdateFastB() {
  m_oFastBattleL->setText(settings().GetInt("FastBattle") == 1 ? "开启快速战斗" : "关闭快速战斗");
}

void SettingMa::StartModeCB() {
  const int mode = settings().GetInt("StartMode");
  settings().SetInt("StartMode", mode == 2 ? 0 : mode + 1);
  UpdateStart();
}

void SettingMa::UpdateStart() {
  const char* const texts[] = {"默认开始界面", "进入多人模式", "进入剧情模式"};
  const int mode = settings().GetInt("StartMode");
  if (mode >= 0 && mode <= 2) m_oStartModeL->setText(texts[mode]);
}

void SettingMa::MoreGameCB() {
  dic_game.clear();
  List<Ptr<MoreGameOneD>> games = MoreGame::GI()->getDic4QuDao("tap");
  if (const Text& server = KV::GI().m_sURL) {
    try {
      const Text reply = G_Fun::GetHttpWebRequest("http://" + server + "/MoreGame?qu_dao=tap", 500);
      if (auto list = G_Fun::getObFromJosn<List<Ptr<MoreGameOneD>>>(reply)) games = list;
    } catch (const std::exception&) {
      // The game's own list serves as well.
    }
  }
  Ptr<SimpleSelWinD> d = New;
  d->title = "更多游戏";
  d->colName = {"名称"};
  d->ClickText = "选择";
  d->ClickCB = [self = Ref<SettingMa>(this)](const Text& name) {
    if (self) self->MoreGameCB(name);
  };
  for (const Ptr<MoreGameOneD>& game : games) {
    if (!game || !dic_game.tryAdd(game->name, game)) continue;
    d->sel_listD.add({game->name});
  }
  if (Ref<UIManage> ui = UIManage::GI()) ui->ShowSimpleWin(d, object());
}

void SettingMa::MoreGameCB(const Text& name) {
  if (const Ptr<MoreGameOneD> game = dic_game.get(name)) platform::openPage(game->url);
}

void SettingMa::QQ_JoinCB() {
  if (const Text page = deployment("group_page")) platform::openPage(page);
}

void SettingClick::onStart() {
  if (!m_oID) return;
  m_oID->setText("ID:" + Manage::m_sID);
  m_oID->object()->setActive(!Manage::isStory() && !Manage::m_sID.empty());
}

bool CloseMusic::isOn() const {
  return settings().GetInt(isMusic ? "MusicUnOpen" : "MusicEffectUnOpen") == 0;
}

void CloseMusic::show() {
  m_oL->setText((isOn() ? Text("关闭") : Text("打开")) + (isMusic ? "音乐" : "音效"));
}

void CloseMusic::onClick() {
  if (isMusic) Manage::SetMusic(!isOn());
  else Manage::SetMusicEffect(!isOn());
  show();
}

void ResetGame::onClick() {
  Ref<UIManage> ui = UIManage::GI();
  if (!ui) return;
  ui->ShowConfirmWin(ManageAds::isAvailable()
                         ? "你确定重置游戏么？这需观看广告视频并消耗一定的的流量。"
                         : "你确定重置游戏么？所有剧情存档都将被删除。",
                     &ResetGame::Ok);
}

void ResetGame::Ok() { ManageAds::afterAnyOutcome(true, nullptr, &ResetGame::Again); }

void ResetGame::Again() { postDelay(1.5f, &ResetGame::Again2); }

void ResetGame::Again2() {
  ManageSave::GI()->DeleteData();
  Manage::LoginAgain();
}

void ResetGame::WS_ResetSaveDataFun(const Text&) { Loom::QueueOnMainThread(&ResetGame::Again2); }

void ReportError::onClick() {
  Ref<UIManage> ui = UIManage::GI();
  if (!ui) return;
  ui->ShowConfirmWin(
      "设备标识符 - " + Manage::deviceUniqueIdentifier + "\n\n报错的时候请将这个截图给Q群管理员",
      [] { ManageSave::GI()->UpLoad(); });
}

SettingWin* ShowSetting() { return openWindow<SettingWin>({.file = "main_screen/setting_window"}); }
