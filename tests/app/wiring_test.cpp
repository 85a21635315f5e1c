// Small components of the upper floors that the app's own scenes do without, added to its main
// scene.
#include <set>

#include "app/start.h"
#include "body/details/model_animations.h"
#include "body/selection/part_lists.h"
#include "body/taps/tap_events.h"
#include "body/widgets/point_access.h"
#include "body/widgets/point_rows.h"
#include "body/wiring/camera_setters.h"
#include "body/wiring/selection_events.h"
#include "content/requests/data_request_components.h"
#include "engine/render/camera.h"
#include "engine/system/application.h"
#include "engine/system/preferences.h"
#include "interface/popups/popup_components.h"
#include "interface/screen/gui_scale.h"
#include "interface/texts/text_links.h"
#include "kit/core/app_state.h"
#include "kit/events/composite_events.h"
#include "kit/events/conditionals.h"
#include "kit/values/path_manager.h"
#include "localization/localization_components.h"
#include "quiz/pages/setup_page.h"
#include "quiz/questions/quiz_metadata.h"
#include "settings/interface_settings.h"
#include "tests/support/running_app.h"
#include "utilities/system/text_blocks.h"

namespace {

struct UpperWiring : RunningApp {
  // Its hooks run after its fields are filled in.
  template <class T>
  static T& Add(const std::function<void(T&)>& fill = [](T&) {}) {
    // The original is never active: it is filled in, copied and destroyed, and only the copy
    // wakes. The fill function sees the original, so it must not keep a pointer to what it gets;
    // the component to work with is the returned one. OnCreate may already run on the original,
    // before fill.
    SceneObject& original = SceneObject::Create("Original");
    original.SetActive(false);
    fill(original.Add<T>());
    SceneObject& copy = SceneObject::Copy(original);
    original.DestroyNow();
    copy.SetActive(true);
    return *copy.Get<T>();
  }
  static SelectionObjects Selected() { return SelectionManager::Get().currentSelection; }
  static int UndoSteps() { return CommandManager::Get().GetNrOfCommands(""); }
  static CamView View() { return AutoLocate_Manager::GetCamNavigationDataForCurrentState(); }
};

// Stands in for a real request and writes down each call as a word and a space, so that one string
// shows which calls came and in what order. It counts as finished when the last call was a start.
struct RequestSpy : Component, virtual IDataRequest {
  Task<> StartRequest() override { co_return Note("start"); }
  Task<> WaitTillCancelledCurrentRequestThenStartNewRequest() override { co_return Note("wait"); }
  void CancelRequest() override { Note("cancel"); }
  void SetDebuggingIdentifier(const std::string&) override {}
  bool FinishedSuccesfully() override { return calls.ends_with("start "); }
  void SetToLoadingState() override { Note("loading"); }
  void Note(const std::string& call) { calls += call + " "; }
  std::string calls;
};

}  // namespace

TEST_F(UpperWiring, APathIsOpenedOnlyAfterAYes) {
  std::string opened;
  // Nothing is really opened. The target is appended, so a second opening would show as a doubled
  // address, and the comma then returns a finished task that reports success.
  application.open = [&](const std::string& target) { return opened += target, Ready(true); };
  auto& path = Add<SetGetPath>();
  path.SetPath("https://example.test/a");
  auto& opener = Add<OpenPath>();
  opener.pathContainer = &path;
  for (const char* answer : {"No", "Yes"}) {
    // Checked at the start of each pass, so the second pass proves that No has opened nothing.
    EXPECT_EQ(opened, "");
    opener.Set();
    Settle();
    TapText(answer);
  }
  EXPECT_EQ(opened, "https://example.test/a");

  auto& notice = Add<DisplayNotificationPopup>();
  notice.message = TextOfKey("region_head");
  notice.Display();
  Settle();
  EXPECT_TRUE(NotificationManager::IsPopupActive());
  TapText(PopupButtons::Ok());
  EXPECT_FALSE(NotificationManager::IsPopupActive());
}

TEST_F(UpperWiring, AllIsUndoneBehindALoadingScreen) {
  Select("ST_36");
  Select("LI_4");
  Add<SetUndoAllCommands>().Set();
  // Leaves time for the loading screen to come, for the undoing behind it and for the screen to
  // go.
  StepFor(2);
  EXPECT_TRUE(Selected().empty());
  EXPECT_EQ(UndoSteps(), 0);
  Tap("Interface/TopBar/Menu/Button");  // nothing covers it any more
}

TEST_F(UpperWiring, TheSceneStartsAnewOnlyAfterAYes) {
  Select("ST_36");
  // The component dies with its scene, so it is held by a Ref, which turns false at that moment. A
  // plain reference would dangle.
  const Ref<ResetScene> reset = &Add<ResetScene>();
  for (const char* answer : {"No", "Yes"}) {
    // In the second pass this shows that No has kept the selection.
    EXPECT_EQ(Selected().size(), 1u);
    reset->ResetNow();
    Settle();
    TapText(answer);
  }
  // Both conditions are needed: the app also counts as ready before the old scene is gone.
  StepUntil([&] { return !reset && IsAppReady(); });
  StepFor(2);
  EXPECT_TRUE(Selected().empty());
  Select("LI_4");
  Tap("Interface/SelectionBar/Title/Details");
  // The name of the point in the panel shows that the new scene can select and fill its pages, not
  // just that it is there.
  EXPECT_NE(Text("Interface/Panel").find("Hégǔ"), std::string::npos);
}

TEST_F(UpperWiring, TheSceneIsReloadedOnlyBehindALoadingScreen) {
  const Ref<ReloadCurrentScene> reload = &Add<ReloadCurrentScene>();
  Await(reload->Load());
  Settle();
  // Without the loading screen Load leaves the scene alone, so the component is still there. Once
  // the flag is set, the same call destroys it along with the scene.
  ASSERT_TRUE(reload);
  reload->showLoadingScreen = true;
  Await(reload->Load());
  EXPECT_FALSE(reload);
  StepUntil(IsAppReady);
  StepFor(2);
  Tap("Interface/TopBar/Menu/Button");  // the loading screen went with the old scene
}

TEST_F(UpperWiring, ALanguageSwitchMarksItselfAndReachesTexts) {
  auto& marker = Add<ConditionalBoolean>();
  auto& german = Add<SetLanguage>([&](auto& made) {
    made.languageToLoad = "German(de)";
    made.SetIfOn = &marker;
  });
  auto& word = Add<GetableStringValue_FromLocalizeableStringValue>();
  auto& prefixed = Add<PrefixGetableStringWithLocalizeableValueMono>();
  auto& suffixed = Add<SuffixGetableStringWithLocalizeableValueMono>();
  word.stringValue = TextOfKey("region_head");
  // Both components wrap the same word, so English gives Neck before Head with nothing in between,
  // and German gives Kopf before Hals.
  prefixed.prefixValue = suffixed.suffixValue = TextOfKey("region_neck");
  prefixed.value = suffixed.value = &word;
  EXPECT_EQ(prefixed.GetValue(), "NeckHead");
  EXPECT_FALSE(marker.condition);

  german.Set();
  // The switch takes a while, and the restart below reads the stored setting, so the test waits
  // until that is written.
  StepUntil([] { return Preferences::GetText("languageSetting") == "German(de)"; });
  EXPECT_TRUE(marker.condition);
  // The component was made before the switch and isn't told of it. It finds the German words
  // because it looks them up at each read.
  EXPECT_EQ(suffixed.GetValue(), "KopfHals");
  Restart();
  EXPECT_EQ(appState.languageISO, "de");
}

TEST_F(UpperWiring, AChosenSettingIsToldAndCanBeAskedFor) {
  auto& isLarge = Add<IfSettingIsActive>();
  isLarge.settingToCheck = Assets::Find<Setting>("value:sizeLarge");
  auto& sizeChanged = Add<ifUISizeChanged>();
  // This answer isn't checked. The next one must be false while the size stays the same, and the
  // one after the change must be true.
  sizeChanged.GetConditionalState();
  int changes = 0;
  Add<OnSettingsChangedEvent>().Notify().Connect(&isLarge, [&] { ++changes; });
  EXPECT_FALSE(isLarge.GetConditionalState() || sizeChanged.GetConditionalState());
  Await(isLarge.settingToCheck->SetAndSave());
  EXPECT_TRUE(isLarge.GetConditionalState() && sizeChanged.GetConditionalState());
  EXPECT_EQ(changes, 1);
}

TEST_F(UpperWiring, TheCameraFliesToAKeptViewAndSpins) {
  // Kept from before the selection, so it differs from the view at the point and can serve as a
  // goal to fly back to.
  const CamView start = View();
  Select("ST_36");
  StepFor(1);
  const CamView atPoint = View();
  auto& kept = Add<SceneObjectCamNavigationData>();
  kept.camNavigationData = start;
  auto& setter = Add<SetToCamNavData>();
  setter.camNavigationData = &kept;
  CamNavigation::Instance()->addChangesAsUndo = true;
  const int steps = UndoSteps();
  // The second flight leads to where the camera already is. It must not add an undo step, so the
  // two calls add only one.
  for (int again = 0; again < 2; ++again) {
    setter.Set();
    StepFor(1);
  }
  EXPECT_FALSE(View()->IsDifferent(start.get()));
  EXPECT_EQ(UndoSteps(), steps + 1);

  // Holds both ends of the flight, so Undo can return to the start without asking where the camera
  // is.
  SetToCamNavigationDataZoomOutFirstCommand flight(start, atPoint, 0.5f, false);
  flight.Do();
  StepFor(1);
  EXPECT_FALSE(View()->IsDifferent(atPoint.get()));
  flight.Undo();
  StepFor(1);
  EXPECT_FALSE(View()->IsDifferent(start.get()));

  // ST_36 is still selected, so the camera has to come back to within one unit of its place there.
  Add<FocusOnCurrentSelectedSelectionObject_DevOptions>().OnEventTriggered();
  StepFor(1.5);
  EXPECT_LT(glm::distance(View()->Position, atPoint->Position), 1);

  auto& spin = Add<RotateCamara_DevOptions>();
  // Read before the first press, since only the turn made by the two presses counts, not the
  // direction the camera had.
  const float yaw = View()->Rotation.y;
  for (int press = 0; press < 2; ++press) {
    spin.OnEventTriggered();
    StepFor(1);
  }
  EXPECT_NEAR(View()->Rotation.y - yaw, 20, 1);
}

TEST_F(UpperWiring, PartsAreListedAndLongTapsHeard) {
  auto& parts = Add<GetableSelectionObjectList_FromChildren>();
  parts.parent = &Find("Body/Parts/ST_36_L_");
  auto& both = Add<ListOfSelectionObjectLists>();
  // The empty entry is skipped, and a list given twice is counted twice. The parent itself is a
  // part, so the result is that part two times.
  both.getableValueList = {&parts, {}, &parts};
  EXPECT_EQ(both.GetValue(), SelectionObjects(2, parts.parent->Get<SelectionObject>()));

  auto& longTap = Add<OnLongTabbedEvent>();
  int count = 0;
  longTap.Notify().Connect(&longTap, [&] { ++count; });
  // A tap of 2.9 seconds is too short and one of exactly 3 seconds is long enough, so only the
  // second is heard.
  for (const float seconds : {2.9f, 3.f}) longTap.LongTabbed(seconds);
  EXPECT_EQ(count, 1);
}

TEST_F(UpperWiring, RequestsAreDrivenByEvents) {
  auto& request = Add<RequestSpy>();
  // Works for each component that has a dataRequest, and as a fill function it sets the field
  // before the component wakes.
  const auto aim = [&](auto& component) { component.dataRequest = &request; };
  Add<CancelDataRequest>(aim).OnEventTriggered();
  Add<SetDataRequestLoadingState>(aim).OnEventTriggered();
  auto& start = Add<InvokeDataRequestStart>(aim);
  start.InvokeNow();
  // By default the start waits until the running request is fully cancelled, which is a single
  // call. Without the wait it cancels and starts at once, so the record ends with cancel and
  // start.
  start.waitTillfullyCancelledCurrentRequest = false;
  start.InvokeNow();
  EXPECT_EQ(request.calls, "cancel loading wait cancel start ");
  EXPECT_TRUE(Add<IfWebrequestFinishedSuccefully>(aim).GetConditionalState());
}

TEST_F(UpperWiring, FilesInTextsGoByTheMarkersOfThePathManager) {
  PathManager::Get().file_denoter = "PICTURE:";
  PathManager::Get().metadata_suffix = "_about";
  // The marker is now PICTURE:, so the line with FILE: is plain text and only b.png is found. Its
  // metadata path drops the ending .png and adds the suffix and .txt.
  const auto files = TextBlockUtilities::ExtractAllFileData("FILE: a.png\nPICTURE: b.png");
  ASSERT_EQ(files.size(), 1u);
  EXPECT_EQ(files[0].relativeMetadataPath, "b_about.txt");
}

TEST_F(UpperWiring, LabelsNameAPointAndFaceTheCamera) {
  auto& label = Add<Label>();
  auto& name = Add<SetSelectionObjectLocalizedNameOnText>([&](auto& made) {
    made.selectionObject = Find("Body/Parts/ST_36_L_").Get<SelectionObject>();
    made.label = &label;
    // The order of this list is the order in the text: the code first, then the translated name
    // after a space.
    made.localizationsToUse = {selectionObjectLocalizationFiles::acupoints_point_code,
                               selectionObjectLocalizationFiles::acupoints_translated_name};
  });
  EXPECT_EQ(label.Text(), "ST 36 Leg three miles");
  // The component is off while the language loads, so the German name shows that it renews its
  // text when it is enabled.
  name.SetEnabled(false);
  Await(LocalizationManager::Get().LoadLanguage("German(de)"));
  name.SetEnabled(true);
  EXPECT_EQ(label.Text(), "ST 36 Drei Meilen am Bein");

  // A text is read from behind, so its forward axis points away from the camera.
  auto& facing = Add<TextFaceCamera>();
  Transform& place = facing.object->GetTransform();
  // Level with the ground the offset is 30 by 40, which is 50 long, and so the direction away from
  // the camera is (0.6, 0, 0.8). The height of 10 plays no part, because the text turns but stays
  // upright. Seen from the text itself, that direction must be straight ahead.
  place.SetPosition(Camera::Main()->object->GetTransform().Position() + Vec3(30, 10, 40));
  Settle();
  EXPECT_LT(glm::distance(place.DirectionFromWorld({0.6f, 0, 0.8f}), Vec3(0, 0, 1)), 0.001f);
}

TEST_F(UpperWiring, TheSelectionIsAskedAboutAndForgotten) {
  mayLogErrors = true;
  auto& path = Add<GetPathFromCurrentSelectionObjectFilePaths>();
  path.filePathCategory = "texts";
  EXPECT_EQ(path.GetPath(), "");
  EXPECT_TRUE(log.Has("no selection active"));
  Select("ST_36");
  path.GetPath();
  // Still the one error from the call without a selection, so the call with ST_36 selected has
  // logged none.
  EXPECT_EQ(log.Count(LogLevel::Error), 1);

  SelectionManager& selection = SelectionManager::Get();
  // Deselecting moves the point to the previous selection, which gives the component something to
  // clear.
  selection.DeselectCurrentSelection();
  ASSERT_FALSE(selection.previousSelection.empty());
  Add<ClearPreviousSelectionsList>().OnEventTriggered();
  EXPECT_TRUE(selection.previousSelection.empty());
}

TEST_F(UpperWiring, ARowShowsAPointKnownByNameAndAsksForItsDeletion) {
  using Row = DisplaySearchableSelectionObjectStringListElement;
  // Built by hand rather than with Add, since a row needs a rectangle inside the interface and
  // several components on one object. The source stays inactive and only its copy is used.
  SceneObject& source = SceneObject::CreateRect("Row", &Find("Interface"));
  source.SetActive(false);
  source.Add<Row>().deleteEvent = &source.Add<EmptyMonoEvent>();
  source.Get<Row>()->displayLabel = &source.Add<Label>();
  Row& row = *SceneObject::Copy(source, source.Parent()).Get<Row>();
  row.object->SetActive(true);
  row.SetItemData(std::make_shared<SearchableSelectionObjectString>("ST_36"));
  EXPECT_TRUE(Text(*row.object).starts_with("ST 36")) << Text(*row.object);
  // The row takes its height from its text, so a long name isn't cut off.
  EXPECT_NEAR(row.object->GetRect()->Height(), row.displayLabel->PreferredHeight(), 0.01);
  std::string clicks;
  row.OnClickedElement.Connect(&row, [&](const auto& item, const std::string& action, auto*) {
    clicks += action + " " + item->completeCleanName;
  });
  // The row's own event stands for its delete button. The row passes it on as the action "delete"
  // along with its item, and leaves the deletion to the listener.
  row.deleteEvent->NotifyNow();
  EXPECT_EQ(clicks, "delete ST_36");
}

TEST_F(UpperWiring, AToggleNamesItsCategoryAndTellsWhenItIsOn) {
  SelectionCategory* category = SelectionCategoryManager::Get().selectionCategories.front().Get();
  struct Choice : QuizSetupSelectionCategoryToggle {
    void OnCreate() override {  // the original is created before it has its fields
      if (label) QuizSetupSelectionCategoryToggle::OnCreate();
    }
  };
  auto& toggle = Add<Toggle>();
  auto& choice = Add<Choice>([&](auto& made) {
    made.selectionCategory = category;
    made.toggle = &toggle;
    made.label = &Add<Label>();
  });
  EXPECT_EQ(choice.label->Text(), category->longName.Value());
  std::vector<SelectionCategory*> told;
  choice.OnActivated.Connect(&choice, [&](SelectionCategory* chosen) { told.push_back(chosen); });
  // Two of the three changes switch it on and are told. Enabling the component again while the
  // toggle is on tells it once more, which makes three.
  for (const bool isOn : {true, false, true}) toggle.SetOn(isOn);
  choice.SetEnabled(false);
  choice.SetEnabled(true);
  EXPECT_EQ(told, std::vector(3, category));
}

TEST_F(UpperWiring, AStoredQuestionIsShuffledAtEachReadInItsLanguage) {
  QuizMetadataAsset asset;
  // Languages and items belong together by position. The app runs in English, so an item that
  // exists only in German gives null. The same item is then listed as English.
  asset.languages = {"German(de)"};
  asset.localizedItems = {std::make_shared<QuizMetadata>(
      QuizMetadata{"Q", "D", {{"a", true}, {"b", false}, {"c", false}}})};
  EXPECT_EQ(asset.GetLocalizedValue(), nullptr);
  asset.languages = {"English(en)"};
  std::set<int> places;
  // The right answer must turn up in each of the three places. If all are equally likely, the
  // chance that 100 reads miss one is about 3 times (2/3) to the power of 100, far too small to
  // matter.
  for (int read = 0; read < 100; ++read) {
    places.insert(asset.GetLocalizedValue()->CorrectAnswerIndex());
  }
  EXPECT_EQ(places, (std::set{0, 1, 2}));
}

TEST_F(UpperWiring, TriggersStartAndPauseAnAnimation) {
  AnimationClip rest, wave;
  rest.name = "rest";
  wave.name = "wave";
  auto& animator = Add<Animator>();
  // Each state pairs a clip with the trigger that leads to it. PresentState gives the name of the
  // clip, so play ends in wave and pause in rest.
  animator.states = {{&rest, "pause"}, {&wave, "play"}};
  auto& piece = Add<AnimationTriggerAnimateable>([&](auto& made) { made.animator = &animator; });
  const auto aim = [&](auto& listener) { listener.animateable = &piece; };
  Add<PlayAnimateable>(aim).OnEventTriggered();
  EXPECT_EQ(animator.PresentState(), "wave");
  Add<PauseAnimateable>(aim).OnEventTriggered();
  EXPECT_EQ(animator.PresentState(), "rest");
}
