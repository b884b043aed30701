#pragma once
#include "engine/widget.h"

// The player's stance between evil and righteous, and the money that it brings or costs him.
class BaoHuFeiManage {
 public:
  static BaoHuFeiManage& GI();
  // Moves the stance, and tells him.
  void addLiChang(int addE);
  // Only tells of such a change.
  static void tellLiChang(int addE);
  // Pays for a good turn: the more, the further his stance is from the middle.
  void getBangMang(int baseNum);
  // Spends an action point on collecting protection money. With `isAdd` the person pays.
  void getBHF(const Text& s, bool isAdd);
};

// The stance and the state of mind on the status panel explain themselves when touched.
class LiChangClick : public Component {
 public:
  void onClick() override;
  COMPONENT(LiChangClick)
};
class XinJingClick : public Component {
 public:
  void onClick() override;
  COMPONENT(XinJingClick)
};
