/*
 * Builds categories of parts in SelectionScene and checks that layers, tags, regions and their
 * events, questions and texts keep in step. A test adds its categories and parts first and calls
 * Start before acting on them. Changes go through commands or wired components, and undoing one is
 * checked against the state from before. Note ties a word to an event, and Noted returns the words
 * heard since it was last read, so the order of events shows in a string. Answers gives one digit
 * for each question.
 */
#include <gmock/gmock.h>

#include "body/selection/category_commands.h"
#include "body/selection/option_commands.h"
#include "body/widgets/point_rows.h"
#include "body/wiring/category_events.h"
#include "body/wiring/region_events.h"
#include "content/transfer/shipped_files.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "engine/ui/image.h"
#include "localization/classes.h"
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
  // Layer 3 shows its own part and not those of the layers below, so the part of layer 1 goes off.
  EXPECT_FALSE(first.object->IsActive());
  EXPECT_EQ(go(LevelOptions::up), 3);
  // Three steps were asked for, but going up from the top layer changed nothing and left no entry
  // to undo.
  EXPECT_EQ(Steps(), 2);
  EXPECT_EQ(go(LevelOptions::bottomMost), 0);
  EXPECT_FALSE(category.IsAnyAssociatedSelObjActivated());

  go(LevelOptions::up);
  selection.SetColorizationState(category, true);
  selection.SetSelectionOption(&first, "hide");
  EXPECT_EQ(go(LevelOptions::up), 1);  // only what was hidden comes back
  EXPECT_FALSE(first.isHidden);
  selection.SetSelectionOption(&first, "hide");
  // Leaving the layer also clears the hiding and the colours, and one Undo has to restore these
  // together with the layer.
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
  // With allTags and runOnEnable both set, enabling gives two notices; the tag set afterwards adds
  // one, not two.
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
  // Selects a part of the region that is about to go, to show that isolating drops the selection
  // and Undo returns it.
  onArm.SingleTabbed();
  auto& isolate = Add<SetBodyPart>();
  isolate.bodypartCategoryReference = &Add<BodypartCategoryReference>();
  isolate.bodypartCategoryReference->bodypartCategory = &leg;
  const auto ofArm = [&](auto& it) {
    it.bodypartCategoryReference = &Add<BodypartCategoryReference>();
    it.bodypartCategoryReference->bodypartCategory = &arm;
  };
  const std::vector<MonoConditional*> questions = {&Add<IfAnyBodyPartCategoryDeactivated>(),
                                                   &Wire<ifBodyPartActivated>(ofArm),
                                                   &Wire<ifBodypartDeactivated>(ofArm)};
  Note("on", Add<OnAnyBodypartActivated>());
  Note("off", Add<OnAnyBodypartDeActivated>());
  // The digits follow the list: no region is off, the arm is on, the arm is not off.
  EXPECT_EQ(Answers(questions), "010");
  isolate.Isolate();
  EXPECT_EQ(Answers(questions), "101");
  // Both regions are switched off before the wanted one is switched on, so isolating tells of
  // three changes.
  EXPECT_EQ(Noted(), "off off on ");
  EXPECT_TRUE(onLeg.object->IsActive());
  EXPECT_FALSE(onArm.object->IsActive() || selection.GotSelection());
  EXPECT_TRUE(selection.previousSelection.empty());
  Undo();
  EXPECT_TRUE(onArm.object->IsActive() && onArm.isSelected);
  EXPECT_TRUE(regions.ActivateAllBodypartsCommand()->GetCommands().empty());
  // Locating leaves the other region visible and just drops the selected part that lies outside
  // the wanted one.
  isolate.Locate();
  EXPECT_TRUE(onArm.object->IsActive() && !onArm.isSelected);
}

TEST_F(SelectionScene, NamesReferencesInThePresentLanguageAndColours) {
  ResetSystem();
  const ScratchFolder folder;
  folders.shipped = folder / "shipped";
  // The first column holds the key, and the headings of the others are the names by which a
  // language is loaded.
  const std::string head = "key;English(en);German(de)\n";
  const auto ship = [&](const std::string& name, const std::string& row) {
    Files::Write(folders.shipped + "/localization/" + name + ".csv", head + row);
  };
  ship("interface", "close;Close;Schließen\n");
  ship("selectionobjects/acupoints_point_code", "ST_36;ST 36;Ma 36\n");
  ship("selectionobjects/acupoints_pinyin_plain", "ST_36;Zusanli;Zusanli\n");
  ship("selectionobjects/acupoints_chinese_characters", "ST_36;足三里;足三里\n");
  auto& shipped = AddManager<StreamingAssetFilesManager>();
  // The list can name only files that exist by now, so it is made after the last one is shipped
  // and before Initialize.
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
  // Matching ignores case and takes part of a word, but looks at the present language: Ma 36 is
  // the German code.
  EXPECT_TRUE(reference.IsMatch({"zusan"}) && !reference.IsMatch({"ma 36"}));
  // 36zu runs from the code ST 36 into the name Zusanli, so blanks between the two do not stop a
  // match.
  EXPECT_TRUE(reference.IsMatch({"36zu"}) && reference.IsMatch({"ST 36 Zusanli"}));
  reference.HighlightMatches({"san"});
  EXPECT_THAT(reference.GetDisplayName(), testing::HasSubstr("Zu<b><color=red>san</color></b>li"));
  reference.ClearHighlight();
  EXPECT_THAT(reference.GetDisplayName(), testing::HasSubstr("<color=#000000><alpha=#66>足三里"));
  speak("German(de)");
  // The colour changes after the language is loaded, yet the next display name carries it: #000000
  // has become #FFFFFF.
  color->color = white;
  EXPECT_TRUE(reference.IsMatch({"ma 36"}));
  EXPECT_THAT(reference.GetDisplayName(), testing::HasSubstr("<b>Ma 36</b>"));
  EXPECT_THAT(reference.GetDisplayName(), testing::HasSubstr("<color=#FFFFFF>"));
  ResetSystem();
}

namespace {

// Two categories of two layers each, in a list of the interface.
struct LayeredCategories : SelectionScene {
  void SetUp() override {
    AddLocalizationClasses();
    SceneObject& menu = SceneObject::Create("Menu");
    for (const std::string name : {"bones", "muscles"}) {
      auto& category = AddAsset<SelectionCategory>(name);
      category.shortName = TextOfKey(name);
      category.longName = TextOfKey("all " + name);
      for (const int level : {1, 2}) {
        auto& part = AddPart(name + std::to_string(level), &category);
        part.activateType = ActivateType::levelBased;
        part.visibilityLevel = level;
        Equip(part);
      }
      // Both members are overwritten in each round and end on muscles, the last name; changing the
      // order of the names would change what they point to.
      reference = &Add<SelectionCategoryReference>(&menu);
      reference->selectionCategory = muscles = &category;
    }
    // Added to the object that already holds both references, as nothing here hands them to the
    // list.
    list = &menu.Add<SelectionCategoryReferenceList>();
    Start();
  }
  // Makes a T wired to the muscles category. T needs a member of exactly this name; components
  // that call it something else are wired in place.
  template <class T>
  T& OfMuscles() {
    return Wire<T>([this](T& it) { it.selectionCategoryReference = reference; });
  }
  template <class T>
  T& OfAll() {
    return Wire<T>([this](T& it) { it.selectionCategorySelectionList = list; });
  }
  SelectionObject& Part(const std::string& name) const {
    return *selection.GetSelectionObjectFromIdentifier(name);
  }
  void ShowOptions(bool state) {
    auto& setter = OfMuscles<SetSelectionCategorySelectionShowOptionsState>();
    setter.stateToSet = state;
    setter.OnEventTriggered();
  }

  SelectionCategory* muscles = nullptr;
  SelectionCategoryReference* reference = nullptr;  // to that one
  SelectionCategoryReferenceList* list = nullptr;
};

}  // namespace

TEST_F(LayeredCategories, EachEventTellsOfItsOwnChange) {
  Note("resetable", OfMuscles<OnBecameResetable>());
  Note("reset", OfMuscles<OnBecameUnResetable>());
  Note("coloured", OfMuscles<OnColorizationActivated>());
  Note("plain", OfMuscles<OnColorizationDeactivated>());
  Note("up", OfMuscles<OnVisibilityLayerUp>());
  Note("down", OfMuscles<OnVisibilityLayerDown>());
  Note("list-up", OfAll<OnAnyLayerUpSelectionCategorySelectionList>());
  Note("list-down", OfAll<OnAnyLayerDownSelectionCategorySelectionList>());
  Note("list-open", OfAll<OnAnyOptionsPanelOpenSelectionCategorySelectionList>());
  Note("list-colour", OfAll<OnAnyColorizationChangesSelectionCategorySelectionList>());
  Note("any-up", Add<OnAnySelectionCategoryLayerUp>());
  Note("any-down", Add<OnAnySelectionCategoryLayerDown>());
  auto& closed = OfMuscles<OnShowHideOptionsSelectionCategory>();
  // Listens for closing alone, so opening the options is heard from the list and not from here.
  closed.onHidden = true;
  Note("closed", closed);
  Note("empty", Wire<OnSelectionCategoryVisibilityChanges>([this](auto& it) {
         it.selectionCategory = muscles;
         it.selectionCategoryVisibilityChangeType =
             SelectionCategoryVisibilityChangeType::ifInActive;
       }));

  RunCommand(std::make_shared<SetVisibilityLayerCommand>(muscles, 1), true);
  // The plain command is heard by the listener for any category, but not by up or list-up, which
  // do speak for the search further down.
  EXPECT_EQ(Noted(), "any-up ");
  OfMuscles<SetSelectionCategoryColorization>().Set();
  Undo();
  EXPECT_EQ(Noted(), "list-colour coloured list-colour plain ");
  selection.SetSelectionOption(&Part("muscles1"), "hide");
  OfMuscles<ResetSelectionObjectListState>().Set();
  EXPECT_EQ(Noted(), "resetable reset ");
  ShowOptions(true);
  ShowOptions(false);
  EXPECT_EQ(Noted(), "list-open closed ");
  muscles->SetActiveStateLevelBased(0);
  OnGameStateLoaded();
  EXPECT_EQ(Noted(), "any-down empty empty ");

  SetSearchedSelectionCategoryVisibilityLevelCommand search(muscles, 2, &Part("muscles2"));
  search.Do();
  EXPECT_EQ(Noted(), "list-up up resetable ");
  EXPECT_TRUE(Part("muscles2").IsVisible() && !Part("muscles1").IsVisible());
  // Undo returns to layer 0, where the category was before the search, and so nothing is active or
  // left to reset.
  search.Undo();
  EXPECT_EQ(Noted(), "list-down down reset ");
  EXPECT_FALSE(muscles->IsAnyAssociatedSelObjActivated() || muscles->IsResetable());
}

TEST_F(LayeredCategories, QuestionsAndTextsFollowTheCategory) {
  // The place in this list is the place of the digit in the strings compared below.
  const std::vector<MonoConditional*> questions = {
      &Add<ifAllSelectionCategoriesAtBottomLayer>(),
      &Wire<CurrentVisibilityLayerConditional>([this](auto& it) {
        it.selectionCategorySelection = reference;
        it.visibiltyLayerState = VisiblityLayerState::TopLayerActive;
      }),
      &Wire<ifAtMaxVisibilityLayerNumberConditional>(
          [this](auto& it) { it.selectionCategoryReference = reference, it.offset = 1; }),
      &OfMuscles<ifVisibilityLayerNumberConditional>(),
      &OfMuscles<IfSelectionCategoryIsColorizedConditional>(),
      &OfMuscles<IfSelectionCategoryIsResetableConditional>(),
      &OfAll<IfCurrentActiveSelectionCategoryFromListIsColorized>(),
      &Wire<ifAnySelectionCategorySelectionShowOptionsON>(
          [this](auto& it) { it.selectionCategorySelections = {reference}; })};
  auto& layer = OfMuscles<GetLayerStringFromSelectionCategorySelection>();
  auto& openLayer = OfAll<GetLayerStringFromSelectionCategorySelectionList>();
  layer.inactiveString = TextOfKey("Off");
  layer.layerString = openLayer.layerString = TextOfKey("Layer");
  auto& number = Add<GetableStringCurrentVisibilityLayer>();
  number.selectionCategorySelection = reference;
  const std::vector<GetableText*> texts = {
      &layer,
      &openLayer,
      &number,
      &OfMuscles<GetSelectionCategoryShortNameFromCategorySelection>(),
      &OfMuscles<GetSelectionCategoryLongNameFromSelectionCategory>(),
      &OfAll<GetSelectionCategoryShortNameFromSelectionCategorySelectionList>()};
  const auto read = [&] {
    std::string all = Answers(questions);
    for (auto* text : texts) all += "|" + text->GetValue();
    return all;
  };

  // At layer 0 the first question holds, and so does the fourth, whose number is left as it was
  // made. The texts that depend on the list stay empty until an options panel is open.
  EXPECT_EQ(read(), "10010000|Off||0|muscles|all muscles|");
  muscles->SetActiveStateLevelBased(1);
  selection.SetColorizationState(*muscles, true);
  // Layer 1 answers the third question and the colours the fifth; the seventh asks the list, where
  // no panel is open yet.
  EXPECT_EQ(read(), "00101000|Layer 1||1|muscles|all muscles|");
  muscles->SetActiveStateLevelBased(2);
  selection.SetSelectionOption(&Part("muscles2"), "fade");
  ShowOptions(true);
  // Layer 2 is the top, the fade makes the category resetable, and the open panel lets the list
  // answer and name its category.
  EXPECT_EQ(read(), "01001111|Layer 2|Layer 2|2|muscles|all muscles|muscles");

  auto& names = OfMuscles<SetSelectionCategoryName>();
  names.shortNameLabel = &Add<Label>();
  names.longNameLabel = &Add<Label>();
  names.SetLabel();
  EXPECT_EQ(names.shortNameLabel->Text() + "|" + names.longNameLabel->Text(),
            "muscles|all muscles");
  auto& heading = Add<TreeviewParentItem_SelectionCategoryID>();
  heading.label = names.longNameLabel;
  for (const std::string id : {"bones", "gone"}) {
    heading.Setup(id);
    EXPECT_EQ(heading.label->Text(), id == "bones" ? "all bones" : "-");
  }
}

TEST_F(LayeredCategories, AnImageShowsTheIconOfACategoryThatHasOne) {
  auto& setter = OfMuscles<SetIconFromSelectionCategory>();
  setter.image = &Add<Image>();
  const auto icon = std::make_shared<Texture>(1, 1);
  // In the second round there is no icon, and the image has to keep the sprite it got in the
  // first. The cast gives both entries of the list one type.
  for (Texture* texture : {icon.get(), static_cast<Texture*>(nullptr)}) {
    muscles->icon = texture;
    setter.Set();
    ASSERT_TRUE(setter.image->GetSprite());
    EXPECT_EQ(setter.image->GetSprite()->texture.Get(), icon.get());
  }
}

TEST_F(LayeredCategories, APartHiddenRegardlessComesBackWithoutItsOption) {
  muscles->SetActiveStateLevelBased(1);
  SelectionObject& part = Part("muscles1");
  selection.SetSelectionOption(&part, "fade");
  HideSelectionObjectsRegardlessCommand hide(SelectionObjects{{}, &part});
  hide.Do();
  EXPECT_FALSE(part.object->IsActive());
  // Undo shows the part again but does not bring back its fade, so state and option are both
  // cleared.
  hide.Undo();
  EXPECT_TRUE(part.object->IsActive());
  EXPECT_FALSE(part.isFaded);
  EXPECT_EQ(part.currentActiveSelectionOption, "");
}

TEST_F(SelectionScene, SwitchesATagByEventsAndForOneSearchedPart) {
  auto& category = AddCategory("points");
  auto &wanted = AddPart("1", &category), &other = AddPart("2", &category);
  Start();
  auto& tap = Add<PlainEvent>();
  Wire<SetAssociatedSelectionObjectsWithTag>([&](auto& it) {
    it.selectionCategory = &category;
    it.withTag = "acupoint";
    // One event switches both ways: the first tap turns the tag off, and the second, after the
    // search, turns it on.
    it.SwitchActiveDeactiveEvent = &tap;
  });
  Note("off", Wire<OnSelectionCategoryTagDeActivated>(
                  [&](auto& it) { it.selectionCategory = &category, it.tagToCheck = "acupoint"; }));
  tap.NotifyNow();
  EXPECT_EQ(Noted(), "off ");
  EXPECT_FALSE(wanted.IsVisible());

  // The tag is off when the search begins, so the search has to show the wanted part and mark the
  // other as hidden by it.
  SetSearchedSelectionCategoryTagCommand search(&category, "acupoint", &wanted);
  search.Do();
  EXPECT_TRUE(wanted.IsVisible() && other.isSearchedHidden && category.IsResetable());
  search.Undo();
  EXPECT_EQ(Noted(), "off ");
  tap.NotifyNow();
  EXPECT_TRUE(wanted.object->IsActive() && other.object->IsActive());
}
