/*
 * Separate visual effects that act on the object they sit on or are given. They share no state;
 * only the drag helper uses another of them, handing its sprite's place and size to the arrow on a
 * press or drag.
 */
#include "ui/dormant/effects.h"

#include <cmath>

#include "base/log.h"
#include "engine/clock.h"
#include "engine/tween.h"

void TweenProgressBar::Begin(ProgressBar* bar, float duration, float from, float to,
                             std::function<void()> onEnd) {
  // A run still going on this bar would otherwise keep writing its value against the new one.
  Tween::stop(bar->object(), Tween::Progress);
  if (duration <= 0) return bar->setValue(to);
  bar->setValue(from);
  Tween::progress(bar->object(), to, duration, std::move(onEnd))->ease = Tween::Linear;
}

void Rotate::onUpdate() {
  // Turns 100 degrees a second. Only the x scale follows the cosine, so the object has no width at
  // 90 and is mirrored at 180.
  angle = std::fmod(angle + 100 * gameClock::delta(), 360.f);
  object()->setScale({std::cos(angle * float(M_PI / 180)), object()->scale().y});
}

void ArrowAni::LookAtGo(Vec2 center_pos, Vec2 size, ArrowDirectionE m_e, const Widget* w) {
  Vec2 s = center_pos + (w ? w->bounds().centre() : Vec2{});
  float hx = 2 + size.x / 2, hy = 2 + size.y / 2;
  float aw = m_sSprite->width, ah = m_sSprite->height;
  struct Slot {
    Vec2 place, test;
    float turn;
  };
  // The order of the first four rows is the order in which Default tries the sides: above, below,
  // left, right. `test` lies one arrow length beyond `place`; a target 100 wide puts the
  // right-hand place at x 52.
  const Slot slots[] = {{{0, hy}, {0, hy + ah}, 180},
                        {{0, -hy}, {0, -hy - ah}, 0},
                        {{-hx, 0}, {-hx - aw, 0}, 270},
                        {{hx, 0}, {hx + aw, 0}, 90},
                        {{0, 0}, {0, 0}, 180}};
  int slot = -1;
  switch (m_e) {
    case ArrowDirectionE::Up: slot = 0; break;
    case ArrowDirectionE::Down: slot = 1; break;
    case ArrowDirectionE::Left: slot = 2; break;
    case ArrowDirectionE::Right: slot = 3; break;
    case ArrowDirectionE::Center: slot = 4; break;
    case ArrowDirectionE::Default:
      // The room is measured from the screen's lower left corner.
      for (int i = 0; i < 4 && slot < 0; ++i) {
        Vec2 test = s + slots[i].test + Vec2{360, 640};
        if (test.x >= 0 && test.x <= 640 && test.y >= 0 && test.y <= 1136) slot = i;
      }
  }
  logDebug("idx " + std::to_string(slot));
  // Without room on any side the arrow keeps its former place and turn.
  if (slot < 0) return;
  object()->setWorldPosition(s + slots[slot].place);
  object()->setRotation(slots[slot].turn);
}

void DragTouchMove::aim() {
  auto& sprite = object()->need<Sprite>();
  m_oTest->LookAtGo(object()->worldPosition(), {sprite.width, sprite.height},
                    ArrowDirectionE::Default, &sprite);
}

void DragTouchMove::onPress(bool) { aim(); }

void DragTouchMove::onDrag(Vec2) {
  object()->setWorldPosition(touch::last());
  aim();
}

void ChangeParticle::ChangeColor(const Colour& c, bool isChangeTex) {
  auto* burst = object()->get<Burst>();
  if (!burst) return;
  if (m_oTex && isChangeTex) burst->sprite = m_oTex;
  else if (m_oOldTex) burst->sprite = m_oOldTex;
  burst->colour = c;
}
