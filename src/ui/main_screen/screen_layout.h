#pragma once
#include "engine/controls.h"

// Places the parts of the main screen by the size of the window. In one at least twice as wide as
// the layout all but the map stand in a column at the left; the map has the rest, and the log the
// map's place.
class ScreenLayout : public Component {
 public:
  static constexpr float kColumn = 720;
  // How far the column stands from the middle; 0 in a narrow window.
  static float columnX();

  Ref<Panel> view;  // what can be seen of the map
  Ref<Object> column, company;
  Ref<Label> description;
  Ref<Sprite> log;
  Ref<TextList> lines;
  void onUpdate() override;
  COMPONENT(ScreenLayout, view, column, company, description, log, lines)
};

// Covers the column behind one of its pages; in a narrow window also the map at its sides, which a
// wide one only darkens.
class PageGround : public Component {
 public:
  Ref<Panel> page;
  Ref<Object> sides;
  void onStart() override { onUpdate(); }
  void onUpdate() override;
  COMPONENT(PageGround, page, sides)
};
