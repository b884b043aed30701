#include "engine/touch.h"

#include <algorithm>
#include <cmath>

#include "base/log.h"
#include "engine/camera.h"
#include "engine/clock.h"
#include "engine/controls.h"
#include "engine/scene.h"
#include "engine/screen.h"

namespace {

constexpr float kDragAfter = 14;      // units a finger may tremble and still click
constexpr float kSlip = 60;           // the same where nothing can be dragged
constexpr float kFar = 1000;          // a drag that is surely one
constexpr double kDoubleClick = 0.5;  // as on desktops
constexpr float kSecondTap = 22;      // units between the two clicks of a double click
constexpr double kSeen = 0.35;        // sooner than this nobody has seen what came under his finger
constexpr double kBurst = 0.28;       // sooner than this he hasn't looked at all
constexpr int kMostInBurst = 3;       // but who goes on tapping does look

// An object and the texts that it showed.
struct Seen {
  Ref<Object> object;
  std::string texts;
};

struct Pointer {
  bool enabled = true, down = false, dragging = false, mayClick = false;
  Vec2 last, start;
  Ref<Object> pressed, dragged;
} pointer;

// The last click that reached somebody.
struct Click {
  std::vector<Seen> seen;  // who was clicked, and all above him
  Vec2 place;
  double time = -1;
  int count = 0;           // of quick clicks on one spot
  double blindUntil = -1;  // a press there before then isn't meant for what has come since
  int missed = 0;          // such presses
  bool isRenewed = false;
} lastClick;

// Calls every switched-on component of an object; a fault in one is logged and stops no other.
template <class Call>
void tell(Object* object, const char* what, Call call) {
  if (!object || object->destroyed()) return;
  std::vector<Ptr<Component>> listeners = object->components();
  for (const Ptr<Component>& c : listeners) {
    if (!c->enabled || object->destroyed()) continue;
    try {
      call(*c);
    } catch (...) {
      logCaught(std::string(what) + " of " + object->name.str());
    }
  }
}

const TouchArea* areaOf(const Object* object) {
  for (const Ptr<Component>& c : object->components()) {
    if (auto* area = dynamic_cast<const TouchArea*>(c.get())) return area->enabled ? area : nullptr;
  }
  return nullptr;
}

Rect areaBounds(const TouchArea& area) {
  Vec2 size = area.size;
  Rect r{-size.x / 2, -size.y / 2, size.x, size.y};
  if (size.x == 0 && size.y == 0) {
    r = {};
    for (const Ptr<Component>& c : area.object()->components()) {
      if (Widget* widget = c->asWidget()) {
        r = widget->bounds();
        break;
      }
      if (Panel* panel = c->asPanel()) r = Rect::around(0, 0, panel->width, panel->height);
    }
  }
  return {r.x + area.offset.x, r.y + area.offset.y, r.width, r.height};
}

// Calls found(object) for each touch area under a point from the topmost down until it says true.
// The point counts from the place of the object's parent.
template <class Found>
bool search(Object* object, Vec2 point, Found& found) {
  if (!object->active()) return false;
  Vec2 scale = object->scale();
  if (scale.x == 0 || scale.y == 0) return false;
  Vec2 p = point - object->position();
  if (object->rotation() != 0) {
    float turn = -object->rotation() * float(M_PI / 180), c = std::cos(turn), s = std::sin(turn);
    p = {c * p.x - s * p.y, s * p.x + c * p.y};
  }
  p = {p.x / scale.x, p.y / scale.y};
  for (const Ptr<Component>& c : object->components()) {
    Panel* panel = c->asPanel();
    if (panel && panel->clips && panel->enabled &&
        !Rect::around(0, 0, panel->width, panel->height).contains(p)) {
      return false;
    }
  }
  if (object->childCount() > 0) {
    std::vector<Object*> children = inDrawingOrder(object);
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
      if (search(*child, p - object->contentShift, found)) return true;
    }
  }
  const TouchArea* area = areaOf(object);
  return area && areaBounds(*area).contains(p) && found(object);
}

Object* wantsDragFrom(Object* object, Vec2 direction) {
  for (Object* o = object; o; o = o->parent()) {
    for (const Ptr<Component>& c : o->components()) {
      if (c->enabled && c->wantsDrag(direction)) return o;
    }
  }
  return nullptr;
}

// Calls both who was pressed and who takes the drag.
template <class Call>
void tellDragged(const char* what, Call call) {
  Ref<Object> pressed = pointer.pressed, dragged = pointer.dragged;
  tell(pressed.get(), what, call);
  if (!(dragged == pressed)) tell(dragged.get(), what, call);
}

// The texts on an object and below it, each with a line of its own. Numbers don't count: they
// change under a finger that buys, and in a list that is made anew.
std::string textsOf(const Object& object) {
  std::string texts;
  for (const Label* label : object.all<Label>(false)) {
    std::string text = label->text().str();
    std::erase_if(text, [](char c) { return c >= '0' && c <= '9'; });
    if (!text.empty()) texts += text + '\n';
  }
  return texts;
}

// Whether an object has come under the finger since the last click. The clicked object stays the
// same when only its caption has changed, what that click has opened on it belongs to it, and a row
// made anew that shows the same is the same.
bool hasComeSince(const Object& object) {
  const std::vector<Seen>& seen = lastClick.seen;
  const Object* below = nullptr;
  for (const Object* o = &object; o; below = o, o = o->parent()) {
    const auto was = std::find_if(seen.begin(), seen.end(),
                                  [&](const Seen& one) { return one.object.get() == o; });
    if (was == seen.end()) continue;
    if (was == seen.begin()) {
      const bool isCaption = std::count(was->texts.begin(), was->texts.end(), '\n') < 2;
      return !below && !isCaption && textsOf(*o) != was->texts;
    }
    const Seen& before = *(was - 1);
    return !below || before.object || textsOf(*below) != before.texts;
  }
  return true;
}

bool isOff(const Object& object) {
  const auto* button = object.get<Button>();
  return button && !button->usable;
}

bool isWhereLastClicked(Vec2 world) {
  const Vec2 way = world - lastClick.place;
  return std::hypot(way.x, way.y) < kSecondTap;
}

// A press was missed: so is the next one, if it follows as quickly.
void missPress() {
  if (lastClick.isRenewed || ++lastClick.missed < kMostInBurst)
    lastClick.blindUntil = std::max(lastClick.blindUntil, gameClock::real() + kBurst);
}

void click(Object* object) {
  tell(object, "The click", [](Component& c) { c.onClick(); });
}

void release(bool mayClick) {
  if (!pointer.down) return;
  pointer.down = false;
  Ref<Object> pressed = pointer.pressed;
  bool dragged = std::exchange(pointer.dragging, false);
  if (dragged) tellDragged("The drag's end", [](Component& c) { c.onDragEnd(); });
  if (pointer.mayClick) tell(pressed.get(), "The release", [](Component& c) { c.onPress(false); });
  // Where nothing can be dragged, a slip on the button is still a click.
  const Vec2 way = pointer.last - pointer.start;
  if (!pointer.dragged && std::hypot(way.x, way.y) < kSlip && touch::under(pointer.last) == pressed)
    dragged = false;
  pointer.pressed = pointer.dragged = nullptr;
  if (!mayClick || dragged || !pointer.mayClick || !pressed || !pressed->activeInTree()) return;
  if (isOff(*pressed)) return;
  const double now = gameClock::real();
  const bool isNext = now - lastClick.time < kDoubleClick && isWhereLastClicked(pointer.start) &&
                      lastClick.seen.front().object == pressed;
  const int count = isNext ? lastClick.count + 1 : 1;
  lastClick = {.place = pointer.start, .time = now, .count = count, .blindUntil = now + kSeen};
  for (Object* o = pressed.get(); o; o = o->parent()) lastClick.seen.push_back({o, textsOf(*o)});
  click(pressed.get());
  if (count % 2 == 0)
    tell(pressed.get(), "The double click", [](Component& c) { c.onDoubleClick(); });
}

// Looks for what Esc means, from the topmost object down. True when the search is over.
bool goBack(Object* object) {
  const std::vector<Object*> children = inDrawingOrder(object);
  if (std::any_of(children.rbegin(), children.rend(), goBack)) return true;
  if (const TouchArea* area = areaOf(object)) {
    const Rect place = area->worldBounds(), seen = place.common(Camera::view());
    // An anchored cover may fall short by a rounding error.
    const Rect whole = Rect::around(0, 0, screen::width() - 2, screen::height() - 2);
    const bool isSeen = seen.width > 0 && seen.height > 0;
    if (area->esc && isSeen && !isOff(*object)) click(object);
    if ((area->esc && isSeen) || place.common(whole) == whole) return true;
  }
  const std::vector<Ptr<Component>> components = object->components();
  return std::any_of(components.begin(), components.end(),
                     [](const Ptr<Component>& c) { return c->enabled && c->onBack(); });
}

}  // namespace

Rect TouchArea::worldBounds() const {
  if (!object()) return {};
  return object()->rectToWorld(areaBounds(*this));
}

void touch::setEnabled(bool on) {
  pointer.enabled = on;
  if (!on) release(false);
}

bool touch::enabled() { return pointer.enabled; }
Vec2 touch::last() { return pointer.last; }
Vec2 touch::lastOnScreen() { return screen::toPixels(Camera::toScreen(pointer.last)); }
// A press that is too soon counts once it drags.
bool touch::isDown() { return pointer.down && (pointer.mayClick || pointer.dragging); }
Vec2 touch::start() { return pointer.start; }
Object* touch::dragged() { return pointer.dragged.get(); }
int touch::clicks() { return lastClick.count; }

Object* touch::under(Vec2 world) {
  Object* top = nullptr;
  auto found = [&](Object* object) {
    top = object;
    return true;
  };
  if (Object* root = Scene::GI().root()) search(root, world, found);
  return top;
}

std::vector<Object*> touch::allUnder(Vec2 world, int layer) {
  std::vector<Object*> all;
  auto found = [&](Object* object) {
    if (layer < 0 || object->layer == layer) all.push_back(object);
    return false;
  };
  if (Object* root = Scene::GI().root()) search(root, world, found);
  return all;
}

void touch::down(Vec2 world) {
  if (pointer.down) release(false);
  pointer.last = pointer.start = world;
  if (!pointer.enabled) return;
  pointer.down = true;
  pointer.mayClick = !isTooSoon(world);
  if (!pointer.mayClick) missPress();
  pointer.dragging = false;
  pointer.dragged = nullptr;
  pointer.pressed = under(world);
  // A touch on a list that still glides stops it and means nothing else.
  for (Object* o = pointer.pressed.get(); o; o = o->parent()) {
    if (auto* list = o->get<ScrollView>(); list && list->halt()) pointer.mayClick = false;
  }
  if (!pointer.mayClick) return;
  TextInput* const field = TextInput::focused();
  if (field && !(pointer.pressed == field->object())) field->setFocus(false);
  tell(pointer.pressed.get(), "The press", [](Component& c) { c.onPress(true); });
}

void touch::renewClicked() { lastClick.isRenewed = true; }
void touch::answerClicked() {
  lastClick.blindUntil = gameClock::real() + kSeen;
  lastClick.missed = 0;
}

bool touch::isTooSoon(Vec2 world) {
  if (gameClock::real() >= lastClick.blindUntil || !isWhereLastClicked(world)) return false;
  if (lastClick.isRenewed) return true;
  const Object* object = under(world);
  return object && hasComeSince(*object);
}

void touch::move(Vec2 world) {
  Vec2 from = std::exchange(pointer.last, world);
  if (!pointer.down || !pointer.enabled) return;
  const Vec2 way = world - pointer.start;
  if (!pointer.dragging) {
    float length = std::hypot(way.x, way.y);
    if (length <= kDragAfter) return;
    pointer.dragging = true;
    pointer.dragged = wantsDragFrom(pointer.pressed.get(), way);
    // What follows the finger starts from rest, without a leap over the way it waited.
    from = pointer.start + way * (kDragAfter / length);
    tellDragged("The drag's start", [](Component& c) { c.onDragStart(); });
  } else if (!pointer.dragged) {
    pointer.dragged = wantsDragFrom(pointer.pressed.get(), way);
    if (!(pointer.dragged == pointer.pressed))
      tell(pointer.dragged.get(), "The drag's start", [](Component& c) { c.onDragStart(); });
  }
  Vec2 step = world - from;
  if (step == Vec2{}) return;
  tellDragged("The drag", [&](Component& c) { c.onDrag(step); });
}

void touch::up(Vec2 world) {
  move(world);
  release(true);
}

void touch::cancel() { release(false); }

void touch::wheel(Vec2 world, float steps) {
  pointer.last = world;
  if (!pointer.enabled) return;
  if (Camera* camera = Camera::main()) camera->wheelSteps += steps;
  Object* object = under(world);
  tell(object, "The wheel", [&](Component& c) { c.onWheel(steps); });
  Object* list = wantsDragFrom(object, {0, kFar});
  if (!list) list = wantsDragFrom(object, {kFar, 0});
  if (list != object) tell(list, "The wheel", [&](Component& c) { c.onWheel(steps); });
}

bool touch::back() {
  try {
    return pointer.enabled && goBack(Scene::GI().root());
  } catch (...) {
    logCaught("Going back");
    return true;
  }
}
