#pragma once
#include <optional>

#include "base/text.h"

namespace server {

// Obeys the orders that a script writes to the standard input of a server under --test. Each line
// gets one line back on the standard output: "ok …" or "error …".
//
//   step TIME PORT SENT
//     Lock-step: waits until SENT frames have come from the client's local PORT (0: it has no
//     socket), moves the clock to TIME, runs the jobs that are due and then the frames. Answers how
//     many frames that client has been sent (−1: its link is closed), the time, the time of the
//     next job and the count of logged errors.
//   fault ACCOUNT drop|garbage|silence|unheard|flood [ID] [after]
//   fault ACCOUNT nonsense ID KIND
//   WORD ACCOUNT …
//     What a feature has added with `onTestOrder`.
class TestControl {
 public:
  void obey(const Text& line);
  // Answers a waiting step if its frames have come.
  void resume();

 private:
  struct Step {
    double time = 0;
    int port = 0;
    long sent = 0;
  };
  std::optional<Step> step_;
};

}  // namespace server
