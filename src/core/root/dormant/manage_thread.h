#pragma once
#include <atomic>

#include "core/nc.h"

class ManageTime;
class M_PData;
class MB_InitAction;
struct MB_RecData;

// Spreads what persons do in a day over worker threads, for the clock that runs days by itself.
// The game doesn't start it; battles that would go through it are posted directly.
//
// A day: `StartThread4Complete4Battle`, the day's battles on the main thread, `endDayBattle`,
// `StartThread4CompleteAllAction`, `StartThread4FlushData`, and the clock may end it. Jobs hold the
// game's lock. One that fails is logged and counts as finished.
class ManageThread : public Counted {
 public:
  static Ptr<ManageThread> GI() { return sManageThread.lock(); }
  void start(const Ref<ManageTime>& clock);
  int getThreadNum() const { return ThreadNum; }
  // The slot of the job that calls, from 0; the main thread comes behind the last one.
  int getCurThreadIdx() const;

  // Loads the tables of the day plan and the persons, then posts "isThreadLoadEnd".
  void StartThread4PreLoad();
  // Persons prepare their battles; then `startDayBattle` is posted.
  void StartThread4Complete4Battle();
  // Persons complete their day, each slot a share of them, and then plan the next one.
  void StartThread4CompleteAllAction();
  // Persons plan the next day; the last slot lets this one end.
  void StartThread4FlushData();
  // Hands a battle to the battle manager, or ends one at once.
  static void StartThread4OneBattle(const Ptr<MB_RecData>& _d);
  static void StartThread4BatlleImmediatelyEnd(const Ptr<MB_InitAction>& _init);

  struct Slice {
    int from, count;
  };
  // The share of slot `k`; the last one takes what is left over.
  static Slice slice(int k, int workers, int persons);

 private:
  // Runs `job` on a worker under the game's lock, unless the clock has gone by then.
  void queue(const char* what, std::function<void()> job);
  // Runs `work` for every person, and `end` when the last slot has finished.
  void pass(const char* what, std::atomic<int>& finished, const std::function<void(M_PData&)>& work,
            const std::function<void()>& end);
  void onPreLoadItemEnd();
  void onGameSaveEnd();

  static inline Ref<ManageThread> sManageThread;
  int ThreadNum = 1;
  std::atomic<int> ThreadEndNum{0}, ThreadEndNum4Flush{0}, ThreadInitNum{0};
  Ref<ManageTime> clock_;
};
