/*
 * Checks the helpers for paths, files, keys and locally stored data. Those for paths work on text
 * alone and need no files. The others write to a scratch folder, and the fixture places the
 * application's base folders inside it, so that deleting all data or making a key touches nothing
 * else. Between tests the fixture resets the system settings it changed.
 */
#include "utilities/system/files.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "engine/system/preferences.h"
#include "tests/support/frames.h"
#include "tests/support/scratch_folder.h"

using namespace IOUtilities;
using testing::ElementsAre;

TEST(CombinePaths, JoinsParts) {
  // Parts are joined by exactly one slash, backslashes count as slashes and empty parts vanish. A
  // leading slash survives only at the start of a non-empty first part, so "" and "/b" give "b".
  // The ".." in the last case stays as written, since it does not climb above the start of the
  // relative path.
  const std::pair<std::vector<std::string>, const char*> cases[] = {
      {{"/data/app", "/favorites", "v1\\list.json"}, "/data/app/favorites/v1/list.json"},
      {{"", "a"}, "a"},
      {{"a/", "/b"}, "a/b"},
      {{"/a", "b/"}, "/a/b/"},
      {{"a\\b", "\\c"}, "a/b/c"},
      {{"", "/b"}, "b"},
      {{}, ""},
      {{"https://host.com/app", "data/x.json"}, "https://host.com/app/data/x.json"},
      {{"en/Lung/LU1", "../_files/a.png"}, "en/Lung/LU1/../_files/a.png"},
  };
  for (const auto& [parts, expected] : cases) EXPECT_EQ(CombinePaths(parts), expected);
}

TEST(CombinePaths, RefusesWhatLeavesTheRoot) {
  // An absolute path or a URL in front is a border that later parts may not cross, not even to
  // come back as in "..", "app". A relative path may not climb above its own start. The result is
  // then empty, with one error logged.
  const std::vector<std::vector<std::string>> cases = {{"/data/app", "../secret"},
                                                       {"/data/app", "notes", "..\\..\\..\\x"},
                                                       {"/data/app", "..", "app"},
                                                       {"https://host.com/app", "../x"},
                                                       {"../x"}};
  for (const auto& parts : cases) {
    LogRecorder log;
    EXPECT_EQ(CombinePaths(parts), "") << parts.front();
    EXPECT_EQ(log.Count(LogLevel::Error), 1);
  }
  // Leading slashes of a later part are dropped, so it cannot replace the root and lands below it.
  EXPECT_EQ(CombinePaths({"/data", "//etc/passwd"}), "/data/etc/passwd");
}

TEST(IOUtilities, TakesPathsApart) {
  EXPECT_EQ(AddFilenameSuffix("images/p1/photo.png", "_thumb", "jpg"), "images/p1/photo_thumb.jpg");
  EXPECT_EQ(AddFilenameSuffix("photo.a.png", "_thumb"), "photo.a_thumb.png");
  // Without an extension there is no place for the suffix, and the path comes back unchanged, even
  // if a new extension is given.
  EXPECT_EQ(AddFilenameSuffix("folder/name", "_x"), "folder/name");
  EXPECT_EQ(AddFilenameSuffix("https://host.com/name", "_x", "png"), "https://host.com/name");
  EXPECT_EQ(GetUrlDirectory("http://a/b/c"), "http://a/b");
  EXPECT_EQ(GetUrlDirectory("none"), "none");
  EXPECT_EQ(FixTrailing("a\\b/c//"), "a/b/c");
  // This one cuts at the first dot of the name, so both "tar" and "gz" go.
  EXPECT_EQ(GetFileNameWihoutExtension("archive.tar.gz"), "archive");
  // The last extension is removed wherever it occurs in the path, so the inner ".txt" goes as
  // well. A dot in a folder name, as in "v1.2/name", is no extension.
  EXPECT_EQ(RemoveFileExtension("a.txt.b.txt"), "a.b");
  EXPECT_EQ(RemoveFileExtension("v1.2/name"), "v1.2/name");
  EXPECT_EQ(GetFileExtension("v1.2/name"), "");
  EXPECT_EQ(GetFileNameForFilePath("a/b.c.png", false), "b.c");
  // Letters become small and the space an underscore. Brackets and the dot are dropped, so the
  // extension melts into the name.
  EXPECT_EQ(CleanFilename("My Photo (1).PNG"), "my_photo_1png");
  EXPECT_TRUE(IsVideoPath("a/B.MP4"));
  EXPECT_FALSE(IsVideoPath("a.mp4/b"));
}

TEST(IOUtilities, OnlyTheLastPartTellsAFile) {
  // The dot in ".local" must not make this path look like a file: only the last part is examined.
  // "notes" has no dot and counts as a folder, while "b.json" is a file, so its folder is
  // returned.
  EXPECT_EQ(GetLastFolderNameForPath("/home/a/.local/share/notes"), "notes");
  EXPECT_EQ(GetLastFolderNameForPath("/home/a/notes/b.json"), "notes");
}

TEST(IOUtilities, KnowsWhatLiesInside) {
  // Case is ignored, and a folder counts as lying inside itself.
  EXPECT_TRUE(IsSubdirectoryOf("/data/app", "/data/APP/notes/"));
  EXPECT_TRUE(IsSubdirectoryOf("/data/app/", "/data/app"));
  // A common beginning is not enough, as "apple" shows, and ".." is resolved before comparing.
  EXPECT_FALSE(IsSubdirectoryOf("/data/app", "/data/apple"));
  EXPECT_FALSE(IsSubdirectoryOf("/data/app", "/data/app/../other"));
}

TEST(IOUtilities, SavingKeepsAFileUnlessItMayReplaceIt) {
  const ScratchFolder folder;
  const auto path = folder / "notes/v1/a.json";
  SaveTextFile("first", path, false);
  // With false an existing file wins and the new text is dropped. The same flag tells
  // CreateFileAndFolders whether to empty a file that is already there.
  SaveTextFile("second", path, false);
  EXPECT_EQ(ReadFile(path), "first");
  SaveTextFile("third", path, true);
  EXPECT_EQ(ReadFile(path), "third");
  CreateFileAndFolders(path, false);
  EXPECT_EQ(ReadFile(path), "third");
  CreateFileAndFolders(path, true);
  EXPECT_EQ(ReadFile(path), "");
  // A missing file gives no value, which keeps it apart from an empty file, which gives an empty
  // text.
  EXPECT_EQ(ReadFile(folder / "missing"), std::nullopt);

  LogRecorder log;
  SaveTextFile("text", folder / "notes", true);
  EXPECT_TRUE(log.Has("The provided path is a directory"));
  EXPECT_EQ(ReadFile(path), "");
}

TEST(IOUtilities, ListsAndDeletes) {
  const ScratchFolder folder;
  for (const auto* name : {"a.png", "b.json", "sub/c.png", "sub/deep/d.png"}) {
    SaveTextFile("12345", folder / name, true);
  }
  // The extension is given without its dot. This call looks at the top folder only, while the next
  // also finds the two pictures below "sub".
  EXPECT_THAT(GetAllFilesInFolder(folder.path, "png"), ElementsAre(folder / "a.png"));
  EXPECT_EQ(GetAllFilesInFolderAndSubfolders(folder.path, "png").size(), 3u);
  // Only folders without further folders inside are listed, so "sub" itself is missing.
  EXPECT_THAT(GetLastLevelDirectories(folder.path), ElementsAre(folder / "sub/deep"));
  EXPECT_EQ(GetAllFileInfoForDirectory(folder / "sub").at(0).size, 5u);
  EXPECT_TRUE(CaseSensitiveFileExists(folder / "a.png"));
  EXPECT_FALSE(CaseSensitiveFileExists(folder / "A.png"));
  Delete(folder / "sub");
  Delete(folder / "a.png");
  // Deleting what does not exist is no error.
  Delete(folder / "missing");
  EXPECT_THAT(GetAllFilesInFolderAndSubfolders(folder.path), ElementsAre(folder / "b.json"));
  EXPECT_FALSE(IsDirectoryEmpty(folder.path));
  EXPECT_THROW(IsDirectoryEmpty(folder / "missing"), Error);
}

TEST(PathUtilities, ToldByTheirStart) {
  EXPECT_TRUE(PathUtilities::IsNetworkUrl("HTTPS://host/a"));
  EXPECT_TRUE(PathUtilities::IsLocalFileUrl("jar:file:///a"));
  // The colon after a drive letter does not make a path a URL.
  EXPECT_FALSE(PathUtilities::IsUrl("c:/data/file.txt") || PathUtilities::IsUrl(""));
}

namespace {

class BaseFoldersTest : public testing::Test {
 protected:
  void SetUp() override {
    folders = Folders::Below(folder.path);
    folders.installed = folder / "installed";
  }
  void TearDown() override { ResetSystem(); }
  ScratchFolder folder;
};

}  // namespace

TEST_F(BaseFoldersTest, AnInstallationMakesItsOwnKeyOnce) {
  const auto key = Key();
  const auto iv = IV();
  EXPECT_EQ(key.size(), 32u);
  EXPECT_EQ(iv.size(), 16u);
  EXPECT_EQ(Key(), key);
  EXPECT_EQ(IV(), iv);
  // The key is kept in a file that only its owner may read and write. The mask leaves just the
  // permission bits to compare.
  const auto permissions =
      std::filesystem::status(folders.persistent + "/installation.key").permissions();
  EXPECT_EQ(permissions & std::filesystem::perms::all, std::filesystem::perms(0600));
  DeleteAllLocallyStoredData();
  // Deleting the local data removes the key file too, so the next call makes a new key. Anything
  // encrypted with the old one can then no longer be read.
  EXPECT_NE(Key(), key);
}

TEST_F(BaseFoldersTest, SettingsOfTheDeploymentGiveTheKey) {
  // Each part holds 16 hex digits, which are 8 bytes: four parts make the 32 bytes of the key and
  // two the 16 of the IV. Capital and small digits are both accepted.
  const auto write = [&](const std::string& lastPiece) {
    Files::Write(folders.installed + "/deployment.json",
                 R"({"keyPart1":"0001020304050607","keyPart2":"08090A0B0C0D0E0F",
                     "keyPart3":"1011121314151617","keyPart4":"18191a1b1c1d1e1f",
                     "ivPart1":"F0F1F2F3F4F5F6F7","ivPart2":")" +
                     lastPiece + "\"}");
  };
  write("F8F9FAFBFCFDFEFF");
  EXPECT_EQ(Key()[31], '\x1F');
  EXPECT_EQ(IV()[15], '\xFF');
  // The IV now has only 8 + 2 = 10 bytes. Asking for the key fails as well, though its own parts
  // are complete, and the new file is noticed although a key was read before.
  write("F8F9");
  EXPECT_THROW(Key(), InvalidData);
}

TEST_F(BaseFoldersTest, DeletingAllDataLeavesTheFolderItself) {
  SaveTextFile("a", folders.persistent + "/data/a.json", true);
  SaveTextFile("b", folders.persistent + "/b", true);
  Preferences::SetInt("a", 1);
  DeleteAllLocallyStoredData();
  // The check throws for a missing folder, so passing also proves that the folder itself was kept.
  EXPECT_TRUE(IsDirectoryEmpty(folders.persistent));
  EXPECT_FALSE(Preferences::Has("a"));
}

TEST_F(BaseFoldersTest, TheSystemOpensFilesAndFolders) {
  std::vector<std::string> opened;
  // Stands in for the system: it notes what it is asked to open and reports failure for targets
  // that contain "bad".
  application.open = [&](const std::string& target) {
    opened.push_back(target);
    return Ready(target.find("bad") == std::string::npos);
  };
  SaveTextFile("a", folder / "a b.txt", true);
  Await(OpenFile(folder / "a b.txt"));
  Await(OpenEnclosingFolderForFilePath(folder / "a b.txt"));
  // Nothing is opened for a path that does not exist, which is why only two targets are recorded.
  Await(OpenEnclosingFolderForFilePath(folder / "missing"));
  EXPECT_THAT(opened, ElementsAre(folder / "a b.txt", folder.path));
  LogRecorder log;
  Await(OpenFile("/bad"));
  EXPECT_EQ(log.Count(LogLevel::Error), 1);
  // The same failure is only logged for a file but thrown for a folder, so callers of OpenFolder
  // must be ready for it.
  EXPECT_THROW(Await(OpenFolder("/bad")), Error);
}
