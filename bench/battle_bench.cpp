// How fast fights are that nobody watches, and that the hundredth costs no more than the first.
#include <benchmark/benchmark.h>

#include "battle/manager_battle.h"
#include "battle/rules/calculate.h"
#include "bench_game.h"
#include "core/random.h"
#include "core/root/manage.h"
#include "data/manage_save.h"
#include "engine/object.h"
#include "persons/rules/manage_person.h"

namespace {

void begin() {
  resetGame();
  Manage::m_uNowChapter = 1;
  ManagePerson::GI()->LoadDataByString("", "", false);
  ManageSave::GI()->init();
  Object::create("fights")->add<ManagerBattle>();
}

// Five against five, chosen at random; the answer is the number of actions.
int fight() {
  Ptr<MB_RecData> rec = New;
  rec->sRecBattleName = "bench";
  for (int i = 0; i < 10; ++i) {
    Ptr<M_PData> person = ManagePerson::GI()->getRandomPersonD();
    person->m_uPD_NowHP = person->m_uPD_NowMP = -1;
    Ptr<BattleRoleData> d = Calculate::getBRD_ByPData(person, true);
    d->m_bIsPlayerC = false;
    d->m_bIsLeft = i < 5;
    d->m_uIdx = i % 5;
    rec->m_aryRunRoleD.add(d);
  }
  NC::DC().Post(NC_Msg::BattleReload, {}, rec);
  return rec->m_arySequenceAction.count();
}

// The argument: how many fights went before.
void Fight(benchmark::State& state) {
  begin();
  for (int64_t i = 0; i < state.range(0); ++i) fight();
  int64_t actions = 0;
  for (auto _ : state) {
    state.PauseTiming();
    chance::seed(1);
    state.ResumeTiming();
    actions += fight();
  }
  state.counters["actions"] = benchmark::Counter(double(actions), benchmark::Counter::kIsRate);
}

}  // namespace

BENCHMARK(Fight)->Arg(0)->Arg(1000)->Unit(benchmark::kMicrosecond);
