#pragma once
#include <functional>

// A fight has the screen for itself: pushes, and answers to what was asked before it began, open
// their windows when it has gone. What the player asks for during the fight doesn't wait.
namespace fightGate {

// A fight takes the screen; it leaves.
void close();
void open();
bool isClosed();

// Lives while an answer or a push is handled.
class Answering {
 public:
  explicit Answering(bool isAskedInFight);
  ~Answering();
};

// True when a window has to wait; `show` then runs after the fight.
bool holds(std::function<void()> show);

}  // namespace fightGate
