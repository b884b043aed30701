#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/text.h"

// Another program, talked to in lines through its standard input and output. It shares this one's
// error output and no other descriptor, so its input closes when this program ends or is killed.
class ChildProcess {
 public:
  // Throws when it can't be started.
  ChildProcess(const Text& program, const std::vector<Text>& arguments);
  ~ChildProcess() { finish(); }
  ChildProcess(const ChildProcess&) = delete;
  ChildProcess& operator=(const ChildProcess&) = delete;

  // The path of a program that lies in this one's folder.
  static Text besideThisProgram(const Text& name);

  // False when it no longer reads.
  bool writeLine(const Text& line);
  // None when its output has closed, or nothing came in time.
  std::optional<Text> readLine(double seconds);
  bool isRunning();
  int id() const { return id_; }

  // Closes its input and waits for its end; after `seconds` it is killed. Returns its exit code, or
  // 128 plus the signal that ended it.
  int finish(double seconds = 5);
  // Sends it a signal, if it still runs.
  void signal(int number);

 private:
  bool reap(int options);

  int id_ = 0, input_ = -1, output_ = -1;
  std::optional<int> exitCode_;
  std::string unread_;
};
