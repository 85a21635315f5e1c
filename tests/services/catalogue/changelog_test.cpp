/*
 * Starts the app again and again against a server whose changelog names files to delete from the
 * app's data folder. StartWith() writes the server's date and list and restarts the app, while
 * Store() and Has() put files into the data folder and look for them. The app keeps what it
 * fetched, so the outcome of one start depends on the starts before it. The last test checks where
 * the media of catalogue entries may be cached.
 */
#include <gmock/gmock.h>

#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "services/catalogue/cached_files.h"
#include "services/catalogue/changelog_manager.h"
#include "tests/support/running_app_with_server.h"
#include "tests/support/sample_catalogue.h"

namespace {

struct Changelog : RunningAppWithServer {
  // The items go between the brackets of a JSON list as they are, so several are parted by commas,
  // and a word such as "damaged" makes the whole list unreadable.
  void StartWith(const std::string& date, const std::string& items) {
    Files::Write(server.folder + "/public/app/data/changelog_lastupdated.txt", date);
    Files::Write(server.folder + "/public/app/data/changelog.json",
                 R"({"items": [)" + items + "]}");
    Restart();
  }
  static void Store(const std::string& path) { Files::Write(Local(path), "x"); }
  static bool Has(const std::string& path) { return Files::Exists(Local(path)); }
  static std::string Local(const std::string& path) { return folders.persistent + "/data/" + path; }
};

TEST_F(Changelog, DeletesWhatNewEntriesNameOnce) {
  for (const auto* path : {"a.txt", "folder/deep/b.txt", "c.txt"}) Store(path);
  StartWith("monday", R"({"date": "one", "paths": ["a.txt", "/folder", "missing"]})");
  EXPECT_FALSE(Has("a.txt") || Has("folder/deep/b.txt"));

  Store("a.txt");
  // Case and outer spaces don't count. " Monday" is the date already known, so the list isn't
  // acted on and c.txt stays. "tuesday" is new, but " ONE" is the entry done before, so a.txt
  // stays and only c.txt goes.
  const auto both = R"({"date": " ONE", "paths": ["a.txt"]}, {"date": "two", "paths": ["c.txt"]})";
  StartWith(" Monday\n", both);
  EXPECT_TRUE(Has("c.txt"));
  StartWith("tuesday", both);
  EXPECT_TRUE(Has("a.txt"));
  EXPECT_FALSE(Has("c.txt"));
}

TEST(ChangelogEntry, IsNamedByTheTimeOfItsWriting) {
  ChangelogItem item;
  item.SetCurrentDate();
  // Month, day and hour have no leading zero, minutes and seconds have two digits, as in "9:05:00
  // PM".
  EXPECT_THAT(item.date, testing::MatchesRegex(
                             "[1-9][0-9]?/[1-9][0-9]?/[0-9]{4} [1-9][0-9]?(:[0-9]{2}){2} [AP]M"));
}

TEST_F(Changelog, NeverDeletesWhatIsTheUsers) {
  mayLogErrors = true;
  for (const auto* path : {"notes/v1/own.txt", "../outside.txt", "cached.txt"}) Store(path);
  // Most of these paths spell the data folder itself, something outside it or the user's notes in
  // different ways. The cached file at the end shows that the refused ones don't stop the rest.
  StartWith("monday", R"({"date": "one", "paths": ["", "/", ".", "notes", "notes/v1/", "..",
    "notes/v1/own.txt", "x/../notes", "notes\\v1", "../outside.txt", "cached.txt"]})");
  EXPECT_TRUE(Has("notes/v1/own.txt"));
  EXPECT_TRUE(Has("../outside.txt"));
  EXPECT_FALSE(Has("cached.txt"));
}

TEST_F(Changelog, AListThatFailedIsFetchedAgain) {
  mayLogErrors = true;
  Store("a.txt");
  // The first start finds a date but no list, the second a list that can't be read. Neither may
  // keep its date, or the third start would take "monday" for known and never delete a.txt.
  Files::Write(server.folder + "/public/app/data/changelog_lastupdated.txt", "monday");
  Restart();
  StartWith("monday", "damaged");
  EXPECT_FALSE(Has("changelog_lastupdated.txt") || Has("changelog.json"));
  StartWith("monday", R"({"date": "one", "paths": ["a.txt"]})");
  EXPECT_FALSE(Has("a.txt"));
}

using CatalogueMedia = RunningAppWithServer;

TEST_F(CatalogueMedia, AreNotCachedOverTheUsersFiles) {
  auto entry = SampleCatalogue().front();
  EXPECT_EQ(MediaOf(entry, "a/b.png").localPath, folders.persistent + "/herbs/a/b.png");
  // Joined to the persistent folder, each of these IDs and paths would name a file that is not a
  // cached medium; "herbs/.." for instance leads back to the folder itself. An empty local path
  // means that nothing is cached, yet the server path stays, so the medium can still be loaded.
  for (const auto& [appID, path] :
       std::vector<std::pair<std::string, std::string>>{{"data", "notes/v1/ST_36.txt"},
                                                        {"data/users", "v1/userData.dat"},
                                                        {"", "installation.key"},
                                                        {"herbs/..", "installation.key"},
                                                        {"reviewData", "RatingData.xml"}}) {
    entry.appData.appID = appID;
    EXPECT_EQ(MediaOf(entry, path).localPath, "") << appID << " " << path;
    EXPECT_TRUE(MediaOf(entry, path).GotServerPath());
  }
}

}  // namespace
