#include "core/root/dormant/manage_thread.h"

#include <algorithm>
#include <thread>

#include "base/log.h"
#include "battle/dormant/day_battles.h"
#include "battle/rules/battles.h"
#include "battle/rules/br_buff.h"
#include "battle/rules/mb_init_action.h"
#include "core/dormant/worker_pool.h"
#include "core/game_lock.h"
#include "core/loom.h"
#include "core/root/dormant/manage_time.h"
#include "craft/rules/lian_qi_ma.h"
#include "data/dormant/manage_equipment.h"
#include "data/dormant/manage_rumors.h"
#include "data/game_data_load.h"
#include "data/manage_explains.h"
#include "data/manage_goods.h"
#include "data/manage_life_skills.h"
#include "data/manage_wu_gong.h"
#include "persons/rules/dormant/manage_action.h"
#include "persons/rules/dormant/manage_event.h"
#include "persons/rules/manage_person.h"
#include "trade/rules/dormant/manage_market.h"

namespace {

thread_local int workerIdx = -1;

struct PreLoadStep {
  const char* name;
  void (*run)();
};

// The first steps repeat those of the game's start-up, so what these derive is derived again.
constexpr PreLoadStep kPreLoadTables[] = {
    {"ManageGoods::onStart", [] { MG::ManageGoods::GI()->onStart(); }},
    {"ManageExplains::onStart", [] { ME::ManageExplains::GI()->onStart(); }},
    {"ManageWuGong::onStart", [] { ManageWuGong::GI()->onStart(); }},
    {"LianQi_Ma::OnStart", [] { make<LianQi_Ma>()->OnStart(); }},
    {"ManageExplains::GameInitEnd", [] { ME::ManageExplains::GI()->GameInitEnd(); }},
    {"ManageLifeSkills::onStart", [] { ManageLifeSkills::GI()->onStart(); }},
    {"ManageRumors::onStart", [] { ManageRumors::GI()->onStart(); }},
    {"ManageEquipment::onStart", [] { ManageEquipment::GI()->onStart(); }},
    {"ManageBattleBuff::onStart", [] { ManageBattleBuff::GI().onStart(); }},
    {"ManageEvent::onStart", [] { ManageEvent::GI()->onStart(); }},
    {"ManageAction::startByData",
     [] {
       ManageAction::GI()->startByData("");
       ManageTime::printTimeInterval("goThread4PreLoadJson");
       ManageAction::GI()->initOver();
     }},
    {"Battles::initMBR", [] { Battles::initMBR(); }},
    {"ManageEvent::init", [] { ManageEvent::GI()->init(); }},
};

// Runs `work` for each of some persons; one who fails doesn't stop the others.
void forPersons(const char* what, const List<Ptr<M_PData>>& persons, ManageThread::Slice share,
                const std::function<void(M_PData&)>& work) {
  for (int i = share.from; i < share.from + share.count; ++i) {
    try {
      work(*persons[i]);
    } catch (...) {
      logCaught(what);
    }
  }
}

}  // namespace

void ManageThread::start(const Ref<ManageTime>& clock) {
  sManageThread = this;
  clock_ = clock;
  ThreadNum = std::max(1, int(std::thread::hardware_concurrency()));
  NC::DC().AddO({NC_Msg::endDayBattle,
                 [this](const Notification&) { StartThread4CompleteAllAction(); }, this});
  NC::DC().AddO({NC_Msg::GameSaveEnd, [this](const Notification&) { onGameSaveEnd(); }, this});
}

void ManageThread::onGameSaveEnd() {
  const Ref<DayBattles> battles = DayBattles::GI();
  if (!battles || !battles->getIsHaveBattle4Thread()) StartThread4CompleteAllAction();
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

void ManageThread::queue(const char* what, std::function<void()> job) {
  WorkerPool::GI().queue(what, [link = Ref<ManageThread>(this), job = std::move(job)] {
    const GameLock state;
    const Ptr<ManageThread> self = link.lock();
    if (self && self->clock_) job();
  });
}

void ManageThread::StartThread4PreLoad() {
  ThreadInitNum = 0;
  queue("goThread4PreLoadJson", [this] {
    for (const PreLoadStep& step : kPreLoadTables) G_Fun::loadGuarded(step.name, step.run);
    onPreLoadItemEnd();
  });
  queue("goThread4PreLoadPD", [this] {
    G_Fun::loadGuarded("ManagePerson::onStart", [] { ManagePerson::GI()->onStart(); });
    ManageMarket::GI();
    clock_->initCalendarData();
    ManageTime::printTimeInterval("goThread4PreLoadPD");
    onPreLoadItemEnd();
  });
}

void ManageThread::onPreLoadItemEnd() {
  if (++ThreadInitNum != 2) return;
  ManageTime::printTimeInterval("StartEnd0");
  ManageTime::printTimeInterval("StartEnd1");
  Loom::QueueOnMainThread([] {
    ManageTime::printTimeInterval("StartEnd2");
    ManageAction::GI()->initTimeData();
    NC::DC().Post(NC_Msg::InitGameMsg, {}, "isThreadLoadEnd");
  });
}

void ManageThread::pass(const char* what, std::atomic<int>& finished,
                        const std::function<void(M_PData&)>& work,
                        const std::function<void()>& end) {
  finished = 0;
  const List<Ptr<M_PData>> persons = ManagePerson::GI()->getPDList4ID().copy();
  for (int k = 0; k < ThreadNum; ++k) {
    queue(what, [this, what, k, persons, &finished, work, end] {
      workerIdx = k;
      forPersons(what, persons, slice(k, ThreadNum, persons.count()), work);
      workerIdx = -1;
      if (++finished == ThreadNum) end();
    });
  }
}

void ManageThread::StartThread4Complete4Battle() {
  static constexpr char kWhat[] = "completeAllAction4Battle";
  queue(kWhat, [] {
    const List<Ptr<M_PData>>& persons = ManagePerson::GI()->getPDList4ID();
    forPersons(kWhat, persons, {0, persons.count()}, &M_PData::completeAllAction4Battle);
    NC::DC().Post(NC_Msg::startDayBattle);
  });
}

void ManageThread::StartThread4CompleteAllAction() {
  const auto complete = [this](M_PData& pd) {
    pd.completeAllAction();
    pd.m_uXL_FlushTime = clock_->getTimeNumber();
  };
  pass("completeAllAction", ThreadEndNum, complete, [this] { StartThread4FlushData(); });
}

void ManageThread::StartThread4FlushData() {
  const auto plan = [this](M_PData& pd) { pd.flushDPA(*clock_->getNowTimeNextDay()); };
  pass("flushData4CompleteEnd", ThreadEndNum4Flush, plan, [this] {
    ManageTime::printTimeInterval("goThread4FlushData");
    clock_->isThreadEnd = true;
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
