#pragma once
#include <mutex>

// The one lock on the state of the game. The main thread holds it while a frame's logic runs;
// handlers of HTTP replies take it on their worker before they touch records, saves or managers.
// Never wait for a thread, a file or a reply while holding it.
std::recursive_mutex& gameStateLock();

struct GameLock : std::lock_guard<std::recursive_mutex> {
  GameLock() : lock_guard(gameStateLock()) {}
};

// The thread that owns the scene. `markMainThread` is called by it once, at the program's start.
void markMainThread();
bool IsMainThread();
