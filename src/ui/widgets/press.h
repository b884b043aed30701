#pragma once
#include "engine/controls.h"

// Two looks of a pressed button. Also after a quick tap the movement runs to its end.

// Grows, and clicks.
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

// Sinks by two units.
class M_UIButtonPosition : public Component {
 public:
  Ref<Object> tweenTarget;
  float duration = 0.1f;
  // Takes the place where it stands now as its place of rest.
  void FlushStartPos();
  void onStart() override;
  void onPress(bool down) override;
  COMPONENT(M_UIButtonPosition, tweenTarget, duration)

 private:
  void ShowOneEnd();
  Vec2 mPos;
  bool mStarted = false, mIsPressed = false, mRunning = false;
};
