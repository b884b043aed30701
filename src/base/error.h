#pragma once
#include <stdexcept>
#include <string>

// A fault in the running game: a member of none, an index out of range, unreadable data.
// It carries the calls that led to it, so that whoever catches it can log the place.
class GameError : public std::runtime_error {
 public:
  explicit GameError(const std::string& what);

  // The innermost calls, newest first, one a line; made readable only when asked for.
  std::string place() const;

 private:
  static constexpr int kDepth = 12;
  void* calls_[kDepth];
  int depth_;
};

// Reports reading through a none; `type` says what was expected there.
[[noreturn]] void throwNone(const char* type);
// Reports an index outside 0 … count−1.
[[noreturn]] void throwIndex(long long index, long long count);
