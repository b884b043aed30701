/*
 * Buttons, sliders, progress bars, check boxes and drop-down lists, each working on the widget of
 * its own object and on children found by name. Sliders, check boxes and drop-downs create the
 * children they need when the template has none. A slider or drop-down sends new values through
 * setValue, which redraws and then calls changed; a check box calls changed from a click alone.
 */
#include "engine/controls.h"

#include <algorithm>
#include <cmath>

#include "base/number.h"
#include "engine/clock.h"
#include "engine/draw/look.h"
#include "engine/scene.h"
#include "engine/screen.h"

namespace {

constexpr float kSinkTime = 0.07f;

Widget* widgetOf(const Object* object) {
  for (const Ptr<Component>& c : object->components()) {
    if (Widget* widget = c->asWidget()) return widget;
  }
  return nullptr;
}

// Limits a value to the range from 0 to 1.
float part(float v) { return v > 0 ? std::min(v, 1.f) : 0; }

Sprite* addSprite(Object* parent, const Text& name, const Text& sprite, float width, float height) {
  auto* s = Object::create(name, parent)->add<Sprite>();
  s->sprite = sprite;
  s->setSize(width, height);
  return s;
}

}  // namespace

void Button::onCreate() {
  object()->getOrAdd<TouchArea>();
  // Applies the flag that the template filled in, so that the widget is dimmed from the start if
  // need be.
  setUsable(usable);
}

void Button::setUsable(bool on) {
  usable = on;
  if (!on) held_ = false;
  if (Widget* widget = object() ? widgetOf(object()) : nullptr) widget->dimmed = !on;
}

void Button::setChosen(bool on) {
  auto* look = object() ? object()->get<Sprite>() : nullptr;
  // Swaps the picture only if it is the standard one of the opposite state, so buttons with
  // pictures of their own keep them.
  if (look && look->sprite == (on ? "button" : "button_chosen"))
    look->setSprite(on ? "button_chosen" : "button");
}

// Changes the looks alone: usable stays as it is. The captions are coloured at each call, even
// when the picture needs no swap.
void Button::setFaded(bool on) {
  constexpr const char *kMain = "button_main", *kFadedMain = "button_main_faded";
  Text& look = object()->need<Sprite>().sprite;
  if (look == (on ? kMain : kFadedMain)) look = on ? kFadedMain : kMain;
  // Some buttons write their caption into the child "Name".
  for (const char* name : {"l", "Name"}) {
    Object* caption = object()->find(name);
    if (caption) caption->need<Label>().setColour(on ? palette::quiet : palette::text);
  }
}

void Button::setCaption(const Text& text) {
  Object* caption = object() ? object()->find("l") : nullptr;
  if (auto* label = caption ? caption->get<Label>() : nullptr) label->setText(text);
}

Text Button::caption() const {
  Object* caption = object() ? object()->find("l") : nullptr;
  auto* label = caption ? caption->get<Label>() : nullptr;
  return label ? label->text() : Text();
}

void Button::onClick() {
  if (sinks && sound) sound();
  clicked.call();
}

void Button::onPress(bool down) {
  held_ = down && usable;
  // Remembers the tap after the release, until onUpdate has seen the button reach the ground.
  if (held_) sinking_ = true;
}

void Button::onUpdate() {
  Widget* widget = widgetOf(object());
  if (!widget || !sinks || (!held_ && !sinking_ && widget->sunk == 0)) return;
  // Real time, so buttons also move while the game's clock stands still. A frame of 0.035 seconds
  // goes half the way.
  float step = gameClock::realDelta() / kSinkTime;
  // Also after a quick tap it sinks to the ground before it comes back.
  widget->sunk = part(widget->sunk + (held_ || sinking_ ? step : -step));
  if (widget->sunk >= 1) sinking_ = false;
}

void Button::onDisable() {
  // A switched-off button gets no updates, so it is reset here; otherwise it would still be sunk
  // when it comes back.
  held_ = sinking_ = false;
  if (Widget* widget = widgetOf(object())) widget->sunk = 0;
}

void Slider::onCreate() {
  Widget* bar = widgetOf(object());
  if (!bar) {
    auto* back = object()->add<Sprite>();
    back->sprite = "bar_back";
    back->setSize(300, 14);
    bar = back;
  }
  auto* area = object()->getOrAdd<TouchArea>();
  // Without a size from the template, the area reaches 20 units past each end and is at least 56
  // high: a bar of 300 by 14 gets 340 by 56.
  if (area->size == Vec2{}) area->size = {bar->width + 40, std::max(bar->height, 56.f)};
  if (Object* filled = object()->find("fill")) {
    filled_ = filled->get<Sprite>();
  } else {
    auto* s = addSprite(object(), "fill", "bar", bar->width, bar->height);
    s->colour = palette::jade;
    s->kind = Sprite::Filled;
    filled_ = s;
  }
  thumb_ = object()->find("thumb");
  if (!thumb_) {
    auto* s = addSprite(object(), "thumb", "circle", 34, 34);
    s->colour = palette::text;
    thumb_ = s->object();
  }
  show();
}

void Slider::setValue(float v) {
  v = part(v);
  // With 5 steps the values are quarters: 0.6 becomes round(2.4) / 4 = 0.5. The comparison comes
  // after the rounding, so a drag within one step doesn't call changed.
  if (steps > 1) v = std::round(v * float(steps - 1)) / float(steps - 1);
  if (v == value) return;
  value = v;
  show();
  changed.call();
}

void Slider::follow() {
  Widget* bar = widgetOf(object());
  if (!bar || bar->width <= 0) return;
  // With the bar's left edge at -150 and a width of 300, a touch at x = 75 gives 225 / 300 = 0.75.
  // Touches past the ends are limited by setValue.
  setValue((object()->toLocal(touch::last()).x - bar->bounds().x) / bar->width);
}

void Slider::onPress(bool down) {
  if (down) follow();
}

void Slider::onDrag(Vec2) { follow(); }

bool Slider::wantsDrag(Vec2 direction) const {
  // A mostly vertical drag is left to something further up, such as a list around the slider.
  return std::fabs(direction.x) >= std::fabs(direction.y);
}

void Slider::show() {
  if (filled_) filled_->fill = value;
  Widget* bar = object() ? widgetOf(object()) : nullptr;
  if (thumb_ && bar) thumb_->setX(bar->bounds().x + value * bar->width);
}

void ProgressBar::onUpdate() {
  constexpr float kHold = 0.35f, kFall = 0.9f;  // seconds, and parts a second
  // lost_ trails behind a falling value. When the value drops from 1 to 0.55, lost_ stays at 1 for
  // 0.35 seconds, then takes 0.5 seconds to come down. A further drop meanwhile doesn't start the
  // wait again. A rise above lost_, or echo being off, brings it level at once.
  if (!echo || lost_ <= value) {
    lost_ = value;
    wait_ = kHold;
  } else if (wait_ > 0) {
    wait_ -= gameClock::delta();
  } else {
    lost_ -= kFall * gameClock::delta();
  }
}

void ProgressBar::draw(Canvas& canvas, float alpha) {
  drawBar(canvas, bounds(), part(value), colour.faded(alpha), fromRight, echo ? lost_ : 0);
}

void CheckBox::onCreate() {
  object()->getOrAdd<TouchArea>();
  mark_ = object()->find("check");
  if (!mark_) {
    Widget* box = widgetOf(object());
    float size = box ? std::min(box->width, box->height) * 0.7f : 32;
    mark_ = addSprite(object(), "check", "check", size, size)->object();
  }
  show();
}

void CheckBox::setValue(bool on) {
  value = on;
  show();
  // Switching a box on clears the siblings of its group; group 0 stands for no group. The inner
  // calls pass false and return here, so they go no deeper.
  if (!on || group == 0 || !object() || !object()->parent()) return;
  for (const Ref<Object>& sibling : object()->parent()->children()) {
    auto* other = sibling ? sibling->get<CheckBox>() : nullptr;
    if (other && other != this && other->group == group && other->value) other->setValue(false);
  }
}

void CheckBox::onClick() {
  if (group != 0 && value) return;  // of a group one stays on
  setValue(!value);
  // setValue doesn't call this, so code can set a box, and a group can clear one, without any
  // listener hearing of it.
  changed.call();
}

void CheckBox::show() {
  if (mark_) mark_->setActive(value);
}

void DropDown::onCreate() {
  object()->getOrAdd<TouchArea>();
  Object* text = object()->find("l");
  if (!text) {
    text = Object::create("l", object());
    text->add<Label>();
  }
  label_ = text->getOrAdd<Label>();
  if (const Widget* box = widgetOf(object())) {
    constexpr float kArrow = 24;
    Sprite* arrow = addSprite(object(), "arrow", "arrow", kArrow, kArrow);
    arrow->colour = palette::quiet;
    arrow->object()->setPosition({box->width / 2 - kArrow, 0});
    arrow->object()->setRotation(-90);
    // Taking 24 units from the width and moving the centre 12 to the left keeps the caption's left
    // edge in place and frees the right end for the arrow.
    label_->width -= kArrow;
    text->setX(text->position().x - kArrow / 2);
  }
  show();
}

void DropDown::show() {
  if (label_) label_->setText(value_);
}

void DropDown::setValue(const Text& item) {
  if (value_ == item) return;
  value_ = item;
  show();
  changed.call();
}

void DropDown::close() {
  if (list_) list_->destroy();
  list_ = nullptr;
}

void DropDown::onUpdate() {
  // The list's place and its cover are worked out once, for the screen size at opening, so a new
  // size closes it.
  if (list_ && screen_ != screen::size()) close();
}

void DropDown::onClick() {
  if (list_) return close();
  Widget* box = widgetOf(object());
  if (!box || items.empty()) return;
  constexpr float kRow = 64, edge = 8;
  const Rect place = box->worldBounds();
  // The list stays 24 units clear of the screen's end, which leaves room for its frame. On a
  // screen 1280 high half is 616; a box from y = -100 to -40 has 516 below and 656 above. Ten rows
  // need 640, so they open upwards.
  const float all = float(items.count()) * kRow, half = screen::height() / 2 - 3 * edge;
  const float roomBelow = place.y + half, roomAbove = half - place.top();
  const bool above = all > roomBelow && roomAbove > roomBelow;
  const float room = above ? roomAbove : roomBelow;
  // Half a row at the end tells that more follow.
  const float shown = all <= room ? all : (std::floor(room / kRow - 0.5f) + 0.5f) * kRow;

  // Covers the screen, so that a touch beside the list closes it.
  Object* cover = Object::create("DropDownList", Scene::GI().root());
  list_ = cover;
  screen_ = screen::size();
  cover->add<Panel>()->order = 100000;
  auto* area = cover->add<TouchArea>();
  area->size = {screen::width(), screen::height()};
  area->esc = true;
  // The list hangs on the scene's root, not on the drop-down, so it can outlast it; the Ref tells
  // whether the drop-down is still there.
  cover->add<Button>()->clicked.add([self = Ref<DropDown>(this)] {
    if (self) self->close();
  });

  float middle = above ? place.top() + shown / 2 + edge : place.y - shown / 2 - edge;
  auto* frame = addSprite(cover, "frame", "panel", place.width, shown + 2 * edge);
  frame->object()->setPosition({place.centre().x, middle});
  // Takes touches on the frame's rim, which would otherwise fall through to the cover and close
  // the list.
  frame->object()->add<TouchArea>();
  Object* rows = Object::create("rows", frame->object());
  auto* panel = rows->add<Panel>();
  panel->width = place.width - 2 * edge, panel->height = shown;
  ScrollView* view = rows->add<ScrollView>();
  for (int i = 0; i < items.count(); i++) {
    auto* row =
        addSprite(rows, items[i], items[i] == value_ ? "button_chosen" : "row", panel->width, kRow);
    // Rows are placed by their centres, from the top down: with 480 shown, the first lies at 240 -
    // 32 = 208.
    row->object()->setPosition({0, shown / 2 - kRow * (float(i) + 0.5f)});
    auto* text = Object::create("l", row->object())->add<Label>();
    text->overflow = Label::Shrink;
    text->setSize(panel->width - 24, kRow);
    text->setText(items[i]);
    row->object()->add<Button>()->clicked.add([self = Ref<DropDown>(this), item = items[i]] {
      if (!self) return;
      // Closes first, so that listeners of changed find the list gone.
      self->close();
      self->setValue(item);
    });
  }
  const float chosenEnd = kRow * float(items.indexOf(value_) + 1);
  // Scrolls until the chosen row ends at the lower edge: for the tenth row with 480 shown, by 640
  // - 480 = 160.
  if (chosenEnd > shown) view->setOffset({0, chosenEnd - shown});
}
