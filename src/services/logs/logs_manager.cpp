#include "services/logs/logs_manager.h"

#include <algorithm>

#include "content/transfer/api_call.h"
#include "services/catalogue/apps_data_manager.h"
#include "services/catalogue/cached_files.h"
#include "utilities/data/json.h"

namespace {

using Fields = std::vector<HttpForm::Part>;
using PayloadReader = std::function<void(const std::string& payload)>;

HttpForm::Part Signed(const std::vector<std::string>& values) {
  return Signature("logsSecret", values);
}

// With a reader, a success needs a payload that it can read.
Task<bool> Call(std::string operation, Fields fields, PayloadReader read = {}) {
  const auto address = PathManager::Get().loggingApi_full;
  if (address.empty() || reachability() == Reachability::None) co_return false;
  try {
    const auto reply = co_await CallApi({.address = address, .fields = std::move(fields)});
    if (!reply.succes || (read && reply.payload.empty())) co_return false;
    if (read) read(reply.payload);
    co_return true;
  } catch (const std::exception& error) {
    Log::Error(operation + " failed: " + error.what());
    co_return false;
  }
}

// As the server has written it, in whatever zone that is.
std::string DayOf(const AppLog& log) {
  auto date = DateTimeUtilities::TryParseDate(log.createdAt, Zone::Utc);
  if (!date) date = ParseDate(log.createdAt, "yyyy-MM-dd HH:mm:ss", Zone::Utc);
  return date ? FormatDate(*date, "dd MMM yyyy", Zone::Utc) : "Unknown";
}

}  // namespace

std::optional<UniversalPath> AppLog::GetAppIconPath() const {
  const auto app = AppsDataManager::Get().GetAppData(appID);
  if (!app) return {};
  return MediaOf(*app, app->appData.content.icon);
}

void AppLog::LogData() const {
  Log::Debug("[" + category + "] " + title + " — " + message + " (" + createdAt + ")");
}

Task<> LogsManager::Initialize() {
  Log::Info("initialize logs manager");
  IsInitialized() = true;
  co_return;
}

void LogsManager::DeInitialize() {
  logs.clear();
  totalLogs = unreadCount = 0;
  IsInitialized() = false;
}

Task<bool> LogsManager::AddLog(std::string category, std::string title, std::string message,
                               std::string details) {
  Log::Info("add log");
  const auto& appID = AppsDataManager::Get().currentAppID;
  return Call("AddLog", {{"action", "addLog"},
                         {"category", category},
                         {"title", title},
                         {"message", message},
                         {"appID", appID},
                         {"details", details},
                         Signed({category, title, appID})});
}

Task<bool> LogsManager::GetLogs(std::string category, std::string appID, std::string severity,
                                int limit, int offset) {
  const auto most = std::to_string(limit > 0 ? limit : defaultPageSize);
  const auto first = std::to_string(offset);
  Log::Info("limit: " + most);
  Fields fields{{"action", "getLogs"},
                {"limit", most},
                {"offset", first},
                Signed({appID, category, severity, most, first})};
  for (const auto& filter :
       Fields{{"appID", appID}, {"category", category}, {"severity", severity}}) {
    if (!filter.value.empty()) fields.push_back(filter);
  }
  co_return co_await Call("GetLogs", std::move(fields), [this](const std::string& payload) {
    auto page = ReadJson<LogsResponse>(payload);
    std::erase(page.logs, nullptr);
    logs = std::move(page.logs);
    totalLogs = page.total;
    OnLogsUpdated();
  });
}

Task<bool> LogsManager::MarkAsRead(std::string logID) {
  const Fields fields{{"action", "markAsRead"}, {"logID", logID}, Signed({logID})};
  if (!co_await Call("MarkAsRead", fields)) co_return false;
  const auto found = std::ranges::find(logs, logID, &AppLog::id);
  if (found == logs.end()) co_return true;
  const bool wasRead = std::exchange((*found)->isRead, true);
  SetUnreadCount(wasRead ? unreadCount : std::max(0, unreadCount - 1));
  OnLogsUpdated();
  co_return true;
}

Task<bool> LogsManager::MarkAllAsRead() {
  const Fields fields{{"action", "markAllAsRead"}, {"appID", "all"}, Signed({"all"})};
  if (!co_await Call("MarkAllAsRead", fields)) co_return false;
  for (const auto& log : logs) log->isRead = true;
  SetUnreadCount(0);
  OnLogsUpdated();
  co_return true;
}

Task<bool> LogsManager::RefreshUnreadCount() {
  const auto appID = AppsDataManager::Get().currentAppID;
  const Fields fields{{"action", "getUnreadCount"}, {"appID", appID}, Signed({appID})};
  co_return co_await Call("RefreshUnreadCount", fields, [this](const std::string& payload) {
    SetUnreadCount(ReadJson<UnreadCountResponse>(payload).count);
  });
}

Task<bool> LogsManager::DeleteOldLogs(int daysToKeep) {
  const auto days = std::to_string(daysToKeep);
  return Call("DeleteOldLogs", {{"action", "deleteOldLogs"}, {"daysToKeep", days}, Signed({days})});
}

std::shared_ptr<CategorizedList<SharedAppLog>> LogsManager::GetSearchableCategorizedList() const {
  auto days = std::make_shared<CategorizedList<SharedAppLog>>();
  for (const auto& log : logs) days->AddItemToCategory(DayOf(*log), log, false);
  return days;
}

void LogsManager::SetUnreadCount(int count) {
  unreadCount = count;
  OnUnreadCountChanged(count);
}
