#include "core/deployment.h"
#include "core/game_lock.h"
#include "core/http.h"
#include "core/random.h"
#include "engine/app.h"
#include "net/login/loading.h"
#include "story/xxyd_ui_ma.h"

int main(int count, char** words) {
  AppOptions options;
  if (!readOptions(count, words, options)) return 2;
  if (const Text scene = deployment("first_scene")) options.firstScene = scene.str();
  if (options.firstScene == "Edit" && !options.sized) options.width *= 3;  // a panel on each side
  markMainThread();
  if (options.seed >= 0) chance::seed(uint64_t(options.seed));
  XXYD_UI_Ma::SetIsShow(options.script.empty());  // a script asks for the click guide itself
  setCloseTest(&BackStart::mayClose);
  setFrameGuard([](const std::function<void()>& frame) {
    GameLock state;
    frame();
  });
  setWaitingTest(&G_Fun::isHttpUnderWay);
  return runApp(options);
}
