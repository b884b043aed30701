#pragma once
#include <functional>
#include <type_traits>

#include "base/dic.h"

// What the client remembers ends with its owner, or it would rule the next game. A variable says
// with what it ends where it is declared, and then has its first value again:
//
//   static inline bool isGameOver = false;
//   ENDS_WITH(Save, isGameOver);
//
// One that outlives the game says in a comment whose it is: "the account's", "the connection's",
// "the device's" or "the program's". tools/check_lifetimes.py finds those that say nothing.
enum class Life {
  Trial,  // until the player leaves it
  Save,   // until another save is played, which may be in the middle of a game
  Game,   // from the start screen back to it
};

// Ends a life and, before it, the shorter ones. Callable on any thread.
void endLife(Life life);

// Runs `action` at each end of such a life, in no certain order. Always true.
bool whenEnds(Life life, std::function<void()> action);

// Gives a variable its first value again: a list or record anew, since copies share their contents.
template <class T>
bool endsWith(Life life, T& variable) {
  if constexpr (std::is_scalar_v<T> || std::is_same_v<T, Text>) {
    return whenEnds(life, [&variable, first = variable] { variable = first; });
  } else if constexpr (requires { variable.clear(); }) {
    return whenEnds(life,
                    [&variable, isNone = variable.isNone()] { variable = isNone ? T() : T(New); });
  } else {
    return whenEnds(life, [&variable] { variable = T(); });
  }
}
template <class... T>
requires(sizeof...(T) > 1) bool endsWith(Life life, T&... variables) {
  return (endsWith(life, variables) && ...);
}

// For variables of a class or a file.
#define ENDS_WITH(life, first, ...) \
  static inline const bool first##Ends = endsWith(Life::life, first __VA_OPT__(, ) __VA_ARGS__)
