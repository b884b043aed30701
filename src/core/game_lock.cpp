#include "core/game_lock.h"

#include <atomic>
#include <thread>

namespace {
// Static construction runs on the main thread.
std::atomic<std::thread::id> mainThread{std::this_thread::get_id()};
}  // namespace

std::recursive_mutex& gameStateLock() {
  static auto* lock = new std::recursive_mutex;
  return *lock;
}

void markMainThread() { mainThread = std::this_thread::get_id(); }
bool IsMainThread() { return mainThread.load() == std::this_thread::get_id(); }
