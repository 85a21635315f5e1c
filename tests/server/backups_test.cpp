/*
 * Stores, lists, renames, fetches and deletes a user's archives by calling the server's Handle
 * directly. The helpers post as ann, and the id and fileUrl found in a listing lead to the later
 * edits and downloads. The limits on size, room, number and daily transfers are approached to the
 * last allowed step and then passed by one.
 */
#include "server/database.h"
#include "tests/server/server_fixture.h"

namespace server {
namespace {

constexpr size_t megabytes = 1024 * 1024;

class Backups : public ServerTest {
 protected:
  std::string Upload(const std::string& title, const std::string& archive = "PK") {
    return Post("uploadFileToCloud", {{"title", title}, {"metadata", R"({"Device":"phone"})"}}, ann,
                {{"fileToUpload", archive}})
        .key;
  }
  Json List(const User& user) { return Post("getCloudFileList", {}, user).Data(); }
  // Builds the request by hand because a download has neither an action nor a hash. The header
  // name is lower-case here and capitalised in Form, and the server has to understand both.
  Reply Download(const User& user, const std::string& file) {
    return server->Handle({.method = "POST",
                           .path = "/apps/php/users/v2/pages/downloadCloudFile.php",
                           .headers = {{"authorization", "Bearer " + user.token}},
                           .fields = {{"fileUrl", file}}});
  }
  std::string AskToDownload() {
    return Post("checkDownloadPermission", {{"userID", ann.id}, {"appID", "app"}}, ann).key;
  }

  User ann = NewUser("ann@example.org");
};

TEST_F(Backups, AreListedNewestFirstRenamedFetchedAndDeleted) {
  // The length is given because a zero byte follows "PK", where a plain C string would end.
  const std::string archive("PK\0\xFF bytes", 10);
  EXPECT_EQ(Post("getCloudFileList", {}, ann).key, "noUploadsFound");
  Upload("First", archive);
  Upload("Second");
  // Both uploads bear the same time, so the newer one comes first by something other than its
  // date.
  const Json first = List(ann)[1];
  EXPECT_EQ(first["date"], "2024-03-05 14:07:00");
  EXPECT_EQ(first["fileSize"], "10");
  EXPECT_EQ(first["metadata"], R"({"Device":"phone"})");
  EXPECT_EQ(Download(ann, first["fileUrl"]).body, archive);

  EXPECT_EQ(Post("editCloudFile", {{"id", first["id"]}, {"title", ""}}, ann).key, "emptyTitle");
  EXPECT_EQ(Post("editCloudFile", {{"id", first["id"]}, {"title", "Old"}}, ann).key, "ok");
  EXPECT_EQ(Each(List(ann), "title"), R"(["Second","Old"])");
  EXPECT_EQ(Post("deleteCloudFile", {{"id", first["id"]}}, ann).key, "ok");
  EXPECT_EQ(Each(List(ann), "title"), R"(["Second"])");
  EXPECT_EQ(Download(ann, first["fileUrl"]).status, 404);
}

TEST_F(Backups, AreOnlyTheirOwners) {
  Upload("Mine");
  const Json before = List(ann), &mine = before[0];
  const User bob = NewUser("bob@example.org");
  EXPECT_EQ(Post("getCloudFileList", {{"userID", ann.id}}, bob).key, "noUploadsFound");
  EXPECT_EQ(Download(bob, mine["fileUrl"]).status, 404);
  EXPECT_EQ(Download({}, mine["fileUrl"]).status, 401);
  EXPECT_EQ(Download(bob, "../database.sqlite").status, 404);
  EXPECT_EQ(Post("editCloudFile", {{"id", mine["id"]}, {"title", "His"}}, bob).key, "notFound");
  EXPECT_EQ(Post("deleteCloudFile", {{"id", mine["id"]}}, bob).key, "notFound");
  EXPECT_EQ(List(ann), before);
}

TEST_F(Backups, AreLimitedInSizeRoomAndNumber) {
  Database(folder / "database.sqlite").Execute("UPDATE users SET storage_megabytes = 21");
  EXPECT_EQ(Upload("  "), "emptyTitle");
  EXPECT_EQ(Upload("Too large", std::string(20 * megabytes + 1, 'x')), "FileTooLarge");
  // Of the 21 megabytes, 20 are filled here. One megabyte and one byte no longer fit, while the
  // four archives of two bytes below do.
  EXPECT_EQ(Upload("Large", std::string(20 * megabytes, 'x')), "ok");
  EXPECT_EQ(Upload("No room", std::string(megabytes + 1, 'x')), "storageLimitReached");
  for (const char* title : {"2", "3", "4", "5"}) EXPECT_EQ(Upload(title), "ok");
  EXPECT_EQ(Upload("Sixth"), "uploadLimitReached");
  // The same title and archive as the last one: it succeeds even at the full count of five and
  // adds no entry.
  EXPECT_EQ(Upload("5"), "ok") << "sent again for want of an answer";
  EXPECT_EQ(List(ann).size(), 5u);
}

TEST_F(Backups, TwentyTransfersADayCountBothWays) {
  Upload("Mine");
  const std::string file = List(ann)[0]["fileUrl"];
  // A failed download costs nothing: the upload and the 19 fetches below make 20, and asking for
  // permission is not counted either.
  Download(ann, "missing.zip");
  for (int i = 0; i < 19; ++i) {
    EXPECT_EQ(AskToDownload(), "ok");
    EXPECT_EQ(Download(ann, file).status, 200);
  }
  EXPECT_EQ(AskToDownload(), "syncLimitReached");
  EXPECT_EQ(Download(ann, file).status, 429);
  EXPECT_EQ(Upload("More"), "syncLimitReached");
  now += days;
  ann = LogIn("ann@example.org");
  EXPECT_EQ(Download(ann, file).status, 200);
}

}  // namespace
}  // namespace server
