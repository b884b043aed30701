#pragma once
#include <functional>

class ScriptPlayer;

// What the game adds to every script. Both may throw ScriptFault.
struct ScriptHooks {
  // After each frame of so many seconds, outside the frame's guard.
  std::function<void(float seconds)> afterFrame;
  // After the last line of a script that hasn't failed.
  std::function<void(ScriptPlayer&)> atEnd;
};

inline ScriptHooks& scriptHooks() {
  static ScriptHooks hooks;
  return hooks;
}
