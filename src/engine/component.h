#pragma once
#include <functional>

#include "base/fields.h"
#include "base/vec2.h"

class Object;
class Panel;
class Widget;

// What an object of the scene can do. Windows, widgets and managers of the game are components.
//
// A component's life: `onCreate` inside the call that makes its object, when the fields wired up
// by its template are filled; `onStart` before it is first drawn and before its first `onUpdate`,
// parents before children; `onUpdate` each frame; `onDestroy`. Whoever opens a window fills it
// between created and started. While its object is inactive a component doesn't start or update.
//
// Every component class declares its fields with COMPONENT, which makes it known to templates:
//   class BagWin : public Component {
//     Ref<Label> m_oTitleL;
//     COMPONENT(BagWin, m_oTitleL)
//   };
class Component : public Record {
 public:
  virtual void onCreate() {}
  virtual void enlist() {}  // before `onCreate`: see NEWEST
  virtual void onStart() {}
  virtual void onUpdate() {}
  // After every update of the frame: for what follows others, such as cameras.
  virtual void onLateUpdate() {}
  // The object, or one above it, was switched on or off (also when it is destroyed while on).
  virtual void onEnable() {}
  virtual void onDisable() {}
  virtual void onDestroy() {}
  // The program ends.
  virtual void onQuit() {}

  // Input that reached a touch area of this object. `onPress` hears both press and release;
  // a click is a release close to where the press was.
  virtual void onPress(bool /*down*/) {}
  virtual void onClick() {}
  virtual void onDoubleClick() {}
  virtual void onDragStart() {}
  virtual void onDrag(Vec2 /*distance*/) {}
  virtual void onDragEnd() {}
  virtual void onWheel(float /*steps*/) {}
  // Esc or the back key, when nothing above this object takes it. Buttons have `TouchArea::esc` for
  // that; this is for a way back without a button. False: those below are asked.
  virtual bool onBack() { return false; }
  // Whether a drag that has come so far is meant for this component. The nearest one that wants it,
  // from the touched object upwards, gets it; a list thus scrolls from every row.
  virtual bool wantsDrag(Vec2 /*way*/) const { return false; }

  // This component as a widget or panel, or null; cheaper than a dynamic_cast.
  virtual Widget* asWidget() { return nullptr; }
  virtual Panel* asPanel() { return nullptr; }

  // The object that carries this component. It stays readable for as long as the component is held,
  // also after both were destroyed: `object()->destroyed()` tells.
  Object* object() const { return object_; }
  // A switched-off component neither updates nor takes input.
  bool enabled = true;

  // Runs `action` after so many seconds of game time, never in the same frame. It is dropped
  // when the component is destroyed. Calls of one name can be cancelled together.
  void delay(float seconds, std::function<void()> action, const Text& name = {});
  void repeat(float first, float interval, std::function<void()> action, const Text& name = {});
  void cancel(const Text& name);
  void cancelAll();
  bool isPending(const Text& name) const;

  // A new component of a class, not yet on an object.
  template <class T>
  static T* makeNew() {
    auto* c = new T;
    // Callbacks that a class leaves empty cost nothing a frame.
    if constexpr (requires { &T::onUpdate; }) c->updates_ = !isEmpty(&T::onUpdate);
    if constexpr (requires { &T::onLateUpdate; }) c->updatesLate_ = !isEmpty(&T::onLateUpdate);
    return c;
  }

 private:
  friend class Object;
  friend class Scene;
  friend class TemplateBuilder;
  template <class T>
  static constexpr bool isEmpty(void (T::*)()) {
    return std::is_same_v<T, Component>;
  }

  Object* object_ = nullptr;
  Ptr<Counted> keep_;  // the object, once both are out of the scene
  bool started_ = false, ended_ = false;
  bool updates_ = true, updatesLate_ = true;
};

// The number that a component keeps in its field of that name, or null: how code that knows no
// widgets reaches their width, height, colour …
float* floatField(Component& component, std::string_view name, size_t count = 1);

// A new component of the class with that name, or null (logged) when there is none.
Component* makeComponent(std::string_view name);

#define COMPONENT(Self, ...)              \
  FIELDS(Self __VA_OPT__(, ) __VA_ARGS__) \
  using IsComponent = Self;

// The same for a component derived from another one that has fields.
#define COMPONENT_OF(Self, Parent, ...)              \
  FIELDS_OF(Self, Parent __VA_OPT__(, ) __VA_ARGS__) \
  using IsComponent = Self;

// For a class of which one matters at a time: `GI()` answers the newest, also kept in `name`, or
// none once that has gone.
//   class BagWin : public Component {
//    public:
//     NEWEST(BagWin, m_sBagWin)
#define NEWEST(Self, name)               \
  static inline Ref<Self> name;          \
  static Ref<Self> GI() { return name; } \
  void enlist() override { name = this; }
