/*
 * Checks the file functions on real folders: paths joined below a root, files written whole or not
 * at all, damaged ones set aside, lists, deletion and the lock on a folder. The fixture gives each
 * test a scratch folder, and most checks look at what is left on disk, above all that no
 * unfinished file stays beside the wanted one.
 */
#include "engine/system/files.h"

#include <filesystem>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/system/folder_lock.h"
#include "tests/support/scratch_folder.h"

using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

class FilesTest : public testing::Test {
 protected:
  ScratchFolder folder;
  // Refers into folder, so it has to be declared after it.
  const std::string& root = folder.path;
};

}  // namespace

TEST(JoinInside, KeepsWhatStaysInsideAndRefusesTheRest) {
  // An empty expected path means that the input is refused with one logged error. Backslashes
  // separate like slashes, a leading slash doesn't lead out of the folder, and ".." counts just as
  // a whole part, so "..hidden" stays a name.
  const std::pair<const char*, const char*> cases[] = {
      {"notes/v1/a.json", "/data/notes/v1/a.json"},
      {"notes\\a.json", "/data/notes/a.json"},
      {"notes/../b.json", "/data/b.json"},
      {"", "/data"},
      {"a/..", "/data"},
      {"..hidden", "/data/..hidden"},
      {"../outside", ""},
      {"..", ""},
      {"notes/../../outside", ""},
      {"notes\\..\\..\\outside", ""},
      {"//notes/a.json", "/data/notes/a.json"},
      {"/../outside", ""},
  };
  for (const auto& [relative, expected] : cases) {
    LogRecorder log;
    EXPECT_EQ(Files::JoinInside("/data", relative), expected) << relative;
    EXPECT_EQ(log.Count(LogLevel::Error), *expected ? 0 : 1) << relative;
  }
  // The length of 3 keeps the zero byte in the string, and that byte is what gets it refused.
  EXPECT_EQ(Files::JoinInside("/data", std::string("a\0b", 3)), "");
  EXPECT_EQ(Files::JoinInside("", "a"), "");
}

TEST_F(FilesTest, WritesWholeFilesAndReplacesThem) {
  const auto path = root + "/deep/folder/note.txt";
  Files::Write(path, "a longer first text");
  Files::Write(path, "second");
  EXPECT_EQ(Files::ReadText(path), "second");
  EXPECT_THAT(Files::ListFiles(root + "/deep/folder"), ElementsAre(path));  // nothing beside it
}

TEST_F(FilesTest, FailedWriteLeavesNothingBehind) {
  Files::CreateFolders(root + "/taken/inner");
  EXPECT_THROW(Files::Write(root + "/taken", "text"), Error);
  EXPECT_THROW(Files::Write("", "text"), Error);
  EXPECT_TRUE(Files::FolderExists(root + "/taken/inner"));
  EXPECT_TRUE(Files::ListFiles(root).empty());
}

TEST_F(FilesTest, WhatAKilledWriteLeftCanBeRemoved) {
  const std::string notes = root + "/notes/";
  // Only a name, a number and "new" together mark a write that was killed; the other four stay.
  for (const std::string name : {"a.json", "a.json.123.new", "a.new", "a.json.new", "12.new"}) {
    Files::Write(notes + name, "text");
  }
  Files::RemoveUnfinished(root);
  EXPECT_FALSE(Files::Exists(notes + "a.json.123.new"));
  EXPECT_EQ(Files::ListFiles(notes).size(), 4u);
}

TEST_F(FilesTest, SettingAsideKeepsEveryDamagedFile) {
  for (const auto* text : {"first", "second"}) {
    Files::Write(root + "/notes.json", text);
    // SetAside returns the new path. The second file must get another one, or it would replace the
    // first.
    EXPECT_EQ(Files::ReadText(Files::SetAside(root + "/notes.json")), text);
  }
  EXPECT_FALSE(Files::Exists(root + "/notes.json"));
  EXPECT_EQ(Files::ListFiles(root).size(), 2u);
}

TEST_F(FilesTest, ReadsTextWithoutItsMarkAndBytesAsTheyAre) {
  // 3 bytes of mark, 4 of text, a zero and 3 more make 11; without the length the string would end
  // at the zero.
  const auto bytes = std::string("\xEF\xBB\xBFtext\0end", 11);
  Files::Write(root + "/file", bytes);
  EXPECT_EQ(Files::ReadText(root + "/file"), bytes.substr(3));
  EXPECT_EQ(Files::ReadBytes(root + "/file"), bytes);
  EXPECT_THROW(Files::ReadText(root + "/missing"), FileNotFound);
  EXPECT_THROW(Files::ReadText(root), Error);
}

TEST_F(FilesTest, PrivateFilesAreReadableByTheirOwnerOnly) {
  Files::Write(root + "/key", "secret", Files::Readers::OnlyOwner);
  EXPECT_EQ(std::filesystem::status(root + "/key").permissions(),
            std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
}

TEST_F(FilesTest, ListsByDepthWithoutFollowingLinksInCircles) {
  Files::Write(root + "/a.txt", "");
  Files::Write(root + "/sub/deep/b.txt", "");
  std::filesystem::create_directory_symlink(root, root + "/sub/up");
  EXPECT_THAT(Files::ListFiles(root), ElementsAre(root + "/a.txt"));
  EXPECT_THAT(Files::ListFiles(root, Files::Depth::AllLevels),
              ElementsAre(root + "/a.txt", root + "/sub/deep/b.txt"));
  // The link leads back to root. It is listed as a folder but not entered, or the walk would go
  // round in circles.
  EXPECT_THAT(Files::ListFolders(root, Files::Depth::AllLevels),
              UnorderedElementsAre(root + "/sub", root + "/sub/deep", root + "/sub/up"));
  EXPECT_TRUE(Files::ListFiles(root + "/missing").empty());
}

TEST_F(FilesTest, DeletesFoldersWithTheirContentButNotWhatLinksLeadTo) {
  Files::Write(root + "/kept/file", "");
  Files::CreateFolders(root + "/gone");
  std::filesystem::create_directory_symlink(root + "/kept", root + "/gone/link");
  Files::Delete(root + "/gone");
  // Deleting what isn't there is no error.
  Files::Delete(root + "/missing");
  EXPECT_FALSE(Files::FolderExists(root + "/gone"));
  EXPECT_TRUE(Files::Exists(root + "/kept/file"));
}

TEST(FolderLock, KeepsASecondOneOutUntilItEnds) {
  const ScratchFolder scratch;
  {
    const FolderLock first(scratch / "data");
    EXPECT_FALSE(first.IsHeldByAnother());
    // Both locks belong to one process, so the lock has to tell holders apart and not processes.
    // This second one ends with its line.
    EXPECT_TRUE(FolderLock(scratch / "data").IsHeldByAnother());
  }
  EXPECT_FALSE(FolderLock(scratch / "data").IsHeldByAnother());
}

TEST(FileWriting, LeavesANeighbourCalledNewAlone) {
  const ScratchFolder scratch;
  Files::Write(scratch / "a.new", "the user's");
  // The unfinished copy may not be called a.new, or it would overwrite the file above.
  Files::Write(scratch / "a", "x");
  EXPECT_EQ(Files::ReadText(scratch / "a.new"), "the user's");
}
