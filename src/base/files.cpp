#include "base/files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <condition_variable>
#include <cstdio>
#include <cstring>
#include <deque>
#include <filesystem>
#include <map>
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

// Moves new content into its place, at once or on a thread that runs only while there is work. Its
// lock is never held while the disk is synced, so that readers don't wait.
class Writer {
 public:
  static Writer& GI() {
    static auto* one = new Writer;  // files may be read until the very end
    return *one;
  }

  void writeNow(const PendingWrite& pending) {
    {
      std::lock_guard guard(lock_);
      replaceNewest(pending);
    }
    moveIntoPlace(pending);
  }
  void writeLater(PendingWrite pending, bool isUrgent) {
    std::lock_guard guard(lock_);
    replaceNewest(pending);
    queue_.insert(isUrgent ? queue_.begin() : queue_.end(), std::move(pending));
    if (!std::exchange(isWorking_, true)) std::thread([this] { work(); }).detach();
  }
  void remove(const std::string& path) {
    std::lock_guard guard(lock_);
    dropNewest(path);
    std::remove(path.c_str());
  }
  std::FILE* openNewest(const std::string& path) {
    std::lock_guard guard(lock_);
    const auto pending = newest_.find(path);
    return std::fopen((pending == newest_.end() ? path : pending->second.temporary).c_str(), "rb");
  }
  void whenWritten(const std::string& path, std::function<void()> then) {
    {
      std::lock_guard guard(lock_);
      const auto pending = newest_.find(path);
      if (pending != newest_.end()) {
        pending->second.whenWritten = std::move(then);
        return;
      }
    }
    then();
  }
  bool isPending(const std::string& path) {
    std::lock_guard guard(lock_);
    return newest_.contains(path);
  }
  void finish() {
    std::unique_lock guard(lock_);
    done_.wait(guard, [&] { return !isWorking_; });
  }

 private:
  Writer() { std::atexit(finishWrites); }

  // Bytes on their way to a file.
  struct Coming {
    std::string temporary;
    std::function<void()> whenWritten;
  };

  void dropNewest(const std::string& path) {
    if (const auto older = newest_.extract(path)) std::remove(older.mapped().temporary.c_str());
  }
  void replaceNewest(const PendingWrite& pending) {
    dropNewest(pending.path);
    newest_[pending.path] = {pending.temporary};
  }
  // Something newer has been written, or the file deleted.
  bool isOutdated(const PendingWrite& pending) {
    const auto newest = newest_.find(pending.path);
    return newest == newest_.end() || newest->second.temporary != pending.temporary;
  }

  void moveIntoPlace(const PendingWrite& pending) {
    const bool isSynced = syncPath(pending.temporary);
    Coming coming;
    {
      std::lock_guard guard(lock_);
      if (isOutdated(pending)) return;
      coming = std::move(newest_.extract(pending.path).mapped());
      if (!isSynced || std::rename(pending.temporary.c_str(), pending.path.c_str()) != 0) {
        pending.fail();
      }
    }
    // Some file systems can't sync a folder; the file is in place all the same.
    syncPath(fs::absolute(pending.path).parent_path().string());
    if (coming.whenWritten) coming.whenWritten();
  }

  void work() {
    std::unique_lock guard(lock_);
    while (!queue_.empty()) {
      const PendingWrite pending = std::move(queue_.front());
      queue_.pop_front();
      if (isOutdated(pending)) continue;
      guard.unlock();
      try {
        moveIntoPlace(pending);
      } catch (...) {
        logCaught("background write");
        if (pending.onFailure) pending.onFailure();
      }
      guard.lock();
    }
    isWorking_ = false;
    done_.notify_all();
  }

  std::mutex lock_;
  std::condition_variable done_;
  std::deque<PendingWrite> queue_;
  bool isWorking_ = false;
  std::map<std::string, Coming> newest_;  // by path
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
  std::FILE* f = Writer::GI().openNewest(path.str());
  if (!f) return false;
  struct stat status {};
  const bool isFile = fstat(fileno(f), &status) == 0 && S_ISREG(status.st_mode);
  out.resize(isFile ? size_t(status.st_size) : 0);
  out.resize(out.empty() ? 0 : std::fread(out.data(), 1, out.size(), f));
  const bool good = isFile && !std::ferror(f);
  std::fclose(f);
  if (good) setProtected(path, false);
  return good;
}

bool fileExists(const Text& path) {
  std::error_code ignored;
  return Writer::GI().isPending(path.str()) ||
         fs::symlink_status(path.str(), ignored).type() != fs::file_type::not_found;
}

void writeWholeFile(const Text& path, std::string_view bytes, const WriteOptions& options) {
  if (isFileProtected(path)) {
    throw GameError("won't overwrite " + path.str() + ": no copy of it could be kept");
  }
  PendingWrite pending = writeBeside(path.str(), bytes, options.isPrivate ? 0600 : 0644);
  if (!options.inBackground) return Writer::GI().writeNow(pending);
  pending.onFailure = options.onLateFailure;
  Writer::GI().writeLater(std::move(pending), options.isUrgent);
}

void whenWritten(const Text& path, std::function<void()> then) {
  Writer::GI().whenWritten(path.str(), std::move(then));
}
void removeFile(const Text& path) { Writer::GI().remove(path.str()); }
void finishWrites() { Writer::GI().finish(); }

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
