#pragma once
#include "engine/controls.h"

// Small moving things that windows put on their objects.

// Lets a progress bar run from one value to another.
struct TweenProgressBar {
  // Without a duration it shows `to` at once, and nothing more happens.
  static void Begin(ProgressBar* bar, float duration, float from, float to,
                    std::function<void()> onEnd = {});
};

// Turns like a coin.
class Rotate : public Component {
 public:
  float angle = 0;
  void onUpdate() override;
  COMPONENT(Rotate, angle)
};

ENUM(ArrowDirectionE, Default, Left, Right, Up, Down, Center)

// The arrow of the tutorial: it points at what should be pressed.
class ArrowAni : public Component {
 public:
  Ref<Sprite> m_sSprite;
  // Stands beside a thing at `center_pos` in the scene; `Default` takes the first side with room.
  void LookAtGo(Vec2 center_pos, Vec2 size, ArrowDirectionE m_e, const Widget* w);
  void show() { m_sSprite->alpha = 1; }
  void hide() { m_sSprite->alpha = 0; }
  COMPONENT(ArrowAni, m_sSprite)
};

// For trying the arrow out: follows the finger, with the arrow beside it.
class DragTouchMove : public Component {
 public:
  Ref<ArrowAni> m_oTest;
  void onPress(bool down) override;
  void onDrag(Vec2 distance) override;
  bool wantsDrag(Vec2) const override { return true; }
  COMPONENT(DragTouchMove, m_oTest)

 private:
  void aim();
};

// Colours a burst of sparks, and gives it another picture.
class ChangeParticle : public Component {
 public:
  Text m_oTex, m_oOldTex;
  void ChangeColor(const Colour& c, bool isChangeTex);
  COMPONENT(ChangeParticle, m_oTex, m_oOldTex)
};
