#pragma once
#include "engine/component.h"

// Keeps an object's distance to an edge of the screen when that is larger than the 720 × 1280
// layout, also when the window changes its size.
class Anchor : public Component {
 public:
  // Any of "top", "bottom", "left", "right", "tall" and "cover".
  Text edges;
  void onCreate() override;
  void onUpdate() override;
  COMPONENT(Anchor, edges)

 private:
  void follow();
  Vec2 beyond_;  // half of what the screen had beyond the layout when last seen
};
