#pragma once
#include "engine/widget.h"

// The player's action points: most of what he does in a day costs one, and the last one ends it.
class XiuLianManage : public Component {
 public:
  // None before the game's scene is there.
  static Ref<XiuLianManage> GI() { return m_sXiuLianManage; }
  static inline Ref<XiuLianManage> m_sXiuLianManage;

  // Spends one; false when there is none left.
  bool subXDL();
  void addXDL(int num);
  // Ends the day when none are left. Online only a dungeon does, with `isCheckFB`.
  void CheckXDL(bool isCheckFB);
  // Shows how many there are.
  void flushXDL();
  // Heals the player, his party and everybody who was saved; with `isFull_XDL` a new day begins.
  void fullHP_Mp(bool isFull_XDL);

  void onCreate() override { m_sXiuLianManage = this; }

  Ref<Label> m_oXDL;
  COMPONENT(XiuLianManage, m_oXDL)
};
