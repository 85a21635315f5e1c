/*
 * Sets the whole body before its camera and takes parts of it through their looks, keeping
 * pictures on the way if PICTURES names a folder. SetUp registers the managers in a catalogue,
 * copies the body and camera templates and starts the selection manager; the test then changes the
 * selection, steps the world and draws. Nothing is compared, so a run shows that the steps get
 * through, and the looks are left to the eye.
 */
#include <gmock/gmock.h>

#include "body/bodypart_category.h"
#include "body/part_looks.h"
#include "body/selection_category.h"
#include "body/selection_manager.h"
#include "engine/render/graphics.h"
#include "localization/classes.h"
#include "tests/body/camera_scene.h"

namespace {

// The whole body with its parts before the camera.
struct BodyScene : KitTest {
  void SetUp() override {
    Engine::Start();
    AddKitClasses();
    AddLocalizationClasses();
    AddBodyClasses();
    Assets::SetFolder(DATA_FOLDER "/assets");
    screen = {};
    screen.Resize(400, 428);
    if (std::getenv("PICTURES")) {
      window =
          std::make_unique<Window>(Window::Options{.width = 800, .height = 856, .offscreen = true});
      // Two pixels to a unit, so that the 400 x 428 screen fills the window of 800 x 856.
      pixelsPerUnit = 2;
    }
    catalogue = std::make_shared<SingletonAssetsCatelogue>();
    Assets::Put(SingletonAssetsCatelogue::address, catalogue);
    for (const auto* name : {"CommandManager", "SelectionManager", "SelectionCategoryManager",
                             "BodypartCategoriesManager"}) {
      catalogue->singletonAssets.emplace_back(
          Assets::Find<SingletonAsset<>>(std::string("manager:") + name));
    }
    SceneObject::Copy(*Assets::Find<SceneObject>("template:body"));
    SceneObject::Copy(*Assets::Find<SceneObject>("template:body-camera"));
    // Nobody waits for this task; the frames after it give it time to run.
    SelectionManager::Get().Initialize().Forget();
    Frames(0.3);
  }
  void TearDown() override {
    // Outlives the scene, so the doubled size would otherwise reach the next test.
    pixelsPerUnit = 1;
    KitTest::TearDown();
  }
  void Frames(double seconds) {
    for (double time = 0; time < seconds; time += 1 / 60.) world.Step(1 / 60.);
  }
  void Picture(const std::string& name) {
    if (!window) return;
    RequestDraw();
    Engine::Draw(*window);
    Texture picture(screen.width, screen.height);
    ReadPixels(picture,
               {0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)});
    Files::Write(std::string(std::getenv("PICTURES")) + "/" + name + ".png",
                 Pictures::ToPng(picture));
  }
  std::unique_ptr<Window> window;
};

}  // namespace

TEST_F(BodyScene, Pictures) {
  auto& selection = SelectionManager::Get();
  auto* part = selection.GetSelectionObjectFromIdentifier("ST_36_L_");
  Picture("p-whole");
  part->SingleTabbed();
  Frames(1.5);
  Picture("p-selected");
  selection.SetSelectionOption(part, "xray");
  // Short enough to catch the look on its way; the next picture comes 0.3 seconds later.
  Frames(0.1);
  Picture("p-xray-half");
  Frames(0.3);
  Picture("p-xray");
  selection.SetSelectionOption(part, "isolate");
  Frames(0.3);
  Picture("p-isolate");
  selection.SetSelectionOption(part, "hide");
  Frames(0.3);
  Picture("p-hide");
  selection.SetSelectionOption(part, "");
  selection.Select(selection.GetSelectionObjectFromIdentifier("GB_L_"), true);
  AutoLocate_Manager::Instance()->AutoNavigateCamHardSet(
      Assets::Find<IGetableValue<CamView>>("view:body_back")->GetValue());
  Frames(1);
  Picture("p-line");
}
