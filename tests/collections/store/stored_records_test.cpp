/*
 * Makes reading, writing and deleting of the user's files fail and checks that nothing is lost and
 * that the user hears of it. Failures come from a file in the place of a folder, from a limit on
 * open files or from a name that is too long. What can't be written or deleted waits in memory and
 * is tried again when the app saves or gets the focus back. The save of the application returns
 * the names of what still waits, and an empty text once all is done.
 */
#include "collections/store/stored_records.h"

#include <sys/resource.h>
#include <unistd.h>

#include "collections/groups/selection_groups.h"
#include "engine/system/application.h"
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

// While it lives, the system opens two further files or folders at most. So a folder three levels
// deep can't be deleted, but the sanitizers have the pipe that they need.
struct HardlyAnythingOpens {
  HardlyAnythingOpens() {
    getrlimit(RLIMIT_NOFILE, &former);
    // The copy gets the lowest free descriptor. If that is 7, the limit becomes 9, and only 7 and
    // 8 can still be opened.
    const int next = dup(STDERR_FILENO);
    close(next);
    const rlimit two{static_cast<rlim_t>(next) + 2, former.rlim_max};
    setrlimit(RLIMIT_NOFILE, &two);
  }
  // Without this, the checks that follow in the same process could hardly open a file.
  ~HardlyAnythingOpens() { setrlimit(RLIMIT_NOFILE, &former); }
  rlimit former{};
};

}  // namespace

TEST_F(StoredRecords, DamagedAtTheStartAreKeptAndTheUserIsTold) {
  const std::string path =
      SelectionObjectGroupManager::GetSelectionGroupsFilePath(PathLocation::Local);
  Files::Write(path, "{\"items\": [");
  // The list is read during the start, so the damage is found then.
  Restart();
  EXPECT_EQ(Files::ReadText(path + ".damaged"), "{\"items\": [");
  EXPECT_TRUE(Says("Your groups could not be read"));
  EXPECT_TRUE(Says(path + ".damaged"));
  TapText("OK");
  EXPECT_FALSE(Says("could not be read"));
}

TEST_F(StoredRecords, ThatCannotBeWrittenSaySoOnce) {
  const size_t before = Popups();
  // Both files carry the same key for the message, so their failures can share one popup.
  const UserFile note{scratch / "folder/a.json", "yourNotes"},
      other{scratch / "folder/b.json", "yourNotes"};
  std::string text;
  const auto read = [&](const std::string& stored) { text = stored; };
  Files::Write(scratch / "folder", "a file where the folder should be");
  EXPECT_FALSE(WriteStoredRecords(note, "1"));
  EXPECT_FALSE(WriteStoredRecords(other, "1"));
  Settle();
  // Replaces the "1" that still waits for the same file; only the newest text is kept.
  EXPECT_FALSE(WriteStoredRecords(note, "2"));
  Settle();
  EXPECT_EQ(Popups(), before + 1);
  EXPECT_TRUE(Says("Some of your notes are not saved yet"));
  // Nothing is on the disk yet, so the text that waits is what gets read.
  EXPECT_TRUE(ReadStoredText(note, read));
  EXPECT_EQ(text, "2");
  EXPECT_EQ(application.Save(), "Some of your notes");

  application.SetFocus(false);
  Files::Delete(scratch / "folder");
  // The return of the focus is enough to write both files, without a save: "2" for the first and
  // "1" for the second.
  application.SetFocus(true);
  EXPECT_EQ(Files::ReadText(note.path) + Files::ReadText(other.path), "21");
  EXPECT_EQ(application.Save(), "");
}

TEST_F(StoredRecords, ThatCannotBeDeletedYetTakeNothingNewAlong) {
  const std::string folder = scratch / "quizzes";
  const UserFile later{folder + "/2/a.json", "yourQuizResults"};
  // Three levels of folders, so deletion needs more open folders than the limit allows.
  Files::Write(folder + "/1/pictures/a.jpg", "1");
  {
    const HardlyAnythingOpens limit;
    EXPECT_FALSE(DeleteStoredRecords({folder, "yourQuizResults"}));
  }
  // The folder still waits to be deleted. The new record in it must survive when that is made up
  // for in the save below.
  EXPECT_TRUE(WriteStoredRecords(later, "2"));
  EXPECT_EQ(application.Save(), "");
  EXPECT_EQ(Files::ReadText(later.path), "2");
}

TEST_F(StoredRecords, ThatCannotBeDeletedTogetherAreTriedOnceEach) {
  std::vector<UserFile> folders;
  for (const std::string name : {"1", "2", "3"}) {
    folders.push_back({scratch / name, "yourQuizResults"});
    Files::Write(folders.back().path + "/pictures/a/b.jpg", name);
  }
  {
    const HardlyAnythingOpens limit;
    EXPECT_FALSE(DeleteAllStored(folders));
  }
  // One error for each folder: the first failure doesn't end the loop, and none is tried twice.
  EXPECT_EQ(log.Count(LogLevel::Error), 3);
  EXPECT_EQ(application.Save(), "");
  EXPECT_FALSE(Files::FolderExists(folders[0].path));
}

// After a new start within the process, the former reader is gone.
TEST_F(StoredRecords, ThatWaitAreSavedAgainByWhoeverReadThemLast) {
  std::string saved;
  const std::string path = scratch / "folder/a.json";
  const auto reader = [&](const std::string& name) {
    // The callback notes which reader was asked to save again.
    return UserFile{path, "yourGroups", [&saved, name] { saved += name; }};
  };
  Files::Write(scratch / "folder", "a file where the folder should be");
  EXPECT_FALSE(ReadStoredText(reader("first"), nullptr));
  EXPECT_FALSE(WriteStoredRecords(reader("first"), "1"));
  // Reading the same path takes over from the first reader, so the save below calls only this one,
  // and only once.
  EXPECT_TRUE(ReadStoredText(reader("second"), [](const auto&) {}));
  Files::Delete(scratch / "folder");
  Files::Write(path, "somebody else's");
  application.Save();
  EXPECT_EQ(saved, "second");
}

// The name is so long that no ending fits behind it.
TEST_F(StoredRecords, ThatCannotBeSetAsideAreNeverReplaced) {
  const std::string shortPath = scratch / "a";
  // With the 8 characters of ".damaged" the name would have 258, more than the 255 that common
  // file systems allow.
  const UserFile file{scratch / std::string(250, 'a'), "yourGroups"};
  Files::Write(shortPath, "damaged");
  std::rename(shortPath.c_str(), file.path.c_str());
  // The damaged text can't be set aside, so reading throws, and from then on writing and deleting
  // refuse to touch the file.
  EXPECT_THROW(ReadStoredRecords<SelectionGroups>(file), Error);
  EXPECT_FALSE(WriteStoredRecords(file, "{}"));
  EXPECT_FALSE(DeleteStoredRecords(file));
  EXPECT_EQ(Files::ReadText(file.path), "damaged");
}
