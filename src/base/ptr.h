#pragma once
#include <atomic>
#include <concepts>
#include <cstddef>
#include <functional>
#include <typeinfo>
#include <utility>

#include "base/error.h"

class Counted;

// Control block of the weak links to one object. Its destructor clears `target`.
struct LinkPoint {
  std::atomic<int> links{1};
  std::atomic<Counted*> target;
};

// Base of everything that is shared: it lives while a Ptr to it exists.
class Counted {
 public:
  Counted() = default;
  Counted(const Counted&) {}
  Counted& operator=(const Counted&) { return *this; }
  virtual ~Counted();

  void retain() const { refs_.fetch_add(1, std::memory_order_relaxed); }
  void release() const;
  // Adds a reference unless the last one has already gone.
  bool retainIfAlive() const;
  // The control block of the weak links, made at first use.
  LinkPoint* linkPoint() const;
  // Makes every Ref to this object read as none from now on.
  void cutLinks() const;

 private:
  mutable std::atomic<int> refs_{0};
  mutable std::atomic<LinkPoint*> point_{nullptr};
};

// The target of a link point with one reference added, or null. Used by Ref.
Counted* lockTarget(LinkPoint* point);

// Asks for a new, default-constructed value where none would be the default:
// `Ptr<Bag> bag = New;`, `List<int> numbers = New;`, `Dic<Text, int> counts = New;`
struct NewTag {};
inline constexpr NewTag New;

// A shared record or object, or none. Reading through none throws a GameError.
template <class T>
class Ptr {
 public:
  using Target = T;

  Ptr() = default;
  Ptr(std::nullptr_t) {}
  Ptr(NewTag) : Ptr(new T) {}
  Ptr(T* p) : p_(p) {
    if (p_) p_->retain();
  }
  Ptr(const Ptr& o) : p_(o.p_) {
    if (p_) p_->retain();
  }
  Ptr(Ptr&& o) noexcept : p_(std::exchange(o.p_, nullptr)) {}
  template <class U>
  requires(!std::same_as<U, T> && std::derived_from<U, T>) Ptr(const Ptr<U>& o)
      : Ptr(static_cast<T*>(o.get())) {}
  ~Ptr() {
    if (p_) p_->release();
  }
  Ptr& operator=(Ptr o) noexcept {
    std::swap(p_, o.p_);
    return *this;
  }

  // The object, or null for none; never throws.
  T* get() const { return static_cast<T*>(p_); }
  T* operator->() const {
    if (!p_) throwNone(typeid(T).name());
    return static_cast<T*>(p_);
  }
  T& operator*() const { return *operator->(); }
  explicit operator bool() const { return p_ != nullptr; }
  bool isNone() const { return p_ == nullptr; }
  // The same object seen as a derived class, or none when it is something else.
  template <class U>
  Ptr<U> as() const {
    return Ptr<U>(dynamic_cast<U*>(get()));
  }
  friend bool operator==(const Ptr& a, const Ptr& b) { return a.p_ == b.p_; }
  friend bool operator==(const Ptr& a, std::nullptr_t) { return !a.p_; }

 private:
  // Held as the base, so that a header can name a record it doesn't include.
  Counted* p_ = nullptr;
};

template <class T, class... Args>
Ptr<T> make(Args&&... args) {
  return Ptr<T>(new T(std::forward<Args>(args)...));
}

// A link that doesn't keep its target alive. It reads as none once the target is gone;
// objects of a scene are gone from the moment they are destroyed.
template <class T>
class Ref {
 public:
  using Target = T;

  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* p) : point_(p ? p->linkPoint() : nullptr) {
    if (point_) ++point_->links;
  }
  Ref(const Ptr<T>& p) : Ref(p.get()) {}
  Ref(const Ref& o) : point_(o.point_) {
    if (point_) ++point_->links;
  }
  Ref(Ref&& o) noexcept : point_(std::exchange(o.point_, nullptr)) {}
  template <class U>
  requires(!std::same_as<U, T> && std::derived_from<U, T>) Ref(const Ref<U>& o)
      : Ref(static_cast<T*>(o.get())) {}
  ~Ref() {
    if (point_ && --point_->links == 0) delete point_;
  }
  Ref& operator=(Ref o) noexcept {
    std::swap(point_, o.point_);
    return *this;
  }

  T* get() const { return point_ ? static_cast<T*>(point_->target.load()) : nullptr; }
  T* operator->() const {
    T* p = get();
    if (!p) throwNone(typeid(T).name());
    return p;
  }
  T& operator*() const { return *operator->(); }
  explicit operator bool() const { return get() != nullptr; }
  bool isNone() const { return get() == nullptr; }
  // Keeps the target alive for as long as the answer is held; none when it is gone.
  Ptr<T> lock() const {
    Counted* p = point_ ? lockTarget(point_) : nullptr;
    Ptr<T> out(static_cast<T*>(p));
    if (p) p->release();
    return out;
  }
  friend bool operator==(const Ref& a, const Ref& b) { return a.get() == b.get(); }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a.get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.get() == b; }

 private:
  LinkPoint* point_ = nullptr;
};

template <class T>
struct std::hash<Ptr<T>> {
  size_t operator()(const Ptr<T>& p) const { return std::hash<void*>()(p.get()); }
};
