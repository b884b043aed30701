#pragma once
#include <functional>
#include <string>
#include <string_view>

enum class LogLevel { Debug, Info, Warning, Error };

// The engine log: one line each, to the console and the log file. Callable on any thread.
void logDebug(std::string_view line);
void logInfo(std::string_view line);
void logWarning(std::string_view line);
void logError(std::string_view line);

// Logs the exception now being handled, with its place; `what` says what was being done.
void logCaught(std::string_view what);

// From which level on lines are printed.
void setLogLevel(LogLevel level);
// Also writes the lines to a file, with their times. The last one is kept as "PATH.1".
void setLogFile(const std::string& path);
// Number of error lines so far; tests and scripts watch it.
int errorCount();
// Sets a callback for every line, printed or not; an empty one removes it.
void setLogListener(std::function<void(LogLevel, std::string_view)> listener);
