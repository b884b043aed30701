#pragma once
#include "base/text.h"
#include "server/frame/hooks.h"

// How a process, or a test, brings the server's game up. It all runs on one thread.
namespace server {

// Runs before `hooks::atStart`, outside any transaction.
inline Listeners<> beforeStart;

// Reads the game's tables and sets up every feature, once in a process. Throws when one fails.
void startRules();

struct WorldOptions {
  Text database;  // a file, or ":memory:"
  double time = 0;
  bool isTest = false;
  std::function<void()> whenLocked = {};  // no other server has the database
};
// Opens or makes the database, and runs the jobs that have come due since it was closed.
void openWorld(const WorldOptions& options);
void closeWorld();

// Obeys a test order that a feature has added with `onTestOrder`. Throws what the order throws.
Text runTestOrder(const Text& word, int account, const Text& rest);

}  // namespace server
