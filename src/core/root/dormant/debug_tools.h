#pragma once
#include "core/nc.h"
#include "engine/widget.h"

// What developers look at while the game runs. Nothing here changes the game.
class D_Fun {
 public:
  static D_Fun& GI();
  // Marks the calling thread as the one under test.
  void setIsDebugTest(bool b);
  bool getIsDebugTest() const { return isTestDebug; }
  bool getIsInDebugThread() const;
  // Logs, a second later, how many data records live; the first call begins to remember them.
  void DebugBDInfo();
  // Logs the person with the number 2 and shows him on the person table.
  void PersonInfoShow4Table();
  void test() { NC::DC().Post(NC_Msg::Click_Time); }
  // Moves `m_oDebugGO` to its parent's origin.
  void initTest();

  Ref<Object> m_oDebugGO;

 private:
  std::atomic<bool> isTestDebug{false};
  std::atomic<size_t> threadID{0};
};

// Writes the frames per second into the label beside it. It can also follow an object, as a camera
// would; of the place behind that one a flat scene shows only what lies sideways.
class ShowFPS : public Component {
 public:
  float f_UpdateInterval = 0.5f;
  float f_Fps = 0;
  bool IsFollowCamera = false;
  Ref<Object> target;
  float distance = 10;
  float rotationDamping = 3;  // how fast it turns with the target

  void onStart() override;
  void onUpdate() override;
  void onLateUpdate() override;
  COMPONENT(ShowFPS, f_UpdateInterval, IsFollowCamera, target, distance, rotationDamping)

 private:
  double f_LastInterval = 0;
  int i_Frames = 0;
};

class Debug_TestBtn : public Component {
 public:
  void onClick() override { D_Fun::GI().DebugBDInfo(); }
  COMPONENT(Debug_TestBtn)
};

// Reads the day files of the world-event log, when there is such a log.
class Debug_TestDateBtn : public Component {
 public:
  void onClick() override;
  COMPONENT(Debug_TestDateBtn)
};

// Logs the notifications that it is subscribed to.
class Test : public Component {
 public:
  void printShow(const Notification& note) const;
  COMPONENT(Test)
};
