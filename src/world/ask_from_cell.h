#pragma once
#include "base/number.h"
#include "world/explore_manage.h"

// A request whose `x` and `y` are the cell on which the player stands.
template <class Ask>
Ask askFromCell() {
  Ask ask;
  if (const Ref<ExploreManage> map = ExploreManage::GI()) {
    ask.x = toInt(map->getNowPos().x);
    ask.y = toInt(map->getNowPos().y);
  }
  return ask;
}
