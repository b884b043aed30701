#pragma once
#include <atomic>
#include <chrono>
#include <optional>

#include "base/text.h"

// How a script steers the local server. It is started under --test with a fixed seed, date and time
// zone, and runs in lock-step: after each frame both clocks advance, the server handles all that
// was sent, and the client all that was answered. A frame in which nothing was sent or due asks
// nothing.
//
// A second game (`as 乙 …`) has no server of its own: its orders go through the first game.
// Failures throw ScriptFault.
class Steering {
 public:
  static Steering& GI();

  // Leaves lock-step before it begins: the server runs on its own clock and frames take real time.
  void useRealTime();
  void afterFrame(float seconds);

  bool isServerRunning() const { return isRunning_; }
  void startServer();
  // Ends it cleanly, or with SIGKILL.
  void stopServer(bool isKilled);
  // Moves both clocks.
  void pass(double seconds);
  // Sends an order for this game's account, and returns the answer.
  Text order(const Text& word, const Text& rest);

  // Between two games. Only one of them runs at a time, and takes over the other's `state`.

  Text state() const;
  void adoptState(const Text& state);
  // Makes this a second game.
  void follow() { isFollower_ = true; }
  bool isFollower() const { return isFollower_; }
  // Sends a line to the first game and returns its next one; none when it has gone.
  static std::optional<Text> askFirstGame(const Text& line);
  // The first game's answer to what a second one asks.
  Text serveFollower(const Text& line);

 private:
  Text exchange(const Text& line);
  void step();
  void setTime(double time);

  static constexpr double kFirstDay = 1799197200;  // Wednesday, 6 January 2027, 9:00 in China

  bool isFollower_ = false, isRealTime_ = false, hasStarted_ = false, isRunning_ = false;
  double time_ = kFirstDay;
  static inline std::atomic<int> wholeSeconds_ = 0;
  std::chrono::steady_clock::time_point lastFrame_;
  int starts_ = 0;

  // What the last step has settled.
  double nextJob_ = 0;  // 0 asks for a step
  int port_ = 0;
  long sent_ = 0;
  int serverErrors_ = 0;
};
