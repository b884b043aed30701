#include "battle/battle_line.h"

#include <cmath>

void BattleLine::updatePos() {
  Vec2 d = m_posTo - m_posFrom;
  object()->need<Widget>().width = float(int(std::hypot(d.x, d.y)));
  object()->setRotation(VectorAngle(m_posFrom, m_posTo));
}

float BattleLine::VectorAngle(Vec2 from, Vec2 to) const {
  Vec2 d = m_posTo - m_posFrom;
  float p = std::abs(d.x) * std::hypot(d.x, d.y);
  float a = p < 1e-15f ? 0 : std::acos(std::clamp(d.x * d.x / p, -1.f, 1.f)) * 57.29578f;
  if (from.x > to.x) return from.y <= to.y ? 180 - a : 180 + a;
  return from.x < to.x && to.y < from.y ? -a : a;
}
