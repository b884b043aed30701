#include "story/xxyd_ui_ma.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "base/log.h"
#include "core/game_lock.h"
#include "core/kv.h"
#include "core/lifetimes.h"
#include "core/session.h"
#include "core/time_manage.h"
#include "engine/clock.h"
#include "engine/touch.h"
#include "ui/btn_c.h"
#include "ui/main_screen/screen_layout.h"
#include "ui/main_screen/world_menu.h"
#include "ui/ui_manage.h"

namespace {

constexpr const char* kAutoPress = "automatic press";
constexpr float kSettle = 0.15f;  // a target that still slides isn't pointed at
constexpr float kFar = 4000;      // beyond the edge of any screen

const bool guideEnds = whenEnds(Life::Save, [] {
  const Ref<XXYD_UI_Ma> guide = XXYD_UI_Ma::GI(true);
  if (guide && IsMainThread()) guide->stop();
});

// Where a finger can press an object: in its own touch area, or else in the first one below it.
const TouchArea* touchAreaOf(const Object& target) {
  const std::vector<TouchArea*> areas = target.all<TouchArea>(false);
  return areas.empty() ? nullptr : areas.front();
}

bool liesIn(const Object* part, const Object& whole) {
  while (part && part != &whole) part = part->parent();
  return part != nullptr;
}

void cover(Sprite& sprite, const Rect& area) {
  sprite.object()->setWorldPosition(area.centre());
  sprite.setSize(area.width, area.height);
}

}  // namespace

Ref<XXYD_UI_Ma> XXYD_UI_Ma::GI(bool isCheckList) {
  if (!m_sXXYD_UI_Ma || !isShowYD || KV::GI().isUnStartJQ) return nullptr;
  return isCheckList && m_sXXYD_UI_Ma->now_list.empty() ? nullptr : m_sXXYD_UI_Ma;
}

void XXYD_UI_Ma::SetIsShow(bool on) {
  logDebug(on ? "SetIsShow true" : "SetIsShow false");
  isShowYD = on;
  if (!on && m_sXXYD_UI_Ma) m_sXXYD_UI_Ma->stop();
}

void XXYD_UI_Ma::onCreate() {
  m_sXXYD_UI_Ma = this;
  for (const Ref<Sprite>& shade : m_oShades) {
    shade->object()->need<BtnC>().setCB([this] { BG_Click(); });
  }
  ClickGuide::onOffered = [](Object* go, XXYD_AddType kind, const Text& name) {
    if (Ref<XXYD_UI_Ma> guide = GI(true)) guide->CanAddOne(go, kind, name);
  };
  ClickGuide::onTapped = [](Object* go) {
    if (Ref<XXYD_UI_Ma> guide = GI(true)) guide->TryClick4XXYD(go);
  };
  ClickGuide::onHappened = [](const Text& milestone) {
    if (Ref<XXYD_UI_Ma> guide = GI(true)) guide->CheckWait(milestone);
  };
}

bool XXYD_UI_Ma::isJQ() {
  const TimeData& date = *TimeManage::GI().getTimeD();
  return date.m_uD == -1 || date.getNum() == 1;
}

void XXYD_UI_Ma::Start4Type(const Text& kind) {
  if (kind == "剧情" && !isJQ()) return;
  stop();
  m_uIdx = start_idx;
  now_list = BeginXXYD::GI().getListD(kind);
  if (Ref<WorldMenu> menu = WorldMenu::GI()) menu->init4XXYD();
}

void XXYD_UI_Ma::StartCheck() {
  isStartCheck = true;
  if (!isAutoCheck) return;
  isAutoRunning = true;
  gameClock::setScale(autoTimeScale);
  repeat(
      1, 1, [this] { AutoRunNext(); }, kAutoPress);
}

void XXYD_UI_Ma::stop() {
  now_list = nullptr;
  isStartCheck = false;
  dic_ui_one.clear();
  m_oOverlay->setActive(false);
  stopAuto();
}

void XXYD_UI_Ma::CanAddOne(Object* go, XXYD_AddType kind, const Text& name) {
  if (kind != XXYD_AddType::世界 && Session::m_uNowChapter != 1) return;
  const Text tag = Text(nameOf(kind)) + "_" + (name ? name : go->name);
  if (now_list.find([&](const Ptr<BeginXXYDOneD>& step) { return step->tag == tag; })) {
    dic_ui_one.set(tag, go);
  }
}

Object* XXYD_UI_Ma::getNowD() const {
  const Ptr<BeginXXYDOneD> step = getNowLoadD();
  return step ? dic_ui_one.get(step->tag).get() : nullptr;
}

void XXYD_UI_Ma::TryClick4XXYD(Object* go) {
  if (go && go == getNowD()) runNext();
}

void XXYD_UI_Ma::CheckWait(const Text& tag) {
  const Ptr<BeginXXYDOneD> step = getNowLoadD();
  if (step && step->tag == tag) runNext();
}

void XXYD_UI_Ma::runNext() {
  m_oOverlay->setActive(false);
  stillFor_ = 0;
  logInfo("runNext " + std::to_string(++m_uIdx));
  if (stopIdx > 0 && m_uIdx >= stopIdx) stopAuto();
  if (m_uIdx >= now_list.count()) end();
}

void XXYD_UI_Ma::end() { SetIsShow(false); }

void XXYD_UI_Ma::AutoRunNext() {
  if (!isShowing()) return;
  touch::down(lastPlace_.centre());
  touch::up(lastPlace_.centre());
}

void XXYD_UI_Ma::stopAuto() {
  if (!std::exchange(isAutoRunning, false)) return;
  cancel(kAutoPress);
  gameClock::setScale(1);
}

bool XXYD_UI_Ma::isInReach(const Object& target) const {
  const TouchArea* area = target.activeInTree() ? touchAreaOf(target) : nullptr;
  if (!area || !touch::enabled()) return false;
  const Vec2 middle = area->worldBounds().centre();
  const float width = 720 - 2 * ScreenLayout::columnX();
  if (!Rect::around(0, 0, width, UIManage::getScreenH()).contains(middle)) return false;
  for (const Object* hit : touch::allUnder(middle)) {
    if (!liesIn(hit, *m_oOverlay)) return liesIn(hit, target);
  }
  return false;
}

void XXYD_UI_Ma::onLateUpdate() {
  if (!isStartCheck) return;
  const Object* target = getNowD();
  if (!target || !isInReach(*target)) {
    stillFor_ = 0;
    return m_oOverlay->setActive(false);
  }
  const Rect place = touchAreaOf(*target)->worldBounds();
  const Vec2 moved = place.centre() - std::exchange(lastPlace_, place).centre();
  stillFor_ = std::hypot(moved.x, moved.y) < 0.5f ? stillFor_ + gameClock::delta() : 0;
  if (!isShowing()) {
    if (stillFor_ < kSettle) return;
    m_oOverlay->setActive(true);
    m_oTextL->setText(getNowLoadD()->content);
    m_te->restart();
  }
  shadeAround(place);
  LookAtArrow(place);
}

void XXYD_UI_Ma::shadeAround(const Rect& hole) {
  const float left = std::round(hole.x), right = std::round(hole.right());
  const float low = std::round(hole.y), high = std::round(hole.top());
  cover(*m_oShades[0], Rect::between({-kFar, high}, {kFar, kFar}));
  cover(*m_oShades[1], Rect::between({-kFar, -kFar}, {kFar, low}));
  cover(*m_oShades[2], Rect::between({-kFar, low}, {left, high}));
  cover(*m_oShades[3], Rect::between({right, low}, {kFar, high}));
  cover(*m_oRim, hole.inset(-4));
}

// The arrow and the hint stand on the side that has more room; the arrow bobs away and back.
void XXYD_UI_Ma::LookAtArrow(const Rect& hole) {
  constexpr float kBob = 20, kBobSeconds = 0.6f, kGap = 16;
  const bool isLower = hole.centre().y < 0;
  const float away = isLower ? 1 : -1, edge = isLower ? hole.top() : hole.y;
  const float phase = float(std::cos(gameClock::now() / kBobSeconds * std::numbers::pi));
  m_oArrow->object()->setRotation(-90 * away);
  m_oArrow->object()->setWorldPosition(
      {hole.centre().x, edge + away * (m_oArrow->height / 2 + kBob * (1 - phase) / 2)});
  const float box = m_oTextListGo->need<Sprite>().height;
  const float most = -ScreenLayout::columnX();
  m_oTextListGo->setWorldPosition({std::clamp(hole.centre().x, -most, most),
                                   edge + away * (m_oArrow->height + kGap + box / 2)});
}
