#pragma once
#include "engine/widget.h"

// The battle's mode button: tapping a fighter attacks him, tells about him, or the player's
// fighters act by themselves.
class ModeChangeClick : public Component {
 public:
  enum Mode { Attack, Observe, Automatic };
  Ref<Label> m_oL;
  int isMode = Attack;

  void Updata();
  void setIsAutoMode(bool b);
  void onCreate() override { Updata(); }
  void onClick() override;
  COMPONENT(ModeChangeClick, m_oL)
};
