/*
 * Makes components by class name, finds their float fields by name and files their timers. The
 * timers of all components lie in one list in the scene, each with its owner and name. The methods
 * here add to that list, mark entries in it or search it; they neither run nor remove a timer.
 */
#include "engine/component.h"

#include <map>

#include "engine/clock.h"
#include "engine/scene_inside.h"

Component* makeComponent(std::string_view name) {
  static const auto byName = [] {
    std::map<std::string, const RecordType*, std::less<>> all;
    for (TypeGetter type : knownComponents()) {
      // The first class of a name stays in the map; a second one is logged and can't be made by
      // name.
      if (!all.emplace(type().name, &type()).second) {
        logError(std::string("two component classes are called ") + type().name);
      }
    }
    return all;
  }();
  auto it = byName.find(name);
  if (it != byName.end() && it->second->create) {
    return static_cast<Component*>(it->second->create());
  }
  logError("there is no component class " + std::string(name));
  return nullptr;
}

float* floatField(Component& component, std::string_view name, size_t count) {
  const Field* f = component.recordType().find(name);
  // A field has to match in size as well as in name: a count of 4 asks for 16 bytes. Null lets
  // callers such as Anchor pass over components without the field.
  if (!f || f->type->size != count * sizeof(float)) return nullptr;
  auto* start = reinterpret_cast<char*>(static_cast<Record*>(&component));
  return reinterpret_cast<float*>(start + f->offset);
}

void Component::delay(float seconds, std::function<void()> action, const Text& name) {
  repeat(seconds, -1, std::move(action), name);
}

void Component::repeat(float first, float interval, std::function<void()> action,
                       const Text& name) {
  // A component that has ended gets no new timers.
  if (ended_) return;
  Ptr<Scene::Inside::Timer> timer = New;
  timer->owner = this;
  timer->name = name;
  timer->action = std::move(action);
  timer->due = gameClock::now() + double(first);
  timer->interval = interval;
  timer->asked = gameClock::frame();
  Scene::Inside& scene = *Scene::GI().inside_;
  timer->number = ++scene.timerCount;
  scene.timers.push_back(timer);
}

void Component::cancel(const Text& name) {
  for (const auto& t : Scene::GI().inside_->timers) {
    // Marking leaves the list's length alone, so a cancel during a walk over the list doesn't
    // upset that walk.
    if (t->name == name && t->owner == this) t->cancelled = true;
  }
}

void Component::cancelAll() {
  for (const auto& t : Scene::GI().inside_->timers) {
    if (t->owner == this) t->cancelled = true;
  }
}

bool Component::isPending(const Text& name) const {
  for (const auto& t : Scene::GI().inside_->timers) {
    if (!t->cancelled && t->name == name && t->owner == this) return true;
  }
  return false;
}
