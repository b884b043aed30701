#pragma once
#include "engine/widget.h"

// The ring that turns while the game waits for the server. A quick answer ends it before it is
// seen.
class WaitingMa : public Component {
 public:
  // The current indicator; none when no request is pending.
  static Ref<WaitingMa> GI() { return m_sWaitingMa; }
  static inline Ref<WaitingMa> m_sWaitingMa;
  static constexpr float kPatience = 3.5f;  // seconds until it gives up

  // Makes this the one indicator; an older one ends.
  void SetIsCreate(bool b);
  void show();
  void TimeOver();
  void end();

  Ref<Sprite> m_oBG_Go, m_oQuanGo;
  float iniA = 1;
  bool isCreate = false, isRemove = true;

  void onStart() override;
  void onUpdate() override;
  COMPONENT(WaitingMa, m_oBG_Go, m_oQuanGo)
};
