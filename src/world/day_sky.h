#pragma once
#include "engine/widget.h"

// The landscape behind the map. The day passes with the player's action points: morning, noon,
// evening, night.
class DaySky : public Component {
 public:
  void setChapter(int chapter);
  void onUpdate() override;

  Ref<Backdrop> now, next;  // the second one fades in over the first
  COMPONENT(DaySky, now, next)

 private:
  int points_ = -1;
};
