#include "base/files.h"

#include <fcntl.h>
#include <unistd.h>

#include <atomic>
#include <condition_variable>
#include <cstdio>
#include <cstring>
#include <deque>
#include <filesystem>
#include <mutex>
#include <set>
#include <thread>
#include <utility>

#include "base/error.h"
#include "base/log.h"

namespace fs = std::filesystem;

namespace {

// New content that lies in a temporary file beside its target.
struct PendingWrite {
  std::string path, temporary;
  std::function<void()> onFailure;

  // Removes the temporary file and throws the system's last error.
  [[noreturn]] void fail() const {
    const std::string why = std::strerror(errno);
    std::remove(temporary.c_str());
    throw GameError("can't write " + path + ": " + why);
  }
};

bool syncPath(const std::string& path) {
  const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) return false;
  const bool good = fsync(file) == 0;
  close(file);
  return good;
}

PendingWrite writeBeside(const std::string& path, std::string_view bytes, mode_t mode) {
  static std::atomic<unsigned> serial{0};
  std::error_code ignored;
  fs::create_directories(fs::path(path).parent_path(), ignored);
  const PendingWrite pending{path, path + "." + std::to_string(serial++) + ".new"};
  std::remove(pending.temporary.c_str());  // left by a crash
  const int file = ::open(pending.temporary.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, mode);
  if (file < 0) pending.fail();
  while (!bytes.empty()) {
    const ssize_t written = ::write(file, bytes.data(), bytes.size());
    if (written < 0 && errno != EINTR) break;
    if (written > 0) bytes.remove_prefix(size_t(written));
  }
  if (close(file) != 0 || !bytes.empty()) pending.fail();
  return pending;
}

void moveIntoPlace(const PendingWrite& pending) {
  if (!syncPath(pending.temporary)) pending.fail();
  if (std::rename(pending.temporary.c_str(), pending.path.c_str()) != 0) pending.fail();
  // Some file systems can't sync a folder; the file is in place all the same.
  syncPath(fs::absolute(pending.path).parent_path().string());
}

// Moves files into place in the order in which they were written. Its thread runs only while there
// is work.
class BackgroundWriter {
 public:
  static BackgroundWriter& GI() {
    static auto* one = new BackgroundWriter;  // files may be read until the very end
    return *one;
  }

  void add(PendingWrite pending) {
    std::lock_guard guard(lock_);
    queue_.push_back(std::move(pending));
    if (queue_.size() == 1) std::thread([this] { work(); }).detach();
  }
  void finish() {
    std::unique_lock guard(lock_);
    done_.wait(guard, [&] { return queue_.empty(); });
  }

 private:
  BackgroundWriter() { std::atexit(finishWrites); }

  void work() {
    std::unique_lock guard(lock_);
    while (!queue_.empty()) {
      const PendingWrite pending = queue_.front();
      guard.unlock();
      try {
        moveIntoPlace(pending);
      } catch (...) {
        logCaught("background write");
        if (pending.onFailure) pending.onFailure();
      }
      guard.lock();
      queue_.pop_front();
    }
    done_.notify_all();
  }

  std::mutex lock_;
  std::condition_variable done_;
  std::deque<PendingWrite> queue_;
};

struct Damage {
  std::mutex lock;
  std::set<std::string> protectedPaths;
  std::vector<DamagedFile> reported;
};

Damage& damage() {
  static auto* one = new Damage;
  return *one;
}

void setProtected(const Text& path, bool on) {
  std::lock_guard guard(damage().lock);
  if (on) damage().protectedPaths.insert(path.str());
  else damage().protectedPaths.erase(path.str());
}

bool copyAside(const Text& path) {
  std::string bytes, earlier;
  if (!readWholeFile(path, bytes)) return false;
  Text copy = path + ".damaged";
  for (int number = 2; fileExists(copy); ++number) {
    if (readWholeFile(copy, earlier) && earlier == bytes) return true;
    copy = path + ".damaged" + toText(number);
  }
  try {
    writeWholeFile(copy, bytes, {.isPrivate = true});
    return true;
  } catch (const GameError&) {
    return false;
  }
}

}  // namespace

bool readWholeFile(const Text& path, std::string& out) {
  finishWrites();
  std::FILE* f = std::fopen(path.c_str(), "rb");
  if (!f) return false;
  out.clear();
  std::error_code error;
  auto size = fs::file_size(path.str(), error);
  if (!error) out.resize(size);
  size_t got = out.empty() ? 0 : std::fread(out.data(), 1, out.size(), f);
  out.resize(got);
  const bool good = !std::ferror(f) && !error;
  std::fclose(f);
  if (good) setProtected(path, false);
  return good;
}

bool fileExists(const Text& path) {
  finishWrites();
  std::error_code ignored;
  return fs::symlink_status(path.str(), ignored).type() != fs::file_type::not_found;
}

void writeWholeFile(const Text& path, std::string_view bytes, const WriteOptions& options) {
  if (isFileProtected(path)) {
    throw GameError("won't overwrite " + path.str() + ": no copy of it could be kept");
  }
  PendingWrite pending = writeBeside(path.str(), bytes, options.isPrivate ? 0600 : 0644);
  if (options.inBackground) {
    pending.onFailure = options.onLateFailure;
    BackgroundWriter::GI().add(std::move(pending));
  } else {
    finishWrites();  // an older background write must not land after this one
    moveIntoPlace(pending);
  }
}

void finishWrites() { BackgroundWriter::GI().finish(); }

bool keepDamagedFile(const Text& path) {
  const bool isKept = copyAside(path);
  setProtected(path, !isKept);
  logWarning("damaged file " + path.str() + (isKept ? ": copy kept" : ": no copy could be kept"));
  return isKept;
}

bool isFileProtected(const Text& path) {
  {
    std::lock_guard guard(damage().lock);
    if (!damage().protectedPaths.contains(path.str())) return false;
  }
  if (fileExists(path)) return true;
  setProtected(path, false);
  return false;
}

void reportDamagedFile(const Text& path) {
  const bool isKept = keepDamagedFile(path);
  std::lock_guard guard(damage().lock);
  damage().reported.push_back({path, isKept});
}

std::vector<DamagedFile> takeDamagedFiles() {
  std::lock_guard guard(damage().lock);
  return std::exchange(damage().reported, {});
}
