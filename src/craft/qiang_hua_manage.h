#pragma once
#include "base/text.h"

// The smith of the story: for copper he raises the level of what the player wears in a place.
class QiangHuaManage {
 public:
  static QiangHuaManage& GI();
  // Enhances the piece worn as "武器", "铠甲", "头盔" or "鞋子".
  void QiangHua(const Text& s);
};
