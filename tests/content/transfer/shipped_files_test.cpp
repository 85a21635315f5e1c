/*
 * Tries the lookup of files shipped with the app: a path counts as there if filelist.txt names it
 * or the disk holds it, and without a readable list the disk alone decides.
 */
#include "tests/content/content_test.h"

namespace {

struct ShippedFiles : ContentTest {
  void Ship(const std::string& list) {
    Files::Write(folders.shipped + "/filelist.txt", list);
    Await(manager().Initialize());
  }
  static StreamingAssetFilesManager& manager() { return StreamingAssetFilesManager::Get(); }
};

}  // namespace

TEST_F(ShippedFiles, TheListTellsWhatIsThere) {
  // Asked before Ship has written it, the list's own path is still reported as there.
  EXPECT_TRUE(manager().FileExists(folders.shipped + "/filelist.txt"));
  // Line ends, blanks and empty lines vary on purpose. "/ab/c.csv" merely begins like the folder
  // "A/", so it must stay out of the result below, which ignores case.
  Ship("/a/B.csv\r\n /ab/c.csv \n\n/a/sub/d.CSV\n/a/e.txt\n");
  EXPECT_TRUE(manager().IsInitialized());
  EXPECT_TRUE(manager().FileExists(folders.shipped + "/a/B.csv"));
  EXPECT_FALSE(manager().FileExists(folders.shipped + "/a/b.csv"));
  Files::Write(folders.shipped + "/unlisted", "");
  EXPECT_TRUE(manager().FileExists(folders.shipped + "/unlisted"));
  const std::vector<std::string> tables = {folders.shipped + "/a/B.csv",
                                           folders.shipped + "/a/sub/d.CSV"};
  EXPECT_EQ(manager().GetFilesInFolder("A/", ".csv"), tables);
}

TEST_F(ShippedFiles, WithoutAListTheDiskDecides) {
  LogRecorder log;
  Await(manager().Initialize());
  EXPECT_FALSE(manager().IsInitialized());
  EXPECT_TRUE(log.Has("failed to read streaming assets list file"));
  Files::Write(folders.shipped + "/a", "");
  EXPECT_TRUE(manager().FileExists(folders.shipped + "/a"));
  EXPECT_FALSE(manager().FileExists(folders.shipped + "/b"));
}

TEST_F(ShippedFiles, TheListCanBeWritten) {
  Files::Write(folders.shipped + "/a/b.txt", "");
  // The .meta file beside the text stays out of the written list.
  Files::Write(folders.shipped + "/a/b.txt.meta", "");
  manager().CreateFileListFile();
  EXPECT_EQ(Files::ReadText(folders.shipped + "/filelist.txt"), "/a/b.txt\n");
}
