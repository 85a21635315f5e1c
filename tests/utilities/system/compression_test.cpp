/*
 * Checks that folders packed into a zip archive come back the same, and that archives from
 * elsewhere are refused where they would do harm. Packing names each entry relative to a base
 * folder, and unpacking places those names below the target folder. Most tests go through both
 * directions and compare the files on disk. Others open the archive with libzip itself, either to
 * see its entries or to write names and contents of their own choosing.
 */
#include "utilities/system/compression.h"

#include <filesystem>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <zip.h>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/system/files.h"
#include "tests/support/scratch_folder.h"

using namespace CompressionUtilities;
using testing::ElementsAre;
using testing::Pair;

namespace {

class CompressionTest : public testing::Test {
 protected:
  // An archive as others may send it.
  void WriteArchive(const std::vector<std::pair<std::string, std::string>>& entries) const {
    // libzip does not create missing folders, so tests that call this first create "temp".
    zip_t* archive = zip_open(zip.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    for (const auto& [name, content] : entries) {
      // The source only points at the content, and libzip reads it when the archive is closed. The
      // entries must therefore live until then, which the caller's list does.
      zip_file_add(archive, name.c_str(),
                   zip_source_buffer(archive, content.data(), content.size(), 0), 0);
    }
    // An entry for a folder without files; unpacking is expected to create nothing for it.
    zip_dir_add(archive, "empty/folder", 0);
    zip_close(archive);
  }

  // The folder must be declared before the path, which is built from it.
  ScratchFolder folder;
  const std::string zip = folder / "temp/backup.zip";
};

}  // namespace

TEST_F(CompressionTest, AFolderThatIsALinkIsPackedUnderItsOwnName) {
  Files::Write(folder / "disk/a.json", "note");
  Files::CreateFolders(folder / "data");
  std::filesystem::create_directory_symlink(folder / "disk", folder / "data/notes");
  // The entry is named after the link, "notes", and not after "disk", where the files really lie.
  CreateZipFromFolders({folder / "data/notes"}, zip, folder / "data");
  DecompressZipToFolder(zip, folder / "new");
  EXPECT_EQ(Files::ReadText(folder / "new/notes/a.json"), "note");
}

TEST_F(CompressionTest, FoldersComeBackAsTheyWere) {
  const std::string large(300'000, 'x');
  Files::Write(folder / "data/notes/v1/a.json", "zúsānlǐ");
  Files::Write(folder / "data/notes/v1/deep/b.bin", large);
  Files::Write(folder / "data/other/c", "left out");
  Files::CreateFolders(folder / "data/nothing");
  // The base is "data", so the entries start with "notes/". The folder "other" is not in the list
  // and stays out.
  CreateZipFromFolders({folder / "data/notes", folder / "data/nothing"}, zip, folder / "data");

  Files::Write(folder / "new/notes/v1/a.json", "replaced");
  Files::Write(folder / "new/kept", "kept");
  DecompressZipToFolder(zip, folder / "new");
  EXPECT_EQ(Files::ReadText(folder / "new/notes/v1/a.json"), "zúsānlǐ");
  EXPECT_EQ(Files::ReadText(folder / "new/notes/v1/deep/b.bin"), large);
  // The three files are the two unpacked ones and "kept": unpacking replaces files of the same
  // name and leaves others alone. The empty folder adds no file.
  EXPECT_EQ(Files::ListFiles(folder / "new", Files::Depth::AllLevels).size(), 3u);
}

TEST_F(CompressionTest, FilesStandInTheOrderOfTheirFolders) {
  for (const char* path : {"b/deep/1", "b/z", "a/2"}) Files::Write(folder / path, "");
  // The folders keep the order given, and in each one its own files come before those of its
  // subfolders. "b/deep" is already covered by "b", so naming it again adds no second entry.
  CreateZipFromFolders({folder / "b", folder / "a", folder / "b/deep"}, zip, folder.path);
  zip_t* archive = zip_open(zip.c_str(), ZIP_RDONLY, nullptr);
  // The number of names found so far is also the next index, and zip_get_name returns null after
  // the last entry, which ends the loop.
  std::vector<std::string> names;
  while (const char* name = zip_get_name(archive, names.size(), 0)) names.emplace_back(name);
  zip_discard(archive);
  EXPECT_THAT(names, ElementsAre("b/z", "b/deep/1", "a/2"));
}

TEST_F(CompressionTest, NothingToPackGivesAValidArchive) {
  Files::CreateFolders(folder / "data");
  CreateZipFromFolders({folder / "data"}, zip, folder.path);
  DecompressZipToFolder(zip, folder / "new");
  EXPECT_THROW(CreateZipFromFolders({folder / "missing"}, zip, folder.path), FileNotFound);
  // "temp" exists, since the archive was written there, but it does not lie below the base "data",
  // so no relative name can be formed for it.
  EXPECT_THROW(CreateZipFromFolders({folder / "temp"}, zip, folder / "data"), Error);
}

TEST_F(CompressionTest, WhatIsNotWrittenYetCountsInPlaceOfTheFiles) {
  for (const char* name : {"a", "b", "c/d", "e"}) Files::Write(folder / "data/" + name, "old");
  // A text stands for new content and nullopt for a deletion. Deleting "data/c" takes "c/d" with
  // it, yet "c/f" is still packed. "more" exists only here and is packed all the same, while
  // "other" is not among the folders asked for.
  const Unwritten unwritten{{folder / "data/a", "new"},        {folder / "data/b", std::nullopt},
                            {folder / "data/c", std::nullopt}, {folder / "data/c/f", "newer"},
                            {folder / "more/g", "newest"},     {folder / "other/h", "left out"}};
  const auto pack = [&] {
    return PackFolders({folder / "data", folder / "more"}, folder.path, unwritten);
  };
  Files::Write(zip, pack());
  EXPECT_EQ(Files::ReadBytes(zip), pack()) << "servers know by the bytes what is sent again";
  DecompressZipToFolder(zip, folder / "out");
  // The map sorts by name, so the comparison does not depend on the order in which the files are
  // listed.
  std::map<std::string, std::string> files;
  for (const auto& path : Files::ListFiles(folder / "out", Files::Depth::AllLevels)) {
    files[path.substr((folder / "out/").size())] = Files::ReadText(path);
  }
  EXPECT_THAT(files, ElementsAre(Pair("data/a", "new"), Pair("data/c/f", "newer"),
                                 Pair("data/e", "old"), Pair("more/g", "newest")));
}

TEST_F(CompressionTest, EntriesNeverLeaveTheFolder) {
  Files::CreateFolders(folder / "temp");
  const auto absolute = folder / "absolute.txt";
  // In the third name the first ".." only cancels "a", and the second one leaves the folder. These
  // three are refused with an error each, while the harmless "in" is still unpacked although it is
  // empty.
  WriteArchive(
      {{"../outside.txt", "x"}, {absolute, "x"}, {"a/../../outside.txt", "x"}, {"in", ""}});
  LogRecorder log;
  DecompressZipToFolder(zip, folder / "new");
  EXPECT_EQ(log.Count(LogLevel::Error), 3);
  EXPECT_THAT(Files::ListFiles(folder.path, Files::Depth::AllLevels),
              testing::UnorderedElementsAre(zip, folder / "new/in"));
  EXPECT_FALSE(Files::FolderExists(folder / "new/empty"));
}

TEST_F(CompressionTest, AnArchiveThatUnpacksToTooMuchWritesNothing) {
  Files::CreateFolders(folder / "temp");
  // Each of the two is 130 MiB, 260 MiB together, but zeros pack into very little. "small" stands
  // first and must not be written either, so the sizes have to be added up before anything is
  // unpacked.
  const std::string zeros(130 << 20, '\0');
  WriteArchive({{"small", "x"}, {"a", zeros}, {"b", zeros}});
  EXPECT_THROW(DecompressZipToFolder(zip, folder / "new"), Error);
  EXPECT_FALSE(Files::FolderExists(folder / "new"));
}

TEST_F(CompressionTest, DamagedArchivesThrowAndReplaceNothing) {
  Files::CreateFolders(folder / "temp");
  WriteArchive({{"a", std::string(1000, 'a') + "b"}});
  auto bytes = Files::ReadBytes(zip);
  // A zip entry starts with 30 bytes of header and its name, here one byte, so byte 40 lies behind
  // both. The damage must be noticed before the old file is replaced.
  bytes[40] ^= 0x55;
  Files::Write(zip, bytes);
  Files::Write(folder / "new/a", "old");
  EXPECT_THROW(DecompressZipToFolder(zip, folder / "new"), Error);
  EXPECT_EQ(Files::ReadText(folder / "new/a"), "old");
  Files::Write(zip, "no archive");
  EXPECT_THROW(DecompressZipToFolder(zip, folder / "new"), Error);
  EXPECT_THROW(DecompressZipToFolder(folder / "missing.zip", folder / "new"), Error);
}
