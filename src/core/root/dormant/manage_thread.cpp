#include "core/root/dormant/manage_thread.h"

#include <algorithm>
#include <thread>

#include "base/log.h"
#include "battle/rules/mb_init_action.h"
#include "battle/rules/mb_rec_data.h"
#include "core/game_lock.h"
#include "core/loom.h"
#include "core/not_built.h"
#include "core/root/dormant/manage_time.h"
#include "persons/rules/manage_person.h"

static thread_local int workerIdx = -1;

void ManageThread::start(const Ref<ManageTime>& clock) {
  sManageThread = this;
  clock_ = clock;
  ThreadNum = std::max(1, int(std::thread::hardware_concurrency()));
  NC::DC().AddO({NC_Msg::endDayBattle,
                 [this](const Notification&) { StartThread4CompleteAllAction(); }, this});
}

ManageThread::Slice ManageThread::slice(int k, int workers, int persons) {
  const int share = persons / workers;
  return {k * share, k == workers - 1 ? persons - k * share : share};
}

int ManageThread::getCurThreadIdx() const {
  if (IsMainThread()) return ThreadNum;
  if (workerIdx < 0) throw GameError("this thread is no worker of the day");
  return workerIdx;
}

void ManageThread::pass(std::atomic<int>& finished, const std::function<void(M_PData&)>& work,
                        const std::function<void()>& end) {
  finished = 0;
  const List<Ptr<M_PData>> persons = ManagePerson::GI()->getPDList4ID();
  for (int k = 0; k < ThreadNum; ++k) {
    std::thread([self = Ptr<ManageThread>(this), k, persons, &finished, work, end] {
      workerIdx = k;
      try {
        GameLock state;
        const Slice s = slice(k, self->ThreadNum, persons.count());
        for (int i = s.from; i < s.from + s.count; ++i) work(*persons[i]);
        if (++finished == self->ThreadNum) end();
      } catch (...) {
        logCaught("a worker of the day");
      }
    }).detach();
  }
}

void ManageThread::StartThread4CompleteAllAction() {
  if (!clock_) return;
  pass(
      ThreadEndNum, [day = clock_->getTimeNumber()](M_PData& pd) { pd.m_uXL_FlushTime = day; },
      [this] { StartThread4FlushData(); });
}

void ManageThread::StartThread4FlushData() {
  pass(
      ThreadEndNum4Flush,
      [](M_PData&) { notBuilt("a person's plan for the next day (ManageAction)"); },
      [this] {
        ManageTime::printTimeInterval("goThread4FlushData");
        if (clock_) clock_->isThreadEnd = true;
      });
}

void ManageThread::StartThread4OneBattle(const Ptr<MB_RecData>& _d) {
  auto post = [_d] { NC::DC().Post(NC_Msg::BattleReload, nullptr, _d); };
  if (IsMainThread()) return post();
  Loom::QueueOnMainThread(post);
}

void ManageThread::StartThread4BatlleImmediatelyEnd(const Ptr<MB_InitAction>& _init) {
  Loom::QueueOnMainThread([_init] { _init->batlleImmediatelyEnd(); });
}
