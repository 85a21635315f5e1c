/*
 * Captures the state of the body, changes the scene and checks that loading brings the state back.
 * Most tests compare the states of all parts as one JSON text, the selected point and the camera
 * view before and after. Loading runs over time, so results are read after it was awaited and,
 * where the interface or the camera follows, after some more time. The last two tests open the
 * menu, which narrows the room for the body, and check that screenshots and views don't depend on
 * it.
 */
#include "body/camera/flight.h"
#include "body/selection/game_state_data.h"
#include "body/selection/selection_category.h"
#include "body/selection/selection_manager.h"
#include "engine/system/files.h"
#include "engine/ui/toggle.h"
#include "tests/support/running_app.h"
#include "utilities/data/json.h"
#include "utilities/media/cameras.h"

namespace {

struct Restore : RunningApp {
  static GameStateData Capture() {
    GameStateData data;
    data.GetGamestateForCurrentScene();
    return data;
  }
  static std::string Parts() { return WriteJson(Capture().selectionObjectStates); }
  // Gives an empty text when no single part is selected.
  static std::string Selected() {
    const SelectionObject* part = SelectionManager::Get().GetSingleSelection();
    return part ? part->completeCleanName : "";
  }
  static SelectionObject& Part(const std::string& id) {
    return *Ref(SelectionManager::Get().GetSelectionObjectFromIdentifier(id));
  }
  // Takes the state through a real file, so anything that is not written or not read back shows up
  // as a difference.
  GameStateData ThroughFile(const GameStateData& data) const {
    data.Save(scratch / "data.json");
    GameStateData read;
    EXPECT_TRUE(read.FromJson(Files::ReadText(scratch / "data.json")));
    return read;
  }
};

}  // namespace

TEST_F(Restore, BringsBackSelectionOptionsAndCameraAndTheOptionsCanEnd) {
  for (const std::string option : {"Xray", "Isolate", "Hide"}) {
    SCOPED_TRACE(option);
    const std::string button = "Interface/SelectionOptions/Options/" + option;
    Select("ST_36");
    StepFor(1);
    // Taken before the option is active; the last check of the round has to come back to exactly
    // this.
    const std::string plain = Parts();
    Tap(button);
    const std::string parts = Parts();
    const CamView view = AutoLocate_Manager::GetCamNavigationDataForCurrentState();
    const GameStateData saved = ThroughFile(Capture());
    // Ends the option and selects another point, so that loading has something to undo.
    Tap(button);
    Select("LI_4");

    EXPECT_TRUE(Await(saved.LoadGamestate()));
    StepFor(1);
    EXPECT_EQ(Selected(), "ST_36");
    EXPECT_NE(Text("Interface/SelectionBar").find("Zúsānlǐ"), std::string::npos);
    // Compared by hand because EXPECT_EQ would print both long texts on a failure.
    EXPECT_TRUE(Parts() == parts);
    EXPECT_FALSE(
        view->IsDifferent(AutoLocate_Manager::GetCamNavigationDataForCurrentState().get()));
    EXPECT_EQ(Part("ST_36_L_").currentActiveSelectionOptionCommand,
              Part("ST_36_R_").currentActiveSelectionOptionCommand);
    // The same button has to end the restored option, which works only if loading has also
    // restored which option is active.
    Tap(button);
    EXPECT_TRUE(Parts() == plain);
  }
}

TEST_F(Restore, EndsTheSelectionAndRefreshesTheToggles) {
  Tap("Interface/VisibilityBar/Meridians");
  // Captured with the meridians switched off. The next tap shows them again, so the toggle has to
  // follow the load.
  const GameStateData saved = Capture();
  Tap("Interface/VisibilityBar/Meridians");
  Select("ST_36");
  EXPECT_TRUE(Await(saved.LoadGamestate()));
  // The state is loaded directly here, so the event that refreshes the toggles is raised by hand.
  OnGameStateLoaded();
  Settle();
  EXPECT_EQ(Selected(), "");
  EXPECT_FALSE(IsVisible("Interface/SelectionBar"));
  EXPECT_FALSE(Find("Interface/VisibilityBar/Meridians").Get<Toggle>()->IsOn());
}

TEST_F(Restore, ResetsWhatIsNewAndReportsWhatIsGone) {
  mayLogErrors = true;
  GameStateData saved = Capture();
  // A part that the saved state doesn't know counts as new; loading has to reset it instead of
  // leaving it hidden.
  std::erase_if(saved.selectionObjectStates, [](auto& state) { return state.id == "ST_36_L_"; });
  std::erase_if(saved.selectionCategoryStates, [](auto& state) { return state.id == "LU_line"; });
  // An entry with an empty id is passed over and doesn't make the load fail.
  saved.selectionObjectStates.push_back({.id = ""});
  Part("ST_36_L_").isHidden = true;
  Part("ST_36_L_").ApplyVisibility();
  EXPECT_TRUE(Await(saved.LoadGamestate()));
  EXPECT_TRUE(Part("ST_36_L_").object->IsActive());
  EXPECT_TRUE(
      SelectionCategoryManager::Get().GetFromIdentifier("LU_line")->currentTagsActive.empty());

  saved.selectionObjectStates.push_back({.id = "gone", .isSelected = true});
  Select("LI_4");
  // A part that no longer exists makes the result false, but the rest is still applied: the
  // selection of LI_4 has ended.
  EXPECT_FALSE(Await(saved.LoadGamestate()));
  Settle();
  EXPECT_FALSE(IsVisible("Interface/SelectionBar"));

  Select("LI_4");
  EXPECT_TRUE(Await(GameStateData().LoadGamestate()));  // only the camera moves
  EXPECT_EQ(Selected(), "LI_4");
  for (const char* text :
       {"", "null", "[1]", "{\"version\": \"2\", \"selectionObjectStates\": 3}"}) {
    EXPECT_FALSE(saved.FromJson(text)) << text;
    EXPECT_EQ(saved.version, "1.0");
  }
}

TEST_F(Restore, AScreenshotIsTheSameWhateverCoversTheBody) {
  Resize(1180, 760);
  Select("ST_36");
  StepFor(1.5);
  // A distance of its own, which no longer follows the room.
  const CamView view = AutoLocate_Manager::GetCamNavigationDataForCurrentState();
  view->Distance = view->GetTargetDistance();
  AutoLocate_Manager::Instance()->AutoNavigateCamHardSet(view);
  const Ref camera(Find("Camera/Pivot/Screenshots").Get<Camera>());
  const auto alone = Await(Texture2DUtilities::TakeScreenshotAsync(camera));
  Tap("Interface/TopBar/Menu/Button");
  // Makes sure that the menu really narrows the view; otherwise the comparison would prove
  // nothing.
  ASSERT_LT(Camera::Main()->viewport->width, 1);
  const auto beside = Await(Texture2DUtilities::TakeScreenshotAsync(camera));
  EXPECT_EQ(beside->Width(), 1180);
  const auto &a = alone->Pixels(), &b = beside->Pixels();
  int differing = 0;
  // Small differences of up to 8 in a value are ignored, and at() throws if the second picture is
  // smaller.
  for (size_t i = 0; i < a.size(); ++i) differing += std::abs(a[i] - b.at(i)) > 8;
  EXPECT_LT(differing, 1000);
  // Half of 1180 by 760 is 590 and 380, the middle of the picture. Seven pixels beside it lies the
  // red ring.
  const Color ring = beside->GetPixel(590 + 7, 380);  // of the selected point
  EXPECT_GT(ring.r, 2 * ring.g);
}

TEST_F(Restore, AViewThatWasTakenBesideTheMenuComesBackAsItWasWithoutIt) {
  Resize(1180, 760);
  Select("ST_36");
  StepFor(1.5);
  const CamView view = AutoLocate_Manager::GetCamNavigationDataForCurrentState();
  Tap("Interface/TopBar/Menu/Button");
  // The state is captured and loaded with the menu open, yet the view has to equal the one taken
  // before it opened.
  Await(Capture().LoadGamestate());
  Settle();
  EXPECT_FALSE(view->IsDifferent(AutoLocate_Manager::GetCamNavigationDataForCurrentState().get()));
}
