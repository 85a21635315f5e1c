/*
 * Checks the manager that shows and hides scene objects by their tag and keeps these states in a
 * file. The fixture sends the file to a scratch folder, gives the manager two default tags and
 * initializes it with one tagged object in the scene. The tests then change states, save, damage
 * or replace the file, and load again.
 */
#include "settings/tag_settings.h"

#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "kit/values/path_manager.h"
#include "tests/support/kit_test.h"
#include "tests/support/scratch_folder.h"

namespace {

struct TagSettings : KitTest {
  void SetUp() override {
    // Set before the managers are made, so that saved states go to the scratch folder.
    folders = Folders::Below(scratch.path);
    AddManager<PathManager>();
    manager = &AddManager<TagSettingManager>();
    // Defaults and tagged object must exist before Initialize(), which applies them: "names" is
    // off, so its object is hidden when a test begins.
    manager->defaultTagSettings = {{"names", false}, {"lines", true}};
    names = &SceneObject::Create("Names");
    names->tag = "names";
    manager->Initialize().Value();
  }
  void TearDown() override {
    KitTest::TearDown();
    folders = {};
  }
  ScratchFolder scratch;
  TagSettingManager* manager = nullptr;
  SceneObject* names = nullptr;
};

}  // namespace

TEST_F(TagSettings, EachSettingFlipsTheObjectsOfItsTag) {
  EXPECT_FALSE(names->IsActive());
  TagSetting setting;
  setting.tag = "names";
  setting.SetNow().Value();
  EXPECT_TRUE(names->IsActive() && setting.GetCurrentState());
  setting.SetNow().Value();
  EXPECT_FALSE(names->IsActive() || setting.GetCurrentState());
  // A tag nobody manages counts as shown.
  EXPECT_TRUE(manager->GetTagState("unknown"));
}

TEST_F(TagSettings, AQuizHidesEverythingAndBringsItBack) {
  manager->SetTag("names", true);
  manager->SaveTagSettings();
  // Hiding all tags is not saved, which is why loading can bring the earlier state back.
  manager->SetAllTags(false);
  EXPECT_FALSE(names->IsActive());
  manager->LoadTagSettings();
  EXPECT_TRUE(names->IsActive());
}

TEST_F(TagSettings, ADamagedFileLeavesTheDefaults) {
  manager->SetTag("names", true);
  manager->SaveTagSettings();
  const auto files = Files::ListFiles(folders.persistent, Files::Depth::AllLevels);
  // The test does not know the file's name, so it relies on finding exactly one.
  ASSERT_EQ(files.size(), 1);
  // Readable JSON without settings leaves "names" on. Text that breaks off, as below, brings back
  // the default, which is off.
  Files::Write(files.front(), "{}");
  manager->LoadTagSettings();
  EXPECT_TRUE(manager->GetTagState("names"));
  Files::Write(files.front(), "{\"settings\": [");
  manager->LoadTagSettings();
  EXPECT_FALSE(manager->GetTagState("names"));
}

// An entry without a tag would mean every object that has none.
TEST_F(TagSettings, ConcernOnlyTagsThatAreManaged) {
  auto& other = SceneObject::Create("Other");
  auto& body = SceneObject::Create("Body");
  body.tag = "body";
  manager->SaveTagSettings();
  const auto files = Files::ListFiles(folders.persistent, Files::Depth::AllLevels);
  // The first entry has no tag and "body" is not among the defaults, so neither may hide an
  // object. "names" is managed and is switched on.
  Files::Write(files.at(0), R"({"settings": [{"state": false}, {"tag": "body", "state": false},
      {"tag": "names", "state": true}]})");
  manager->LoadTagSettings();
  EXPECT_TRUE(other.IsActive() && body.IsActive() && names->IsActive());
  EXPECT_EQ(manager->GetAllManagedTags(), std::vector<std::string>{"names"});
}
