#pragma once
#include "engine/widget.h"

// A straight line between two points of the screen.
class BattleLine : public Component {
 public:
  Vec2 m_posFrom, m_posTo;
  void onStart() override { updatePos(); }
  void updatePos();
  // The direction of the line in degrees.
  float VectorAngle(Vec2 from, Vec2 to) const;
  COMPONENT(BattleLine, m_posFrom, m_posTo)
};
