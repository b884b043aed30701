#include "net/login/start_menu.h"

#include "activities/room_ma.h"
#include "core/kv.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "data/manage_setting.h"
#include "data/save_data.h"
#include "engine/services.h"
#include "engine/tween.h"
#include "net/local_server.h"
#include "net/login/login_his.h"
#include "net/socket/ws_run.h"
#include "promo/pelsha_c.h"
#include "ui/main_screen/setting_ma.h"
#include "ui/mini_win.h"
#include "ui/ui_manage.h"
#include "ui/update_win.h"
#include "ui/windows.h"

namespace {

// Leaves the start screen for the map.
void enterGame() {
  if (Ref<StartMenu> menu = StartMenu::GI()) menu->Remove();
  if (Ref<Manage> root = Manage::GI()) root->ClickStart();
}

constexpr const char* kAutoLoginKey = "自动登录";

const bool loginTagsKnown = BtnC::addAction("登录历史",
                                            [](BtnC&) {
                                              if (auto menu = StartMenu::GI())
                                                menu->ShowHis(true, false);
                                            }) &&
                            BtnC::addAction("登录历史返回",
                                            [](BtnC&) {
                                              if (auto menu = StartMenu::GI())
                                                menu->ShowHis(false, false);
                                            }) &&
                            BtnC::addAction("更新日志", [](BtnC&) {
                              ShowUpdate(LoginHis::GI() ? LoginHis::GI()->object() : nullptr, "");
                            });

}  // namespace

void StartMenu::onCreate() {
  MiniWin::start = [](const Text& path) {
    if (Ref<StartClick> story = StartClick::GI()) story->SetSDName(path);
  };
  m_oPreMulPlayerMode->setCB([this] { PreMulPlayerModeCB(); });
  m_oSetting->setCB([] { ShowSetting(); });
  m_oLog->setCB([this] { ShowUpdate(object(), ""); });
  m_oPlot->setActive(false);
  bindLogin();
  m_oVersion->setText("版本 " + toText(Manage::getVersion()));
  if (isReLogin) return;
  int mode = MS::ManageSetting::GI().GetInt("StartMode");
  if (mode == 2) delay(0.01f, [this] { JuQingClick(); });
  if (mode == 1) delay(0.01f, [this] { PreMulPlayerModeCB(); });
}

void StartMenu::bindLogin() {
  Login4UserName& login = *m_oLoginUserClick;
  login.m_oUserL = accountInput;
  login.m_oPwdL = m_oPwdInput;
  login.m_oParent = 登录框_P;
  login.m_oLoginP = nicknamePanel;
  login.m_oLogin = nicknameButton;
  nicknameButton->m_oInput = nicknameInput;

  m_oBackModeChoose->setCB([this] { BackModeChoose(); });
  m_oShowPwd->setCB([this] { ShowPwd(); });
  thirdLogin->setCB([this] { ShowThirdP(true); });
  m_oThirdLoginBack->setCB([this] { ShowThirdP(false); });
  m_oQQ_Login->setCB([this] { m_oLoginUserClick->Authorize4QQ(); });
  m_oAppStoreLogin->setCB([this] { AppStoreLogin(); });
  m_oAutoLogin->changed.add([this] { Check(); });
  m_oAutoLogin->object()->find("caption")->need<BtnC>().setCB([this] { m_oAutoLogin->onClick(); });
  accountInput->submitted.add([this] {
    m_oPwdInput->setFocus(true);
    TextInput::key("all");
  });
  m_oPwdInput->submitted.add([this] { m_oLoginUserClick->OnClick(); });
  nicknameInput->submitted.add([this] { nicknameButton->OnClick(); });
}

void StartMenu::SetShowPlot(bool showNick, bool isHaveFreeSD) {
  m_oJuQingClick->SetShowPlot(showNick);
  m_oLoginUserClick->SetShowPlot(showNick, isHaveFreeSD);
}

void StartMenu::JuQingClick() { m_oJuQingClick->Click(); }

void StartMenu::PreMulPlayerModeCB() {
  if (m_oJuQingClick->click) return;
  if (platform::storedValue("isChooseMulPlay")) return MulPlayerModeCB();
  UIManage::GI()->ShowConfirmWin(
      "多人模式需注册账号，操作也更为复杂，新玩家可以先游玩剧情模式，你还要继续游玩多人模式吗？",
      [self = Ref(this)] {
        if (self) self->MulPlayerModeCB();
      },
      {.okCaption = "继续"});
}

void StartMenu::MulPlayerModeCB() {
  platform::storeValue("isChooseMulPlay", "1");
  if (!localServer::start()) return;
  setIsPreModeShow(false);
  const bool isWanted = MS::ManageSetting::GI().GetInt(kAutoLoginKey) == 1;
  m_oAutoLogin->setValue(isWanted);
  isAutoLogin4Save = isWanted && !isReLogin && !KV::GI().isAutoLogin;
  isReLogin = false;
  if (isAutoLogin4Save) m_oLoginUserClick->OnClick();
}

void StartMenu::setIsPreModeShow(bool b) {
  剧情或多人P->setActive(b);
  登录框_P->setActive(!b);
}

void StartMenu::ShowThirdP(bool b) {
  m_oThirdLoginP->setActive(b);
  m_oInputP->setActive(!b);
  m_oNormalLoginP->setActive(!b);
}

void StartMenu::AppStoreLogin() {
  Pelsha_C::SignInWithStore([login = m_oLoginUserClick](const Text& uid) {
    if (login) login->AuthorizeAppStore(uid);
  });
}

void StartMenu::ShowPwd() {
  m_oPwdInput->secret = !m_oPwdInput->secret;
  m_oPwdInput->setValue(Text(m_oPwdInput->value()));
  m_oShowPwd->object()->find("lid")->need<Sprite>().setSprite(m_oPwdInput->secret ? "闭眼"
                                                                                  : "睁眼");
}

void StartMenu::Check() {
  if (m_oAutoLogin->value) showToast("默认自动登录最后一次登录的账号和大区");
  MS::ManageSetting::GI().SetInt(kAutoLoginKey, m_oAutoLogin->value);
}

void StartMenu::ShowHis(bool b, bool isSever) {
  if (b && !isSever && MS::ManageSetting::GI().getUserHis().empty()) {
    return showToast("并没有登录记录");
  }
  剧情或多人P->setActive(false);
  nicknamePanel->setActive(false);
  登录框_P->setActive(!b);
  // Back at the login he has left the region, whose server would end the line at the next one.
  if (!b) WS_Run::GI().ReConnect();
  // A login can be answered while the accounts are listed.
  if (!b || (m_oHisClone && m_oHisClone->need<LoginHis>().isChooseSever != isSever)) RemoveHis();
  if (!b || m_oHisClone) return;
  m_oHisClone = Object::copy(m_oHis, m_oP.get());
  m_oHisClone->need<LoginHis>().init(isSever);
}

void StartMenu::RemoveHis() {
  if (m_oHisClone) m_oHisClone->destroy();
}

void StartMenu::ShowBtns(bool b) {
  剧情或多人P->setActive(b);
  m_oPreMulPlayerMode->object()->setActive(!b);
  m_oFreeGo->object()->setActive(b);
}

void StartMenu::SetVisible(bool isShow) { object()->setX(isShow ? 0 : 10000); }

// The nickname panel has no button that leads back.
bool StartMenu::onBack() {
  const bool isNaming = nicknamePanel->active();
  if (isNaming) ShowHis(false, false);
  return isNaming;
}

void FreeModeC::onClick() {
  if (!isClick) return;
  if (ShowCreateRoomWin(RoomMa::kUpperWorld)) StartMenu::GI()->SetVisible(false);
}

void StartClick::onStart() {
  m_sStartClick = this;
  delay(0.5f, [this] { canClick = true; });
}

void StartClick::onClick() {
  if (canClick) Click();
}

void StartClick::Click() {
  if (click) return;
  const List<Ptr<SD_TitleC>> saves = SaveData::getTitleList();
  if (saves.empty()) return ClickStart();
  if (saves.count() == 1) return SetSDName(saves[0]->path);
  ShowMiniWin("剧情存档");
}

void StartClick::SetSDName(const Text& s) {
  auto begin = [self = Ref(this), s] {
    if (!self) return;
    self->m_oSD_Name = s;
    self->ClickStart();
  };
  const Ptr<SaveData> lost = SaveData::replacedBy(s);
  if (!lost) return begin();
  const TimeData date(lost->m_uYear, lost->m_uMonth, lost->m_uDay);
  UIManage::GI()->ShowConfirmWin(
      format("自动存档里还有一局，过到了{0}。从这里重来，头一夜过完，那一局就没了，再也找不回来。"
             "确定重来么？",
             date.toTimeS()),
      begin);
}

void StartClick::ClickStart() {
  Ref<Manage> root = Manage::GI();
  if (click || !root) return;
  click = true;
  endLife(Life::Game);
  Manage::ResetLogin();
  // After a login the server's pushes would change the story's save.
  WS_Run::GI().ReConnect();
  Manage::m_sID = "0";
  Manage::isShowBanner = false;
  Manage::m_sNickName = "秦天";
  root->WS_GetSD(m_oSD_Name);
  if (ManageSave::GI()->m_bIsLoadData) {
    if (Ref<StartMenu> menu = StartMenu::GI()) menu->m_oFreeGo->SetClick(false);
    return Next();
  }
  click = false;  // the player may choose another save
}

void StartClick::Next() {
  isShowPlot = TimeManage::GI().getTimeD()->getNum() == 1 && !KV::GI().isUnStartJQ;
  Ref<StartMenu> menu = StartMenu::GI();
  if (KV::GI().isUnStartJQ || !menu) return end();
  Tween::alpha(menu->m_oP.get(), 0, 1, [this] { end(); });
}

void StartClick::end() {
  Ref<StartMenu> menu = StartMenu::GI();
  if (!isShowPlot || !menu) return enterGame();
  menu->m_oP->setActive(false);
  menu->m_oPlot->setActive(true);
  menu->m_oPlot->need<StartPlot>().m_oTE->restart();
}

void StartPlot::onCreate() { m_oClickGo->setActive(false); }

void StartPlot::onStart() {
  m_oTE->finished.add([this] { end(); });
  delay(3, [this] {
    if (m_oTE->active()) show();
  });
}

void StartPlotClick::onClick() {
  auto* plot = object()->above<StartPlot>();
  if (!plot || click) return;
  if (plot->m_oTE->active()) return plot->m_oTE->finish();
  click = true;
  Tween::alpha(plot->object(), 0, 1.5f, &enterGame);
}

StartMenu* ShowStartWin(bool showNick, bool isHaveFreeSD) {
  return openWindow<StartMenu>({.file = "net/start", .place = WindowKind::Normal},
                               [&](StartMenu& w) { w.SetShowPlot(showNick, isHaveFreeSD); });
}
