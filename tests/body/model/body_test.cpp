/*
 * Loads the body and its camera from the asset folder and checks, on the loaded parts, their data,
 * hit testing, fades and the way back to a selected view. Time is moved on by StepFor, so a test
 * must step long enough for a fade or a camera flight to end before it reads the result. Parts are
 * found by identifier through the SelectionManager, whose loading begins in SetUp.
 */
#include "body/camera/flight.h"
#include "body/camera/navigation.h"
#include "body/classes.h"
#include "body/model/part_looks.h"
#include "body/selection/region.h"
#include "body/selection/selection_category.h"
#include "body/selection/selection_manager.h"
#include "body/wiring/selection_events.h"
#include "engine/core/clock.h"
#include "engine/core/redraw.h"
#include "engine/engine.h"
#include "engine/render/camera.h"
#include "engine/system/screen.h"
#include "kit/classes.h"
#include "localization/classes.h"
#include "tests/support/frames.h"
#include "tests/support/kit_test.h"
#include "tests/support/places.h"
#include "utilities/text/selection_names.h"

namespace {

// The whole body with its parts before the camera.
struct BodyScene : KitTest {
  void SetUp() override {
    Engine::Start();
    AddKitClasses();
    AddLocalizationClasses();
    AddBodyClasses();
    Assets::SetFolder(DataFolder() + "/assets");
    screen = {};
    screen.Resize(400, 428);
    catalogue = std::make_shared<SingletonAssetsCatelogue>();
    Assets::Put(SingletonAssetsCatelogue::address, catalogue);
    for (const auto* name : {"CommandManager", "SelectionManager", "SelectionCategoryManager",
                             "BodypartCategoriesManager"}) {
      catalogue->singletonAssets.emplace_back(
          Assets::Find<SingletonAsset<>>(std::string("manager:") + name));
    }
    SceneObject::Copy(*Assets::Find<SceneObject>("template:body"));
    SceneObject::Copy(*Assets::Find<SceneObject>("template:body-camera"));
    // Initialize is started but not awaited; the 0.3 seconds stepped after it let it go on before
    // a test asks for parts.
    SelectionManager::Get().Initialize().Forget();
    StepFor(0.3);
  }
  static SelectionObject& Part(const std::string& name) {
    // The result is used without a check, so the name must be that of a loaded part.
    return *SelectionManager::Get().GetSelectionObjectFromIdentifier(name);
  }
  void Show(const std::string& name) {
    AutoLocate_Manager::Instance()->AutoNavigateCamHardSet(Part(name).camNavigationData);
    StepFor(1.5);
  }
};

}  // namespace

TEST_F(BodyScene, HasEveryPointAndMeridianWithAllThatBelongsToIt) {
  const SelectionManager& selection = SelectionManager::Get();
  int points = 0, lines = 0;
  for (const auto& part : selection.allSelectionObjects) {
    const std::string& name = part->object->name;
    ++(part->visibilityTag == "acupoint" ? points : lines);
    EXPECT_TRUE(part->object->IsActive() && part->GotView() && part->GetMainSelectionCategory())
        << name;
    EXPECT_TRUE(!part->bodypartCategories.empty() && part->bodypartCategories.front()) << name;
    EXPECT_EQ(part->completeCleanName, SelectionObjectUtilities::CleanNameComplete(name));
    // Parts on the right and in the middle both have to fail this test of place; 0.01 keeps the
    // middle from counting as left.
    EXPECT_EQ(part->side == SelectionObjectSide::left,
              part->object->GetTransform().Position().x > 0.01f)
        << name;
  }
  EXPECT_EQ(points, 361 * 2 - 24 - 28);  // those of REN and DU lie in the middle
  EXPECT_EQ(lines, 14 * 2 - 2);
}

TEST_F(BodyScene, FindsThePartThatAFingerMeans) {
  // Aims at the part's place on the screen, moved by some pixels, and names what is found there.
  const auto hit = [&](const std::string& name, Vec2 beside = {0, 0}) {
    const Vec3 place = Part(name).object->GetTransform().Position();
    const SelectionObject* part =
        PartLooks::PartAt(Vec2(Camera::Main()->WorldToScreen(place)) + beside);
    return part ? part->object->name : "nothing";
  };
  Show("ST_36_L_");
  EXPECT_EQ(hit("ST_36_L_"), "ST_36_L_");
  EXPECT_EQ(hit("ST_36_L_", {15, 0}), "ST_36_L_");
  EXPECT_EQ(hit("ST_36_L_", {26, 0}), "nothing");  // bare skin
  EXPECT_EQ(hit("ST_36_L_", {0, 30}), "ST_L_");    // the line between two points
  EXPECT_NE(hit("BL_40_L_"), "BL_40_L_");          // at the back of the knee
  Part("ST_36_L_").Activate(false);
  // An inactive point no longer takes the hit, and the line beneath it does.
  EXPECT_EQ(hit("ST_36_L_"), "ST_L_");
}

TEST_F(BodyScene, PassesSoftlyIntoEachLook) {
  const auto opacity = [&](const std::string& name) {
    // The cast to a reference throws if the part is drawn by another kind of renderer.
    return dynamic_cast<OverlayRenderer&>(*Part(name).objRenderer).opacity.Get();
  };
  Part("ST_36_L_").SingleTabbed();
  StepFor(0.1);
  EXPECT_NEAR(opacity("GB_34_L_"), 0.5f, 0.13f);
  StepFor(0.2);
  EXPECT_FLOAT_EQ(opacity("GB_34_L_"), 0.38f);
  EXPECT_FLOAT_EQ(opacity("GB_L_"), 0.3f);
  // A point of the selected point's own line stays clear, even on the other side of the body.
  EXPECT_FLOAT_EQ(opacity("ST_37_R_"), 1);
  SelectionManager::Get().SetSelectionOption(&Part("ST_36_L_"), "isolate");
  // The object is switched off at once while its picture still fades, so the two are checked
  // apart.
  EXPECT_FALSE(Part("ST_37_R_").object->IsActive());
  EXPECT_GT(opacity("ST_37_R_"), 0.9f);
  StepFor(0.25);
  EXPECT_EQ(opacity("ST_37_R_"), 0);
  EXPECT_EQ(opacity("ST_36_R_"), 1);  // options are for both sides

  // A fade that has ended must not go on asking for new pictures.
  StepFor(2);
  pictureChanged = false;
  StepFor(0.1);
  EXPECT_FALSE(pictureChanged);
}

TEST_F(BodyScene, TheRingOfTheSelectedPointFollowsTheTheme) {
  SelectionObject& part = Part("ST_36_L_");
  SelectionManager::Get().Select(&part);
  StepFor(1);
  Assets::Find<ColorAsset>("value:sel")->color = black;
  // No step lies between the change and the check: the material must show the new colour at once.
  EXPECT_EQ(part.objRenderer->GetMaterial()->GetColor("_highlight"), black);
}

TEST_F(BodyScene, ADoubleTapOrARequestBringsTheSelectedPointBackIntoView) {
  SelectionObject& part = Part("ST_36_L_");
  CamNavigation& camera = *CamNavigation::Instance();
  // Turns the camera a quarter round, runs the action, and tells whether the view has come back to
  // the one stored with the part.
  const auto comesBack = [&](const std::function<void()>& action) {
    camera.targetRotation.y += 90;
    StepFor(0.5);
    action();
    StepFor(1.5);
    return !camera.CurrentView()->IsDifferent(part.camNavigationData.get());
  };
  EXPECT_TRUE(comesBack([&] { part.SingleTabbed(); }));
  EXPECT_FALSE(comesBack([&] { part.SingleTabbed(), part.MultiTabbed(3); }));
  EXPECT_TRUE(comesBack([&] { part.MultiTabbed(2); }));
  EXPECT_TRUE(comesBack([] { Add<SetAutoLocateCurrentSelected>().Set(); }));
  EXPECT_EQ(CommandManager::Get().GetNrOfCommands("global"), 2) << "a request is no step";
}
