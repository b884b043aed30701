#pragma once
#include <optional>

#include "engine/script.h"
#include "engine/touch.h"

// Where a touch would reach the button with this caption now; none when it is absent or covered.
inline std::optional<Vec2> placeWithinReach(const ScriptPlayer& script, const Text& caption) {
  for (const ScriptPlayer::Shown& one : script.texts()) {
    if (one.inReach || one.text != caption.str()) continue;
    const Object* hit = touch::under(one.place.centre());
    for (const Object* o = one.object; o; o = o->parent()) {
      if (o == hit) return one.place.centre();
    }
  }
  return std::nullopt;
}

inline bool isWithinReach(const ScriptPlayer& script, const Text& caption) {
  return placeWithinReach(script, caption).has_value();
}
