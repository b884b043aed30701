#pragma once
#include <mutex>

#include "base/fields.h"

// Carries work to the main thread. Any thread queues an action; it runs at the end of the frame.
// The component lives in the main scene; without one, what is queued is dropped.
class Loom : public Counted {
 public:
  // `time` is no duration but names a queue: 0 runs at the end of the frame, 1 (what views show
  // of a person) when `runHeroUIFlush` is posted, 2 is the battles' own. Others are dropped.
  static void QueueOnMainThread(std::function<void()> action, float time = 0);
  static Ref<Loom> GI();
  // Runs an action at once, on the calling thread; an error in it is only logged.
  static void RunAction(const std::function<void()>& action);

  bool isHaveBattleRun();
  void onRunBattleActionFlush() { run(_BattleDelayed, "battle action"); }
  // How many view updates wait for their flush.
  int waitingViews();

  // Called by the loop that owns the queue: `LoomPump` in the game, or a server's loop.
  void open();
  void close();
  void listen();
  void flushIfFull();
  void runFrame();

 private:
  using Actions = std::vector<std::function<void()>>;
  static void run(Actions& from, const char* what);

  static std::mutex lock_;
  Actions _actions, _delayed, _BattleDelayed;
};
