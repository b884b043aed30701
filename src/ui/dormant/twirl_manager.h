#pragma once
#include "engine/widget.h"

// Tries out a swirl: two buttons in the screen's corner turn this object's size and the swirl's
// angle round and round, "1" one way and "0" the other.
class TwirlManager : public Component {
 public:
  void StartAni();
  void StartAni2();

  float length = 3, clearTime = -100, blurTime = -100;
  int m_uAngle = 0;  // degrees
  // The angle for whatever draws the swirl.
  static inline float shownAngle = 0;

  void onStart() override;
  void onDestroy() override;
  COMPONENT(TwirlManager, length)

 private:
  void turn(int by);
  Ref<Object> buttons_;
};
