#pragma once
#include "engine/object.h"

// The night: it lies over the screen once the action points are used up. One tap fades everything
// out, ends the day, and fades in on the next morning.
class TimeEndClick : public Component {
 public:
  float time = 1;  // seconds of each fade

  void onStart() override;
  void onClick() override;
  // Ends the day once, and saves it; called again, it repeats a save that has failed.
  void endDay();
  COMPONENT(TimeEndClick, time)

 private:
  void ClickStart();
  void hideEnd();
  void show();

  Ref<Object> m_oRootGo;
  bool isClick = false, hasEnded_ = false;
};
