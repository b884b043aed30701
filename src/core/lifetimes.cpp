#include "core/lifetimes.h"

#include <deque>

#include "core/game_lock.h"

namespace {

// Never destroyed: variables of other files register before main begins.
std::deque<std::function<void()>>& endings(Life life) {
  static auto* all = new std::deque<std::function<void()>>[3];
  return all[int(life)];
}

}  // namespace

bool whenEnds(Life life, std::function<void()> action) {
  endings(life).push_back(std::move(action));
  return true;
}

void endLife(Life life) {
  GameLock state;
  if (life != Life::Trial) endLife(Life(int(life) - 1));
  // By index: what an action uses for the first time registers, too.
  for (size_t i = 0; i < endings(life).size(); ++i) endings(life)[i]();
}
