#include "core/child_process.h"

#include <poll.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstring>
#include <filesystem>
#include <thread>
#include <utility>

#include "base/error.h"

ChildProcess::ChildProcess(const Text& program, const std::vector<Text>& arguments) {
  // Sockets, not pipes: writing to a dead child must not raise SIGPIPE.
  int in[2] = {-1, -1}, out[2] = {-1, -1};
  int fault = 0;
  for (int* pair : {in, out}) {
    if (::socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, pair) != 0) fault = errno;
  }
  std::vector<char*> words = {const_cast<char*>(program.c_str())};
  for (const Text& argument : arguments) words.push_back(const_cast<char*>(argument.c_str()));
  words.push_back(nullptr);

  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_adddup2(&actions, in[1], STDIN_FILENO);
  posix_spawn_file_actions_adddup2(&actions, out[1], STDOUT_FILENO);
  posix_spawn_file_actions_addclosefrom_np(&actions, STDERR_FILENO + 1);
  if (!fault)
    fault = ::posix_spawn(&id_, program.c_str(), &actions, nullptr, words.data(), environ);
  posix_spawn_file_actions_destroy(&actions);
  ::close(in[1]);
  ::close(out[1]);
  input_ = in[0];
  output_ = out[0];
  if (fault) {
    ::close(input_);
    ::close(output_);
    throw GameError("can't start " + program.str() + ": " + std::strerror(fault));
  }
}

Text ChildProcess::besideThisProgram(const Text& name) {
  return (std::filesystem::read_symlink("/proc/self/exe").parent_path() / name.str()).string();
}

bool ChildProcess::writeLine(const Text& line) {
  const std::string bytes = line.str() + "\n";
  for (size_t done = 0; done < bytes.size();) {
    const ssize_t count = ::send(input_, bytes.data() + done, bytes.size() - done, MSG_NOSIGNAL);
    if (count < 0 && errno != EINTR) return false;
    if (count > 0) done += size_t(count);
  }
  return true;
}

std::optional<Text> ChildProcess::readLine(double seconds) {
  size_t end;
  while ((end = unread_.find('\n')) == std::string::npos) {
    pollfd waiting{.fd = output_, .events = POLLIN};
    const int ready = output_ < 0 ? 0 : ::poll(&waiting, 1, int(seconds * 1000));
    if (ready < 0 && errno == EINTR) continue;
    char bytes[4096];
    const ssize_t count = ready > 0 ? ::read(output_, bytes, sizeof bytes) : 0;
    if (count <= 0) return std::nullopt;
    unread_.append(bytes, size_t(count));
  }
  const Text line = unread_.substr(0, end);
  unread_.erase(0, end + 1);
  return line;
}

bool ChildProcess::reap(int options) {
  if (exitCode_) return true;
  int status = 0;
  const pid_t ended = ::waitpid(id_, &status, options);
  if (ended == 0 || (ended < 0 && errno == EINTR)) return false;
  exitCode_ = WIFSIGNALED(status) ? 128 + WTERMSIG(status) : WEXITSTATUS(status);
  return true;
}

bool ChildProcess::isRunning() { return !reap(WNOHANG); }

void ChildProcess::signal(int number) {
  if (isRunning()) ::kill(id_, number);
}

int ChildProcess::finish(double seconds) {
  if (input_ >= 0) ::close(std::exchange(input_, -1));
  const auto limit = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
  while (isRunning() && std::chrono::steady_clock::now() < limit) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  signal(SIGKILL);
  while (!reap(0)) {
  }
  if (output_ >= 0) ::close(std::exchange(output_, -1));
  return *exitCode_;
}
