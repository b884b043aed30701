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
  if (label_) label_->width = w;
  show();
}

void TextList::onCreate() {
  Panel* panel = object()->getOrAdd<Panel>();
  panel->clips = true;
  panel->width = width, panel->height = height;
  object()->getOrAdd<TouchArea>();
  auto* label = Object::create("text", object())->add<Label>();
  label->pivot = {0, 1};
  label->align = 0;
  label->overflow = Label::Wrap;
  label->width = width;
  label->size = size;
  label->lineSpacing = std::round(size * 0.3f);
  label_ = label;
  show();
}

void TextList::add(const Text& line) {
  lines_.add(line);
  while (lines_.count() > std::max(history, 1)) lines_.removeAt(0);
  float before = fromEnd_ > 0 && label_ ? label_->printedHeight() : 0;
  show();
  // Who reads older lines keeps them in sight.
  if (before > 0) {
    fromEnd_ += std::max(0.f, label_->printedHeight() - before);
    show();
  }
}

void TextList::clear() {
  lines_ = New;
  fromEnd_ = 0;
  show();
}

float TextList::hidden() const {
  return label_ ? std::max(0.f, label_->printedHeight() - height) : 0;
}

float TextList::scrollValue() const {
  float h = hidden();
  return h > 0 ? 1 - fromEnd_ / h : 1;
}

void TextList::setScrollValue(float v) {
  fromEnd_ = (1 - std::clamp(v, 0.f, 1.f)) * hidden();
  show();
}

Text TextList::linkUnderTouch() const { return label_ ? label_->linkUnderTouch() : Text(); }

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
  label_->setText(join(lines_, "\n"));
  float h = hidden();
  fromEnd_ = std::clamp(fromEnd_, 0.f, h);
  // Few lines begin at the top; more of them push the oldest out of sight.
  label_->object()->setPosition({-width / 2, height / 2 + h - fromEnd_});
}
