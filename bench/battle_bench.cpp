// How fast fights are that nobody watches, and that the hundredth costs no more than the first.
#include <benchmark/benchmark.h>

#include "battle/rules/calculate.h"
#include "battle/rules/fight.h"
#include "bench_game.h"
#include "core/random.h"
#include "core/root/manage.h"
#include "data/manage_save.h"
#include "persons/rules/manage_person.h"

namespace {

void begin() {
  resetGame();
  Manage::m_uNowChapter = 1;
  ManagePerson::GI()->LoadDataByString("", "", false);
  ManageSave::GI()->init();
}

// Five against five, chosen at random; returns the number of actions.
int fight() {
  Ptr<MB_RecData> rec = New;
  rec->sRecBattleName = "bench";
  List<Ptr<M_PData>> persons = ManagePerson::GI()->getRunningPD().values();
  for (int i = 0; i < 10; ++i) {
    const Ptr<M_PData> person = persons[chance::next(0, persons.count())];
    persons.remove(person);
    person->m_uPD_NowHP = person->m_uPD_NowMP = -1;
    Ptr<BattleRoleData> d = Calculate::getBRD_ByPData(person, true);
    d->m_bIsPlayerC = false;
    d->m_bIsLeft = i < 5;
    d->m_uIdx = i % 5;
    rec->m_aryRunRoleD.add(d);
  }
  Fight one(rec, 1);
  one.finish();
  return one.steps();
}

// The argument: how many fights went before.
void WholeFight(benchmark::State& state) {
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

BENCHMARK(WholeFight)->Arg(0)->Arg(1000)->Unit(benchmark::kMicrosecond);
