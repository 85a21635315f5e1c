/*
 * Loads scenes and moves the panel, the menu and the window of the running app, then compares
 * where the parts of the main screen stand. Places are turned into short texts in interface units
 * from the upper left, so that the expected numbers don't depend on the scale of the canvas. Each
 * change is followed by a second of frames where it is animated. The last test reads the log
 * instead, to see in which order the managers start.
 */
#include <gtest/gtest.h>

#include "app/start.h"
#include "body/selection/selection_manager.h"
#include "engine/render/camera.h"
#include "engine/scene/asset.h"
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "engine/system/application.h"
#include "engine/system/screen.h"
#include "engine/ui/canvas.h"
#include "shell/information_tweening_manager.h"
#include "shell/side_menu_tweening_manager.h"
#include "tests/support/on_screen.h"
#include "tests/support/running_app.h"

namespace {

struct MainScreen : RunningApp {
  // Loads a scene in place of the present one, up to the moment when the main scene is ready.
  static void Load(const std::string& scene) {
    Scenes::Load(scene);
    StepFrames();
    StepUntil(IsAppReady);
  }
  static InformationTweeningManager& Panel() { return *InformationTweeningManager::Instance(); }

  // In interface units from the upper left, rounded; "out" of sight or inactive is empty.
  static std::string Place(const std::string& path) {
    // The object has to exist, as it is used without a check; only its being inactive is turned
    // into an empty text.
    const SceneObject& object = *world.Find("Interface/" + path);
    if (!object.IsActive()) return "";
    return Text(OnScreen::ScreenRect(object), Canvas::Of(object)->ScaleFactor());
  }
  static std::string View() { return Text(Camera::Main()->PixelRect(), Scale()); }
  static float Scale() { return Canvas::Of(*world.Find("Interface"))->ScaleFactor(); }
  // Gives "x y width height", with y turned round since screen heights count from the bottom. On a
  // screen 800 high at scale 1, a rectangle from -20 with height 144 has its top at 124 and yields
  // 800 - 124 = 676.
  static std::string Text(const Rect& rect, float scale) {
    const auto round = [&](float pixels) { return std::to_string(std::lround(pixels / scale)); };
    const auto height = static_cast<float>(screen.height);
    return round(rect.x) + " " + round(height - rect.Top()) + " " + round(rect.width) + " " +
           round(rect.height);
  }
};

}  // namespace

TEST_F(MainScreen, FollowsThePanelFromLevelToLevel) {
  struct State {
    std::string view, panel, head, options;
  };
  const auto now = [] {
    return State{View(), Place("Surface"), Place("SelectionBar"), Place("SelectionOptions")};
  };
  const auto expect = [&](const State& wanted) {
    const State found = now();
    EXPECT_EQ(found.view, wanted.view);
    EXPECT_EQ(found.panel, wanted.panel);
    EXPECT_EQ(found.head, wanted.head);
    // Cuts off the last two numbers, so only the position of the options is compared: "12 620 90
    // 40" becomes "12 620". An empty text stays empty.
    EXPECT_EQ(found.options.substr(0, found.options.rfind(' ', found.options.rfind(' ') - 1)),
              wanted.options);
  };
  Resize(400, 800);
  expect({"0 0 400 800", "", "", ""});
  Select("ST_36");
  // In an upright window the panel rises from below and the view keeps the rest. They overlap by
  // 20 units: the view ends at 696 and the panel begins at 676.
  expect({"0 0 400 696", "0 676 400 144", "0 676 400 116", "12 620"});
  Panel().TweenFirstLevel(true);
  StepFor(1);
  expect({"0 0 400 428", "0 408 400 412", "0 408 400 116", "12 352"});
  Panel().OnCLicked();
  StepFor(1);
  expect({"0 0 400 148", "0 128 400 692", "0 128 400 116", "12 72"});
  Resize(1180, 760);
  // In a wide window the same level stands at the left instead: the panel runs from -20 to 680,
  // which is where the view begins.
  expect({"680 0 500 760", "-20 0 700 760", "0 -4 680 116", "842 700"});
  Panel().OnCLicked();
  StepFor(1);
  expect({"400 0 780 760", "-20 0 420 760", "0 -4 400 116", "842 700"});
  Panel().TweenFirstLevel(false);
  StepFor(1);
  // Without the panel the view has the whole window, and the head stands free near the lower left
  // corner.
  expect({"0 0 1180 760", "", "16 620 376 116", "842 700"});
}

TEST_F(MainScreen, TheSideMenuGivesWayToTheBody) {
  auto& menu = *SideMenuTweeningManager::Instance();
  Resize(1180, 760);
  Select("ST_36");
  menu.SetMainMenu(true);
  StepFor(1);
  EXPECT_EQ(Place("SideMenu"), "0 0 480 760");
  // The view gives up just the 480 units that the menu takes, and 700 remain.
  EXPECT_EQ(View(), "480 0 700 760");
  EXPECT_EQ(Place("SelectionBar"), "");
  Select("ST_37");
  EXPECT_FALSE(SideMenuTweeningManager::mainMenuOpen);
  EXPECT_EQ(Place("SideMenu"), "");
  EXPECT_NE(Place("SelectionBar"), "");
}

TEST_F(MainScreen, TheManagersComeUpInTheirOrderWhenItIsLoadedAgain) {
  auto managers =
      Assets::Find<SingletonAssetsCatelogue>(SingletonAssetsCatelogue::address)->singletonAssets;
  // Managers with the same index keep their order in the catalogue. The list is a copy, so sorting
  // leaves the asset as it is.
  std::ranges::stable_sort(managers, {}, [](const auto& each) { return each->initializeIndex; });
  for (const std::string scene : {"Main", "Loading"}) {
    // A new recorder for each scene, so that only the starts of this loading are counted.
    const LogRecorder log;
    Load(scene);
    std::vector<std::string> order;
    for (const LogLine& line : log.lines) {
      if (line.text.starts_with("--->initialize")) order.push_back(line.text);
    }
    // Has to stop the test on a mismatch, because the loop below uses one index for both lists.
    ASSERT_EQ(order.size(), managers.size());
    for (size_t i = 0; i < order.size(); ++i) {
      // The space in front keeps a name from matching when it is only the end of a longer one.
      EXPECT_TRUE(order[i].ends_with(" " + managers[i]->name)) << order[i];
      if (managers[i]->name == "PathManager") continue;  // it is up without a start
      EXPECT_TRUE(managers[i]->IsInitialized()) << order[i];
    }
  }
}
