#pragma once
#include <functional>
#include <memory>
#include <string>

#include "base/text.h"

namespace server {

struct Ports {
  int http = 0, region = 0, other = 0;
};

// The one game thread: three listeners, the timer of the jobs, the standard input and signals. Only
// passwords are hashed on a second thread.
class EventLoop {
 public:
  // Without `followsRealTime` the clock moves only when a test says so.
  explicit EventLoop(bool followsRealTime);
  ~EventLoop();

  // Listens on `port` and the two after it, or with 0 on free ones. Throws when it can't.
  Ports listen(const std::string& address, int port, const Text& key);
  // Hands each line of the standard input to `onLine`, and stops when the input closes.
  void readInput(std::function<void(const Text& line)> onLine);
  // Returns when it is stopped.
  void run();

 private:
  struct Inside;
  std::unique_ptr<Inside> inside_;
};

}  // namespace server
