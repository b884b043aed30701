#include "progression/mind_line.h"

#include <cstdlib>

#include "data/ui_fun.h"

Text mindLine(const Text& cause, int change) {
  using UI_Fun::getUILabelString;
  const Colour plain = UI_Fun::logColour();
  const Text value = change > 0 ? getUILabelString(rgb(0x008C00), "扬善值")
                                : getUILabelString(rgb(0xB40000), "杀戮值");
  return getUILabelString(plain, cause + "你的 ") + value + getUILabelString(plain, " 增加了 ") +
         std::abs(change) + getUILabelString(plain, " 点。");
}
