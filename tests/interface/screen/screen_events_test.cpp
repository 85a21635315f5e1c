/*
 * Drives the simulated screen, device and input, and checks which events and conditionals answer.
 * ScreenEvents compares the screen with what it last saw on each step, so a test changes the
 * globals, steps a frame and then reads its counters. Events fire once at the moment of a change,
 * while a conditional remembers for itself what it last answered. The key tests work the same way
 * through KeyEvents.
 */
#include "interface/screen/screen_events.h"

#include "engine/system/application.h"
#include "engine/system/device.h"
#include "engine/system/input.h"
#include "interface/popups/key_events.h"
#include "interface/screen/gui_scale.h"
#include "tests/support/kit_test.h"

namespace {

using enum ScreenOrientation;

struct ScreenTest : KitTest {
  void SetUp() override {
    ResetSystem();
    Turn(400, 800, Portrait);
    Add<ScreenEvents>();
    // This step lets ScreenEvents take in the portrait start, so that the tests count only later
    // changes.
    Step();
  }
  static void Turn(int width, int height, ScreenOrientation orientation) {
    screen.Resize(width, height);
    screen.orientation = orientation;
    Step();
  }
  // An event component, and how often it fires.
  template <class T>
  struct Heard {
    T& event = Add<T>();
    Counter counter{event.Notify()};
    // Reading also resets the count, so each row of a table sees only its own events.
    int Take() { return std::exchange(counter.count, 0); }
  };
};

}  // namespace

TEST_F(ScreenTest, TurnsAreToldByTheWindowsShape) {
  Heard<OnLandscapeScreenOrientation> landscape;
  Heard<OnLandscapeRightScreenOrientation> right;
  Heard<OnPortraitDefaultScreenOrientation> portrait;
  Heard<OnAllScreenChangesEvent> all;
  // Each row starts from the state that the row before left behind. The shape outweighs the
  // reported orientation: 400 by 800 is portrait even when LandscapeLeft is reported. Going from
  // one landscape side to the other at the same size changes nothing, and a square window counts
  // as landscape. A turn that is accepted reaches the event for all changes twice.
  const struct {
    int width, height;
    ScreenOrientation reported, expected;
    int landscape, right, portrait, all;
  } turns[] = {
      {400, 800, PortraitUpsideDown, Portrait, 0, 0, 0, 0},
      {800, 400, LandscapeRight, LandscapeRight, 1, 1, 0, 2},
      {800, 400, LandscapeLeft, LandscapeRight, 0, 0, 0, 0},
      {400, 800, LandscapeLeft, Portrait, 0, 0, 1, 2},  // a window of a desktop
      {600, 600, LandscapeLeft, LandscapeLeft, 1, 0, 0, 2},
  };
  for (const auto& turn : turns) {
    Turn(turn.width, turn.height, turn.reported);
    EXPECT_EQ(ScreenEvents::currentOrientation, turn.expected);
    EXPECT_EQ(landscape.Take(), turn.landscape);
    EXPECT_EQ(right.Take(), turn.right);
    EXPECT_EQ(portrait.Take(), turn.portrait);
    EXPECT_EQ(all.Take(), turn.all);
  }
}

TEST_F(ScreenTest, ConditionalsAnswerOnceForEachChange) {
  auto& turned = Add<ifScreenOrientationChanged>();
  auto& resized = Add<IfWindowSizeChanged>();
  // Asking uses up the change, so the second answer is false; the turn after it swaps 400 by 800
  // to 800 by 400 and makes the next answer true again.
  for (const bool isChanged : {true, false, true, false}) {  // the first question counts as one
    EXPECT_EQ(turned.GetConditionalState(), isChanged);
    EXPECT_EQ(resized.GetConditionalState(), isChanged);
    if (!isChanged) Turn(screen.height, screen.width, Undefined);
  }
}

TEST_F(ScreenTest, ASquareWindowIsLandscapeOnlyForTheEvents) {
  // With no side reported, a square ends up as LandscapeLeft for the events, whereas ifLandscape
  // wants the width to be greater than the height: 601 by 600 is enough.
  Turn(600, 600, Undefined);
  EXPECT_TRUE(Add<ifLandscapeLeftOrientation>().GetConditionalState());
  EXPECT_FALSE(Add<ifLandscape>().GetConditionalState());
  Turn(601, 600, Undefined);
  EXPECT_TRUE(Add<ifLandscape>().GetConditionalState());
}

TEST_F(ScreenTest, ANewResolutionIsToldWithTheFormerOne) {
  auto& changed = Add<IfScreenResolutionChanged>();
  // The first question is answered with true in any case; asking it here makes the later true
  // depend on the new width alone.
  changed.GetConditionalState();
  int former = -1;
  ScreenEvents::OnResolutionChange.Connect(&changed, [&](Resolution was) { former = was.width; });
  const int width = std::exchange(screen.displayWidth, 1234);
  Step();
  EXPECT_EQ(former, width);
  EXPECT_TRUE(changed.GetConditionalState());
  EXPECT_FALSE(changed.GetConditionalState());
}

TEST_F(ScreenTest, ChoicesOfOrientationsHearOfNewSizesAFrameLater) {
  Heard<OnScreenOrientationChangesEvent> heard;
  heard.event.OnLandscapeLeft = true;
  // The current orientation is still portrait, so the one event comes from the new scale and not
  // from a turn.
  DynamicGUIScale::OnUIScaleChanged();
  EXPECT_EQ(heard.Take(), 0);
  Step();
  EXPECT_EQ(heard.Take(), 1);
  // Only OnLandscapeLeft was chosen, so a turn to the right side stays silent.
  Turn(800, 400, LandscapeRight);
  EXPECT_EQ(heard.Take(), 0);
}

TEST_F(ScreenTest, KeysUndoOnceWhateverGoesDownFirst) {
  constexpr Key z{'Z'};
  const struct {
    const char* platform;
    std::vector<Key> held, down;
    int undo, redo;
  } cases[] = {
      {"Linux", {Key::LeftControl, z}, {z}, 1, 0},
      {"Linux", {Key::LeftControl, z}, {Key::LeftControl, z}, 1, 0},
      {"Linux", {Key::LeftControl, Key::LeftShift, z}, {z}, 0, 1},
      {"Linux", {Key::RightControl, z}, {z}, 0, 0},
      {"Linux", {Key::RightControl, z}, {Key::RightControl, z}, 1, 0},
      {"Linux", {z}, {z}, 0, 0},
      {"OSXPlayer", {Key::LeftCommand, z}, {z}, 1, 0},
      {"OSXPlayer", {Key::LeftControl, z}, {z}, 0, 0},
  };
  Heard<OnUndoKeyCombinationEvent> undo;
  Heard<OnRedoKeyCombinationEvent> redo;
  for (const auto& each : cases) {
    device.platform = each.platform;
    // The component is made after the platform is set and destroyed at the end of its case. A
    // leftover one would answer the next case too and spoil the counts.
    auto& keys = Add<KeyEvents>();
    Step();
    input.keysHeld = each.held;
    input.keysDown = each.down;
    Step();
    // Cleared input keeps these keys out of the first step of the next case.
    input = {};
    // The pointer difference prints the index of the failing case.
    EXPECT_EQ(undo.Take(), each.undo) << &each - cases;
    EXPECT_EQ(redo.Take(), each.redo) << &each - cases;
    keys.object->DestroyNow();
  }
}
