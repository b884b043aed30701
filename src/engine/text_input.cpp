#include <algorithm>
#include <cmath>

#include "engine/clock.h"
#include "engine/controls.h"

namespace {

constexpr float kPadding = 16;
Ref<TextInput> focusedInput;

}  // namespace

TextInput* TextInput::focused() { return focusedInput.get(); }

void TextInput::onCreate() {
  Widget* frame = nullptr;
  for (const Ptr<Component>& c : object()->components()) {
    if (!frame) frame = c->asWidget();
  }
  float w = frame ? frame->width : 300, h = frame ? frame->height : 56;
  Panel* panel = object()->getOrAdd<Panel>();
  panel->clips = true;
  panel->width = w, panel->height = h;
  object()->getOrAdd<TouchArea>();
  Object* text = object()->find("l");
  if (!text) {
    text = Object::create("l", object());
    text->setPosition({-w / 2 + kPadding, 0});
    text->add<Label>()->pivot = {0, 0.5f};
  }
  label_ = text->getOrAdd<Label>();
  label_->markup = false;
  Object* caret = Object::create("caret", object());
  auto* mark = caret->add<Sprite>();
  mark->sprite = "white";
  mark->colour = palette::gold;
  mark->setSize(2, label_->size * 1.2f);
  mark_ = mark;
  caret->setActive(false);
  auto* line = Object::create("composing", object())->add<Sprite>();
  line->sprite = "white";
  line->colour = palette::gold;
  line->pivot = {0, 1};
  line_ = line;
  if (value_.isNone()) value_ = "";
  caret_ = value_.length();
  show();
}

void TextInput::setValue(const Text& value) {
  value_ = value.isNone() ? Text("") : value;
  if (limit > 0) value_ = value_.sub(0, limit);
  caret_ = value_.length();
  composing_ = nullptr;
  show();
}

void TextInput::setFocus(bool on) {
  if (on == hasFocus()) return;
  TextInput* before = focused();
  focusedInput = on ? this : nullptr;
  chosen_ = false;
  if (on && before) before->show();
  composing_ = nullptr;
  show();
}

bool TextInput::fits(char c, std::string_view before, std::string_view after) const {
  if (c >= 0 && c < ' ') return false;
  const bool isDigit = c >= '0' && c <= '9';
  if (filter == Integer || filter == Decimal) {
    const bool isPoint = filter == Decimal && c == '.' && before.find('.') == before.npos &&
                         after.find('.') == after.npos;
    return !after.starts_with('-') && (isDigit || isPoint || (c == '-' && before.empty()));
  }
  const bool isLetter = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
  if (filter == Alphanumeric) return isDigit || isLetter;
  return filter != FileName || std::string_view("\\/:*?\"<>|").find(c) == std::string_view::npos;
}

void TextInput::edit(const Text& value, int caret) {
  if (value == value_) return;
  value_ = value;
  caret_ = std::clamp(caret, 0, value_.length());
  show();
  changed.call();
}

void TextInput::type(const Text& text) {
  TextInput* input = focused();
  if (!input) return;
  input->composing_ = nullptr;
  // Character by character, so that of a long paste everything that fits is taken.
  const Text kept = input->chosen_ ? Text("") : input->value_;
  int length = kept.length(), caret = std::min(input->caret_, length);
  const Text after = kept.sub(caret);
  std::string before = kept.sub(0, caret).str();
  const std::string& typed = text.str();
  for (size_t at = 0, end = 0; at < typed.size(); at = end) {
    if (input->limit > 0 && length >= input->limit) break;
    for (end = at + 1; end < typed.size() && (typed[end] & 0xC0) == 0x80;) end++;
    if (!input->fits(typed[at], before, after)) continue;
    before.append(typed, at, end - at);
    length++, caret++;
  }
  if (length > kept.length()) input->chosen_ = false;
  if (!input->chosen_) input->edit(Text(before) + after, caret);
  input->show();
}

void TextInput::compose(const Text& text) {
  if (TextInput* input = focused()) {
    if (text && std::exchange(input->chosen_, false)) input->edit("", 0);
    input->composing_ = text;
    input->show();
  }
}

TextInput* TextInput::next() {
  std::vector<TextInput*> fields = object()->parent()->all<TextInput>(false);
  std::erase_if(fields, [](const TextInput* one) { return !one->enabled; });
  const auto self = std::find(fields.begin(), fields.end(), this);
  return self + 1 < fields.end() ? self[1] : fields[0];
}

void TextInput::key(const Text& key) {
  TextInput* input = focused();
  if (!input || !input->composing_.empty()) return;
  const Text& value = input->value_;
  int& caret = input->caret_;
  const bool wasChosen = std::exchange(input->chosen_, key == "all" && !value.empty());
  if (wasChosen && (key == "backspace" || key == "delete")) {
    input->edit("", 0);
  } else if (key == "backspace" && caret > 0) {
    input->edit(value.sub(0, caret - 1) + value.sub(caret), caret - 1);
  } else if (key == "delete" && caret < value.length()) {
    input->edit(value.sub(0, caret) + value.sub(caret + 1), caret);
  } else if (key == "enter") {
    Ref<TextInput> self = input;
    input->setFocus(false);
    self->submitted.call();
    return;
  } else if (key == "tab") {
    if (TextInput* next = input->next(); next != input) {
      next->setFocus(true);
      return TextInput::key("all");
    }
  } else if (key == "left") {
    caret = std::max(0, caret - 1);
  } else if (key == "right") {
    caret = std::min(value.length(), caret + 1);
  } else if (key == "home") {
    caret = 0;
  } else if (key == "end" || key == "all") {
    caret = value.length();
  }
  input->show();
}

Rect TextInput::caretPlace() {
  TextInput* input = focused();
  return input && input->mark_ ? input->mark_->worldBounds() : Rect{};
}

void TextInput::onClick() {
  const float x = object()->toLocal(touch::last()).x - label_->object()->position().x;
  const TextStyle style{.size = label_->size, .bold = label_->bold, .markup = false};
  const auto widthOf = [&](int n) { return TextLayout(value_.sub(0, n).str(), style).width(); };
  // The nearer side of the character that was touched.
  chosen_ = false;
  caret_ = value_.length();
  for (int first = 0; !secret && first < caret_;) {
    const int middle = (first + caret_) / 2;
    if (widthOf(middle) + widthOf(middle + 1) < 2 * x) first = middle + 1;
    else caret_ = middle;
  }
  setFocus(true);
  show();
}

void TextInput::onUpdate() {
  if (!hasFocus()) return;
  if (touch::isDown() && touch::pressed() != object()) return setFocus(false);
  if (mark_) mark_->alpha = std::fmod(gameClock::real(), 1.0) < 0.55 ? 1 : 0;
}

void TextInput::show() {
  if (!label_ || !object()) return;
  bool focus = hasFocus();
  Text text = value_;
  int caret = caret_;
  if (!composing_.empty()) {
    text = value_.sub(0, caret_) + composing_ + value_.sub(caret_);
    caret += composing_.length();
  }
  if (secret) {
    int length = text.length();
    text = "";
    while (length-- > 0) text += "●";
  }
  bool empty = text.empty() && !focus;
  label_->setText(empty ? placeholder : text);
  label_->setColour(empty ? palette::quiet : palette::text);
  if (!mark_) return;
  mark_->object()->setActive(focus);
  TextStyle style{.size = label_->size, .bold = label_->bold, .markup = false};
  float at = TextLayout(text.sub(0, caret).str(), style).width();
  // A text longer than the field moves no further than the caret needs to stay in sight.
  const Panel* panel = object()->get<Panel>();
  float room = panel ? panel->width - 2 * kPadding : 300;
  float start = panel ? -panel->width / 2 + kPadding : label_->object()->position().x;
  const float most = std::min(at, label_->printedWidth() - room);
  back_ = focus ? std::max({0.f, at - room, std::min(back_, most)}) : 0;
  const float y = label_->object()->position().y;
  label_->object()->setX(start - back_);
  mark_->object()->setPosition({start - back_ + at + 1, y});
  // What isn't confirmed yet is underlined; a text that is chosen has a ground.
  const float from = chosen_ ? 0 : TextLayout(text.sub(0, caret_).str(), style).width();
  const float height = chosen_ ? label_->size * 1.2f : 2;
  line_->setSize(chosen_ ? label_->printedWidth() : at - from, height);
  line_->alpha = chosen_ ? 0.3f : 1;
  line_->object()->setPosition({start - back_ + from, y - label_->size * 0.6f + height - 2});
  line_->object()->setActive(focus && (chosen_ || !composing_.empty()));
}
