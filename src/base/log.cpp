#include "base/log.h"

#include <atomic>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <mutex>

#include "base/error.h"

namespace {

struct Log {
  std::mutex lock;
  std::FILE* file = nullptr;
  std::function<void(LogLevel, std::string_view)> listener;
  std::atomic<LogLevel> level{LogLevel::Info};
  std::atomic<int> errors{0};
};

Log& log() {
  static Log* one = new Log;  // outlives every static object that may still log
  return *one;
}

std::string timeNow() {
  const std::time_t now = std::time(nullptr);
  std::tm date{};
  char text[32] = "";
  if (localtime_r(&now, &date)) std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &date);
  return text;
}

void write(LogLevel level, std::string_view line) {
  static const char* const kNames[] = {"debug", "info", "warning", "ERROR"};
  Log& l = log();
  if (level == LogLevel::Error) ++l.errors;
  std::lock_guard guard(l.lock);
  if (l.listener) l.listener(level, line);
  if (level < l.level) return;
  const char* name = kNames[int(level)];
  std::fprintf(stderr, "%s: %.*s\n", name, int(line.size()), line.data());
  if (l.file) {
    std::fprintf(l.file, "%s %s: %.*s\n", timeNow().c_str(), name, int(line.size()), line.data());
    std::fflush(l.file);
  }
}

}  // namespace

void logDebug(std::string_view line) { write(LogLevel::Debug, line); }
void logInfo(std::string_view line) { write(LogLevel::Info, line); }
void logWarning(std::string_view line) { write(LogLevel::Warning, line); }
void logError(std::string_view line) { write(LogLevel::Error, line); }

void logCaught(std::string_view what) {
  std::string line(what);
  try {
    throw;
  } catch (const GameError& e) {
    line += ": " + std::string(e.what()) + "\n" + e.place();
    if (line.back() == '\n') line.pop_back();
  } catch (const std::exception& e) {
    line += ": " + std::string(e.what());
  } catch (...) {
    line += ": unknown error";
  }
  logError(line);
}

void setLogLevel(LogLevel level) { log().level = level; }

void setLogFile(const std::string& path) {
  std::lock_guard guard(log().lock);
  if (log().file) std::fclose(log().file);
  std::error_code none;
  if (std::filesystem::file_size(path, none) > 0 && !none) {
    std::filesystem::rename(path, path + ".1", none);
  }
  log().file = std::fopen(path.c_str(), "w");
}

int errorCount() { return log().errors; }

void setLogListener(std::function<void(LogLevel, std::string_view)> listener) {
  std::lock_guard guard(log().lock);
  log().listener = std::move(listener);
}
