#include "ui/win_click_show.h"

#include <algorithm>

#include "base/log.h"
#include "engine/clock.h"
#include "engine/screen.h"
#include "engine/tween.h"
#include "ui/click_guide.h"
#include "ui/ui_manage.h"

namespace {

constexpr float kNarrow = 440, kWide = 690, kLowest = 180;
constexpr float kEdge = 24, kGap = 14, kButtonGap = 10;
constexpr float kOpen = 0.15f, kClose = 0.12f;

// Puts a label's upper left corner at a height and answers where the next one begins.
float stack(const Ref<Label>& label, float width, float top) {
  bool any = label && !label->text().empty();
  if (label) label->object()->setActive(any);
  if (!any) return top;
  label->width = width - 2 * kEdge;
  label->object()->setPosition({-width / 2 + kEdge, top});
  return top - label->printedHeight() - kGap;
}

}  // namespace

void WinClickShow::onCreate() {
  screen_ = screen::size();
  // Whatever is touched beside it, it closes.
  Object* cover = object()->parent();
  cover->getOrAdd<TouchArea>()->size = {2 * screen::width(), 2 * screen::height()};
  cover->getOrAdd<Button>()->clicked.add([self = Ref<WinClickShow>(this)] {
    if (self) self->Close();
  });
}

// In a window of another size, what it stands beside has moved.
void WinClickShow::onUpdate() {
  if (screen_ != screen::size()) Close();
}

void WinClickShow::setTitleAndContentL(const Text& _title, const Text& _content,
                                       const ExplainOptions& options) {
  m_oTitleL->setText(_title);
  m_oTypeL->setText(options.type);
  m_oContentL->setText(_content);
  m_oAddValueL->setText(options.effect.trim());
  m_oAddXinJingL->setText(options.extra);
  for (SWBPOneClickType kind : options.kinds) {
    Object* button = Object::copy(m_oOneBtn, BGSprite->object());
    button->need<Button>().setCaption(nameOf(kind).replace("_", "-"));
    button->need<Button>().setFaded(options.isRefused);
    button->getOrAdd<BtnShowWinBasePopupsOneClick>()->setShowWin(this, kind, kOpen);
    buttons_.add(button);
  }
  float width = kNarrow, height = layOut(width);
  if (height > screen::height() * 0.6f) height = layOut(width = kWide);
  BGSprite->setSize(width, height);
  // The block was laid out below its upper edge.
  for (const Ref<Object>& part : BGSprite->object()->children()) {
    part->setY(part->position().y + height / 2);
  }
}

float WinClickShow::layOut(float width) {
  float y = -kEdge;
  y = stack(m_oTitleL, width, y);
  y = stack(m_oTypeL, width, y + kGap / 2);
  y = stack(m_oContentL, width, y);
  y = stack(m_oAddValueL, width, y);
  y = stack(m_oAddXinJingL, width, y);
  int count = buttons_.count(), rows = (count + 1) / 2;
  if (count == 0) return std::max(kLowest, kEdge - kGap - y);
  auto& look = buttons_.first()->need<Sprite>();
  float pitch = look.height + kButtonGap;
  float height = std::max(kLowest, kEdge - y + float(rows) * pitch - kButtonGap);
  look.width = std::min(look.width, (width - 2 * kEdge - kButtonGap) / 2);
  for (int i = 0; i < count; ++i) {
    float side = (look.width + kButtonGap) / 2;
    float x = count == 1 ? 0 : i % 2 == 0 ? -side : side;
    float up = float(rows - 1 - i / 2) * pitch + kEdge + look.height / 2;
    buttons_[i]->setPosition({x, up - height});
  }
  return height;
}

void WinClickShow::setTZ_D(const Ptr<TaoZhuangShowD>& d) {
  TZSprite->object()->setActive(bool(d));
  if (!d) return;
  m_oTZ_TitleL->setText(d->name);
  m_oTZ_NumL->setText(d->num);
  m_oTZ_ContentL->setText(d->explain);
  m_oTZ_Center->setText(d->center);
  m_oTZAddValueL->setText(d->addV);
  m_oTZ_XiaoGuo->object()->setActive(!d->addV.empty());
  float width = BGSprite->width, y = -kEdge;
  y = stack(m_oTZ_TitleL, width, y);
  y = stack(m_oTZ_ContentL, width, y);
  y = stack(m_oTZ_Center, width, y);
  if (!d->addV.empty()) y = stack(m_oTZ_XiaoGuo, width, y);
  y = stack(m_oTZAddValueL, width, y);
  m_oTZ_NumL->object()->setPosition({width / 2 - kEdge, -kEdge});
  float height = kEdge - kGap - y;
  TZSprite->setSize(width, height);
  for (const Ref<Object>& part : TZSprite->object()->children()) {
    part->setY(part->position().y + height / 2);
  }
}

void WinClickShow::ShowSlider() {
  m_oSliderBox->setActive(true);
  m_oSlider->Show();
}

void WinClickShow::HideSlider() {
  m_oSlider->Hide();
  m_oSliderBox->setActive(false);
}

void WinClickShow::showInPos(Vec2 pos, Vec2 clickSize) {
  // The parts hang below each other: the text, the quantity, the set.
  float y = -BGSprite->height / 2;
  auto hang = [&](Object* part, float height) {
    if (!part->active()) return;
    part->setPosition({0, y - 8 - height / 2});
    y -= 8 + height;
  };
  hang(m_oSliderBox.get(), m_oSliderBox->need<Sprite>().height);
  hang(TZSprite->object(), TZSprite->height);
  float w = BGSprite->width, h = BGSprite->height / 2 - y;
  float middle = (BGSprite->height / 2 + y) / 2;

  // Right of the thing, left, below, above; then the four corners.
  struct Try {
    float thingX, thingY, pivotX, pivotY;
  };
  static constexpr Try kTries[] = {{1, 0, 0, 0.5f}, {-1, 0, 1, 0.5f}, {0, -1, 0.5f, 1},
                                   {0, 1, 0.5f, 0}, {1, 1, 0, 1},     {-1, 1, 1, 1},
                                   {1, -1, 0, 0},   {-1, -1, 1, 0}};
  Rect view = Rect::around(0, 0, screen::width(), screen::height()).inset(8);
  Vec2 place{0, 0};
  for (const Try& t : kTries) {
    Vec2 at = pos + Vec2{t.thingX * clickSize.x / 2, t.thingY * clickSize.y / 2};
    Rect r{at.x - t.pivotX * w, at.y - t.pivotY * h, w, h};
    if (r.x < view.x || r.y < view.y || r.right() > view.right() || r.top() > view.top()) continue;
    place = r.centre();
    break;
  }
  object()->setWorldPosition(place - Vec2{0, middle});
  object()->alpha = 0;
  object()->setScale({0.94f, 0.94f});
  Tween::alpha(object(), 1, kOpen);
  Tween::scale(object(), {1, 1}, kOpen);
}

void WinClickShow::ClickEnum(SWBPOneClickType _enum) {
  logDebug("explanation: " + nameOf(_enum).str());
  if (auto run = ClickTypeFun) run(_enum, this);
}

void WinClickShow::Close() {
  if (isEnd) return;
  isEnd = true;
  if (auto run = std::exchange(StartEndCB, {})) run();
  Ref<Object> whole = object()->parent();
  if (!whole || object()->destroyed()) return;
  for (TouchArea* area : whole->all<TouchArea>()) area->enabled = false;
  Tween::alpha(object(), 0, kClose, [whole] {
    if (whole) whole->destroy();
  });
}

void ClosesExplanation::onClick() {
  if (auto* window = object()->above<WinClickShow>()) window->Close();
}

void BtnShowWinBasePopupsOneClick::setShowWin(WinClickShow* _w, SWBPOneClickType _enum,
                                              float aniT) {
  m_oShowWin = _w;
  m_oEnum = _enum;
  // The guide points at it once the popup has opened.
  delay(gameClock::scale() * aniT,
        [this] { ClickGuide::offer(object(), XXYD_AddType::基础弹窗, nameOf(m_oEnum)); });
}

void BtnShowWinBasePopupsOneClick::onClick() {
  if (!m_oShowWin) return;
  ClickGuide::tapped(object());
  if (m_oShowWin) m_oShowWin->ClickEnum(m_oEnum);
}
