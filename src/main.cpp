#include "core/game_lock.h"
#include "core/http.h"
#include "core/random.h"
#include "engine/app.h"

int main(int count, char** words) {
  AppOptions options;
  if (!readOptions(count, words, options)) return 2;
  markMainThread();
  if (options.seed >= 0) chance::seed(uint64_t(options.seed));
  setFrameGuard([](const std::function<void()>& frame) {
    GameLock state;
    frame();
  });
  setWaitingTest(&G_Fun::isHttpUnderWay);
  return runApp(options);
}
