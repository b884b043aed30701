/*
 * Adds press behaviour to buttons: one runs two handlers in turn, another moves its target down
 * and back.
 */
#include "ui/dormant/button_kinds.h"

#include "engine/tween.h"

void BtnUI::onClick() {
  Ref<BtnUI> self = this;
  OnSingleClick();
  // The first handler may have destroyed the button.
  if (self) OnMDoubleClick();
}

void M_UIButtonPosition::onStart() {
  if (std::exchange(mStarted, true)) return;
  FlushStartPos();
  if (auto* button = object()->get<Button>()) button->sinks = false;
}

void M_UIButtonPosition::FlushStartPos() {
  if (!tweenTarget) tweenTarget = object();
  mPos = tweenTarget->position();
}

void M_UIButtonPosition::onPress(bool down) {
  // A press may come before the start, and `mPos` has to be known by then.
  onStart();
  if (!tweenTarget) return;
  mIsPressed = down;
  if (down) {
    mRunning = true;
    Tween::position(tweenTarget.get(), mPos - Vec2{0, 2}, duration, [this] { ShowOneEnd(); });
  } else if (!mRunning) {
    // While the sinking still runs, `ShowOneEnd` does this instead, so a quick tap shows the whole
    // movement.
    tweenTarget->setPosition(mPos);
  }
}

void M_UIButtonPosition::ShowOneEnd() {
  mRunning = false;
  if (!mIsPressed && tweenTarget) tweenTarget->setPosition(mPos);
}
