#pragma once
#include <functional>
#include <vector>

#include "base/log.h"

// Callbacks that several listeners share, called in the order in which they came.
template <class... Args>
class Listeners {
 public:
  using Listener = std::function<void(Args...)>;

  // True, for a constant at namespace scope that adds one before the program begins.
  bool add(Listener listener) {
    if (listener) listeners_.push_back(std::move(listener));
    return true;
  }
  void set(Listener listener) {
    listeners_.clear();
    add(std::move(listener));
  }
  // What a listener throws ends the calls and reaches the caller, as a refusal of the server must.
  void operator()(Args... args) const {
    for (const Listener& listener : listeners_) listener(args...);
  }
  // Each fault is logged and stops nothing else. A listener may add and set.
  void call(Args... args) const {
    for (const Listener& listener : std::vector(listeners_)) {
      try {
        listener(args...);
      } catch (...) {
        logCaught("A listener");
      }
    }
  }

 private:
  std::vector<Listener> listeners_;
};
