#include "engine/core/log.h"

#include <algorithm>
#include <cstdio>
#include <utility>

namespace {

#ifdef NDEBUG
constexpr LogLevel leastPrinted = LogLevel::Warning;
#else
constexpr LogLevel leastPrinted = LogLevel::Debug;
#endif

std::function<void(const LogLine&)> listener;

void Write(LogLevel level, const std::string& text) {
  static constexpr const char* names[] = {"debug", "info", "warning", "error"};
  if (level >= leastPrinted) {
    std::fprintf(stderr, "%s: %s\n", names[static_cast<int>(level)], text.c_str());
  }
  if (const auto hears = listener) hears({level, text});
}

}  // namespace

void Log::Debug([[maybe_unused]] const std::string& text) {
#ifndef NDEBUG
  Write(LogLevel::Debug, text);
#endif
}
void Log::Info(const std::string& text) { Write(LogLevel::Info, text); }
void Log::Warning(const std::string& text) { Write(LogLevel::Warning, text); }
void Log::Error(const std::string& text) { Write(LogLevel::Error, text); }

std::function<void(const LogLine&)> Log::SetListener(std::function<void(const LogLine&)> next) {
  return std::exchange(listener, std::move(next));
}

LogRecorder::LogRecorder() {
  former_ = Log::SetListener([this](const LogLine& line) { lines.push_back(line); });
}
LogRecorder::~LogRecorder() { Log::SetListener(former_); }

bool LogRecorder::Has(const std::string& part) const {
  return std::ranges::any_of(
      lines, [&](const LogLine& line) { return line.text.find(part) != std::string::npos; });
}
int LogRecorder::Count(LogLevel level) const {
  return static_cast<int>(
      std::ranges::count_if(lines, [&](const LogLine& line) { return line.level == level; }));
}
