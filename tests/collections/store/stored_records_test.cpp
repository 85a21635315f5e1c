#include "collections/store/stored_records.h"

#include "collections/groups/selection_groups.h"
#include "engine/system/files.h"
#include "tests/support/running_app.h"

namespace {

struct StoredRecords : RunningApp {
  StoredRecords() { mayLogErrors = true; }
  static size_t Popups() { return Find("Interface/Popups").Children().size(); }
  static bool Says(const std::string& words) {
    return Text("Interface/Popups").find(words) != std::string::npos;
  }
};

}  // namespace

TEST_F(StoredRecords, DamagedAtTheStartAreKeptAndTheUserIsTold) {
  const std::string path =
      SelectionObjectGroupManager::GetSelectionGroupsFilePath(PathLocation::Local);
  Files::Write(path, "{\"items\": [");
  Restart();
  EXPECT_EQ(Files::ReadText(path + ".damaged"), "{\"items\": [");
  EXPECT_TRUE(Says("could not be read"));
  TapText("OK");
  EXPECT_FALSE(Says("could not be read"));
}

TEST_F(StoredRecords, ThatCannotBeWrittenSaySoOnce) {
  const size_t before = Popups();
  Files::Write(scratch / "folder", "a file where the folder should be");
  EXPECT_FALSE(WriteStoredRecords(scratch / "folder/a.json", "{}", OnFailure::OnlyLog));
  Settle();
  EXPECT_EQ(Popups(), before);
  EXPECT_FALSE(WriteStoredRecords(scratch / "folder/a.json", "{}"));
  EXPECT_FALSE(WriteStoredRecords(scratch / "folder/b.json", "{}"));
  Settle();
  EXPECT_EQ(Popups(), before + 1);
  EXPECT_TRUE(Says("not saved"));
}

// The name is so long that no ending fits behind it.
TEST_F(StoredRecords, ThatCannotBeSetAsideAreNeverReplaced) {
  const std::string shortPath = scratch / "a", path = scratch / std::string(250, 'a');
  Files::Write(shortPath, "damaged");
  std::rename(shortPath.c_str(), path.c_str());
  EXPECT_THROW(ReadStoredRecords<SelectionGroups>(path), Error);
  EXPECT_FALSE(WriteStoredRecords(path, "{}"));
  EXPECT_FALSE(DeleteStoredRecords(path));
  EXPECT_EQ(Files::ReadText(path), "damaged");
}
