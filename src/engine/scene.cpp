#include "engine/scene.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/scene_inside.h"
#include "engine/template.h"

Scene& Scene::GI() {
  // Never taken down: whatever ends late may still ask for it.
  static Scene* one = new Scene;
  return *one;
}

Scene::Scene() : inside_(new Inside) {
  root_ = Ptr<Object>(new Object);
  root_->name = "root";
  root_->on_ = true;
}

Object* Scene::find(std::string_view name) const {
  Object* inactive = nullptr;
  std::function<Object*(Object*)> search = [&](Object* o) -> Object* {
    for (const Ptr<Object>& c : o->children_) {
      if (c->name.str() == name) {
        if (c->on_) return c.get();
        if (!inactive) inactive = c.get();
      }
      if (Object* found = search(c.get())) return found;
    }
    return nullptr;
  };
  Object* active = search(root());
  return active ? active : inactive;
}

void Scene::load(const Text& name) {
  inside_->next = name;
  inside_->inBackground = false;
  progress_ = 0;
}

void Scene::loadInBackground(const Text& name) {
  load(name);
  inside_->inBackground = true;
}

void Scene::loadNext() {
  Inside& in = *inside_;
  if (!in.next) return;
  if (in.inBackground && progress_ < 1) {
    // The file is read in one frame, and everybody sees the full bar in the next.
    if (!in.read) in.read = Template::load(in.next);
    progress_ = progress_ < 0.5f ? 0.5f : 1;
    return;
  }
  name_ = std::exchange(in.next, {});
  in.read = nullptr;
  root_->destroyChildren();
  spawn(name_);
  progress_ = 1;
}

void Scene::Inside::start() {
  const auto batch = std::exchange(waiting, {});
  for (const Ptr<Component>& c : batch) {
    if (c->ended_ || c->started_ || !c->object_->on_) continue;
    startWithAbove(c->object_);
  }
}

void Scene::Inside::startWithAbove(Object* object) {
  if (object->parent_) startWithAbove(object->parent_);
  for (size_t i = 0; i < object->components_.size(); ++i) {
    Ptr<Component> c = object->components_[i];
    if (c->started_ || c->ended_) continue;
    if (!c->enabled) {
      waiting.push_back(c);
      continue;
    }
    c->started_ = true;
    if (c->updates_) updating.push_back(c.get());
    if (c->updatesLate_) updatingLate.push_back(c.get());
    guarded(*c, "onStart", [&] { c->onStart(); });
  }
}

void Scene::Inside::update(std::vector<Component*>& list, void (Component::*callback)(),
                           const char* what) {
  for (size_t i = 0; i < list.size(); ++i) {
    Component* c = list[i];
    if (c->ended_ || !c->enabled || !c->object_->on_) continue;
    guarded(*c, what, [&] { (c->*callback)(); });
  }
}

void Scene::Inside::runTimers() {
  std::vector<Ptr<Timer>> due;
  for (const Ptr<Timer>& t : timers) {
    if (t->due <= gameClock::now() && t->asked < gameClock::frame()) due.push_back(t);
  }
  // At ten times the speed a call comes ten times as often, in the order of game time.
  auto later = [](const auto& a, const auto& b) {
    return a->due != b->due ? a->due > b->due : a->number > b->number;
  };
  std::make_heap(due.begin(), due.end(), later);
  while (!due.empty()) {
    std::pop_heap(due.begin(), due.end(), later);
    Ptr<Timer> t = std::move(due.back());
    due.pop_back();
    Ptr<Component> owner = t->owner.lock();
    if (t->cancelled || !owner) continue;
    if (t->interval < 0) t->cancelled = true;
    t->due += double(t->interval);
    guarded(*owner, "delayed call", t->action);
    if (t->interval > 0 && t->due <= gameClock::now()) {
      due.push_back(t);
      std::push_heap(due.begin(), due.end(), later);
    }
  }
  std::erase_if(timers, [](const auto& t) { return t->cancelled || !t->owner; });
}

void Scene::Inside::freeBuried() {
  if (buried.empty()) return;
  auto ended = [](Component* c) { return c->ended_; };
  std::erase_if(updating, ended);
  std::erase_if(updatingLate, ended);
  // What goes with the memory of the dead may bury more.
  while (!buried.empty()) {
    const auto batch = std::exchange(buried, {});
    for (const Ptr<Object>& o : batch) o->release();
  }
}

void Scene::step(float seconds) {
  Inside& in = *inside_;
  gameClock::advance(seconds);
  in.start();
  in.update(in.updating, &Component::onUpdate, "onUpdate");
  in.runTimers();
  in.update(in.updatingLate, &Component::onLateUpdate, "onLateUpdate");
  for (size_t i = 0; i < in.atFrameEnd.size(); ++i) {
    try {
      in.atFrameEnd[i]();
    } catch (...) {
      logCaught("at the end of the frame");
    }
  }
  loadNext();
  in.start();  // what this frame has made, before it is drawn
  in.freeBuried();
}

void Scene::atFrameEnd(std::function<void()> action) {
  inside_->atFrameEnd.push_back(std::move(action));
}

void Scene::quit() {
  for (Component* c : root_->all<Component>()) {
    Ptr<Component> keep(c);
    if (!c->ended_) guarded(*c, "onQuit", [&] { c->onQuit(); });
  }
}

void Scene::clear() {
  inside_->next = {};
  root_->destroyChildren();
  inside_->waiting.clear();
  inside_->timers.clear();
  inside_->freeBuried();
}
