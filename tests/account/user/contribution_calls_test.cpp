/*
 * Runs the account code's calls for shared texts, comments, votes and counts against a local test
 * server. Most tests first fix the server's answer for an action, then start the call, read and
 * answer the popup with Answer, and await the task last, so that a call which waits for its popup
 * can't block the test. The checks cover the names of the sent fields, the words shown to the user
 * and the result of the task.
 */
#include "tests/account/account_test.h"

namespace {

// Signs mei in before each test, so that a refusal comes from the prepared answer or the arguments
// and not from a missing user. The test framework builds a new fixture for each test, so changes
// to the record don't carry over.
struct ContributionCalls : AccountTest {
  void SetUp() override {
    Start();
    server.SignIn(mei);
    // The pointer is const but the record behind it isn't, so the id can still be set here. The
    // tests pass the same 7 wherever a call takes a bare contribution ID.
    text->id = 7;
  }
  const Contribution text =
      std::make_shared<ContributionData>("ST_36", ContributionType::qa, "{}", "en");
  const ContributionComment comment = std::make_shared<ContributionCommentData>(7, 2, "Hello");
};

}  // namespace

// Walks a table in which a row holds the call, its action, the names of its fields in sending
// order, the key the server refuses with, and a part of the words the user must then read. A new
// field or another order in a call has to be matched in its row.
TEST_F(ContributionCalls, EachSendsItsFieldsInOrderAndTellsWhyItWasRefused) {
  auto& users = Users();
  const auto why = ContributionReportReason::unknown;
  const struct {
    std::function<Task<bool>()> call;
    std::string action;
    std::vector<std::string> fields;
    // An empty key, as for deleteContribution, must lead to the general words for that action. The
    // key of reportComment has blanks around it and must still be recognised as
    // userAlreadyReported.
    std::string key, told;
  } cases[] = {{[&] { return users.UploadUserContribution(text); },
                "uploadContribution",
                {"action", "hash", "contributionDataJson"},
                "syncLimitReached",
                "as many texts"},
               {[&] { return users.EditUserContribution(text); },
                "editContribution",
                {"action", "contributionDataJson"},
                "noRowsUpdated",
                "has been removed"},
               {[&] { return users.DeleteContribution(7); },
                "deleteContribution",
                {"action", "contributionID"},
                "",
                "not deleted"},
               {[&] { return users.ReportContribution(7, why); },
                "reportContribution",
                {"action", "contributionID", "reason"},
                "userAlreadyReported",
                "this text already"},
               {[&] { return users.UploadUserContributionFeedback(text, 1); },
                "uploadFeedback",
                {"action", "contributionID", "likeDislikeValue"},
                "other",
                "vote was not saved"},
               {[&] { return users.UploadUserContributionComment(7, comment); },
                "uploadComment",
                {"action", "contributionID", "commentDataJson"},
                "other",
                "comment was not sent"},
               {[&] { return users.EditComment(comment); },
                "editComment",
                {"action", "commentDataJson"},
                "other",
                "comment was not saved"},
               {[&] { return users.DeleteComment(3); },
                "deleteComment",
                {"action", "commentID"},
                "other",
                "comment was not deleted"},
               {[&] { return users.ReportComment(3, why); },
                "reportComment",
                {"action", "commentID", "reason"},
                " userAlreadyReported ",
                "this comment already"}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.action);
    // The refusal has to be in place before the call starts, or the server could answer it in its
    // usual way.
    server.Refuse(each.action, each.key);
    auto outcome = each.call();
    EXPECT_THAT(Answer(), HasSubstr(each.told));
    EXPECT_FALSE(Await(outcome));
    // Read after the outcome is known, when the request has surely been recorded. The comparison
    // includes the order of the names.
    EXPECT_EQ(FieldNames(each.action), each.fields);
  }
}

// A refusal with notFound means that the wanted state is reached already, so the three deletions
// report success in words and in their result. Other keys remain failures, as the table above
// shows for two of these actions.
TEST_F(ContributionCalls, WhatIsGoneAlreadyCountsAsDeleted) {
  const std::map<std::string, std::function<Task<bool>()>> deletions{
      {"deleteContribution", [] { return Users().DeleteContribution(7); }},
      {"deleteComment", [] { return Users().DeleteComment(3); }},
      {"deleteCloudFile", [] { return Users().DeleteUserCloudItem("1"); }}};
  for (const auto& [action, start] : deletions) {
    server.Refuse(action, "notFound");
    const auto outcome = start();
    EXPECT_THAT(Answer(), HasSubstr("is deleted")) << action;
    EXPECT_TRUE(Await(outcome));
  }
}

TEST_F(ContributionCalls, WithoutARecordAnIdOrAUserNothingIsSent) {
  mayLogErrors = true;
  // Requests that follow the sign-in are allowed to finish before the list is cleared. One that
  // arrived later would be mistaken for a request of the calls below.
  Settle();
  server.calls.clear();
  // The first four calls run with a user signed in, so they fail for their argument alone: no
  // record, the ID 0 twice and an empty point name.
  EXPECT_FALSE(Await(Users().UploadUserContribution(nullptr)));
  EXPECT_FALSE(Await(Users().DeleteContribution(0)));
  EXPECT_FALSE(Await(Users().UploadUserContributionComment(0, comment)));
  EXPECT_FALSE(Await(Users().GetContributionTypeCount("")));
  // From here on the comment is valid and the user is what is lacking. The logout must itself send
  // nothing, as the list of calls is checked after it.
  Users().LogoutUserLocally();
  EXPECT_FALSE(Await(Users().EditComment(comment)));
  EXPECT_THAT(server.calls, IsEmpty());
  EXPECT_FALSE(IsPopupOpen());
}

TEST_F(ContributionCalls, AVoteTakesTheServersCountersAndKeepsItsOwnWithoutAny) {
  mayLogErrors = true;
  const auto counters = R"({"likeCount":3,"dislikeCount":1,"commentCount":2,"userVoteValue":1})";
  // The order matters: the first round stores the server's counters in the record, and the second,
  // with an empty payload, must succeed and leave them as they are.
  for (const auto payload : {counters, ""}) {
    Succeed("uploadFeedback", payload);
    EXPECT_TRUE(Await(Users().UploadUserContributionFeedback(text, 1)));
    // Compares text, so the literal above has to keep the key order and the spacing that ToJson
    // writes.
    EXPECT_EQ(text->associatedFeedbackData->ToJson(), counters);
  }
  EXPECT_TRUE(log.Has("did not get updated feedback data"));
}

// An empty map and no result are different answers. The server's usual reply gives an empty map,
// while a list in place of a map, or a lost connection, gives nothing. The last line checks that
// none of the four requests opened a popup.
TEST_F(ContributionCalls, TheCountIsAMapOrNothingAndNeverShowsAPopup) {
  mayLogErrors = true;
  const auto count = [] { return Await(Users().GetContributionTypeCount("ST_36")); };
  EXPECT_EQ(count(), ContributionCounts());
  Succeed("getContributionTypeCount", R"({"qa":5})");
  EXPECT_EQ(count(), (ContributionCounts{{"qa", 5}}));
  Succeed("getContributionTypeCount", "[]");
  EXPECT_FALSE(count());
  EXPECT_TRUE(log.Has("failed to convert json: []"));
  SetOnline(false);
  EXPECT_FALSE(count());
  EXPECT_FALSE(IsPopupOpen());
}
