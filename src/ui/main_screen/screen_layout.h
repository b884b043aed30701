#pragma once
#include "engine/controls.h"
#include "world/explore_map.h"

// Places the map, the persons and the log by the size of the window. In a wide one the log stands
// at the left, as high as the window; the persons take its place, and the map theirs.
class ScreenLayout : public Component {
 public:
  static constexpr float kMiddle = 720;  // the width of everything else
  // How wide the log is in a wide window, and what is free at the other side; 0 in a narrow one.
  static float roomBeside();

  Ref<Panel> view;  // what can be seen of the map
  Ref<ExploreMap> layer;
  Ref<Object> company;
  Ref<Sprite> log;
  Ref<TextList> lines;
  void onUpdate() override;
  COMPONENT(ScreenLayout, view, layer, company, log, lines)

 private:
  void placeLog(const Rect& box);
  // `focus`: where the player's place comes to lie when the map is larger.
  void placeMap(const Rect& box, Vec2 focus);
  Vec2 screen_;  // its size when the parts were placed
};
