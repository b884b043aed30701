#include "ui/ui_manage.h"

#include <cmath>

#include "base/log.h"
#include "core/kv.h"
#include "core/loom.h"
#include "core/toast.h"
#include "data/game_hooks.h"
#include "engine/anchor.h"
#include "engine/controls.h"
#include "engine/scene.h"
#include "engine/screen.h"
#include "engine/tween.h"
#include "ui/chat_window.h"
#include "ui/confirm_win.h"
#include "ui/simple_sel_win.h"
#include "ui/sounds.h"
#include "ui/top_win_base.h"
#include "ui/waiting_ma.h"
#include "ui/win_click_show.h"
#include "ui/windows.h"

namespace {

Ref<UIManage> m_sManageUI;

constexpr float kToastStep = 0.5f;

}  // namespace

Ref<UIManage> UIManage::GI() {
  if (KV::GI().isTmpTest) logInfo("UIManage");
  return m_sManageUI;
}

void UIManage::onCreate() {
  if (!m_oParent) m_oParent = object();
}

void UIManage::onStart() {
  m_sManageUI = this;
  setToast([](const Text& s) {
    if (m_sManageUI) m_sManageUI->ShowCenterText(s);
  });
  Button::sound = [] { playEffect("菜单1"); };
}

float UIManage::getFixH() { return std::max(0.f, (screen::height() - 1280) / 2); }
float UIManage::getScreenH() { return 1280 + 2 * getFixH(); }

void UIManage::ShowCenterGo(Object* go, bool isTop) {
  if (!m_oParent || !go) return;
  // An open drop-down list would lie over it.
  if (Object* list = Scene::GI().find("DropDownList")) list->destroy();
  go->setParent(m_oParent.get());
  go->setScale({1, 1});
  float f = isTop ? getFixH() : 0;
  if (isTop) {
    Object* background = go->find("BG");
    if (background) {
      // A landscape covers the screen by itself.
      if (auto* sprite = background->get<Sprite>()) sprite->height += 4 * std::floor(f) + 1;
    } else {
      auto* filler = Object::create("BG", go)->add<Sprite>();
      filler->sprite = "white";
      filler->colour = palette::screen;
      filler->pivot = {0.5f, 1};
      filler->setSize(720, 2 * std::floor(f) + 1);
      filler->object()->setPosition({0, -640});
    }
  }
  Vec2 middle = m_oParent->worldPosition();
  go->setPosition({-middle.x, f - middle.y});
  if (isTop)
    go->getOrAdd<Anchor>()->edges = "top";  // also when the player changes the screen's size
}

void UIManage::RemoveAllUI() {
  if (!m_oParent) return;
  std::vector<Ref<Object>> hidden;
  for (const TopWinBase* window : m_oParent->all<TopWinBase>()) hidden.push_back(window->m_oFromGo);
  m_oParent->destroyChildren();
  m_oCloneCenterL.clear();
  // What a window had hidden outside the window root is still there.
  for (const Ref<Object>& one : hidden) {
    if (one) one->setActive(true);
  }
  allRemoved.call();
}

void UIManage::ShowCenterText(const Text& s, bool isBattleShow) {
  // In a flood the oldest that wait give way, or every later toast would be minutes late.
  constexpr int kMostWaitingToasts = 30;
  if (listCenterS.count() > kMostWaitingToasts) listCenterS.removeAt(1);
  listCenterS.add(s);
  StartOneCenter(s, isBattleShow, true);
  logInfo(s);
}

void UIManage::StartOneCenter(const Text& s, bool isBattleShow, bool isCheckCount) {
  if (isCheckCount && listCenterS.count() != 1) return;
  Ref<Object> toast = spawn("ui/toast", m_oParent.get());
  // What follows a raised toast stays in its row, or the two would cross.
  isRaised = isBattleShow || (isRaised && !m_oCloneCenterL.empty());
  float raise = isRaised ? 100 : 0;
  toast->setPosition({0, 80 + raise});
  Label& label = toast->needBelow<Label>();
  label.setText(s);
  toast->find("ground")->need<Sprite>().setSize(label.printedWidth() + 40,
                                                label.printedHeight() + 4);
  int number = showCenterNum++;
  m_oCloneCenterL.set(number, toast);

  auto fadeOut = [this, toast, number] {
    if (toast) Tween::alpha(toast.get(), 0, kToastStep, [this, number] { TweenEnd(number); });
  };
  auto hold = [toast, fadeOut] {
    if (toast) Tween::alpha(toast.get(), 1, 2 * kToastStep, fadeOut);
  };
  Tween::alpha(toast.get(), 1, kToastStep, hold)->ease = Tween::EaseIn;
  // At an even pace, so that toasts which follow each other keep their distance.
  Tween::position(toast.get(), {0, raise - 80}, 4 * kToastStep)->ease = Tween::Linear;
  Wait(kToastStep, isBattleShow);
}

void UIManage::TweenEnd(int number) {
  if (Ref<Object>* toast = m_oCloneCenterL.find(number); toast && *toast) (*toast)->destroy();
  m_oCloneCenterL.remove(number);
}

void UIManage::Wait(float t, bool isBattleShow) {
  delay(t, [this, isBattleShow] {
    if (!listCenterS.empty()) listCenterS.removeAt(0);
    if (!listCenterS.empty()) StartOneCenter(listCenterS.first(), isBattleShow, false);
  });
}

void UIManage::ShowWaitTime(bool isMain) {
  auto show = [] {
    Ref<UIManage> self = m_sManageUI;
    if (!self) return;
    Object* go = spawn("ui/waiting", self->m_oParent.get());
    self->ShowCenterGo(go, false);
    go->need<WaitingMa>().SetIsCreate(true);
  };
  if (isMain) show();
  else Loom::QueueOnMainThread(show);
}

void UIManage::ShowDayEnd() {
  ShowCenterGo(spawn("main_screen/day_end", m_oParent.get()), false);
  ChatWindow::addText(ChatWindow::getDayEndS(
      "今天的行动力已经用完，你回到了住处休息。点击屏幕任意地方进行下一天。"));
}

ConfirmWin* UIManage::ShowConfirmWin(const Text& title, std::function<void()> ok,
                                     const ConfirmOptions& options) {
  return openWindow<ConfirmWin>(
      {.file = "ui/confirm", .place = WindowKind::Normal},
      [&](ConfirmWin& dialog) { dialog.SetD(title, std::move(ok), options); });
}

void UIManage::ShowSimpleWin(const Ptr<SimpleSelWinD>& d, Object* from) {
  openWindow<SimpleSelWin>({.file = "ui/simple_sel", .from = from},
                           [&](SimpleSelWin& window) { window.init4D(d); });
}

WinClickShow* UIManage::ShowExplain(Vec2 pos, Vec2 size, const Text& title, const Text& content,
                                    const ExplainOptions& options) {
  WinClickShow* popup = nullptr;
  Object* window = makeWindow({.file = "ui/explain", .place = WindowKind::Own}, [&](Object& go) {
    go.setPosition({0, 0});
    popup = &go.find("弹窗")->need<WinClickShow>();
    popup->ClickTypeFun = options.pressed;
    popup->setTitleAndContentL(title, content, options);
    popup->setTZ_D(options.set);
    popup->SetStartEndCB(options.closed);
    if (options.showsSlider) popup->ShowSlider();
    else popup->HideSlider();
    popup->showInPos(pos, size);
  });
  return window ? popup : nullptr;
}

WinClickShow* UIManage::ShowExplainAt(const Label& label, const Text& title, const Text& content,
                                      const ExplainOptions& options) {
  const Rect text = label.printed();
  return ShowExplain(label.object()->toWorld(text.centre()), {text.width, text.height}, title,
                     content, options);
}

void UIManage::HideExploreWin() { gameHooks::hideMap(); }
void UIManage::flushTimeL() { gameHooks::showTime(); }
