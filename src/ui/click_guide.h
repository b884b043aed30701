#pragma once
#include <functional>

#include "base/fields.h"

class Object;

// What the guide may point at: a place of the map, a person's button, …
ENUM(XXYD_AddType, 地图, NPC按钮, 人物弹窗按钮, 战斗, 战斗界面, 地图按钮, 状态, 背包, 基础弹窗,
     世界, 礼包)

// What the tutorial's click guide needs to hear. While there is no guide, nobody listens.
struct ClickGuide {
  // Something appeared that it may point at.
  static inline std::function<void(Object* go, XXYD_AddType kind, const Text& name)> onOffered;
  static inline std::function<void(Object* go)> onTapped;
  // The player has come further: "移动完成", "人物窗口显示".
  static inline std::function<void(const Text& event)> onHappened;

  static void offer(Object* go, XXYD_AddType kind, const Text& name) {
    if (onOffered) onOffered(go, kind, name);
  }
  static void tapped(Object* go) {
    if (onTapped) onTapped(go);
  }
  static void happened(const Text& event) {
    if (onHappened) onHappened(event);
  }
};
