#pragma once
#include "ui/nc_parent.h"

struct WS_FreeJZ_TongFangRC;

// The hooks of a client that plays by itself with one test account after another. No scene carries
// it; the script word `autotest` adds it.
class ManageTest : public NC_Parent {
 public:
  // Made when there is none.
  static ManageTest& GI();
  // With the switch `isTest`, opens the player's battle panel. Always false.
  bool OnStart();
  // A handler of 450 that also moves on to the next account.
  static void WS_FreeJZ_TongFangFun(const WS_FreeJZ_TongFangRC& reply);
  // Asks for the next account, and returns to the start screen at the answer.
  static void WS_FreeTest_GetNextUid();

  int num = 0;

  void onCreate() override { m_sManageTest = this; }
  void onStart() override;
  COMPONENT(ManageTest)

 private:
  // The place for what a test does every 1.5 s.
  void timer_Elapsed() {}

  static inline Ref<ManageTest> m_sManageTest;
  static inline Ref<ManageTest> m_oMBTimer;  // the instance that runs the timer
};
