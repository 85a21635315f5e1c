#include <gmock/gmock.h>

#include "body/wiring/category_events.h"
#include "body/wiring/region_events.h"
#include "content/transfer/shipped_files.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "localization/localization_manager.h"
#include "tests/body/selection/selection_scene.h"
#include "tests/support/scratch_folder.h"

TEST_F(SelectionScene, StepsThroughTheLayersOfACategory) {
  auto& category = AddCategory("muscles", "");
  category.startWithTagsActive.clear();
  for (int level : {1, 2, 3}) {
    auto& part = AddPart(std::to_string(level), &category);
    part.activateType = ActivateType::levelBased;
    part.visibilityLevel = level;
    Equip(part);
  }
  Start();
  auto& reference = Add<SelectionCategoryReference>();
  reference.selectionCategory = &category;
  auto& step = Add<SetVisibilityLayer>();
  step.SelectionCategoryReference = &reference;
  const auto go = [&](LevelOptions option) {
    step.levelOption = option;
    step.Set();
    return category.currentVisibilityLayerActive;
  };
  SelectionObject& first = *selection.GetSelectionObjectFromIdentifier("1");

  EXPECT_EQ(go(LevelOptions::up), 1);
  EXPECT_TRUE(first.object->IsActive());
  EXPECT_EQ(go(LevelOptions::topMost), 3);
  EXPECT_FALSE(first.object->IsActive());
  EXPECT_EQ(go(LevelOptions::up), 3);
  EXPECT_EQ(Steps(), 2);
  EXPECT_EQ(go(LevelOptions::bottomMost), 0);
  EXPECT_FALSE(category.IsAnyAssociatedSelObjActivated());

  go(LevelOptions::up);
  selection.SetColorizationState(category, true);
  selection.SetSelectionOption(&first, "hide");
  EXPECT_EQ(go(LevelOptions::up), 1);  // only what was hidden comes back
  EXPECT_FALSE(first.isHidden);
  selection.SetSelectionOption(&first, "hide");
  EXPECT_EQ(go(LevelOptions::down), 0);
  EXPECT_FALSE(first.isHidden || category.colorized);
  Undo();
  EXPECT_TRUE(first.isHidden && category.colorized);
  EXPECT_EQ(category.currentVisibilityLayerActive, 1);
}

TEST_F(SelectionScene, TellsOfTagsOnceForEachWayOfListening) {
  auto& category = AddCategory("ST_points");
  AddPart("ST_36_L_", &category);
  Start();
  auto& event = Add<OnSelectionCategoryTagActivated>();
  event.selectionCategory = &category;
  event.tagToCheck = "acupoint";
  event.allTags = event.runOnEnable = true;
  Counter heard(event.Notify());
  Enable(event);
  EXPECT_EQ(heard.count, 2);
  category.SetActiveStateTagBased("acupoint", true);
  EXPECT_EQ(heard.count, 3);
  EXPECT_EQ(category.currentTagsActive.size(), 1u);
}

TEST_F(SelectionScene, ShowsOneRegionAndGoesBackToAll) {
  auto &leg = AddAsset<BodypartCategory>("leg"), &arm = AddAsset<BodypartCategory>("arm");
  auto& category = AddCategory("points");
  auto &onLeg = AddPart("1", &category, &leg), &onArm = AddPart("2", &category, &arm);
  Start();
  onArm.SingleTabbed();
  auto& isolate = Add<SetBodyPart>();
  isolate.bodypartCategoryReference = &Add<BodypartCategoryReference>();
  isolate.bodypartCategoryReference->bodypartCategory = &leg;
  isolate.Isolate();
  EXPECT_TRUE(onLeg.object->IsActive());
  EXPECT_FALSE(onArm.object->IsActive() || selection.GotSelection());
  EXPECT_TRUE(selection.previousSelection.empty());
  Undo();
  EXPECT_TRUE(onArm.object->IsActive() && onArm.isSelected);
  EXPECT_TRUE(regions.ActivateAllBodypartsCommand()->GetCommands().empty());
}

TEST_F(SelectionScene, NamesReferencesInThePresentLanguageAndColours) {
  ResetSystem();
  const ScratchFolder folder;
  folders.shipped = folder / "shipped";
  const std::string head = "key;English(en);German(de)\n";
  const auto ship = [&](const std::string& name, const std::string& row) {
    Files::Write(folders.shipped + "/localization/" + name + ".csv", head + row);
  };
  ship("interface", "close;Close;Schließen\n");
  ship("selectionobjects/acupoints_point_code", "ST_36;ST 36;Ma 36\n");
  ship("selectionobjects/acupoints_pinyin_plain", "ST_36;Zusanli;Zusanli\n");
  ship("selectionobjects/acupoints_chinese_characters", "ST_36;足三里;足三里\n");
  auto& shipped = AddManager<StreamingAssetFilesManager>();
  shipped.CreateFileListFile();
  Await(shipped.Initialize());
  const auto color = std::make_shared<ColorAsset>();
  Assets::Put("value:Icon_toggleActive", color);
  auto& language = AddManager<LocalizationManager>();
  language.translationFilePath = "/localization/interface.csv";
  language.availableLanguages = {"English(en)", "German(de)"};
  const auto speak = [&](const std::string& name) { Await(language.LoadLanguage(name)); };

  SelectionObjectReference reference("ST_36");
  speak("English(en)");
  EXPECT_TRUE(reference.IsMatch({"zusan"}) && !reference.IsMatch({"ma 36"}));
  EXPECT_TRUE(reference.IsMatch({"36zu"}) && reference.IsMatch({"ST 36 Zusanli"}));
  reference.HighlightMatches({"san"});
  EXPECT_THAT(reference.GetDisplayName(), testing::HasSubstr("Zu<b><color=red>san</color></b>li"));
  reference.ClearHighlight();
  EXPECT_THAT(reference.GetDisplayName(), testing::HasSubstr("<color=#000000><alpha=#66>足三里"));
  speak("German(de)");
  color->color = white;
  EXPECT_TRUE(reference.IsMatch({"ma 36"}));
  EXPECT_THAT(reference.GetDisplayName(), testing::HasSubstr("<b>Ma 36</b>"));
  EXPECT_THAT(reference.GetDisplayName(), testing::HasSubstr("<color=#FFFFFF>"));
  ResetSystem();
}
