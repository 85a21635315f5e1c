/*
 * Runs the log manager and the report of app starts in an app that talks to a local server, and
 * checks both what the client holds and what it sent. The log tests first add entries and then
 * fetch a listing, because the expected counts and rows come from what the server has stored. The
 * analytics test starts the app itself, so that its first start can happen offline.
 */
#include <gmock/gmock.h>

#include "services/logs/analytics_manager.h"
#include "services/logs/logs_manager.h"
#include "tests/support/running_app_with_server.h"

namespace {

using testing::ElementsAre;

struct RemoteLog : RunningAppWithServer {
  static LogsManager& Logs() { return LogsManager::Get(); }
  static void Add(const std::string& category) {
    ASSERT_TRUE(Await(Logs().AddLog(category, "title", "message", "")));
  }
};

TEST_F(RemoteLog, ListsFiltersGroupsAndDeletes) {
  Add("error");
  // 100 days later: 14 March plus 100 days is 22 June. This puts the two entries under different
  // dates and makes the first one older than the 90 days used for deleting below.
  Surroundings::SkipMinutes(100 * 24 * 60);
  Add("user");
  // A limit of 0 is sent as 50.
  ASSERT_TRUE(Await(Logs().GetLogs("", "", "", 0, 0)));
  EXPECT_EQ(server.calls.back().form.parts.size(), 4u);
  EXPECT_EQ(LocalServer::FieldOf(server.calls.back(), "limit"), "50");
  // A date that cannot be read gets the category "Unknown", which comes after the real dates.
  Logs().logs.push_back(std::make_shared<AppLog>(AppLog{.createdAt = "soon"}));
  EXPECT_THAT(Logs().GetSearchableCategorizedList()->GetAllCategories(),
              ElementsAre("22 Jun 2026", "14 Mar 2026", "Unknown"));

  ASSERT_TRUE(Await(Logs().GetLogs("error", "acupuncture-viewer", "", 5, 0)));
  EXPECT_EQ(Logs().totalLogs, 1);
  ASSERT_TRUE(Await(Logs().DeleteOldLogs(90)));
  ASSERT_TRUE(Await(Logs().GetLogs("", "", "", 5, 0)));
  ASSERT_EQ(Logs().logs.size(), 1u);
  EXPECT_EQ(Logs().logs[0]->category, "user");
}

TEST_F(RemoteLog, CountsAnEntryAsReadOnce) {
  for (int i = 0; i < 3; ++i) Add("info");
  Await(Logs().GetLogs("", "", "", 0, 0));
  Await(Logs().RefreshUnreadCount());
  // Marking the same entry twice succeeds both times but lowers the count once: 3 - 1 = 2.
  for (int i = 0; i < 2; ++i) EXPECT_TRUE(Await(Logs().MarkAsRead(Logs().logs[0]->id)));
  EXPECT_EQ(Logs().unreadCount, 2);
  EXPECT_TRUE(Await(Logs().MarkAllAsRead()));
  EXPECT_EQ(Logs().unreadCount, 0);
  EXPECT_TRUE(Logs().logs[2]->isRead);
}

TEST_F(RemoteLog, AFailedListingKeepsTheFormerOne) {
  mayLogErrors = true;
  Add("info");
  Await(Logs().GetLogs("", "", "", 0, 0));
  // Four failures: no payload, a payload that is not valid JSON, a refusal with a readable
  // payload, and a failed HTTP status. The listing of one entry has to survive them all.
  for (const HttpReply& reply :
       {HttpReply{.body = R"({"succes": true})"},
        HttpReply{.body = R"({"succes": true, "payload": "["})"},
        HttpReply{.body = R"({"succes": false, "payload": "{}"})"}, HttpReply{.status = 500}}) {
    server.canned["getLogs"] = reply;
    EXPECT_FALSE(Await(Logs().GetLogs("", "", "", 0, 0)));
    EXPECT_EQ(Logs().logs.size(), 1u);
  }
  SetOnline(false);
  // Emptied first, so that any call found afterwards would come from the offline attempt.
  server.calls.clear();
  EXPECT_FALSE(Await(Logs().MarkAllAsRead()));
  EXPECT_TRUE(server.calls.empty());
}

struct Analytics : RunningAppWithServer {
  // Left empty so that the test can go offline before it calls Start().
  void SetUp() override {}
};

TEST_F(Analytics, EachStartIsReportedAndIsTheFirstUntilOneArrives) {
  SetOnline(false);
  Start();
  SetOnline(true);
  server.Refuse("trackAppEvent", "busy");
  Restart();
  server.canned.clear();
  Restart();
  Restart();
  std::string flags;
  for (const auto& call : server.CallsOf("trackAppEvent")) {
    flags += LocalServer::FieldOf(call, "isFirst");
  }
  // The offline start leaves no call. The refused one and the next both say "1", since none had
  // been accepted yet; the last says "0".
  EXPECT_EQ(flags, "110");
}

}  // namespace
