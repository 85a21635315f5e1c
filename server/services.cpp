/*
 * Answers the calls for the catalogue, app logs, counts of app starts and mails to support. A
 * handler reads its fields from the `Call`, works on the database or a file, and returns an
 * `Answer` or throws a `Refusal`. The functions at the end list the handlers by action, with who
 * may call them and which fields are signed. Logs and app starts are trimmed after each insert.
 */
#include <algorithm>

#include "server/operations.h"
#include "server/text.h"

namespace server {
namespace {

// Anybody can add to these, so only the newest are kept.
constexpr int mostLogs = 10'000, mostAppStarts = 1'000'000;
constexpr Limit supportMailsOfOne{"support mail", 5, hour, "emailSendFailed"};
constexpr Limit supportMailsOfOneSender{"support mail by one sender", 100, hour, "emailSendFailed"};
constexpr Limit supportMailsOfAll{"any support mail", 500, hour, "emailSendFailed"};

// The app refuses to switch to a language for which it gets no catalogue, so one serves them all.
Answer ReadCatalogue(Call& call) {
  const auto& folder = call.options.folder;
  std::string name = "catalogue." + call.Field("languageISO") + ".json";
  auto file = ReadPublicFile(folder, name);
  // For "de" this tries catalogue.de.json, then catalogue.json. `name` is set on the way, so that
  // the message below names the file that was read.
  if (!file) file = ReadPublicFile(folder, name = "catalogue.json");
  if (!file) throw Refusal{"notFound"};
  auto catalogue = file->Content();
  // Some editors begin a file with this mark, at which apps stop reading.
  constexpr std::string_view mark = "\xEF\xBB\xBF";
  if (catalogue.starts_with(mark)) catalogue.erase(0, mark.size());
  try {
    // Parsed only as a test; the result is dropped. It throws unless the file is an array that
    // starts with an object whose "tutorials", if present, is an array. The catalogue is sent all
    // the same.
    Json::parse(catalogue).at(0).value("tutorials", std::vector<Json>());
  } catch (const Json::exception& error) {
    call.LogOnceAnHour("nobody can change the language: apps can't read public/" + name,
                       error.what());
  }
  return {std::move(catalogue)};
}

Answer AddLog(Call& call) {
  call.db.Change(
      "INSERT INTO logs (app, category, title, message, details, created) "
      "VALUES (?, ?, ?, ?, ?, ?)",
      call.Required("appID"), call.Required("category"), call.Field("title", 500),
      call.Field("message", 8000), call.Field("details", 8000), call.now);
  // After entry 10,005 this deletes the ids up to 5 and keeps the newest 10,000. It relies on ids
  // that only grow.
  call.db.Change("DELETE FROM logs WHERE id <= ?", call.db.LastId() - mostLogs);
  return {};
}

// An entry has no severity apart from its category.
#define LOGS_ASKED_FOR \
  "FROM logs WHERE ?1 IN ('', app) AND ?2 IN ('', category) AND ?3 IN ('', category) "

Answer ListLogs(Call& call) {
  const auto app = call.Field("appID"), category = call.Field("category");
  const auto severity = call.Field("severity");
  const auto limit = std::clamp<std::int64_t>(call.Number("limit"), 1, 1000);
  const auto offset = std::clamp<std::int64_t>(call.Number("offset"), 0, mostLogs);
  auto row = call.db.Query(
      "SELECT id, app, category, details, title, message, is_read, created " LOGS_ASKED_FOR
      "ORDER BY id DESC LIMIT ?4 OFFSET ?5",
      app, category, severity, limit, offset);
  Json logs = Json::array();
  for (; row; row.Next()) {
    logs.push_back({{"id", row.Text(0)},
                    {"appID", row.Text(1)},
                    {"category", row.Text(2)},
                    {"details", row.Text(3)},
                    {"title", row.Text(4)},
                    {"message", row.Text(5)},
                    {"isRead", row.Number(6) != 0},
                    {"createdAt", WriteDate(row.Number(7))},
                    {"notify", false}});
  }
  // Counts all that match, not just the part listed, so that the app can tell if there is more.
  // The filter is shared with the query above, so both must number its parameters alike.
  const auto total = call.db.Number("SELECT count(*) " LOGS_ASKED_FOR, app, category, severity);
  return {WriteJson({{"logs", logs}, {"total", total}, {"limit", limit}, {"offset", offset}})};
}

Answer MarkAsRead(Call& call) {
  // Asks only for the id, so marking an entry twice succeeds and only an unknown id is refused.
  if (!call.db.Change("UPDATE logs SET is_read = 1 WHERE id = ?", call.Number("logID"))) {
    throw Refusal{"notFound"};
  }
  return {};
}

Answer MarkAllAsRead(Call& call) {
  call.db.Change("UPDATE logs SET is_read = 1 WHERE NOT is_read AND ? IN ('all', app)",
                 call.Required("appID"));
  return {};
}

Answer CountUnread(Call& call) {
  // Needs the same condition as `MarkAllAsRead`, or the count wouldn't drop to 0 after it.
  const auto count = call.db.Number(
      "SELECT count(*) FROM logs WHERE NOT is_read AND ? IN ('all', app)", call.Required("appID"));
  return {WriteJson({{"count", count}})};
}

Answer DeleteOldLogs(Call& call) {
  const auto days = call.Number("daysToKeep");
  // The upper bound keeps the product below from overflowing. With 0, everything created before
  // the present second goes.
  if (days < 0 || days > 100'000) throw Refusal{"invalidField"};
  call.db.Change("DELETE FROM logs WHERE created < ?", call.now - days * day);
  return {};
}

Answer CountAppStart(Call& call) {
  call.db.Change(
      "INSERT INTO app_starts (app, device, platform, version, is_first, created) "
      "VALUES (?, ?, ?, ?, ?, ?)",
      call.Required("appID"), call.Required("deviceID"), call.Field("platform", longestName),
      call.Field("appVersion", longestName), call.Field("isFirst") == "1", call.now);
  call.db.Change("DELETE FROM app_starts WHERE id <= ?", call.db.LastId() - mostAppStarts);
  return {};
}

// The app puts its own lines in front of a message, also of an empty one. The language's is last.
bool HoldsOwnWords(const std::string& message) {
  // A text that ends with the language's line holds nothing of the user's; one that goes on after
  // two line breaks does. Without that line, any text that isn't empty will do.
  const size_t lastLine = message.find("<b>language: </b>");
  if (lastLine == message.npos) return !message.empty();
  return message.find("<br><br>", lastLine) != message.npos;
}

// Of what was sent, only the checked address gets into the mail's head.
Answer SendSupportMail(Call& call) {
  const auto replyTo = WithoutBlanks(call.Field("replyToEmail"));
  const auto message = call.Field("message");
  if (replyTo.empty() || !HoldsOwnWords(message)) throw Refusal{"missingFields"};
  if (!IsMailAddress(replyTo)) throw Refusal{"invalidEmailAdres"};
  if (call.settings.supportAddress.empty()) throw Refusal{"emailSendFailed"};
  // Spent only after the checks, so that a mistyped address costs nothing. The limit shared by
  // everybody comes last, so that a caller who has used up a narrower one doesn't draw on it.
  call.Spend(supportMailsOfOne, replyTo);
  call.SpendAsSender(supportMailsOfOneSender);
  call.Spend(supportMailsOfAll, "");
  call.Send({.to = call.settings.supportAddress,
             .replyTo = replyTo,
             .subject = "Acupuncture Viewer: A message to support",
             .body = message,
             .isHtml = true});
  return {};
}

}  // namespace

using enum Access;

Operations CatalogueOperations() {
  return {{"getAllAppsContentData", ReadCatalogue, Anybody, {"languageISO"}, "appsApiSecret"}};
}

Operations LogOperations() {
  // The order of the fields counts, since `CheckSignature` joins them in it. A title may be
  // missing and is then signed as empty.
  Operations operations = {
      {"addLog", AddLog, Anybody, {"category", "title", "appID"}},
      {"getLogs", ListLogs, LogReader, {"appID", "category", "severity", "limit", "offset"}},
      {"markAsRead", MarkAsRead, LogReader, {"logID"}},
      {"markAllAsRead", MarkAllAsRead, LogReader, {"appID"}},
      {"getUnreadCount", CountUnread, LogReader, {"appID"}},
      {"deleteOldLogs", DeleteOldLogs, LogReader, {"daysToKeep"}},
  };
  for (auto& operation : operations) operation.secret = "logsSecret";
  return operations;
}

Operations AnalyticsOperations() {
  return {{"trackAppEvent", CountAppStart, Anybody, {"appID", "deviceID"}}};
}

Operations SupportOperations() {
  return {{"sendSupportEmail", SendSupportMail, Anybody, {"replyToEmail", "message", "appID"}}};
}

}  // namespace server
