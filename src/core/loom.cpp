#include "core/loom.h"

#include "base/log.h"
#include "core/game_lock.h"
#include "core/nc.h"

std::mutex Loom::lock_;

namespace {

Ref<Loom> _current;  // read and changed under Loom's lock

// So many view updates may pile up before they are run without being asked for.
constexpr int kManyViews = 2000;

}  // namespace

Ref<Loom> Loom::GI() {
  std::lock_guard guard(lock_);
  return _current;
}

void Loom::QueueOnMainThread(std::function<void()> action, float time) {
  std::lock_guard guard(lock_);
  Loom* loom = _current.get();
  if (!loom) return;
  if (time == 0) loom->_actions.push_back(std::move(action));
  if (time == 1) loom->_delayed.push_back(std::move(action));
  if (time == 2) loom->_BattleDelayed.push_back(std::move(action));
}

void Loom::RunAction(const std::function<void()>& action) {
  try {
    action();
  } catch (...) {
    logCaught("RunAction");
  }
}

bool Loom::isHaveBattleRun() {
  std::lock_guard guard(lock_);
  return !_BattleDelayed.empty();
}

int Loom::waitingViews() {
  std::lock_guard guard(lock_);
  return int(_delayed.size());
}

void Loom::open() {
  std::lock_guard guard(lock_);
  _current = this;
}

void Loom::listen() {
  NC::DC().AddO({NC_Msg::runHeroUIFlush,
                 [this](const Notification&) { run(_delayed, "view update"); }, this});
}

void Loom::flushIfFull() {
  if (waitingViews() > kManyViews) NC::DC().Post(NC_Msg::runHeroUIFlush, this);
}

void Loom::close() {
  std::lock_guard guard(lock_);
  if (_current == this) _current = nullptr;
}

void Loom::runFrame() {
  if (GI() == this) run(_actions, "queued action");
}

// Takes the whole queue and runs it in order. What is queued meanwhile waits for the next time;
// an action that fails doesn't keep the others from running.
void Loom::run(Actions& from, const char* what) {
  Actions batch;
  {
    std::lock_guard guard(lock_);
    batch.swap(from);
  }
  for (const auto& action : batch) {
    GameLock state;
    try {
      action();
    } catch (...) {
      logCaught(what);
    }
  }
}
