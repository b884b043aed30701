#include "ui/widgets/press.h"

#include "engine/tween.h"
#include "ui/sounds.h"

void M_UIButtonScale::onStart() {
  if (std::exchange(mStarted, true)) return;
  if (!tweenTarget) tweenTarget = object();
  mScale = tweenTarget->scale();
  if (auto* button = object()->get<Button>()) button->sinks = false;
}

void M_UIButtonScale::onPress(bool down) {
  onStart();
  if (!tweenTarget) return;
  mIsPressed = down;
  if (down) {
    mRunning = true;
    Tween::scale(tweenTarget.get(), pressed, duration, [this] { ShowOneEnd(); });
  } else if (!mRunning) {
    tweenTarget->setScale(mScale);
  }
}

void M_UIButtonScale::ShowOneEnd() {
  mRunning = false;
  if (!mIsPressed && tweenTarget) tweenTarget->setScale(mScale);
}

void M_UIButtonScale::onClick() { playEffect("菜单1"); }

void M_UIButtonScale::onDisable() {
  if (!mStarted || !tweenTarget || !Tween::find(tweenTarget.get(), Tween::Scale)) return;
  Tween::stop(tweenTarget.get(), Tween::Scale);
  tweenTarget->setScale(mScale);
  mRunning = mIsPressed = false;
}
