#pragma once
#include "engine/controls.h"

// A pressed button grows, and clicks. Also after a quick tap the movement runs to its end.
class M_UIButtonScale : public Component {
 public:
  Ref<Object> tweenTarget;  // this object when it isn't set
  Vec2 pressed{1.05f, 1.05f};
  float duration = 0.1f;
  void onStart() override;
  void onPress(bool down) override;
  void onClick() override;
  void onDisable() override;
  COMPONENT(M_UIButtonScale, tweenTarget, pressed, duration)

 private:
  void ShowOneEnd();
  Vec2 mScale;
  bool mStarted = false, mIsPressed = false, mRunning = false;
};
