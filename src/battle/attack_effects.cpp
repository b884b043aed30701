#include "battle/attack_effects.h"

#include <cmath>

#include "core/kv.h"
#include "engine/draw/canvas.h"
#include "engine/tween.h"
#include "progression/rules/wu_xing_data.h"

namespace {

float rate() { return KV::GI().m_fBattleRate; }

// A glowing stroke of changing width, laid in dots: they leave no seams. `at` and `width` take how
// far it has come, from 0 to 1.
template <class At, class Width>
void drawStroke(Canvas& canvas, const At& at, const Width& width, float from, float to,
                const Colour& colour, float alpha) {
  constexpr int kDots = 96;
  for (int i = int(from * kDots); i <= int(to * kDots); ++i) {
    const float t = float(i) / kDots;
    canvas.fillCircle(at(t), width(t) * 1.3f, colour.faded(0.05f * alpha));
  }
  for (int i = int(from * kDots); i <= int(to * kDots); ++i) {
    const float t = float(i) / kDots;
    canvas.fillCircle(at(t), width(t) / 2, Colour{1, 1, 1, alpha});
  }
}

// Three of them, that bend towards the right.
void drawClaws(Canvas& canvas, Point middle, const Colour& colour, float alpha) {
  for (float row : {-1.f, 0.f, 1.f}) {
    drawStroke(
        canvas,
        [&](float t) {
          return Point{middle.x - 34 + 68 * t,
                       middle.y + 13 * row + 11 * std::sin(t * 3.1416f) - 10 * t - 8};
        },
        [](float t) { return 8 - 7 * t; }, 0, 1, colour, alpha);
  }
}

void breathe(Object* o, Vec2 from, Vec2 to, float seconds) {
  o->setScale(from);
  Tween* t = Tween::scale(o, to, seconds);
  t->pingPong = true;
  t->ease = Tween::EaseInOut;
}

}  // namespace

void BladeShape::draw(Canvas& canvas, float alpha) {
  Rect r = bounds();
  if (isClaws) return drawClaws(canvas, r.centre(), colour, alpha);
  float y = r.y + r.height / 2, guard = r.x + r.width * 0.22f;
  Point tip{r.right(), y};
  canvas.line({guard, y}, tip, r.height, colour.faded(0.22f * alpha));
  canvas.line({guard, y}, tip, r.height * 0.5f, colour.faded(0.5f * alpha));
  canvas.line({guard, y}, tip, r.height * 0.2f, Colour{1, 1, 1, alpha});
  canvas.line({r.x, y}, {guard, y}, r.height * 0.28f, palette::gold.faded(alpha));
  canvas.line({guard, y - r.height * 0.5f}, {guard, y + r.height * 0.5f}, r.height * 0.2f,
              palette::gold.faded(alpha));
}

void SlashShape::draw(Canvas& canvas, float alpha) {
  const Rect r = bounds();
  const float shown = std::min(value * 1.6f, 1.f);          // how far the arc has come
  const float gone = std::max(value - 0.35f, 0.f) / 0.65f;  // how much of its tail is gone
  drawStroke(
      canvas,
      [&](float t) {
        const float angle = 2.5f - 3.3f * t;
        return Point{r.x + r.width / 2 + std::cos(angle) * r.width / 2,
                     r.y + r.height / 2 + std::sin(angle) * r.height / 2};
      },
      [](float t) { return 2 + 9 * std::sin(t * 3.1416f); }, gone, shown, colour, alpha);
}

void SwordMoveAni::moveToPos(Vec2 pos, float time) {
  Tween* t = Tween::position(object(), pos, time, [this] { showEnd(); });
  t->startDelay = rate() * 0.5f;
  t->ease = Tween::EaseIn;
}

void SwordMoveAni::showEnd() {
  auto end = std::move(m_oShowEndCB);
  object()->destroy();
  if (end) end();
}

void SwordMoveAni::SetTweenScale(Vec2 from, Vec2 to, float t) { breathe(object(), from, to, t); }

float SwordAtkAni::seconds() const { return rate() * 0.4f; }

void SwordAtkAni::onCreate() {
  // The slash is dressed first, by whoever makes it.
  delay(0, [this] { end(); });
}

void SwordAtkAni::end() {
  Tween::progress(object(), 1, seconds(), [this] { showEnd(); })->ease = Tween::Linear;
}

void SwordAtkAni::showEnd() {
  auto done = std::move(m_oShowEndCB);
  object()->destroy();
  if (done) done();
}

void RightSwordAtkAni::onCreate() {
  delay(isRTest ? 1 : 0, [this] { end(); });
}

void RightSwordAtkAni::showEnd() {
  if (!isRTest) return SwordAtkAni::showEnd();
  object()->need<SlashShape>().value = 0;
  delay(1, [this] { end(); });
  if (m_oShowEndCB) m_oShowEndCB();
}

const Dic<Text, MoFaData>& MoFaShow::looks() {
  static const Dic<Text, MoFaData> m_dicData = {
      {"金", {{1, 1, 0, 0.5f}, "aura_metal"}},
      {"木", {{39 / 255.f, 137 / 255.f, 0, 0.5f}, "aura_life"}},
      {"水", {{20 / 255.f, 49 / 255.f, 191 / 255.f, 0.5f}, "aura_water"}},
      {"火", {{95 / 255.f, 0, 0, 0.5f}, "aura_fire"}},
      {"土", {{192 / 255.f, 73 / 255.f, 20 / 255.f, 0.5f}, "aura_earth"}},
  };
  return m_dicData;
}

const MoFaData& MoFaShow::lookOf(BR_WXType element) {
  Text name = nameOf(element);
  if (auto row = WuXingData::GI()->getDByName(name)) name = row->getShowName();
  const MoFaData* look = looks().find(name);
  return look ? *look : looks()["金"];
}

void MoFaShow::init(const BR_BaseAction& action) {
  fixRate = rate();
  BR_WXType element = action.getWXType(0);
  // The colours are meant to glow on a dark ground, so they are drawn full and lighter.
  Colour c = lookOf(element).m_oCol;
  colour_ = mix({c.r, c.g, c.b, 1}, {1, 1, 1, 1}, 0.35f);
  if (m_oGlowS) m_oGlowS->colour = colour_;
  if (m_oElementL) {
    m_oElementL->setText(element == BR_WXType::无 ? Text("法") : nameOf(element));
    m_oElementL->setColour(mix(colour_, {1, 1, 1, 1}, 0.4f));
  }
  breathe(object(), {0.9f, 0.9f}, {1.1f, 1.1f}, 0.6f);
}

void MoFaShow::StartShow() {
  delay(fixRate * 0.5f, [this] { sub(); });
}

void MoFaShow::sub() {
  float seconds = fixRate * 0.4f;
  Tween::scale(object(), {0, 0}, seconds)->pingPong = false;
  Tween::rotation(object(), 359, seconds);
  delay(seconds * 0.8f, [this] { showDaiJiEnd(); });
}

Object* MoFaShow::part(const Ptr<Template>& from, Vec2 place) {
  Object* o = Object::copy(from, object()->parent());
  o->setPosition(place);
  for (Widget* w : o->all<Widget>()) w->colour = colour_;
  return o;
}

void MoFaShow::showDaiJiEnd() {
  m_oMoFaQiuClone = part(m_oMoFaQiu, object()->position());
  Tween* t = Tween::position(m_oMoFaQiuClone.get(), m_vMoveToPos, fixRate * 0.2f,
                             [this] { showBaoZha(); });
  t->ease = Tween::EaseIn;
}

void MoFaShow::showBaoZha() {
  m_oMoFaBaoZaClone = part(m_oMoFaBaoZa, m_oMoFaQiuClone->position());
  if (m_oMoFaQiuClone) m_oMoFaQiuClone->destroy();
  delay(fixRate * 0.15f, [this] { end(); });
}

void MoFaShow::end() {
  auto done = std::move(m_oShowCB);
  object()->destroy();  // the burst ends by itself
  if (done) done();
}

void ZhenQiDun::SetNum(int num, bool isLeft) {
  m_oNumL->setText(Text("-") + num);
  if (isLeft) {
    m_oNumL->pivot.x = 1;
    m_oNumL->align = 2;
    m_oNumL->object()->setX(-m_oNumL->object()->position().x);
  }
  m_oNumL->object()->alpha = 0;
  m_oBaoS->object()->alpha = 0;
  breathe(m_oDunS->object(), {1.1f, 1.1f}, {0.9f, 0.9f}, 0.5f);
}

void ZhenQiDun::Bao() {
  m_oBaoS->object()->alpha = 1;
  m_oNumL->object()->alpha = 1;
  Tween::alpha(m_oNumL->object(), 0, 0.85f)->ease = Tween::EaseIn;
  Tween::stop(m_oDunS->object(), Tween::Scale);
  Tween::scale(m_oBaoS->object(), {1.8f, 1.8f}, 0.5f);
  Tween::alpha(m_oBaoS->object(), 0, 0.5f);
  Tween::alpha(m_oDunS->object(), 0, 0.4f);
  delay(1, [this] { object()->destroy(); });
}
