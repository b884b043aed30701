#pragma once
#include <functional>

#include "base/text.h"

class Object;

// What the tutorial's click guide needs to hear. While there is no guide, nobody listens.
struct ClickGuide {
  // Something appeared that it may point at; `kind` is 0 for a place of the map, 1 for a person's
  // button. The tap goes to `click`.
  static inline std::function<void(Object* go, int kind, Object* click, const Text& name)>
      onOffered;
  static inline std::function<void(Object* go)> onTapped;
  // The player has come further: "移动完成", "人物窗口显示".
  static inline std::function<void(const Text& event)> onHappened;

  static void offer(Object* go, int kind, Object* click, const Text& name) {
    if (onOffered) onOffered(go, kind, click, name);
  }
  static void tapped(Object* go) {
    if (onTapped) onTapped(go);
  }
  static void happened(const Text& event) {
    if (onHappened) onHappened(event);
  }
};
