#include "engine/tween.h"

#include <algorithm>

#include "base/log.h"
#include "engine/clock.h"
#include "engine/object.h"

namespace {

// Where a widget keeps how far it is filled; null when no component does.
float* fillOf(const Object* object) {
  for (const Ptr<Component>& c : object->components()) {
    for (const char* name : {"fill", "value"}) {
      if (float* found = floatField(*c, name)) return found;
    }
  }
  return nullptr;
}

void read(const Object* o, int kind, float* out) {
  switch (kind) {
    case Tween::Position: out[0] = o->position().x, out[1] = o->position().y; break;
    case Tween::Scale: out[0] = o->scale().x, out[1] = o->scale().y; break;
    case Tween::Rotation: out[0] = o->rotation(); break;
    case Tween::Alpha: out[0] = o->alpha; break;
    case Tween::Progress:
      if (const float* fill = fillOf(o)) out[0] = *fill;
  }
}

void write(Object* o, int kind, const float* v) {
  switch (kind) {
    case Tween::Position: o->setPosition({v[0], v[1]}); break;
    case Tween::Scale: o->setScale({v[0], v[1]}); break;
    case Tween::Rotation: o->setRotation(v[0]); break;
    case Tween::Alpha: o->alpha = v[0]; break;
    case Tween::Progress:
      if (float* fill = fillOf(o)) *fill = v[0];
  }
}

float eased(float t, int ease) {
  switch (ease) {
    case Tween::EaseIn: return t * t;
    case Tween::EaseOut: return 1 - (1 - t) * (1 - t);
    case Tween::EaseInOut: return t * t * (3 - 2 * t);
    default: return t;
  }
}

}  // namespace

Tween* Tween::position(Object* o, Vec2 to, float seconds, std::function<void()> onEnd) {
  return begin(o, Position, {to.x, to.y}, seconds, std::move(onEnd));
}
Tween* Tween::scale(Object* o, Vec2 to, float seconds, std::function<void()> onEnd) {
  return begin(o, Scale, {to.x, to.y}, seconds, std::move(onEnd));
}
Tween* Tween::rotation(Object* o, float to, float seconds, std::function<void()> onEnd) {
  return begin(o, Rotation, {to}, seconds, std::move(onEnd));
}
Tween* Tween::alpha(Object* o, float to, float seconds, std::function<void()> onEnd) {
  return begin(o, Alpha, {to}, seconds, std::move(onEnd));
}
Tween* Tween::progress(Object* o, float to, float seconds, std::function<void()> onEnd) {
  return begin(o, Progress, {to}, seconds, std::move(onEnd));
}

Tween* Tween::begin(Object* object, Kind kind, std::initializer_list<float> to, float seconds,
                    std::function<void()> onEnd) {
  if (!object) throwNone(typeid(Object).name());
  Tween* t = find(object, kind);
  if (!t) {
    t = object->add<Tween>();
    t->kind = kind;
  }
  read(object, kind, t->from);
  std::copy(to.begin(), to.end(), t->to);
  t->seconds = seconds;
  t->startDelay = 0;
  t->pingPong = false;
  t->onEnd = std::move(onEnd);
  t->reset();
  t->play();
  return t;
}

Tween* Tween::find(const Object* object, Kind kind) {
  for (const Ptr<Component>& c : object->components()) {
    auto* t = dynamic_cast<Tween*>(c.get());
    if (t && t->kind == kind) return t;
  }
  return nullptr;
}

void Tween::stop(Object* object, Kind kind) {
  if (Tween* t = find(object, kind)) t->running_ = false;
}

bool Tween::isRunning(const Object* object, Kind kind) {
  Tween* t = find(object, kind);
  return t && t->running_;
}

void Tween::play() {
  backward_ = false;
  running_ = true;
  waited_ = 0;
  asked_ = gameClock::frame();
  if (seconds <= 0 && startDelay <= 0) apply();
}

void Tween::reset() {
  running_ = false;
  elapsed_ = 0;
  write(object(), kind, from);
}

void Tween::apply() {
  float t = seconds > 0 ? std::clamp(elapsed_ / seconds, 0.f, 1.f) : backward_ ? 0.f : 1.f;
  float part = eased(t, ease), now[2];
  for (int i = 0; i < 2; ++i) now[i] = part >= 1 ? to[i] : from[i] + (to[i] - from[i]) * part;
  write(object(), kind, now);
}

void Tween::onUpdate() {
  if (!running_ || asked_ >= gameClock::frame()) return;
  float passed = gameClock::delta();
  if (waited_ < startDelay) {
    waited_ += passed;
    passed = waited_ - startDelay;
    if (passed <= 0) return;
  }
  elapsed_ += backward_ ? -passed : passed;
  apply();
  if (backward_ ? elapsed_ > 0 : elapsed_ < seconds) return;
  elapsed_ = backward_ ? 0 : seconds;
  if (pingPong && seconds > 0) {
    backward_ = !backward_;
    return;
  }
  // At rest first: the end action may start this very tween again, with another end action.
  running_ = false;
  if (auto action = onEnd) action();
}

void Tween::onDestroy() {
  running_ = false;
  onEnd = {};
}
