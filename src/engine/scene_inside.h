#pragma once
#include <string>

#include "base/log.h"
#include "engine/scene.h"

// What the scene keeps from frame to frame. Only scene objects look in here.
struct Scene::Inside {
  struct Timer : Counted {
    Ref<Component> owner;
    Text name;
    std::function<void()> action;
    double due = 0;
    float interval = -1;         // below 0: once
    long asked = 0, number = 0;  // the frame in which it was asked for; which call it is
    bool cancelled = false;
  };

  std::vector<Ptr<Component>> waiting;             // to be started in the next frame
  std::vector<Component*> updating, updatingLate;  // in the order in which they started
  std::vector<Ptr<Timer>> timers;
  long timerCount = 0;
  std::vector<Ptr<Object>> buried;  // out of the scene, freed when the frame ends
  std::vector<std::function<void()>> atFrameEnd;
  Text next;  // the scene to be loaded when the frame ends
  bool inBackground = false;
  Ptr<Template> read;

  void start();
  void startWithAbove(Object* object);
  void update(std::vector<Component*>& list, void (Component::*callback)(), const char* what);
  void runTimers();
  void freeBuried();
};

// Runs one callback of a component. Its error is logged with its place and stops nothing else.
template <class Action>
void guarded(const Component& component, const char* what, Action action) {
  try {
    action();
  } catch (...) {
    const Object* o = component.object();
    logCaught(std::string(component.recordType().name) + "::" + what + " of " +
              (o ? o->name.str() : std::string("no object")));
  }
}
