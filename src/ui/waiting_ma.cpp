#include "ui/waiting_ma.h"

#include "engine/clock.h"
#include "engine/touch.h"
#include "ui/ui_manage.h"

void WaitingMa::SetIsCreate(bool b) {
  if (m_sWaitingMa) m_sWaitingMa->end();
  m_sWaitingMa = this;
  isCreate = b;
}

void WaitingMa::onStart() {
  iniA = m_oBG_Go->alpha;
  m_oBG_Go->alpha = 0.01f;
  m_oQuanGo->object()->alpha = 0;
  delay(0.35f, [this] { show(); });
  delay(kPatience, [this] { TimeOver(); });
}

void WaitingMa::onUpdate() {
  Object* ring = m_oQuanGo->object();
  ring->setRotation(ring->rotation() - 240 * gameClock::realDelta());
}

void WaitingMa::show() {
  m_oBG_Go->alpha = iniA;
  m_oQuanGo->object()->alpha = 1;
}

void WaitingMa::TimeOver() {
  if (Ref<UIManage> manage = UIManage::GI()) {
    manage->ShowCenterText("连接超时，请检查网络或重新连接");
  }
  end();
}

void WaitingMa::end() {
  if (!isRemove) return;
  touch::answerClicked();
  if (m_sWaitingMa == this) m_sWaitingMa = nullptr;
  object()->destroy();
}
