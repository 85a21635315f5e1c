/*
 * Writes small name tables into a scratch folder, loads them through the shipped files and the
 * localization manager, and checks the names that a label and a list row show. The order counts:
 * the tables are written before the file list is made, the list before it is initialized, and a
 * language is loaded before the part is selected.
 */
#include "body/widgets/selected_name.h"

#include "body/selection/selection_manager.h"
#include "body/widgets/point_rows.h"
#include "content/transfer/shipped_files.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "localization/localization_manager.h"
#include "tests/support/kit_test.h"
#include "tests/support/places.h"
#include "tests/support/scratch_folder.h"

TEST_F(KitTest, TheNameOfTheSelectedPartFollowsSelectionAndLanguage) {
  Assets::SetFolder(DataFolder() + "/assets");  // with the fonts
  Assets::Put("value:Icon_toggleActive", std::make_shared<ColorAsset>());
  const ScratchFolder folder;
  folders.shipped = folder.path;
  Files::Write(folder / "names.csv", "key;English(en);German(de)\n");
  // Each text carries its language and kind, such as "de pinyin_tone", so the checks can tell
  // which column and table it came from.
  for (const char* kind : {"point_code", "pinyin_tone", "chinese_characters"}) {
    Files::Write(folder / "names/acupoints_" + kind + ".csv",
                 std::string("key;English(en);German(de)\nST_36;en ") + kind + ";de " + kind);
  }
  auto& shipped = AddManager<StreamingAssetFilesManager>();
  shipped.CreateFileListFile();
  Await(shipped.Initialize());
  auto& language = AddManager<LocalizationManager>();
  language.translationFilePath = "/names.csv";
  language.selectionObjectCSVTranslationFolderPath = "names";
  auto& selection = AddManager<SelectionManager>();
  const auto load = [&](const std::string& name) { Await(language.LoadLanguage(name)); };
  load("English(en)");

  auto& label = Add<Label>();
  auto& name = label.object->Add<SetCurrSelectionObjectLocalizedName>();
  name.label = &label;
  Enable(name);
  EXPECT_EQ(label.Text(), "");
  auto& part = Add<SelectionObject>();
  part.completeCleanName = "ST_36";
  selection.currentSelection = {&part};
  selection.OnEachSelection();
  EXPECT_TRUE(label.Text().starts_with("<b>en point_code</b><size=80%> | en pinyin_tone<color=#"));
  load("German(de)");
  EXPECT_TRUE(label.Text().ends_with("de chinese_characters</b></size></color>"));

  // The rows of a list show and find the same names.
  const auto item = std::make_shared<SearchableSelectionObject>(&part);
  auto& row = label.object->Add<DisplaySearchableSelectionObjectListElement>();
  row.localizedName = &label;
  // The word "size" occurs in the markup around the names but not in the names, so a search must
  // not find it.
  EXPECT_TRUE(item->IsMatch({"de point"}) && !item->IsMatch({"size"}));
  load("English(en)");
  // The item was made while German was loaded, yet the row must show the language of now.
  row.SetItemData(item);
  EXPECT_TRUE(label.Text().starts_with("<b><size=110%>en pinyin_tone</size></b> en point_code"));
  // The objects go first and the system is reset after them, while the scratch folder that the
  // shipped path names is still in scope.
  world.Clear();
  ResetSystem();
}
