#pragma once
#include "engine/widget.h"

// The landscape behind the map. The day passes with the player's action points: morning, noon,
// evening, night.
class DaySky : public Component {
 public:
  void setChapter(int chapter);
  void onUpdate() override;

  Ref<Backdrop> sky;
  COMPONENT(DaySky, sky)

 private:
  bool hasBegun_ = false;
};
