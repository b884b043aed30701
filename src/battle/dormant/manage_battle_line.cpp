#include "battle/dormant/manage_battle_line.h"

#include "battle/battle_line.h"
#include "engine/touch.h"

void ManageBattleLine::onUpdate() {
  bool down = touch::isDown();
  if (down && !wasDown_) createPos({320, 568}, touch::lastOnScreen());
  wasDown_ = down;
}

void ManageBattleLine::createPos(Vec2 from, Vec2 to) {
  auto& line = Object::copy(m_oLine, object())->need<BattleLine>();
  line.m_posFrom = from;
  line.m_posTo = to;
}
