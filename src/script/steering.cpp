#include "script/steering.h"

#include <csignal>
#include <ctime>
#include <iostream>
#include <sstream>
#include <thread>

#include "base/log.h"
#include "core/child_process.h"
#include "core/deployment.h"
#include "core/http.h"
#include "core/kv.h"
#include "core/session.h"
#include "core/wall_clock.h"
#include "engine/app.h"
#include "engine/script.h"
#include "net/local_server.h"
#include "net/protocol/cipher_keys.h"
#include "net/socket/traffic.h"

namespace {

constexpr double kSecondsForServer = 120;  // real ones, on a busy machine

template <class Condition>
void waitInRealTime(const char* what, Condition isMet) {
  if (isMet()) return;
  const auto limit =
      std::chrono::steady_clock::now() + std::chrono::duration<double>(kSecondsForServer);
  while (!isMet()) {
    if (std::chrono::steady_clock::now() > limit)
      throw ScriptFault(std::string("stuck on ") + what);
    std::this_thread::sleep_for(std::chrono::microseconds(100));
  }
}

// What follows "ok".
Text acceptedAnswer(const Text& answer) {
  if (!answer.startsWith("ok")) throw ScriptFault("the server says: " + answer.str());
  return answer.sub(2).trim();
}

}  // namespace

Steering& Steering::GI() {
  static Steering steering;
  return steering;
}

void Steering::useRealTime() {
  if (hasStarted_) throw ScriptFault("the server runs in lock-step already");
  isRealTime_ = true;
}

void Steering::setTime(double time) {
  time_ = time;
  wholeSeconds_ = int(time);
}

void Steering::startServer() {
  if (!std::exchange(hasStarted_, true) && !isRealTime_) {
    setTime(time_);
    setWallClock([] { return wholeSeconds_.load(); });
  }
  if (isFollower_) return adoptState(exchange("start " + toText(time_)));

  const long seed = std::max(appOptions().seed, 0L) + starts_;
  std::vector<Text> arguments = {"--test", "--seed", toText(seed)};
  if (!isRealTime_) arguments.insert(arguments.end(), {"--date", toText(time_)});
  if (isRunning_ && !localServer::process()->isRunning()) logError("the server has died");
  if (!localServer::launch(arguments)) return;
  ++starts_;
  isRunning_ = true;
  nextJob_ = serverErrors_ = 0;
}

void Steering::stopServer(bool isKilled) {
  if (isFollower_) throw ScriptFault("only the first game stops the server");
  if (!std::exchange(isRunning_, false)) return;
  if (isKilled) localServer::process()->signal(SIGKILL);
  const int exitCode = localServer::process()->finish(kSecondsForServer);
  localServer::stop();
  if (!isKilled && exitCode != 0) {
    throw ScriptFault("the server has ended with code " + std::to_string(exitCode));
  }
  waitInRealTime("the socket's end", [] { return !socketTraffic().isOpen; });
}

void Steering::pass(double seconds) {
  if (isRealTime_ && seconds > 0) throw ScriptFault("real time can't be moved");
  setTime(time_ + seconds);
  if (isRunning_ && !isRealTime_) step();
}

Text Steering::exchange(const Text& line) {
  std::optional<Text> answer;
  if (isFollower_) answer = askFirstGame(line);
  else if (isRunning_ && localServer::process()->writeLine(line)) {
    answer = localServer::process()->readLine(kSecondsForServer);
  }
  if (!answer) throw ScriptFault("the server doesn't answer");
  return *answer;
}

Text Steering::order(const Text& word, const Text& rest) {
  if (!isRunning_) throw ScriptFault("no server is running");
  if (!isRealTime_) step();
  const Text account = Session::m_sID ? Session::m_sID : "0";
  const Text answer = acceptedAnswer(exchange(word + " " + account + " " + rest));
  if (!isRealTime_) step();
  return answer;
}

void Steering::afterFrame(float seconds) {
  if (isRealTime_) {
    std::this_thread::sleep_until(lastFrame_ + std::chrono::duration<float>(seconds));
    lastFrame_ = std::chrono::steady_clock::now();
    return;
  }
  if (!hasStarted_) return;
  setTime(time_ + double(seconds));
  waitInRealTime("a request over HTTP", [] { return !G_Fun::isHttpUnderWay(); });
  waitInRealTime("connecting", [] { return !socketTraffic().isConnecting; });
  const Traffic traffic = socketTraffic();
  const bool hasSent = traffic.isOpen && (traffic.localPort != port_ || traffic.sent != sent_);
  const bool hasClosed = !traffic.isOpen && port_ != 0;
  if (isRunning_ && (hasSent || hasClosed || time_ >= nextJob_)) step();
}

void Steering::step() {
  const Traffic traffic = socketTraffic();
  port_ = traffic.isOpen ? traffic.localPort : 0;
  sent_ = traffic.sent;
  std::istringstream answer(
      acceptedAnswer(exchange(format("step {0} {1} {2}", time_, port_, sent_))).str());
  long answered = 0;
  int errors = 0;
  answer >> answered >> time_ >> nextJob_ >> errors;
  setTime(time_);
  if (errors > std::exchange(serverErrors_, errors) && !isFollower_) {
    logError("the server has logged an error");
  }
  waitInRealTime("the server's frames", [answered] {
    const Traffic now = socketTraffic();
    return !now.isOpen || (answered >= 0 && now.handled >= answered);
  });
}

Text Steering::state() const {
  return join({toText(time_), toText(isRealTime_), toText(isRunning_), KV::GI().m_sURL,
               KV::GI().getKey(), deployment("cipher_iv")},
              ",");
}

void Steering::adoptState(const Text& state) {
  const List<Text> values = split(state, ",");
  setTime(std::stod(values[0].str()));
  nextJob_ = 0;  // the other game may have caused pushes and jobs
  if (!isFollower_) return;
  isRealTime_ = values[1] == toText(true);
  if (!hasStarted_) return;
  isRunning_ = values[2] == toText(true);
  CipherKeys keys;
  keys.cheat_key = values[4];
  keys.cipher_iv = values[5];
  localServer::use(values[3], keys);
}

std::optional<Text> Steering::askFirstGame(const Text& line) {
  std::printf("@%s\n", line.c_str());
  std::fflush(stdout);
  std::string answer;
  if (!std::getline(std::cin, answer)) return std::nullopt;
  return Text(answer);
}

Text Steering::serveFollower(const Text& line) {
  if (!line.startsWith("start ")) return exchange(line);
  setTime(std::stod(line.sub(6).str()));
  startServer();
  return state();
}
