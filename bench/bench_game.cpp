#include "bench_game.h"

#include "base/log.h"
#include "core/root/manage.h"
#include "data/game_data_load.h"
#include "data/manage_save.h"
#include "data/start_up.h"
#include "engine/draw/canvas.h"
#include "engine/scene.h"
#include "engine/script.h"
#include "engine/services.h"
#include "engine/widget.h"

void resetGame() {
  setLogLevel(LogLevel::Error);
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  Scene::GI().clear();
  NC::DC().Clear();
  platform::setDataFolder("/tmp/lumvael-bench/data");
  startStores();
  GameDataLoad::GI().Again();
  startManagers([] {});
  Manage::ResetData();
  ManageSave::GI()->DeleteData();
}

void enterStory() {
  resetGame();
  Scene::GI().load("Load");
  ScriptPlayer player;
  for (const char* line :
       {"see 剧情模式", "wait 1", "tap 剧情模式", "tap 跳过", "tap 确定", "see 行动力", "wait 1"}) {
    player.run(line);
  }
}

void measureDrawnFrames(benchmark::State& state, void (*before)()) {
  const auto canvas = Canvas::inMemory(720, 1280);
  // The first frame paints the pictures that later ones reuse.
  canvas->begin();
  drawScene(*canvas, Scene::GI().root());
  canvas->end();
  for (auto _ : state) {
    if (before) before();
    Scene::GI().step(1 / 60.f);
    canvas->refresh();  // or a frame equal to the last one would be skipped
    canvas->begin();
    drawScene(*canvas, Scene::GI().root());
    if (!canvas->end()) return state.SkipWithError("a frame wasn't drawn");
  }
}
