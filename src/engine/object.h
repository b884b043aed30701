#pragma once
#include <vector>

#include "engine/component.h"
#include "engine/draw/rect.h"

class Template;

// The result of looking up a child by name. It converts to a pointer, which is null when there is
// no such child; `->` throws then, naming the child and the template that lacks it.
class FoundObject {
 public:
  FoundObject(Object* found, const Object* parent, std::string_view name)
      : found_(found), parent_(parent), missing_(found ? std::string_view() : name) {}
  // For `parent ? parent->find("a") : nullptr`.
  FoundObject(std::nullptr_t) : found_(nullptr), parent_(nullptr) {}

  operator Object*() const { return found_; }
  operator Ref<Object>() const;
  Object* operator->() const;
  Object& operator*() const { return *operator->(); }

 private:
  Object* found_;
  const Object* parent_;
  std::string missing_;
};

// One object of the scene: a name, a place under its parent, children and components.
// Places are in units of the 720 × 1280 layout, y upwards, counted from the parent's place.
//
// The scene owns its objects. Keep them as Ref<Object>, and components as Ref<TheirClass>: such
// a link reads as none from the moment the object is destroyed.
class Object final : public Counted {
 public:
  // A new, empty object; without a parent it stands directly in the scene.
  static Object* create(const Text& name, Object* parent = nullptr);
  // A copy of a template's object tree. Its components are created when this returns; the scale
  // is 1 and the place the template's own.
  static Object* copy(const Ptr<Template>& from, Object* parent = nullptr);
  // The same for an object that was itself made by a template: a fresh one, as the template says.
  static Object* copy(const Object* from, Object* parent = nullptr);

  Text name;
  Text tag;
  int layer = 0;

  Object* parent() const { return parent_; }
  int childCount() const { return int(children_.size()); }
  // The child at a position, in drawing order; throws when there are fewer.
  Object* child(int index) const;
  // The child of that name, or one further down by its path "a/b"; null when there is none.
  FoundObject find(std::string_view path) const;
  // The first object of that name anywhere below; null when there is none.
  FoundObject findDeep(std::string_view name) const;
  // The children at this moment, safe against changes while they are walked.
  std::vector<Ref<Object>> children() const;
  // Moves the object under another parent; it stays where it is seen, or keeps its local values.
  void setParent(Object* parent, bool keepWorld = true);
  int siblingIndex() const;
  void setSiblingIndex(int index);

  Vec2 position() const { return position_; }
  void setPosition(Vec2 p) { position_ = p; }
  void setX(float x) { position_.x = x; }
  void setY(float y) { position_.y = y; }
  // Degrees, counter-clockwise.
  float rotation() const { return rotation_; }
  void setRotation(float degrees) { rotation_ = degrees; }
  // Negative mirrors.
  Vec2 scale() const { return scale_; }
  void setScale(Vec2 s) { scale_ = s; }
  // Moves everything below this object, as scrolling does. Places in the scene take it into
  // account.
  Vec2 contentShift;
  Vec2 worldPosition() const { return toWorld({0, 0}); }
  void setWorldPosition(Vec2 p);
  // Of this object and all above it together.
  float worldRotation() const;
  Vec2 worldScale() const;
  Vec2 toWorld(Vec2 local) const;
  Rect rectToWorld(const Rect& local) const {
    return Rect::between(toWorld({local.x, local.y}), toWorld({local.right(), local.top()}));
  }
  Vec2 toLocal(Vec2 world) const;

  // Fades this object and everything below it.
  float alpha = 1;

  bool active() const { return active_; }
  // Whether this object and all above it are active.
  bool activeInTree() const { return on_; }
  void setActive(bool on);

  // Adds a component; it is created when this returns.
  template <class T>
  T* add() {
    T* c = Component::makeNew<T>();
    attach(c);
    return c;
  }
  // The first component of a class or one derived from it; null when there is none.
  template <class T>
  T* get() const {
    for (const Ptr<Component>& c : components_) {
      if (auto* t = dynamic_cast<T*>(c.get())) return t;
    }
    return nullptr;
  }
  // The same, throwing when there is none.
  template <class T>
  T& need() const {
    if (T* t = get<T>()) return *t;
    throwMissing(typeid(T));
  }
  // The component of that class, added when missing.
  template <class T>
  T* getOrAdd() {
    T* t = get<T>();
    return t ? t : add<T>();
  }
  // The nearest one on this object or above it.
  template <class T>
  T* above() const {
    for (const Object* o = this; o; o = o->parent_) {
      if (T* t = o->get<T>()) return t;
    }
    return nullptr;
  }
  // All on this object and below it, parents first, those of inactive objects too.
  template <class T>
  std::vector<T*> all(bool inactiveToo = true) const {
    std::vector<T*> out;
    collect(inactiveToo, [&](Component* c) {
      if (auto* t = dynamic_cast<T*>(c)) out.push_back(t);
    });
    return out;
  }
  // The first of those; null when there is none.
  template <class T>
  T* below() const {
    std::vector<T*> found = all<T>();
    return found.empty() ? nullptr : found.front();
  }
  // The same, throwing when there is none.
  template <class T>
  T& needBelow() const {
    if (T* t = below<T>()) return *t;
    throwMissing(typeid(T));
  }
  const std::vector<Ptr<Component>>& components() const { return components_; }

  // Takes the object and all below it out of the scene at once: links to it read as none, it isn't
  // drawn and takes no input. Its memory stays until the frame ends, so code that still runs in it
  // may finish. A second call does nothing.
  void destroy();
  bool destroyed() const { return destroyed_; }
  void destroyChildren();

  // "assets/scenes/ui/toast.xml:3: the object toast", for error messages.
  std::string place() const;

 private:
  friend class Scene;
  friend class TemplateBuilder;
  Object() = default;
  [[noreturn]] void throwMissing(const std::type_info& component) const;
  // Adds a component, calls its `onCreate` and, when the object is active, queues its start.
  void attach(Component* component);
  void join(Component* component);
  void wake(Component* component);
  void collect(bool inactiveToo, const std::function<void(Component*)>& each) const;
  // Tells everything below that the objects above are on or off.
  void announceActive(bool above);
  void leaveParent();
  void end();
  void release();

  Object* parent_ = nullptr;
  std::vector<Ptr<Object>> children_;
  std::vector<Ptr<Component>> components_;
  Ptr<Template> source_;  // the element that made this object; none for one built by code
  Vec2 position_, scale_{1, 1};
  float rotation_ = 0;
  bool active_ = true, on_ = false, destroyed_ = false;
};
