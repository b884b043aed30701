#pragma once
#include "engine/object.h"

// The screen of the scene "Splash", with which developers try out a machine: it asks the system for
// threads and waits for a tap, which leads on to the empty scene "xiuZhen".
class Splash : public Component {
 public:
  void test();   // leads on without a tap
  Text m_sPath;  // where the assets lie
  bool isClick = false;
  void onStart() override;
  void onClick() override;
  COMPONENT(Splash)
};
