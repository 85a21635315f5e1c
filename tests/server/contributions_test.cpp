/*
 * Sends contributions, comments, votes and reports as the app would and compares the replies. The
 * helpers build a valid record that a test alters in a few members, and the server's answer comes
 * back as a key, a payload or a whole Result. Ids are given out in order of arrival, so later
 * steps name earlier records by number. Where posting would meet a limit or show too little, a
 * second connection to the server's database file writes or counts rows directly.
 */
#include "server/database.h"
#include "tests/server/server_fixture.h"

namespace server {
namespace {

// The content member is itself JSON packed as text, so it is encoded a second time when the record
// around it is dumped.
std::string Text(const std::string& text) { return Json{{"content", text}}.dump(); }

class Contributions : public ServerTest {
 protected:
  std::string Send(const char* action, const User& user, const Json& members) {
    Json record = {{"id", 0},
                   {"selectionIDs", {"LU1"}},
                   {"type", "general"},
                   {"content", Text("text")},
                   {"languageISO", "en"}};
    record.update(members);
    return Post(action, {{"contributionDataJson", record.dump()}}, user).key;
  }
  // The default is an empty object because update() throws for null, which {} would give.
  std::string Upload(const User& user, const Json& members = Json::object()) {
    return Send("uploadContribution", user, members);
  }
  // Sent without a token. The viewer's id serves to find userVoteValue, which is 0 for -1.
  Result List(const std::string& point = "LU1", const std::string& viewer = "-1") {
    return Post("getSelelectionContributions", {{"languageISO", "en"},
                                                {"selectionID", point},
                                                {"appID", "app"},
                                                {"userID", viewer},
                                                {"type", "general"}});
  }
  static Json Points(int count) {
    Json points;
    for (int i = 0; i < count; ++i) points.push_back("P" + std::to_string(i));
    return points;
  }
  std::string Count(const std::string& point) {
    return Post("getContributionTypeCount", {{"appID", "app"}, {"selectionID", point}}).payload;
  }
  Result Vote(const User& user, const char* value, const char* id = "1") {
    return Post("uploadFeedback", {{"contributionID", id}, {"likeDislikeValue", value}}, user);
  }
  std::string Comment(const User& user, const std::string& text, const char* id = "1") {
    // userID and contributionID are wrong here: the first test shows that the token and the form's
    // own contributionID win.
    const Json record = {{"commentText", text}, {"userID", 77}, {"contributionID", 0}};
    return Post("uploadComment", {{"contributionID", id}, {"commentDataJson", record.dump()}}, user)
        .key;
  }
  std::string EditComment(const User& user, int id, const std::string& text) {
    const Json record = {{"id", id}, {"commentText", text}};
    return Post("editComment", {{"commentDataJson", record.dump()}}, user).key;
  }
  Result Comments() { return Post("getComments", {{"contributionID", "1"}, {"appID", "app"}}); }

  // The order counts: ann gets id 2 and bob id 3, and the expected replies below contain these
  // numbers.
  const User ann = NewUser("ann@example.org"), bob = NewUser("bob@example.org");
};

TEST_F(Contributions, AuthorAndAppComeFromTheTokenAndLittleOfTheAuthorIsTold) {
  const Json profile = Update(ann, {{"username", "Ann"}}, true).Data()["userData"];
  // These members claim what the server settles itself: the expected entry has id 1, userID 2,
  // appID "app" and the clock's time instead.
  EXPECT_EQ(Upload(ann, {{"id", 9}, {"userID", 3}, {"appID", "other"}, {"createdAt", "1999"}}),
            "ok");
  Comment(ann, "Mine too");
  // Whole records are compared, so one more member about the author, such as the email, would fail
  // the test.
  const Json author = {{"id", 2},
                       {"username", "Ann"},
                       {"avatarThumbnailImageUrl", profile["avatarThumbnailImageUrl"]}};
  Json entry = Json::parse(R"({"id": 1, "selectionIDs": ["LU1"], "type": "general", "title": "",
    "content": "{\"content\":\"text\"}", "userID": 2, "appID": "app", "languageISO": "en",
    "status": "approved",
    "createdAt": "2024-03-05 14:07:00", "updatedAt": "2024-03-05 14:07:00",
    "associatedFeedbackData":
      {"likeCount": 0, "dislikeCount": 0, "commentCount": 1, "userVoteValue": 0}})");
  Json comment = Json::parse(R"({"id": 1, "contributionID": 1, "userID": 2,
    "commentText": "Mine too", "createdAt": "2024-03-05 14:07:00", "status": "approved"})");
  entry["associatedUserData"] = comment["associatedUserData"] = author;
  EXPECT_EQ(List().Data(), Json::array({entry}));
  EXPECT_EQ(Comments().Data(), Json::array({comment}));
}

TEST_F(Contributions, AreListedUnderEachPointByLanguageAndTypeNewestFirst) {
  EXPECT_EQ(List().key, "noItemsFound");
  EXPECT_EQ(Count("LU1"), "{}");
  // The second ST36 is dropped, and the order of the others is kept.
  Upload(ann, {{"selectionIDs", {"ST36", "LU1", "ST36"}}});
  Upload(ann, {{"type", "qa"}});
  Upload(ann, {{"languageISO", "de"}});
  Upload(bob);
  // Upload 2 has another type and 3 another language, which leaves 4 and 1. The count goes by type
  // across languages and so finds three general ones: 1, 3 and 4.
  EXPECT_EQ(Each(List().Data(), "id"), "[4,1]");
  EXPECT_EQ(Each(List("ST36").Data(), "selectionIDs"), R"([["ST36","LU1"]])");
  EXPECT_EQ(Count("LU1"), R"({"general":3,"qa":1})");

  now += minutes;
  EXPECT_EQ(Send("editContribution", ann,
                 {{"id", 1}, {"selectionIDs", {"LI4"}}, {"content", Text("new")}}),
            "ok");
  EXPECT_EQ(List("ST36").key, "noItemsFound");
  const Json edited = List("LI4").Data()[0];
  EXPECT_EQ(edited["content"], Text("new"));
  EXPECT_EQ(edited["createdAt"], "2024-03-05 14:07:00");
  EXPECT_EQ(edited["updatedAt"], "2024-03-05 14:08:00");
  EXPECT_EQ(Post("deleteContribution", {{"contributionID", "1"}}, ann).key, "ok");
  EXPECT_EQ(Count("LI4"), "{}");
}

TEST_F(Contributions, ARecordThatCannotBeListedLeavesNothingBehind) {
  const std::pair<Json, const char*> cases[] = {
      {{{"selectionIDs", Json::array()}}, "missingFields"},
      {{{"selectionIDs", {1}}}, "invalidField"},
      {{{"type", "video"}}, "invalidField"},
      {{{"content", 5}}, "invalidField"},
      {{{"content", ""}}, "missingFields"},
      {{{"content", "no JSON"}}, "invalidField"},
      {{{"content", Text("")}}, "missingFields"},
      {{{"content", Text(std::string(201, 'x'))}}, "fieldTooLong"},
      {{{"content", Text("text")}, {"type", "combination"}}, "missingFields"},
      {{{"selectionIDs", Points(101)}}, "fieldTooLong"}};
  for (const auto& [members, key] : cases) EXPECT_EQ(Upload(ann, members), key) << members;
  // The largest values that pass: 200 characters and 100 points, where 201 and 101 were refused
  // above. The titles differ so that no upload is taken for a repeat.
  Json largest = {{"content", Text(std::string(200, 'x'))}, {"selectionIDs", Points(100)}};
  for (int i = 0; i < 100; ++i) {
    largest["title"] = std::to_string(i);
    ASSERT_EQ(Upload(ann, largest), "ok");
  }
  // Exactly 100 were accepted before this one, so the refused records took nothing from the
  // allowance.
  EXPECT_EQ(Upload(ann), "syncLimitReached");
  // All 100 are ann's and a list shows 20 by one author: ids 100 down to 81.
  EXPECT_EQ(List("P0").Data().back()["id"], 81);
}

TEST_F(Contributions, ListsHoldTheNewestAndFewByOneAuthor) {
  Upload(bob);
  for (int i = 0; i < 25; ++i) {
    const auto text = "Look at me " + std::to_string(i);
    Upload(ann, {{"content", Text(text)}});
    Comment(ann, text);
  }
  // The opening bracket, twenty 2s and 19 commas fill 40 characters, so ",3" lands before the
  // closing bracket: ann's newest twenty, then bob's older one.
  EXPECT_EQ(Each(List().Data(), "userID"), Json(std::vector(20, 2)).dump().insert(40, ",3"));
  EXPECT_EQ(Comments().Data().size(), 20u);
  // Adds 350 users with ids 100 to 449 and one contribution each under the same id, so that the
  // limit for one author plays no part. The row in listings ties each contribution to its point.
  // The list then stops at 300 entries, from 449 down to 150.
  Database(folder / "database.sqlite").Execute(R"(
    INSERT INTO users (id, email, password) SELECT 100 + value, value, '' FROM
      (WITH RECURSIVE up(value) AS (SELECT 0 UNION ALL SELECT value + 1 FROM up WHERE value < 349)
       SELECT value FROM up);
    INSERT INTO contributions (id, user, app, language, type, points, content)
      SELECT id, id, 'app', 'en', 'general', '["LU1"]', 'text' FROM users WHERE id >= 100;
    INSERT INTO listings SELECT app, 'LU1', type, language, id FROM contributions WHERE id >= 100;)");
  const Json list = List().Data();
  EXPECT_EQ(list.size(), 300u);
  EXPECT_EQ(list[0]["id"], 449);
}

TEST_F(Contributions, SentAgainForWantOfAnAnswerStandOnce) {
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(Upload(ann), "ok");
    EXPECT_EQ(Comment(ann, "Thanks"), "ok");
  }
  EXPECT_EQ(Each(List().Data(), "id"), "[1]");
  EXPECT_EQ(Count("LU1"), R"({"general":1})");
  Comment(bob, "Thanks");
  // Ann's text is known as a repeat although bob's comment came between. Ten minutes later the
  // same text counts as a new comment.
  Comment(ann, "Thanks");
  EXPECT_EQ(Each(Comments().Data(), "userID"), "[2,3]");
  now += 10 * minutes;
  Comment(ann, "Thanks");
  EXPECT_EQ(Each(Comments().Data(), "userID"), "[2,3,2]");
}

TEST_F(Contributions, OnlyAuthorsEditOrDelete) {
  Upload(ann);
  Comment(ann, "First");
  Comment(bob, "Second");
  const auto before = List().payload;
  // The record claims ann's id, but the token is bob's and decides.
  EXPECT_EQ(Send("editContribution", bob, {{"id", 1}, {"userID", 2}, {"selectionIDs", {"LI4"}}}),
            "noRowsUpdated");
  EXPECT_EQ(Post("deleteContribution", {{"contributionID", "1"}}, bob).key, "notFound");
  EXPECT_EQ(EditComment(bob, 1, "His"), "noRowsUpdated");
  EXPECT_EQ(Post("deleteComment", {{"commentID", "1"}}, bob).key, "notFound");
  // Ann owns the contribution, which gives her no right to bob's comment on it.
  EXPECT_EQ(Post("deleteComment", {{"commentID", "2"}}, ann).key, "notFound");
  EXPECT_EQ(List().payload, before);

  EXPECT_EQ(EditComment(bob, 2, "Better"), "ok");
  EXPECT_EQ(Each(Comments().Data(), "commentText"), R"(["First","Better"])");
  Post("deleteComment", {{"commentID", "1"}}, ann);
  Post("deleteComment", {{"commentID", "2"}}, bob);
  EXPECT_EQ(Comments().key, "noCommentsFound");
  EXPECT_EQ(Comment(bob, "To nothing", "2"), "notFound");
}

TEST_F(Contributions, TheSameVoteIsRefusedAndTheOppositeReplacesIt) {
  Upload(ann);
  Vote(ann, "1");
  // Ann's vote for her own contribution counts, hence two likes. Bob's opposite vote below moves
  // his like, which gives 1 and 1, not 2 and 1.
  EXPECT_EQ(Vote(bob, "1").payload,
            R"({"commentCount":0,"dislikeCount":0,"likeCount":2,"userVoteValue":1})");
  EXPECT_EQ(Vote(bob, "1").key, "userAlreadyLikedDisliked");
  EXPECT_EQ(Vote(bob, "-1").payload,
            R"({"commentCount":0,"dislikeCount":1,"likeCount":1,"userVoteValue":-1})");
  EXPECT_EQ(Vote(bob, "5").key, "invalidField");
  EXPECT_EQ(Vote(bob, "1", "2").key, "notFound");
  for (const auto& [viewer, vote] :
       std::map<std::string, int>{{ann.id, 1}, {bob.id, -1}, {"-1", 0}}) {
    EXPECT_EQ(List("LU1", viewer).Data()[0]["associatedFeedbackData"]["userVoteValue"], vote);
  }
}

TEST_F(Contributions, EachUserReportsAThingOnce) {
  Upload(ann);
  Comment(ann, "First");
  // The contribution and the comment are both number 1, so a report of one must not be taken for a
  // report of the other.
  for (const auto& [action, field] :
       Texts{{"reportContribution", "contributionID"}, {"reportComment", "commentID"}}) {
    EXPECT_EQ(Post(action, {{field, "1"}, {"reason", "unknown"}}, bob).key, "ok");
    EXPECT_EQ(Post(action, {{field, "1"}, {"reason", "unknown"}}, bob).key, "userAlreadyReported");
    EXPECT_EQ(Post(action, {{field, "1"}}, ann).key, "ok");
    EXPECT_EQ(Post(action, {{field, "2"}}, ann).key, "notFound");
  }
}

TEST_F(Contributions, DeletingAnAccountDeletesAllThatIsTheUsersAndNothingElse) {
  Upload(ann);
  // Taken before bob does anything: once his account is gone, the comment and the like he left on
  // ann's contribution must have vanished from its counts too.
  const auto annsAlone = List().payload;
  Upload(bob);
  Comment(bob, "On hers");
  Comment(ann, "On his", "2");
  Vote(bob, "1");
  Post("reportContribution", {{"contributionID", "1"}}, bob);
  Post("updateEmail", {{"pendingEmail", "new@example.org"}}, bob);
  Post("uploadFileToCloud", {{"title", "His"}}, bob, {{"fileToUpload", "PK"}});
  Update(bob, {{"username", "Bob"}}, true);

  Database database(folder / "database.sqlite");
  const auto expectRows = [&](bool areThere) {
    // The steps above put a row of bob's into each of these tables. Checking that first matters,
    // since the later check for none would also pass for a table that was never filled. The name
    // is joined into the SQL because a parameter cannot stand for a table.
    for (const std::string table : {"pictures", "links", "logins", "backups", "contributions",
                                    "votes", "comments", "reports"}) {
      const auto sql = "SELECT count(*) FROM " + table + " WHERE user = ?";
      EXPECT_EQ(database.Number(sql.c_str(), std::stoi(bob.id)) > 0, areThere) << table;
    }
  };
  expectRows(true);
  EXPECT_EQ(Post("deleteAccount", {}, bob).key, "ok");
  expectRows(false);
  EXPECT_EQ(List().payload, annsAlone);
  EXPECT_EQ(TryLogin("bob@example.org"), "userNotFound");
  EXPECT_NE(NewUser("bob@example.org").id, bob.id);
  EXPECT_EQ(Upload(bob), "invalidJWTToken");
}

}  // namespace
}  // namespace server
