#pragma once
#include <functional>
#include <string>
#include <vector>

// Lines are written exactly as given.
enum class LogLevel { Debug, Info, Warning, Error };

struct LogLine {
  LogLevel level;
  std::string text;
};

namespace Log {
void Debug(const std::string& text);  // in debug builds only
void Info(const std::string& text);
void Warning(const std::string& text);
void Error(const std::string& text);

// Hears every line besides the usual output; returns the former listener. An empty one ends it.
std::function<void(const LogLine&)> SetListener(std::function<void(const LogLine&)> listener);
}  // namespace Log

// Keeps the lines written during its life: for tests that read the log.
class LogRecorder {
 public:
  LogRecorder();
  ~LogRecorder();
  LogRecorder(const LogRecorder&) = delete;
  LogRecorder& operator=(const LogRecorder&) = delete;

  bool Has(const std::string& part) const;
  int Count(LogLevel level) const;

  std::vector<LogLine> lines;

 private:
  std::function<void(const LogLine&)> former_;
};
