#pragma once
#include <atomic>

#include "core/nc.h"

class ManageTime;
class M_PData;
class MB_InitAction;
struct MB_RecData;

// Spreads what persons do in a day over worker threads, for the clock that runs days by itself.
// The game doesn't start it; battles that would go through it are posted directly.
class ManageThread : public Counted {
 public:
  static Ptr<ManageThread> GI() { return sManageThread; }
  void start(const Ref<ManageTime>& clock);
  int getThreadNum() const { return ThreadNum; }
  // The number of the worker that calls, from 0; the main thread comes behind the last one.
  int getCurThreadIdx() const;

  // Lets the battles of the day begin; when they are over, the persons complete it.
  static void StartThread4Complete4Battle() { NC::DC().Post(NC_Msg::startDayBattle); }
  // Persons complete their day, each worker a share of them, and then plan the next one.
  void StartThread4CompleteAllAction();
  // Persons plan the next day; the last worker lets this one end.
  void StartThread4FlushData();
  // Hands a battle to the battle manager, or ends one at once.
  static void StartThread4OneBattle(const Ptr<MB_RecData>& _d);
  static void StartThread4BatlleImmediatelyEnd(const Ptr<MB_InitAction>& _init);

  struct Slice {
    int from, count;
  };
  // The share of worker `k`; the last one takes what is left over.
  static Slice slice(int k, int workers, int persons);

 private:
  // Runs `work` for every person, and `end` when the last worker has finished.
  void pass(std::atomic<int>& finished, const std::function<void(M_PData&)>& work,
            const std::function<void()>& end);

  static inline Ptr<ManageThread> sManageThread;
  int ThreadNum = 1;
  std::atomic<int> ThreadEndNum{0}, ThreadEndNum4Flush{0};
  Ref<ManageTime> clock_;
};
