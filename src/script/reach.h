#pragma once
#include "engine/script.h"
#include "engine/touch.h"

// Whether a touch would reach the button with this caption.
inline bool isWithinReach(const ScriptPlayer& script, const Text& caption) {
  for (const ScriptPlayer::Shown& one : script.texts()) {
    if (one.inReach || one.text != caption.str()) continue;
    const Object* hit = touch::under(one.place.centre());
    for (const Object* o = one.object; o; o = o->parent()) {
      if (o == hit) return true;
    }
  }
  return false;
}
