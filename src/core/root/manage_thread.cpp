#include "core/root/manage_thread.h"

#include <algorithm>
#include <thread>

#include "base/log.h"
#include "battle/mb_rec_data.h"
#include "core/game_lock.h"
#include "core/loom.h"
#include "core/root/manage_time.h"
#include "persons/manage_person.h"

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

void ManageThread::StartThread4CompleteAllAction() {
  ThreadEndNum = 0;
  const int day = clock_->getTimeNumber();
  const List<Ptr<M_PData>> persons = ManagePerson::GI()->getPDList4ID();
  for (int k = 0; k < ThreadNum; ++k) {
    const Slice s = slice(k, ThreadNum, persons.count());
    std::thread([self = Ptr<ManageThread>(this), persons, s, day] {
      try {
        GameLock state;
        for (int i = s.from; i < s.from + s.count; ++i) persons[i]->m_uXL_FlushTime = day;
        // The last one to finish lets the day end.
        if (++self->ThreadEndNum == self->ThreadNum && self->clock_) self->clock_->isThreadEnd = true;
      } catch (...) {
        logCaught("a worker of the day");
      }
    }).detach();
  }
}

void ManageThread::StartThread4OneBattle(const Ptr<MB_RecData>& _d) {
  auto post = [_d] { NC::DC().Post(NC_Msg::BattleReload, nullptr, _d); };
  if (IsMainThread()) return post();
  Loom::QueueOnMainThread(post);
}
