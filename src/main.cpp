#include "core/game_lock.h"
#include "engine/app.h"

int main(int count, char** words) {
  AppOptions options;
  if (!readOptions(count, words, options)) return 2;
  markMainThread();
  setFrameGuard([](const std::function<void()>& frame) {
    GameLock state;
    frame();
  });
  return runApp(options);
}
