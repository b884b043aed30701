#pragma once
#include <atomic>

#include "core/nc.h"

class ManageTime;
struct MB_RecData;

// Spreads what persons do in a day over worker threads, for the clock that runs days by itself.
// The game doesn't start it; battles that would go through it are posted directly.
class ManageThread : public Counted {
 public:
  static Ptr<ManageThread> GI() { return sManageThread; }
  void start(const Ref<ManageTime>& clock);
  int getThreadNum() const { return ThreadNum; }

  // Persons complete their day, each worker a share of them, then the day may end.
  void StartThread4CompleteAllAction();
  // Hands a battle to the battle manager.
  static void StartThread4OneBattle(const Ptr<MB_RecData>& _d);

  struct Slice {
    int from, count;
  };
  // The share of worker `k`; the last one takes what is left over.
  static Slice slice(int k, int workers, int persons);

 private:
  static inline Ptr<ManageThread> sManageThread;
  int ThreadNum = 1;
  std::atomic<int> ThreadEndNum{0};
  Ref<ManageTime> clock_;
};
