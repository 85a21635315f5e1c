/*
 * Checks how PathManager builds addresses on the server, in local storage and among the shipped
 * files, and how it reads categories and file types out of names. The fixture gives each location
 * a different root, so an expected path shows which one was used. Folders also depend on the
 * global language in appState, which some tests change halfway.
 */
#include "kit/values/path_manager.h"

#include "engine/core/errors.h"
#include "engine/system/application.h"
#include "engine/system/folders.h"
#include "kit/core/app_state.h"
#include "tests/support/kit_test.h"

namespace {

struct Part : IGotContentFolder {
  Part(std::string c, std::string n) : category(std::move(c)), name(std::move(n)) {}
  std::string GetCategoryFolder() const override { return category; }
  std::string GetNameFolder() const override { return name; }
  std::string category, name;
};

struct Paths : KitTest {
  void SetUp() override {
    folders.persistent = "/data";
    folders.shipped = "/shipped";
    appState.languageISO = "en";
    paths.baseServerPath = "https://maker.test/apps";
    paths.appServerPath = "https://app.test/app";
  }
  // The language and folders are global and would otherwise reach into later tests.
  void TearDown() override {
    appState = {};
    ResetSystem();
    KitTest::TearDown();
  }
  PathManager paths;
};

using Folder = SelectionObjectFilesFolder;
using Category = PathManager::Category;

}  // namespace

TEST_F(Paths, AFileHasItsPlaceInEachLocation) {
  const auto path = paths.GetFullUniversalPath(&paths.userNotesFolder_relative, "a.json");
  EXPECT_EQ(path.serverPath, "https://maker.test/apps/data/notes/v1/a.json");
  EXPECT_EQ(path.localPath, "/data/data/notes/v1/a.json");
  EXPECT_EQ(path.streamingPath, "/shipped/data/notes/v1/a.json");
  // Without a folder item the file lies directly under the app server's address, not the base
  // server's that the notes use.
  EXPECT_EQ(paths.GetFullPath(nullptr, PathLocation::server, "x.json"),
            "https://app.test/app/x.json");
  // The placeholder becomes the present language, and an empty file name leaves no slash at the
  // end.
  const RelativePathItem texts{"data/$languageISO/texts", ServerType::App};
  EXPECT_EQ(paths.GetFullPath(&texts, PathLocation::Local, ""), "/data/data/en/texts");
}

// File names and ids come from downloaded data.
TEST_F(Paths, NothingLeavesItsFolder) {
  const auto* notes = &paths.userNotesFolder_relative;
  // This would end in /data/data/users/v1, still inside the storage root but outside the notes
  // folder, so it is refused with an empty path.
  EXPECT_EQ(paths.GetFullPath(notes, PathLocation::Local, "../../users/v1/userData.dat"), "");
  EXPECT_EQ(paths.GetFullPath(notes, PathLocation::server, "../x"), "");
  // The id is checked as well as the file name, as either could climb out.
  EXPECT_EQ(paths.GetUniversalAppServerPath("https://b.test", "../..", "x").localPath, "");
  EXPECT_EQ(paths.GetUniversalAppServerPath("https://b.test", "id", "../../x").localPath, "");
  const auto linked = paths.GetAbsoluteSelectionObjectPointerListLinkedFilePathUniversal(
      nullptr, Folder::baseFilesFolder, {}, "../../../x");
  // Joining the three paths checks at once that each is empty.
  EXPECT_EQ(linked.localPath + linked.serverPath + linked.streamingPath, "");
  // Without a server address the result is empty, not a bare relative path.
  paths.appServerPath = "";
  EXPECT_EQ(paths.GetFullPath(nullptr, PathLocation::server, "x"), "");
}

TEST_F(Paths, APathWithoutPrefixStaysAsItIs) {
  auto& path = Add<SetGetPath>();
  path.SetPath("/data/a.png");
  auto& joined = Add<PrefixPathDecorator>();
  joined.pathContainer = &path;
  EXPECT_EQ(joined.GetPath(), "/data/a.png");
}

TEST_F(Paths, PartsHaveFoldersByLanguageCategoryAndName) {
  const Part lung("Lung", "LU1"), bare("", "LU1");
  EXPECT_EQ(paths.GetRelativeSelectionObjectPointerlistFilePath(&lung, "a.json"),
            "en/Lung/LU1/a.json");
  const auto linked = [&](const Part& part, Folder folder, std::optional<Category> category) {
    return paths.GetRelativeSelectionObjectPointerListLinkedFilePath(&part, folder, category,
                                                                     "a.png");
  };
  EXPECT_EQ(linked(lung, Folder::selectionObjectFilesFolder, Category::location),
            "en/Lung/LU1/_files/location/a.png");
  // An empty category is left out, with no doubled slash.
  EXPECT_EQ(linked(bare, Folder::selectionObjectFilesFolder, Category::location),
            "en/LU1/_files/location/a.png");
  // The base folder belongs to the language alone: the part's category and name play no role, and
  // without a language "_files" comes first.
  EXPECT_EQ(linked(lung, Folder::baseFilesFolder, {}), "en/_files/a.png");
  appState.languageISO = "";
  EXPECT_EQ(linked(lung, Folder::baseFilesFolder, {}), "_files/a.png");
  // Cuts the path off before "_files", which gives the folder of the part itself.
  EXPECT_EQ(paths.GetParentFilesPath("en/Lung/LU1/_files/location/a.png"), "en/Lung/LU1");
}

TEST_F(Paths, NamesOfFilesTellWhatTheyAre) {
  EXPECT_EQ(paths.GetPointerListCategoryBasedOnName("technique_pointerlist.json"),
            Category::technique);
  const LogRecorder log;
  // An unknown name falls back to main and logs one error.
  EXPECT_EQ(paths.GetPointerListCategoryBasedOnName("foo_pointerlist.json"), Category::main);
  EXPECT_EQ(log.Count(LogLevel::Error), 1);
  // Upper and lower case are alike, and a bare extension works without a dot. A type that isn't
  // known throws instead of falling back.
  EXPECT_EQ(PathManager::GetFilePointerType("a/A.JPG"), FilePointerTypes::Images);
  EXPECT_EQ(PathManager::GetFilePointerType("mp3"), FilePointerTypes::Audio);
  EXPECT_THROW(PathManager::GetFilePointerType("a.zip"), Error);
  EXPECT_THROW(PathManager::GetFileExtension(FilePointerTypes::AssetBundle), Error);
}
