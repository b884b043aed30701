// How long a player waits: for the game to start, and for a day to end.
#include <benchmark/benchmark.h>

#include "base/log.h"
#include "core/root/manage.h"
#include "core/time_manage.h"
#include "data/game_data_load.h"
#include "data/manage_save.h"
#include "data/start_up.h"
#include "engine/scene.h"
#include "engine/services.h"
#include "persons/rules/manage_person.h"

namespace {

void startUp() {
  startStores();
  GameDataLoad::GI().Again();
  startManagers([] {});
}

// With all tables; at most 300 ms.
void StartUp(benchmark::State& state) {
  setLogLevel(LogLevel::Error);
  platform::setDataFolder("/tmp/lumvael-bench");
  for (auto _ : state) startUp();
}

// The night after a day, with the automatic save; at most 33 ms, however long the game has run.
void DayEnd(benchmark::State& state) {
  setLogLevel(LogLevel::Error);
  platform::setDataFolder("/tmp/lumvael-bench");
  Scene::GI().load("Map");
  for (int i = 0; i < 60; ++i) Scene::GI().step(1 / 60.f);
  ManageSave::GI()->DeleteData();
  Manage::GI()->ResetData();
  Manage::GI()->WS_GetSD("");
  const int day = int(state.range(0));
  for (int i = 1; i < day; ++i) TimeManage::GI().DayEnd();
  for (auto _ : state) {
    TimeManage::GI().SetTime(1, 1, day);
    TimeManage::GI().DayEnd();
  }
}

}  // namespace

BENCHMARK(StartUp)->Unit(benchmark::kMillisecond);
BENCHMARK(DayEnd)->Arg(1)->Arg(30)->Unit(benchmark::kMillisecond);
