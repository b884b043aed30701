#pragma once

// A call upward: a lower floor calls it, and a higher one sets what it does. Unset, as in a program
// without that floor, it does nothing.
template <class Call>
class Hook;

template <class Result, class... Args>
class Hook<Result(Args...)> {
 public:
  // For a constant beside the function, which is set before the program begins.
  bool set(Result (*call)(Args...)) {
    call_ = call;
    return true;
  }
  Result operator()(Args... args) const { return call_ ? call_(args...) : Result(); }

 private:
  Result (*call_)(Args...) = nullptr;
};
