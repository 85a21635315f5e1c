/*
 * Checks backups from both sides: what a restore writes to the user's folders, and what an upload
 * contains. For a restore, Archive builds a zip, Serve makes it the server's answer, and Restore
 * returns what the popup says. For an upload, the archive is taken from the request the server
 * recorded. Many tests set mayLogErrors, because they bring about failures that are logged.
 */
#include <filesystem>
#include <zip.h>

#include "account/cloud/backup_list.h"
#include "collections/store/stored_records.h"
#include "tests/account/account_test.h"
#include "tests/support/full_disk.h"
#include "utilities/system/compression.h"

using testing::AllOf;

namespace {

struct Backups : AccountTest {
  void SetUp() override {
    Start();
    server.SignIn(mei);
  }
  // The page of files is the only request without an action.
  void Serve(const std::string& bytes, double seconds = 0) {
    server.canned[""] = {.body = bytes, .seconds = seconds};
  }
  std::string Archive(const std::vector<std::pair<std::string, std::string>>& entries) const {
    const auto path = scratch / "archive.zip";
    zip_t* archive = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    for (const auto& [name, content] : entries) {
      // The buffer is not copied by libzip and is read in zip_close, so the entries have to live
      // until then.
      auto* source = zip_source_buffer(archive, content.data(), content.size(), 0);
      // Stored without compression, so that a test can find a content in the archive's bytes and
      // damage it there.
      zip_set_file_compression(archive, zip_file_add(archive, name.c_str(), source, 0),
                               ZIP_CM_STORE, 0);
    }
    // The file is written here; reading it any earlier would miss the entries.
    zip_close(archive);
    return Files::ReadBytes(path);
  }
  static std::string Restore() {
    Users().DownloadCloudDataItem("any").Forget();
    return Answer();
  }
  static void OpenList() {
    OpenProfile();
    Tap(profile + "Backups");
  }

  const std::string list = "Interface/SideMenu/Pages/Account/SignedIn/Backups/List/Content/";
  const std::string first = "data/gamestates/v1/first", second = "data/gamestates/v1/second";
};

}  // namespace

TEST_F(Backups, ARestoreWritesOnlyIntoTheUsersFoldersAndKeepsWhatElseIsThere) {
  mayLogErrors = true;
  const auto login = Files::ReadBytes(UserFile()), key = Files::ReadBytes(Own("installation.key"));
  Files::Write(Own(first), "old");
  Files::Write(Own(second), "kept");
  // Of these entries just the last may be written. The others are a file outside the data folders,
  // a path that climbs from the notes to the login, a folder whose name merely begins like v1, and
  // a file named like the folder v1 itself. They are left out without failing the restore.
  Serve(Archive({{"installation.key", "x"},
                 {"data/notes/v1/../../users/v1/userData.dat", "x"},
                 {"data/notes/v10/a", "x"},
                 {"data/pointfunctions/v1", "x"},
                 {first, "new"}}));
  auto& isRestored = SceneObject::Create("Asker").Add<IfCloudDataUpdated>();
  // The condition holds when first asked and then not again until something is restored, which the
  // last line of the test checks.
  EXPECT_TRUE(isRestored.GetConditionalState());
  EXPECT_FALSE(isRestored.GetConditionalState());

  EXPECT_THAT(Restore(), HasSubstr("is restored"));
  EXPECT_EQ(Files::ReadBytes(Own(first)), "new");
  EXPECT_EQ(Files::ReadBytes(Own(second)), "kept");
  EXPECT_EQ(Files::ReadBytes(UserFile()), login);
  EXPECT_EQ(Files::ReadBytes(Own("installation.key")), key);
  EXPECT_FALSE(Files::Exists(Own("data/notes/v10/a")));
  EXPECT_FALSE(Files::Exists(Own("data/pointfunctions/v1")));
  EXPECT_TRUE(isRestored.GetConditionalState());
}

TEST_F(Backups, ADamagedOrEmptyAnswerChangesNothingAndLeavesNoArchive) {
  mayLogErrors = true;
  Files::Write(Own(first), "old");
  int restores = 0;
  // Both signals add to one counter, so the 0 at the end covers the two of them.
  appEvents.onRestoredDataFromCloud.Connect(&Users(), [&] { ++restores; });
  Users().OnCloudItemRestored.Connect(&Users(), [&] { ++restores; });
  // The first entry is intact and the second no longer fits its checksum. Finding "old" afterwards
  // shows that nothing is written before the whole archive has proved readable.
  auto damaged = Archive({{first, "new"}, {second, "CONTENT"}});
  damaged[damaged.find("CONTENT")] = 'X';
  for (const auto& bytes : {damaged, std::string("no archive"), std::string()}) {
    Serve(bytes);
    EXPECT_THAT(Restore(), HasSubstr("Nothing on this device has changed"));
    EXPECT_EQ(Files::ReadBytes(Own(first)), "old");
    EXPECT_THAT(Files::ListFiles(Own("temp/cloudstorage")), IsEmpty());
  }
  EXPECT_EQ(restores, 0);
}

TEST_F(Backups, ARestoreThatCannotWriteOneOfItsFilesReplacesNone) {
  mayLogErrors = true;
  const std::string file = "data/gamestates/v1/is a file",
                    folder = "data/gamestates/v1/is a folder";
  // This makes one path a file and the other a folder, which the archives below use the wrong way
  // round.
  for (const auto& path : {first, file, folder + "/a"}) Files::Write(Own(path), "old");
  // The first path needs a folder where a file is, the second a file where a folder is. The
  // blocked entry stands in the middle, so a restore that wrote one after another would already
  // have replaced the first.
  for (const auto& blocked : {file + "/a", folder}) {
    Serve(Archive({{first, "new"}, {blocked, "new"}, {second, "new"}}));
    EXPECT_THAT(Restore(), HasSubstr("Nothing on this device has changed"));
    const auto files = Files::ListFiles(Own("data/gamestates"), Files::Depth::AllLevels);
    // A fourth file would be the second entry, left behind by a restore that failed.
    EXPECT_EQ(files.size(), 3u);
    for (const auto& path : files) EXPECT_EQ(Files::ReadBytes(path), "old") << path;
  }
}

TEST_F(Backups, TransfersMayTakeLongAsLongAsTheyMove) {
  mayLogErrors = true;
  Files::Write(Own(first), "old");
  const auto upload = [] {
    return Users().UploadUserFoldersToCloud("a", {Own("data/gamestates/v1")});
  };
  // Answers that take 25 seconds are still accepted, for the upload here and for the restore
  // below.
  Succeed("uploadFileToCloud", "", 25);
  upload().Forget();
  EXPECT_THAT(Answer(), HasSubstr("is saved"));
  Serve(Archive({{first, "new"}}), 25);
  EXPECT_THAT(Restore(), HasSubstr("is restored"));

  // Now nothing moves at all, and the upload has to end by itself with a message.
  server.failure = LocalServer::Failure::Silent;
  upload().Forget();
  EXPECT_THAT(Answer(), HasSubstr("did not work"));
  EXPECT_TRUE(log.Has("failed to compress zip: webrequest networking error: nothing moved"));
}

TEST_F(Backups, HoldWhatTheUserSeesOrAreNotCalledSaved) {
  mayLogErrors = true;
  Succeed("uploadFileToCloud", "");
  // The word struct is needed: inside the fixture, the plain name UserFile means the function
  // inherited from AccountTest.
  const struct UserFile note{Own("data/notes/v1/a.json"), "yourNotes"};
  const auto backUp = [] {
    Users().UploadUserFoldersToCloud("a", {Own("data/notes/v1")}).Forget();
    return Answer();
  };
  WriteStoredRecords(note, "former");
  {
    // While the disk is full, the file can't take the latest records. The backup made meanwhile
    // must contain them all the same.
    const FullDisk disk;
    WriteStoredRecords(note, "latest");
    EXPECT_THAT(Answer(), HasSubstr("not saved yet"));
    EXPECT_THAT(backUp(), HasSubstr("is saved"));
  }
  // Unpacks what the server received, since the file on the device doesn't show what was sent.
  Files::Write(scratch / "sent.zip",
               LocalServer::FieldOf(server.CallsOf("uploadFileToCloud").back(), "fileToUpload"));
  CompressionUtilities::DecompressZipToFolder(scratch / "sent.zip", scratch / "sent");
  EXPECT_EQ(Files::ReadText(scratch / "sent/data/notes/v1/a.json"), "latest");

  // The link points to itself, so it exists but can't be opened. The backup has to fail and name
  // it, and the count below stays at 1 because nothing incomplete was sent.
  std::filesystem::create_symlink("unreadable", Own("data/notes/v1/unreadable"));
  EXPECT_THAT(backUp(), AllOf(HasSubstr("was not saved"), HasSubstr("v1/unreadable")));
  EXPECT_EQ(server.CallsOf("uploadFileToCloud").size(), 1u);
}

TEST_F(Backups, TheListCountsAllAndShowsWhatItHasRowsFor) {
  mayLogErrors = true;
  OpenList();
  const auto show = [&](const char* limit, const std::vector<std::string>& sizes) {
    std::vector<UserCloudData> backups;
    for (const auto& size : sizes) backups.push_back({"1", "a.zip", "Title", "soon", "{", size});
    // Without an address the first backup gets no row, yet it still counts in the amount.
    backups[0].fileUrl = "";
    Succeed("getCloudFileList", WriteJson(backups));
    Users().userData.cloudStorageLimit = limit;
    Users().OnCloudStorageChanges();
    Settle();
    return Text(list + "Usage/Amount");
  };
  // 1 MiB and 2 MiB of 100 are 3%, and both files count although one has no row.
  EXPECT_EQ(show("100", {"1048576", "2097152"}), "3% (2/5)");
  EXPECT_FALSE(IsVisible(list + "Rows/First"));
  EXPECT_EQ(Text(list + "Rows/Second"), "Title\n-\nRestore\nRename");
  // Neither "many" nor "large" is a number. Half a MiB gives 50%, so the limit falls back to 1 and
  // the unreadable size adds nothing.
  EXPECT_EQ(show("many", {"524288", "large"}), "50% (2/5)");
  // 1 of 8 is 12.5%, which becomes 12 and not 13.
  EXPECT_EQ(show("8", {"1048576"}), "12% (1/5)") << "a half goes to the even number";
  EXPECT_EQ(show("0", {"1"}), "100% (1/5)");
  // Six times 1 GiB is 6144 MiB, half of 12288. The sum in bytes exceeds 32 bits, and the number
  // of files may exceed the five.
  EXPECT_EQ(show("12288", std::vector<std::string>(6, "1073741824")), "50% (6/5)");

  server.Refuse("getCloudFileList", "other");
  Users().OnCloudStorageChanges();
  Settle();
  EXPECT_TRUE(IsVisible(list + "Error")) << "a refusal doesn't mean that there are none";
  EXPECT_FALSE(IsVisible(list + "Usage/Amount"));
}

TEST_F(Backups, HoldOnlyWhatWasChosen) {
  const std::string fields = "Interface/AccountForms/Backup/Area/Card/Fields/Content/";
  const auto what = fields + "What/";
  const std::pair<std::string, std::string> kinds[] = {{"Notes", "notes"},
                                                       {"Views", "gamestates"},
                                                       {"Favourites", "favorites"},
                                                       {"Groups", "selectiongroups"},
                                                       {"Functions", "pointfunctions"},
                                                       {"Indications", "pointindications"}};
  Succeed("uploadFileToCloud", "");
  OpenList();
  Tap(list + "New");
  for (const auto& [name, folder] : kinds) {
    Files::Write(Own("data/" + folder + "/v1/file"), "x");
    // The switches start out on, so this turns them off, and the first attempt to send is turned
    // down for having nothing chosen.
    Tap(what + name + "/Switch");
  }
  const auto send = [&] {
    Tap(fields + "Text/Field");
    Type("Title");
    TapText("Back up");
    return Answer();
  };
  EXPECT_THAT(send(), HasSubstr("at least one"));
  for (const auto& [name, folder] : kinds) {
    // One kind is on per round. Tapping its switch again at the end of the round turns it off for
    // the next, which works because the form keeps its switches when it is reopened.
    Tap(what + name + "/Switch");
    send();
    const auto archive =
        LocalServer::FieldOf(server.CallsOf("uploadFileToCloud").back(), "fileToUpload");
    // The names of entries stand uncompressed in a zip, so searching its bytes tells which folders
    // are in it.
    for (const auto& [otherName, other] : kinds) {
      EXPECT_EQ(archive.find("data/" + other + "/v1/file") != archive.npos, other == folder)
          << name;
    }
    Tap(list + "New");
    Tap(what + name + "/Switch");
  }

  mayLogErrors = true;
  Files::Delete(Own("data/notes"));
  // A link to itself again, this time in place of the folder. A missing folder might be passed
  // over, but this one must stop the backup, even though the views could be saved.
  std::filesystem::create_symlink("notes", Own("data/notes"));
  for (const std::string name : {"Notes", "Views"}) Tap(what + name + "/Switch");
  EXPECT_THAT(send(), AllOf(HasSubstr("was not saved"), HasSubstr("data/notes/v1")))
      << "what can't be opened is not missing";
}
