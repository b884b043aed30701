#include "engine/object.h"

#include <algorithm>
#include <boost/core/demangle.hpp>
#include <cmath>

#include "engine/scene_inside.h"
#include "engine/template.h"

namespace {

constexpr float kDegree = 3.14159265f / 180;

Vec2 turned(Vec2 p, float degrees) {
  if (degrees == 0) return p;
  float s = std::sin(degrees * kDegree), c = std::cos(degrees * kDegree);
  return {p.x * c - p.y * s, p.x * s + p.y * c};
}

float part(float value, float scale) { return scale == 0 ? 0 : value / scale; }

}  // namespace

Object* Object::create(const Text& name, Object* parent) {
  Ptr<Object> object(new Object);
  object->name = name;
  object->parent_ = parent ? parent : Scene::GI().root();
  object->parent_->children_.push_back(object);
  object->on_ = object->parent_->on_;
  if (object->parent_->destroyed_) {
    // Code that goes on filling a window it has just closed finds a window, seen by nobody.
    object->destroyed_ = true;
    Scene::GI().inside_->buried.push_back(object);
  }
  return object.get();
}

Object* Object::child(int index) const {
  if (index < 0 || index >= childCount()) throwIndex(index, childCount());
  return children_[size_t(index)].get();
}

FoundObject::operator Ref<Object>() const { return found_; }

Object* FoundObject::operator->() const {
  if (!found_ && !parent_) throwNone(typeid(Object).name());
  if (!found_) throw GameError(parent_->place() + " has no child " + missing_);
  return found_;
}

std::string Object::place() const {
  return (source_ ? source_->place() + ": " : "") + "the object " + name.str();
}

void Object::throwMissing(const std::type_info& component) const {
  throw GameError(place() + " has no " + boost::core::demangle(component.name()));
}

FoundObject Object::find(std::string_view path) const {
  // Names are data and may hold a slash themselves, so a whole name goes before a path.
  for (const Ptr<Object>& c : children_) {
    if (c->name.str() == path) return {c.get(), this, path};
  }
  for (const Ptr<Object>& c : children_) {
    const std::string& name = c->name.str();
    if (path.size() > name.size() && path[name.size()] == '/' && path.starts_with(name)) {
      if (Object* found = c->find(path.substr(name.size() + 1))) return {found, this, path};
    }
  }
  return {nullptr, this, path};
}

FoundObject Object::findDeep(std::string_view name) const {
  for (const Ptr<Object>& c : children_) {
    if (c->name.str() == name) return {c.get(), this, name};
    if (Object* found = c->findDeep(name)) return {found, this, name};
  }
  return {nullptr, this, name};
}

std::vector<Ref<Object>> Object::children() const {
  return std::vector<Ref<Object>>(children_.begin(), children_.end());
}

void Object::setParent(Object* parent, bool keepWorld) {
  if (!parent) parent = Scene::GI().root();
  if (destroyed_ || parent == parent_) return;
  for (const Object* o = parent; o; o = o->parent_) {
    if (o == this) throw GameError("the object " + name.str() + " can't lie below itself");
  }
  Vec2 place = worldPosition(), size = worldScale();
  float angle = worldRotation();
  Ptr<Object> keep(this);
  leaveParent();
  parent_ = parent;
  if (parent->destroyed_) {
    destroy();
    return;
  }
  parent->children_.push_back(keep);
  if (keepWorld) {
    setWorldPosition(place);
    rotation_ = angle - parent->worldRotation();
    Vec2 above = parent->worldScale();
    scale_ = {part(size.x, above.x), part(size.y, above.y)};
  }
  announceActive(parent->on_);
}

void Object::leaveParent() {
  if (parent_) std::erase_if(parent_->children_, [&](const auto& c) { return c.get() == this; });
}

int Object::siblingIndex() const {
  for (int i = 0; parent_ && i < parent_->childCount(); ++i) {
    if (parent_->children_[size_t(i)].get() == this) return i;
  }
  return 0;
}

void Object::setSiblingIndex(int index) {
  if (destroyed_ || !parent_) return;
  Ptr<Object> keep(this);
  leaveParent();
  auto& all = parent_->children_;
  all.insert(all.begin() + std::clamp(index, 0, int(all.size())), keep);
}

Vec2 Object::toWorld(Vec2 p) const {
  for (const Object* o = this; o; o = o->parent_) {
    p = o->position_ + turned({p.x * o->scale_.x, p.y * o->scale_.y}, o->rotation_);
    if (o->parent_) p = p + o->parent_->contentShift;
  }
  return p;
}

Vec2 Object::toLocal(Vec2 p) const {
  if (parent_) p = parent_->toLocal(p) - parent_->contentShift;
  p = turned(p - position_, -rotation_);
  return {part(p.x, scale_.x), part(p.y, scale_.y)};
}

void Object::setWorldPosition(Vec2 p) {
  position_ = parent_ ? parent_->toLocal(p) - parent_->contentShift : p;
}

float Object::worldRotation() const {
  float sum = 0;
  for (const Object* o = this; o; o = o->parent_) sum += o->rotation_;
  return sum;
}

Vec2 Object::worldScale() const {
  Vec2 product{1, 1};
  for (const Object* o = this; o; o = o->parent_) {
    product = {product.x * o->scale_.x, product.y * o->scale_.y};
  }
  return product;
}

void Object::setActive(bool on) {
  if (active_ == on) return;
  active_ = on;
  if (!destroyed_) announceActive(parent_ ? parent_->on_ : true);
}

void Object::announceActive(bool above) {
  const bool on = above && active_;
  if (on == on_) return;
  on_ = on;
  Ptr<Object> keep(this);
  const auto components = components_;
  for (const Ptr<Component>& c : components) {
    guarded(*c, on ? "onEnable" : "onDisable", [&] { on ? c->onEnable() : c->onDisable(); });
    if (on && !c->started_) Scene::GI().inside_->waiting.push_back(c);
  }
  const auto children = children_;
  for (const Ptr<Object>& c : children) {
    // A callback may have switched this object back, or taken a child away.
    if (on_ != on) return;
    if (c->parent_ == this && !c->destroyed_) c->announceActive(on);
  }
}

void Object::join(Component* c) {
  c->object_ = this;
  components_.push_back(Ptr<Component>(c));
}

void Object::wake(Component* c) {
  c->enlist();
  guarded(*c, "onCreate", [&] { c->onCreate(); });
  if (!on_ || c->ended_) return;
  guarded(*c, "onEnable", [&] { c->onEnable(); });
  Scene::GI().inside_->waiting.push_back(Ptr<Component>(c));
}

void Object::attach(Component* c) {
  join(c);
  if (destroyed_) Scene::GI().inside_->buried.push_back(Ptr<Object>(this));
  wake(c);
}

void Object::collect(bool inactiveToo, const std::function<void(Component*)>& each) const {
  if (!inactiveToo && !active_) return;
  for (const Ptr<Component>& c : components_) each(c.get());
  for (const Ptr<Object>& c : children_) c->collect(inactiveToo, each);
}

void Object::destroy() {
  if (destroyed_ || !parent_) return;
  Scene::GI().inside_->buried.push_back(Ptr<Object>(this));
  leaveParent();
  end();
}

void Object::destroyChildren() {
  const auto children = children_;
  for (const Ptr<Object>& c : children) c->destroy();
}

void Object::end() {
  const bool wasOn = on_;
  destroyed_ = true;
  on_ = false;
  const auto components = components_;
  for (const Ptr<Component>& c : components) {
    if (c->ended_) continue;
    if (wasOn) guarded(*c, "onDisable", [&] { c->onDisable(); });
    guarded(*c, "onDestroy", [&] { c->onDestroy(); });
    c->ended_ = true;
    c->cutLinks();
  }
  const auto children = children_;
  for (const Ptr<Object>& c : children) {
    if (!c->destroyed_) c->end();
  }
  cutLinks();
}

void Object::release() {
  // Whoever still holds a component, such as a reply on its way, finds it with its object.
  for (const Ptr<Component>& c : components_) {
    if (!c->ended_) end();
    c->keep_ = Ptr<Counted>(this);
  }
  const auto components = std::move(components_);
  const auto children = std::move(children_);
  components_.clear();
  children_.clear();
  for (const Ptr<Object>& c : children) c->release();
  parent_ = Scene::GI().root();
}
