#pragma once
#include "engine/component.h"

class ConfirmWin;

// Passes the player through the platform's check of real name and age, once on a device. Whom it
// refuses can only quit. Without the service nothing happens.
class AntiAddiction : public Component {
 public:
  void handleCB(int code);
  void onStart() override;
  COMPONENT(AntiAddiction)

 private:
  void showRefusal();
  Ref<ConfirmWin> refusal_;
};
