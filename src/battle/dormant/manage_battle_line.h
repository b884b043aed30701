#pragma once
#include "engine/template.h"

// Draws a line from a fixed point to wherever the player touches.
class ManageBattleLine : public Component {
 public:
  Ptr<Template> m_oLine;
  void onUpdate() override;
  void createPos(Vec2 from, Vec2 to);
  COMPONENT(ManageBattleLine, m_oLine)

 private:
  bool wasDown_ = false;
};
