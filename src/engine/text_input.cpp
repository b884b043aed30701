#include <algorithm>
#include <cmath>

#include "engine/clock.h"
#include "engine/controls.h"

namespace {

constexpr float kPadding = 16;
constexpr float kShortestDrag = 9;  // shorter than a digit
Ref<TextInput> focusedInput;

// A number as a Chinese input method or a copied text writes it, in ASCII.
Text plainNumber(Text typed) {
  const Text wide = "０１２３４５６７８９";
  for (int i = 0; i < 10; i++) typed = typed.replace(wide.sub(i, 1), toText(i));
  for (const char* between : {"，", "\u3000", "\u00A0"}) typed = typed.replace(between, "");
  return typed.replace("。", ".").replace("．", ".");
}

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
  caret_ = anchor_ = value_.length();
  show();
}

void TextInput::setValue(const Text& value) {
  value_ = value.isNone() ? Text("") : value;
  if (limit > 0) value_ = value_.sub(0, limit);
  caret_ = anchor_ = value_.length();
  composing_ = nullptr;
  show();
}

void TextInput::setFocus(bool on) {
  if (on) wasLeft = false;
  if (on == hasFocus()) return;
  TextInput* before = focused();
  focusedInput = on ? this : nullptr;
  anchor_ = caret_;
  if (on && before) before->show();
  composing_ = nullptr;
  show();
}

bool TextInput::fits(char c, std::string_view before) const {
  if (c >= 0 && c < ' ') return false;
  const bool isDigit = c >= '0' && c <= '9';
  if (filter == Integer || filter == Decimal) {
    // What makes another number of the digits before it stays, to be refused: 12.5 is no 125, and
    // neither 3万 nor 3w is a 3.
    const bool isUnit = c & 0x80 || std::string_view(".wWkK").find(c) != std::string_view::npos;
    return isDigit || (before.empty() ? c == '-' || c == '.' : isUnit && before != "-");
  }
  const bool isLetter = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
  if (filter == Alphanumeric) return isDigit || isLetter;
  return filter != FileName || std::string_view("\\/:*?\"<>|").find(c) == std::string_view::npos;
}

void TextInput::edit(const Text& value, int caret) {
  const bool isNew = value != value_;
  value_ = value;
  wasLeft = false;
  caret_ = anchor_ = std::clamp(caret, 0, value_.length());
  show();
  if (isNew) changed.call();
}

Text TextInput::chosen() const {
  return value_.sub(std::min(caret_, anchor_), std::abs(caret_ - anchor_));
}

void TextInput::removeChosen() {
  const auto [from, to] = std::minmax({caret_, anchor_});
  edit(value_.sub(0, from) + value_.sub(to), from);
}

void TextInput::type(const Text& text) {
  TextInput* input = focused();
  if (!input) return;
  input->composing_ = nullptr;
  // Character by character, so that of a long paste everything that fits is taken.
  const auto [from, to] = std::minmax({input->caret_, input->anchor_});
  const Text after = input->value_.sub(to);
  std::string before = input->value_.sub(0, from).str();
  int caret = from;
  const bool isNumber = input->filter == Integer || input->filter == Decimal;
  const std::string typed = (isNumber ? plainNumber(text) : text).str();
  for (size_t at = 0, end = 0; at < typed.size(); at = end) {
    if (input->limit > 0 && caret + after.length() >= input->limit) break;
    for (end = at + 1; end < typed.size() && (typed[end] & 0xC0) == 0x80;) end++;
    if (!input->fits(typed[at], before)) continue;
    before.append(typed, at, end - at);
    caret++;
  }
  if (caret > from) input->edit(Text(before) + after, caret);
  else input->show();
}

void TextInput::compose(const Text& text) {
  if (TextInput* input = focused()) {
    if (text) input->removeChosen();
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

void TextInput::key(const Text& key, bool chooses) {
  TextInput* input = focused();
  if (!input || !input->composing_.empty()) return;
  const Text& value = input->value_;
  const auto [from, to] = std::minmax({input->caret_, input->anchor_});
  const bool hasChosen = from < to;
  int& caret = input->caret_;
  if (key == "backspace" || key == "delete") {
    if (hasChosen) return input->removeChosen();
    const int first = key == "delete" ? caret : caret - 1;
    if (first < 0) return;
    return input->edit(value.sub(0, first) + value.sub(first + 1), first);
  }
  if (key == "enter") {
    Ref<TextInput> self = input;
    input->setFocus(false);
    self->submitted.call();
    return;
  }
  if (key == "tab") {
    if (TextInput* next = input->next(); next != input) {
      next->setFocus(true);
      TextInput::key("all");
    }
    return;
  }
  if (key == "left") caret = hasChosen && !chooses ? from : std::max(0, caret - 1);
  if (key == "right") caret = hasChosen && !chooses ? to : std::min(value.length(), caret + 1);
  if (key == "home") caret = 0;
  if (key == "end" || key == "all") caret = value.length();
  if (key == "all") input->anchor_ = 0;
  else if (!chooses) input->anchor_ = caret;
  input->show();
}

Rect TextInput::caretPlace() {
  TextInput* input = focused();
  return input && input->mark_ ? input->mark_->worldBounds() : Rect{};
}

int TextInput::caretAt(Vec2 point) const {
  const float x = object()->toLocal(point).x - label_->object()->position().x;
  const TextStyle style{.size = label_->size, .bold = label_->bold, .markup = false};
  const Text& shown = label_->text();
  const auto widthOf = [&](int n) { return TextLayout(shown.sub(0, n).str(), style).width(); };
  // The nearer side of the character that was touched.
  int caret = value_.length();
  for (int first = 0; first < caret;) {
    const int middle = (first + caret) / 2;
    if (widthOf(middle) + widthOf(middle + 1) < 2 * x) first = middle + 1;
    else caret = middle;
  }
  return caret;
}

void TextInput::onClick() {
  // Who comes to a number types another one: 35 after 29 isn't 2935. A second click sets the caret.
  const bool isNumber = filter == Integer || filter == Decimal;
  // A hand isn't exact: the second click of two may lie beside the first.
  const float way = touch::last().x - std::exchange(clickedAt_, touch::last().x);
  const bool isDouble = touch::clicks() > 1 && (isNumber || std::fabs(way) <= kShortestDrag);
  const bool choosesAll = isDouble || (isNumber && (wasLeft || !hasFocus()));
  // A drag over one digit is too short to move a list, and comes as a click.
  const bool isDrag = hasFocus() && std::fabs(touch::last().x - touch::start().x) > kShortestDrag;
  const int to = caretAt(touch::last());
  const int from = hasFocus() && isShiftDown ? anchor_ : isDrag ? caretAt(touch::start()) : to;
  caret_ = to, anchor_ = from;  // before it has the focus, or a long text moves below the hand
  setFocus(true);
  show();
  if (choosesAll) key("all");
}

bool TextInput::wantsDrag(Vec2 way) const {
  return !value_.empty() && std::fabs(way.x) > std::fabs(way.y);
}

void TextInput::onDrag(Vec2) {
  if (touch::dragged() != object()) return;  // a list above follows the finger
  if (!std::exchange(isChoosing_, true)) {
    caret_ = anchor_ = caretAt(touch::start());
    setFocus(true);
  }
  caret_ = caretAt(touch::last());
  show();
}

void TextInput::onUpdate() {
  if (!hasFocus()) return;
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
  const auto widthOf = [&](int n) { return TextLayout(text.sub(0, n).str(), style).width(); };
  const float at = widthOf(caret);
  // A text longer than the field moves no further than the caret needs to stay in sight.
  const Panel* panel = object()->get<Panel>();
  float room = panel ? panel->width - 2 * kPadding : 300;
  float start = panel ? -panel->width / 2 + kPadding : label_->object()->position().x;
  const float most = std::min(at, label_->printedWidth() - room);
  back_ = focus ? std::max({0.f, at - room, std::min(back_, most)}) : 0;
  const float y = label_->object()->position().y;
  label_->object()->setX(start - back_);
  mark_->object()->setPosition({start - back_ + at + 1, y});
  // What isn't confirmed yet is underlined; what is chosen has a ground.
  const bool isChosen = caret_ != anchor_;
  const int first = std::min(caret_, anchor_), last = isChosen ? std::max(caret_, anchor_) : caret;
  const float from = widthOf(first), height = isChosen ? label_->size * 1.2f : 2;
  line_->setSize(widthOf(last) - from, height);
  line_->alpha = isChosen ? 0.3f : 1;
  line_->object()->setPosition({start - back_ + from, y - label_->size * 0.6f + height - 2});
  line_->object()->setActive(focus && first < last);
}
