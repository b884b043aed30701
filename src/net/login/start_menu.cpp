#include "net/login/start_menu.h"

#include "core/kv.h"
#include "core/not_built.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "core/toast.h"
#include "data/manage_save.h"
#include "data/manage_setting.h"
#include "data/save_data.h"
#include "engine/services.h"
#include "engine/tween.h"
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

}  // namespace

void StartMenu::onCreate() {
  m_sStartMenu = this;
  MiniWin::start = [](const Text& path) {
    if (Ref<StartClick> story = StartClick::GI()) story->SetSDName(path);
  };
  m_oPreMulPlayerMode->setCB([this] { PreMulPlayerModeCB(); });
  m_oSetting->setCB([] { ShowSetting(); });
  m_oLog->setCB([this] { ShowUpdate(object(), ""); });
  m_oPlot->setActive(false);
  m_oVersion->setText("版本 " + toText(Manage::getVersion()));
  if (isReLogin) return;
  int mode = MS::ManageSetting::GI().GetInt("StartMode");
  if (mode == 2) delay(0.01f, [this] { JuQingClick(); });
  if (mode == 1) delay(0.01f, [this] { PreMulPlayerModeCB(); });
}

void StartMenu::SetShowPlot(bool showNick, bool) { m_oJuQingClick->SetShowPlot(showNick); }

void StartMenu::JuQingClick() { m_oJuQingClick->Click(); }

void StartMenu::PreMulPlayerModeCB() {
  if (KV::GI().m_sURL.empty()) {
    showToast("尚未设置服务器，暂时只能游玩剧情模式");
    return;
  }
  if (platform::storedValue("isChooseMulPlay")) return MulPlayerModeCB();
  if (Ref<UIManage> ui = UIManage::GI()) {
    ui->ShowConfirmWin(
        "多人模式需注册账号，操作也更为复杂，新玩家可以先游玩剧情模式，你还要继续游玩多人模式吗？",
        [self = Ref<StartMenu>(this)] {
          if (self) self->MulPlayerModeCB();
        },
        {.okCaption = "继续"});
  }
}

void StartMenu::MulPlayerModeCB() {
  platform::storeValue("isChooseMulPlay", "1");
  isReLogin = false;
  notBuiltTap("account login");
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
  m_oSD_Name = s;
  ClickStart();
}

void StartClick::ClickStart() {
  Ref<Manage> root = Manage::GI();
  if (click || !root) return;
  click = true;
  Manage::m_sID = "0";
  Manage::isShowBanner = false;
  Manage::m_sNickName = "秦天";
  root->WS_GetSD(m_oSD_Name);
  if (ManageSave::GI()->m_bIsLoadData) return Next();
  // The player may try again, or another save.
  click = false;
  showToast("存档读取失败，请重试");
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
  delay(3, [this] { show(); });
}

void StartPlot::show() {
  if (m_oTE->active()) showButton("跳过");
}

void StartPlot::end() { showButton("确定"); }

void StartPlot::showButton(const Text& caption) {
  m_oClickGo->need<Button>().setCaption(caption);
  m_oClickGo->setActive(true);
}

// As its button does, once that is there.
bool StartPlot::onBack() {
  if (m_oClickGo->active()) m_oClickGo->need<StartPlotClick>().onClick();
  return true;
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
