#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "kit/core/singleton_asset.h"
#include "kit/values/categorized.h"
#include "kit/values/path_manager.h"

// One entry of the log that all of the maker's apps write into.
struct AppLog {
  std::string id, appID;
  std::string category;  // "error", "warning", "user", "support" or "info"
  std::string details, title, message;
  bool isRead = false;
  std::string createdAt;
  bool notify = false;
  RECORD(AppLog, id, appID, category, details, title, message, isRead, createdAt, notify)

  std::optional<UniversalPath> GetAppIconPath() const;  // nothing for an app that isn't known
  void LogData() const;
};
using SharedAppLog = std::shared_ptr<AppLog>;

struct LogsResponse {
  std::vector<SharedAppLog> logs;
  int total = 0, limit = 0, offset = 0;
  RECORD(LogsResponse, logs, total, limit, offset)
};
struct UnreadCountResponse {
  int count = 0;
  RECORD(UnreadCountResponse, count)
};

// Writes and reads that log. Each call answers whether the server did it, and changes nothing here
// otherwise. None throws, and none is made offline or without a server.
class LogsManager : public SingletonAsset<LogsManager> {
 public:
  FIELDS(SingletonAsset<>, defaultPageSize)
  int defaultPageSize = 50;

  std::vector<SharedAppLog> logs;  // as last listed
  int totalLogs = 0, unreadCount = 0;
  inline static Event<> OnLogsUpdated;
  inline static Event<int> OnUnreadCountChanged;

  Task<> Initialize() override;
  void DeInitialize() override;

  Task<bool> AddLog(std::string category, std::string title, std::string message,
                    std::string details);
  // An empty text is no filter.
  Task<bool> GetLogs(std::string category, std::string appID, std::string severity, int limit,
                     int offset);
  Task<bool> MarkAsRead(std::string logID);
  Task<bool> MarkAllAsRead();
  Task<bool> RefreshUnreadCount();
  Task<bool> DeleteOldLogs(int daysToKeep);

  std::shared_ptr<CategorizedList<SharedAppLog>> GetSearchableCategorizedList() const;  // by day

 private:
  void SetUnreadCount(int count);
};
