#pragma once
#include <any>
#include <type_traits>

#include "base/ptr.h"
#include "base/text.h"

// A payload of any kind: a number, a text, a record, a link to an object, a callback … or none.
class Any {
 public:
  Any() = default;
  Any(std::nullptr_t) {}
  Any(const char* s) : value_(Text(s)) {}
  template <class T>
  requires(!std::same_as<std::decay_t<T>, Any>) Any(T&& v) {
    using D = std::decay_t<T>;
    if constexpr (std::is_same_v<D, bool>) value_ = v;
    else if constexpr (std::is_integral_v<D>) value_ = int64_t(v);
    else if constexpr (std::is_floating_point_v<D>) value_ = double(v);
    else if constexpr (requires {
                         typename D::Target;
                         v.get();
                       })
      hold(std::forward<T>(v));
    else value_ = std::forward<T>(v);
  }

  bool isNone() const { return !value_.has_value(); }
  explicit operator bool() const { return value_.has_value(); }

  // Whether `get<T>()` would succeed.
  template <class T>
  bool is() const {
    if constexpr (std::is_arithmetic_v<T>) {
      return std::any_cast<bool>(&value_) || std::any_cast<int64_t>(&value_) ||
             std::any_cast<double>(&value_);
    } else if constexpr (requires {
                           typename T::Target;
                           std::declval<T>().get();
                         }) {
      return dynamic_cast<typename T::Target*>(object()) != nullptr;
    } else {
      return std::any_cast<T>(&value_) != nullptr;
    }
  }

  // The value as a T. Numbers convert into each other, records to what they derive from;
  // anything else throws. None gives a none pointer or text, but no number.
  template <class T>
  T get() const {
    if constexpr (std::is_arithmetic_v<T>) {
      if (auto* b = std::any_cast<bool>(&value_)) return T(*b);
      if (auto* i = std::any_cast<int64_t>(&value_)) return T(*i);
      if (auto* d = std::any_cast<double>(&value_)) return T(*d);
    } else if constexpr (requires {
                           typename T::Target;
                           std::declval<T>().get();
                         }) {
      if (isNone()) return T();
      if (Counted* o = object()) {
        if (auto* t = dynamic_cast<typename T::Target*>(o)) return T(t);
      } else if (std::any_cast<Ref<Counted>>(&value_)) {
        return T();  // a link whose target is gone
      }
    } else {
      if (auto* v = std::any_cast<T>(&value_)) return *v;
      if constexpr (std::is_same_v<T, Text>) {
        if (isNone()) return T();
      }
    }
    throw GameError("the payload is of another type");
  }

 private:
  template <class T>
  void hold(const Ptr<T>& p) {
    if (p) value_ = Ptr<Counted>(p.get());
  }
  template <class T>
  void hold(const Ref<T>& r) {
    if (r) value_ = Ref<Counted>(r.get());
  }
  Counted* object() const {
    if (auto* p = std::any_cast<Ptr<Counted>>(&value_)) return p->get();
    if (auto* r = std::any_cast<Ref<Counted>>(&value_)) return r->get();
    return nullptr;
  }
  std::any value_;
};
