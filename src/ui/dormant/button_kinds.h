#pragma once
#include "engine/controls.h"

// A button whose press is first a single click and then a double click.
class BtnUI : public Component {
 public:
  virtual void OnMDoubleClick() = 0;
  virtual void OnSingleClick() = 0;
  void onClick() override;
  FIELDS(BtnUI)
};

// A person's button that only grows and shrinks.
class BtnTweenScale4Person : public Component {
 public:
  COMPONENT(BtnTweenScale4Person)
};

// A pressed button sinks by two units.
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
