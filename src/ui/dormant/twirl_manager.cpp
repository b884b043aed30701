#include "ui/dormant/twirl_manager.h"

#include "base/log.h"
#include "base/number.h"
#include "engine/controls.h"
#include "engine/template.h"

namespace {
constexpr float kStep = 0.02f;
}

void TwirlManager::onStart() {
  // They stand apart, because this object changes its size.
  static const Ptr<Template> kButtons = Template::parse(
      "<object anchor='top left'><button name='1' text='1' box='0 0 100 50'/>"
      "<button name='0' text='0' box='100 0 100 50'/></object>",
      "twirl buttons");
  buttons_ = Object::copy(kButtons);
  const auto runs = [this](const char* button, void (TwirlManager::*step)(), float& time) {
    buttons_->find(button)->need<Button>().clicked.add(
        [self = Ref<TwirlManager>(this), step, &time] {
          if (!self) return;
          self->cancelAll();
          self->repeat(kStep, kStep, [self, step] { (self.get()->*step)(); });
          time = self->length;
        });
  };
  runs("1", &TwirlManager::StartAni, clearTime);
  runs("0", &TwirlManager::StartAni2, blurTime);
}

void TwirlManager::onDestroy() {
  if (buttons_) buttons_->destroy();
}

void TwirlManager::StartAni() {
  logInfo(toText(m_uAngle));
  if (m_uAngle < -360) m_uAngle = 0;
  turn(-8);
}

void TwirlManager::StartAni2() {
  logInfo(toText(m_uAngle));
  if (m_uAngle > 0) m_uAngle = -360;
  turn(8);
}

void TwirlManager::turn(int by) {
  m_uAngle += by;
  shownAngle = float(m_uAngle);
  const float size = float(m_uAngle % 360) / 360 + 1;
  object()->setScale({size, size});
}
