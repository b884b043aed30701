#include "engine/widget.h"

#include <algorithm>

#include "engine/camera.h"
#include "engine/clock.h"
#include "engine/controls.h"
#include "engine/draw/canvas.h"
#include "engine/draw/look.h"
#include "engine/screen.h"
#include "engine/touch.h"

namespace {

constexpr float kMarkRadius = 2;  // of the mark at the edge of a list
constexpr float kSunkBy = 0.03f, kDimmedTo = 0.45f;

struct Corners {
  float left = 0, bottom = 0, right = 0, top = 0;
  bool any = false;

  void add(Vec2 p) {
    left = any ? std::min(left, p.x) : p.x, right = any ? std::max(right, p.x) : p.x;
    bottom = any ? std::min(bottom, p.y) : p.y, top = any ? std::max(top, p.y) : p.y;
    any = true;
  }
  void add(const Rect& r, const Object* from, const Object* to) {
    for (Vec2 p : {Vec2{r.x, r.y}, {r.right(), r.y}, {r.x, r.top()}, {r.right(), r.top()}}) {
      if (from != to) p = from->toWorld(p);
      add(from != to && to ? to->toLocal(p) : p);
    }
  }
  Rect rect() const { return {left, bottom, right - left, top - bottom}; }
};

void collectBounds(const Object* object, const Object* relativeTo, Corners& out) {
  for (const Ptr<Component>& c : object->components()) {
    if (!c->enabled) continue;
    Panel* panel = c->asPanel();
    if (panel && panel->clips) {
      out.add(Rect::around(0, 0, panel->width, panel->height), object, relativeTo);
      return;
    }
    Widget* widget = c->asWidget();
    if (!widget) continue;
    Rect bounds = widget->bounds();
    if (bounds.width > 0 && bounds.height > 0) out.add(bounds, object, relativeTo);
  }
  for (int i = 0; i < object->childCount(); i++) {
    const Object* child = object->child(i);
    if (child->active()) collectBounds(child, relativeTo, out);
  }
}

int orderOf(const Object* object) {
  int order = 0;
  for (const Ptr<Component>& c : object->components()) {
    if (Widget* widget = c->asWidget()) order += widget->depth;
    else if (Panel* panel = c->asPanel()) order += panel->order;
  }
  return order;
}

void drawObject(Canvas& canvas, const Object* object, Vec2 shift) {
  if (!object->active() || object->alpha <= 0) return;
  Vec2 place = object->position() + shift, scale = object->scale();
  Placement placement{place.x, place.y, object->rotation(), scale.x, scale.y, object->alpha};
  const Panel* clip = nullptr;
  for (const Ptr<Component>& c : object->components()) {
    if (Widget* widget = c->asWidget()) {
      placement.scaleX *= 1 - kSunkBy * widget->sunk;
      placement.scaleY *= 1 - kSunkBy * widget->sunk;
      if (widget->dimmed) placement.opacity *= kDimmedTo;
    } else if (Panel* panel = c->asPanel(); panel && panel->clips && panel->enabled) {
      clip = panel;
    }
  }
  if (placement.scaleX == 0 || placement.scaleY == 0) return;
  canvas.push(placement);
  if (clip) canvas.pushClip(Rect::around(0, 0, clip->width, clip->height));
  for (bool texts : {false, true}) {
    for (const Ptr<Component>& c : object->components()) {
      Widget* widget = c->asWidget();
      if (!widget || widget->isText() != texts) continue;
      if (widget->enabled && widget->alpha > 0) widget->draw(canvas, widget->alpha);
    }
  }
  int count = object->childCount(), last = INT32_MIN;
  bool sorted = true;
  for (int i = 0; i < count && sorted; i++) {
    if (!object->child(i)->active()) continue;
    int order = orderOf(object->child(i));
    sorted = order >= last;
    last = order;
  }
  if (sorted) {
    for (int i = 0; i < count; i++) drawObject(canvas, object->child(i), object->contentShift);
  } else {
    for (Object* child : inDrawingOrder(object)) drawObject(canvas, child, object->contentShift);
  }
  if (clip) {
    canvas.popClip();
    const ScrollView* list = object->get<ScrollView>();
    const TextList* lines = object->get<TextList>();
    const Rect mark = list ? list->mark() : lines ? lines->mark() : Rect{};
    canvas.fillRounded(mark, kMarkRadius, palette::quiet);
  }
  canvas.pop();
}

}  // namespace

std::vector<Object*> inDrawingOrder(const Object* parent) {
  std::vector<std::pair<int, Object*>> children;
  for (int i = 0; i < parent->childCount(); i++) {
    Object* child = parent->child(i);
    if (child->active()) children.push_back({orderOf(child), child});
  }
  std::stable_sort(children.begin(), children.end(),
                   [](const auto& a, const auto& b) { return a.first < b.first; });
  std::vector<Object*> out;
  out.reserve(children.size());
  for (const auto& [order, child] : children) out.push_back(child);
  return out;
}

void drawScene(Canvas& canvas, const Object* root) {
  if (!root) return;
  const Vec2 origin = Camera::toScreen({0, 0});
  const float zoom = Camera::main() ? 1 / Camera::main()->size : 1;
  canvas.push({.x = origin.x, .y = origin.y, .scaleX = zoom, .scaleY = zoom});
  drawObject(canvas, root, {0, 0});
  canvas.pop();
}

Rect Widget::bounds() const { return {-pivot.x * width, -pivot.y * height, width, height}; }

Rect Widget::worldBounds() const {
  Corners out;
  if (object()) out.add(bounds(), object(), nullptr);
  return out.rect();
}

Rect Widget::boundsWithChildren(const Object* object, const Object* relativeTo) {
  Corners out;
  if (object) collectBounds(object, relativeTo, out);
  return out.rect();
}

void Sprite::draw(Canvas& canvas, float alpha) {
  if (sprite.empty()) return;
  Paint paint{.tint = colour.faded(alpha)};
  if (kind == Filled) {
    if (!(fill > 0)) return;
    paint.fraction = std::min(fill, 1.f);
    paint.from = Paint::Side(std::clamp(fillFrom, 0, 3));
  }
  if (kind == Sliced) paint.fit = Paint::Fit::Sliced;
  if (kind == Tiled) paint.fit = Paint::Fit::Tiled;
  drawSprite(canvas, sprite, bounds(), paint, {hint, grade});
}

Label::Label() { colour = palette::text; }

void Label::setText(const Text& text) {
  if (text_ == text) return;
  text_ = text;
  fresh_ = false;
}

void Label::setColour(const Colour& c) { colour = c; }

void Label::setFontSize(float s) { size = s; }

void Label::setGradient(const Colour& upper, const Colour& lower) {
  gradient_ = true;
  upper_ = upper, lower_ = lower;
}

TextStyle Label::style() const {
  TextStyle s;
  s.size = size;
  s.colour = {colour.r, colour.g, colour.b, 1};
  s.bold = bold;
  s.markup = markup;
  s.gradient = gradient_;
  if (gradient_) s.upper = upper_, s.lower = lower_;
  s.align = align == 0 ? Align::Left : align == 2 ? Align::Right : Align::Centre;
  s.lineSpacing = lineSpacing;
  s.maxLines = maxLines;
  if (overflow != Free) s.wrapWidth = width;
  if (overflow == Shrink || overflow == Clamp) s.maxHeight = height;
  s.shrink = overflow == Shrink;
  s.effect = TextStyle::Effect(std::clamp(effect, 0, 3));
  if (s.effect == TextStyle::Effect::Glow) s.effectColour = s.colour.faded(0.6f);
  return s;
}

const TextLayout& Label::layout() const {
  TextStyle now = style();
  if (!fresh_ || !(now == laidOut_)) {
    layout_ = TextLayout(text_.str(), now);
    laidOut_ = now;
    fresh_ = true;
  }
  return layout_;
}

float Label::printedWidth() const { return layout().width(); }
float Label::printedHeight() const { return layout().height(); }

Rect Label::printed() const {
  const TextLayout& text = layout();
  float w = text.width(), h = text.height();
  float box = overflow == Free ? w : width;
  float aside = align == 0 ? 0 : align == 2 ? box - w : (box - w) / 2;
  return {-pivot.x * box + aside, -pivot.y * h, w, h};
}

Rect Label::bounds() const {
  if (overflow == Shrink || overflow == Clamp) return Widget::bounds();
  Rect text = printed();
  if (overflow == Free) return text;
  return {-pivot.x * width, text.y, width, text.height};
}

Text Label::linkAt(Vec2 world) const {
  if (!object()) return {};
  Rect text = printed();
  Vec2 place = object()->toLocal(world) - Vec2{text.x, text.top()};
  return layout().link(place, {0, 1});
}

Text Label::linkUnderTouch() const { return linkAt(touch::last()); }

int Label::characters() const { return layout().characters(); }

void Label::draw(Canvas& canvas, float alpha) {
  if (text_.empty() || shown == 0) return;
  Rect text = printed();
  layout().draw(canvas, {text.x, text.top()}, {0, 1}, Colour{1, 1, 1, alpha * colour.a}, shown);
}

Rect Panel::worldClip() const {
  Corners out;
  if (object()) out.add(Rect::around(0, 0, width, height), object(), nullptr);
  return out.rect();
}

Vec2 Panel::correction(const Rect& area) const {
  auto along = [](float low, float high, float limit) {
    float slack = std::max(0.f, high - low - 2 * limit);
    if (low < -limit - slack) return -limit - slack - low;
    return high > limit + slack ? limit + slack - high : 0.f;
  };
  return {along(area.x, area.right(), width / 2), along(area.y, area.top(), height / 2)};
}

// A window on a high screen stands above the middle; its landscape doesn't.
Rect Backdrop::bounds() const {
  return Rect::around(0, -object()->worldPosition().y, screen::width(), screen::height());
}

void Backdrop::draw(Canvas& canvas, float alpha) {
  if (alpha <= 0) return;
  canvas.push({.y = -object()->worldPosition().y});
  drawBackground(canvas, {chapter, dayPart, light}, moving ? float(gameClock::now()) : 0);
  canvas.pop();
}
