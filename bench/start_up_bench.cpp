// How long a player waits: for the game to start, and for a day to end.
#include <benchmark/benchmark.h>

#include "base/files.h"
#include "bench_game.h"
#include "core/time_manage.h"
#include "data/game_data_load.h"
#include "data/start_up.h"

namespace {

// With all tables; at most 300 ms.
void StartUp(benchmark::State& state) {
  resetGame();
  for (auto _ : state) {
    startStores();
    GameDataLoad::GI().Again();
    startManagers([] {});
  }
}

// The end of a story day with its automatic save; at most 33 ms, however long the game has run.
// `isSynced` also waits until the save is on the disk, which the frame doesn't.
void DayEnd(benchmark::State& state, bool isSynced) {
  enterStory();
  const int day = int(state.range(0));
  for (int i = 1; i < day; ++i) TimeManage::GI().DayEnd();
  for (auto _ : state) {
    TimeManage::GI().SetTime(1, 1, day);
    TimeManage::GI().DayEnd();
    if (!isSynced) state.PauseTiming();
    finishWrites();
    if (!isSynced) state.ResumeTiming();
  }
}

// The end of the month that leads into day 901, with the rival's attack and the save; at most 33
// ms.
void MonthEnd(benchmark::State& state) {
  enterStory();
  TimeManage& calendar = TimeManage::GI();
  while (calendar.getTimeD()->getNum() < 871) calendar.DayEnd();
  for (auto _ : state) {
    calendar.SetTime(3, 6, 1);
    calendar.DayEnd();
    state.PauseTiming();
    finishWrites();
    state.ResumeTiming();
  }
}

}  // namespace

BENCHMARK(MonthEnd)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(StartUp)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DayEnd, frame, false)
    ->Arg(1)
    ->Arg(30)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();
BENCHMARK_CAPTURE(DayEnd, synced, true)
    ->Arg(1)
    ->Arg(30)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();
