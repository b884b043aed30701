#include "minigames/quan_manage.h"

#include "battle/player_control.h"
#include "engine/draw/canvas.h"
#include "engine/touch.h"
#include "engine/tween.h"

namespace {
constexpr float kRingSeconds = 0.5f, kCircleSeconds = 0.35f;

QuanClick& clickOf(const Component& part) { return *part.object()->above<QuanClick>(); }
}  // namespace

Ref<QuanManage> QuanManage::m_sQuanManage;

void RingShape::draw(Canvas& canvas, float alpha) {
  canvas.outlineRounded(bounds(), width / 2, line, colour.faded(alpha));
}

void QuanClick::onClick() {
  if (!isCanClick || isClicked) return End();
  isClicked = true;
  if (m_oAni) m_oAni->hit();
}

void QuanClick::End() {
  if (object()->destroyed()) return;
  auto result = std::move(m_oResult);
  bool hit = isClicked;
  object()->destroy();
  if (result) result(hit);
}

void QuanBGAni::startAni() {
  if (isStart) return;
  isStart = true;
  Object* o = object();
  o->alpha = 1;
  Tween::alpha(o, 0, kCircleSeconds)->ease = Tween::Linear;
  Tween::scale(o, o->scale() * 1.25f, kCircleSeconds, [click = Ref<QuanClick>(&clickOf(*this))] {
    if (click) click->End();
  })->ease = Tween::Linear;
  delay(startTimeScale * kCircleSeconds, [this] { clickOf(*this).isCanClick = false; });
}

void QuanAni::startAni() {
  Object* o = object();
  Object* circle = clickOf(*this).m_oBG->object();
  circle->alpha = 0;
  initScale = o->scale().x;
  float to = circle->need<Widget>().width * circle->scale().x / o->need<Widget>().width;
  Tween::scale(o, {to, to}, kRingSeconds, [this] { end(); })->ease = Tween::Linear;
  delay(startTimeScale * kRingSeconds, [this] { clickOf(*this).isCanClick = true; });
}

void QuanAni::end() {
  clickOf(*this).m_oBG->startAni();
  object()->alpha = 0;
}

void QuanAni::hit() {
  Object* o = object();
  o->alpha = 1;
  Tween::scale(o, Vec2{initScale, initScale} * 0.75f, 0.1f);
  Tween::alpha(o, 0.75f, 0.1f, [o = Ref<Object>(o)] {
    if (o) o->destroy();
  });
  clickOf(*this).m_oBG->startAni();
}

Object* QuanManage::make(Object* parent, Vec2 place, std::function<void(bool)> result) {
  Object* ring = Object::copy(m_oQGo, parent);
  ring->setPosition(place);
  ring->need<QuanClick>().m_oResult = std::move(result);
  return ring;
}

void QuanManage::createQuan() {
  if (m_bIsCreate) return;
  m_bIsCreate = true;
  delay(0.5f, [this] {
    make(object(), {0, -20}, [self = Ref<QuanManage>(this)](bool hit) {
      if (self) self->m_bIsCreate = false;
      if (PlayerControl* player = PlayerControl::GI().get()) player->HXYJ_End(hit);
    });
  });
}

void QuanManage::clear() {
  cancelAll();
  m_bIsCreate = false;
  object()->destroyChildren();
}

void QuanManage::createQuan4Kuang(Object* ore, std::function<void(bool)> result) {
  // The ring takes only the taps on its own ore: the next one may come up while it runs.
  make(ore, {}, std::move(result))->need<TouchArea>().size = ore->need<TouchArea>().size;
}
