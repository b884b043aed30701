#include <algorithm>
#include <cmath>

#include "engine/clock.h"
#include "engine/controls.h"

void Typewriter::restart() {
  shown_ = 0;
  running_ = true;
  paused_ = false;
  if (auto* label = object()->get<Label>()) label->shown = 0;
}

void Typewriter::finish() {
  if (!running_) return;
  running_ = false;
  if (auto* label = object()->get<Label>()) label->shown = -1;
  finished.call();
}

void Typewriter::onUpdate() {
  if (!running_ || paused_) return;
  auto* label = object()->get<Label>();
  if (!label) return finish();
  shown_ += speed * gameClock::delta();
  label->shown = int(shown_);
  if (label->shown >= label->characters()) finish();
}

void TextList::setSize(float w, float h) {
  if (w == width && h == height) return;
  width = w, height = h;
  if (auto* panel = object()->get<Panel>()) panel->width = w, panel->height = h;
  show();
}

void TextList::onCreate() {
  Panel* panel = object()->getOrAdd<Panel>();
  panel->clips = true;
  panel->width = width, panel->height = height;
  object()->getOrAdd<TouchArea>();
}

// Each line has a label of its own; `label_` is the newest one's.
void TextList::add(const Text& line) {
  const Ref<Label> former = label_;
  const auto placeOfFormer = [&] {
    return former->object()->position().y + former->object()->parent()->position().y;
  };
  const float before = former ? placeOfFormer() : 0;
  Object* text = label_ ? label_->object()->parent() : Object::create("text", object());
  label_ = Object::create("line", text)->add<Label>();
  label_->pivot = {0, 1};
  label_->align = 0;
  label_->overflow = Label::Wrap;
  label_->size = size;
  label_->lineSpacing = std::round(size * 0.16f);
  label_->setText(line);
  lines_.add(line);
  for (; lines_.count() > std::max(history, 1); lines_.removeAt(0)) text->child(0)->destroy();
  show();
  if (fromEnd_ <= 0 || !former) return;
  // Who reads older lines keeps them in sight, also when the oldest has gone.
  fromEnd_ += placeOfFormer() - before;
  show();
}

void TextList::clear() {
  lines_ = New;
  fromEnd_ = 0;
  if (label_) label_->object()->parent()->destroy();
}

float TextList::hidden() const {
  if (!label_) return 0;
  const float end = label_->printedHeight() - label_->object()->position().y;
  // The first line in sight begins there: only one that is too long for the view is cut.
  for (const Ref<Object>& line : label_->object()->parent()->children()) {
    if (end + line->position().y <= height) return -line->position().y;
  }
  return end - height;
}

float TextList::scrollValue() const {
  float h = hidden();
  return h > 0 ? 1 - fromEnd_ / h : 1;
}

// Beside the text, which is as wide as the view.
Rect TextList::mark() const { return scrollMark(width / 2 + 8, height, hidden(), scrollValue()); }

void TextList::setScrollValue(float v) {
  fromEnd_ = (1 - std::clamp(v, 0.f, 1.f)) * hidden();
  show();
}

Text TextList::linkUnderTouch() const {
  for (const Label* label : object()->all<Label>()) {
    if (const Text link = label->linkUnderTouch()) return link;
  }
  return {};
}

bool TextList::wantsDrag(Vec2 direction) const {
  return std::fabs(direction.y) >= std::fabs(direction.x) && hidden() > 0;
}

void TextList::onDrag(Vec2 distance) {
  fromEnd_ -= distance.y;
  show();
}

void TextList::onWheel(float steps) {
  fromEnd_ += steps * 3 * size;
  show();
}

void TextList::show() {
  if (!label_) return;
  float y = 0;
  for (Label* label : object()->all<Label>()) {
    label->width = width;
    label->object()->setY(y);
    y -= label->printedHeight() + std::round(size * 0.4f);
  }
  float h = hidden();
  fromEnd_ = std::clamp(fromEnd_, 0.f, h);
  // Few lines begin at the top; more of them push the oldest out of sight.
  label_->object()->parent()->setPosition({-width / 2, height / 2 + h - fromEnd_});
}
