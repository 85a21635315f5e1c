/*
 * Plays finger touches into the input, frame by frame, and checks which taps reach the objects
 * under them and the scene's events. The fixture sets up screen, camera, two tappable balls and
 * the tap system; Press then runs a whole touch from beginning to end. Pauses between presses are
 * part of the cases, because quick repeats count as multiple taps. Input is shared by the whole
 * process, so it is cleared after each test.
 */
#include "body/taps/tap_events.h"
#include "engine/core/clock.h"
#include "engine/render/camera.h"
#include "engine/system/input.h"
#include "engine/system/screen.h"
#include "engine/ui/event_system.h"
#include "kit/core/app_state.h"
#include "tests/body/selection/selection_scene.h"

namespace {

// Writes down how it is tapped.
struct Tapped : Component, virtual ISingleTabable, virtual IMultiTabable, virtual ILongTabable {
  void SingleTabbed() override { heard += "single "; }
  void MultiTabbed(int amount) override { heard += std::to_string(amount) + " times "; }
  void LongTabbed(float) override { heard += "long "; }
  std::string heard;
};

// Two balls before a camera, side by side, and a finger.
struct Taps : SelectionScene {
  void SetUp() override {
    screen = {};
    screen.Resize(400, 400);
    auto& camera = SceneObject::Create("Camera").Add<Camera>();
    camera.isOrthographic = true;
    // Half the height is 200 units on a screen 400 pixels high, so one unit is one pixel. The ball
    // at x = -100 is centred on pixel 100 and, with radius 40, reaches from 60 to 140.
    camera.orthographicSize = 200;
    Create("left", {-100, 0, 50}), Create("right", {100, 0, 50});
    taps = &SceneObject::Create("Taps").Add<TabEventSystem>();
    now = {};
    Step(1, 1);
  }
  void TearDown() override {
    input = {};
    KitTest::TearDown();
  }
  static void Create(const std::string& name, Vec3 place) {
    SceneObject& object = SceneObject::Create(name);
    object.GetTransform().SetPosition(place);
    object.Add<SphereCollider>().radius = 40;
    object.Add<Tapped>();
  }

  // The finger rests at its start and jumps to the end position in the last frame, which lasts for
  // the remaining time. With 0.25 s and frames of 0.25 s there is no resting frame at all.
  void Press(Vec2 from, double seconds, Vec2 to, double frame = 1.0 / 60) {
    input.touches = {{0, from, TouchPhase::Began}};
    Step(1, 1e-3);
    for (input.touches[0].phase = TouchPhase::Stationary; seconds > frame; seconds -= frame)
      Step(1, frame);
    input.touches = {{0, to, TouchPhase::Ended}};
    Step(1, seconds);
    input.touches.clear();
  }
  std::string Heard(const std::string& name) {
    return std::exchange(world.Find(name)->Get<Tapped>()->heard, "");
  }
  TabEventSystem* taps = nullptr;
  static constexpr Vec2 left{100, 200}, right{300, 200}, nothing{200, 20};
};

}  // namespace

TEST_F(Taps, TellsTapsFromLongPressesAndDrags) {
  const float pixel = 2.54f / screen.dotsPerInch;  // centimetres
  // Distances are given in centimetres and turned into pixels by the screen's density, since the
  // limits under test are physical ones.
  const auto moved = [&](float centimetres) { return left + Vec2(centimetres / pixel, 0); };
  const struct {
    double seconds;
    Vec2 to;
    // The pairs close in on the limits. A tap may last 0.19 s but not 0.21 s and move 0.1 cm but
    // not 0.13 cm; a long press may move 0.2 cm but not 0.26 cm. Between tap and long press
    // nothing is heard.
    std::string heard;
  } cases[] = {{0.19, moved(0.1f), "single "},
               {0.21, left, ""},
               {0.1, moved(0.13f), ""},
               {0.6, moved(0.2f), "long "},
               {0.6, moved(0.26f), ""}};
  for (const auto& press : cases) {
    // A second's pause keeps the cases from being counted as multiple taps.
    Step(1, 1);
    Press(left, press.seconds, press.to);
    EXPECT_EQ(Heard("left"), press.heard) << press.seconds << " s to " << press.to.x;
  }
  Press(left, 0.25, left, 0.25);  // whoever let go early in a long frame is seen at its end
  EXPECT_EQ(Heard("left"), "single ");
}

TEST_F(Taps, ASecondOneCorrectsOneThatDidNothing) {
  SceneObject::Create("Events").Add<EventSystem>();
  // With radius 40, a tap 35 pixels from the centre still hits the ball and one at 45 misses it.
  const Vec2 edge = left + Vec2(35, 0), beside = left + Vec2(45, 0);
  for (const bool isOpen : {false, true}) {
    Step(1, 1);
    appState.mainMenuIsOpen = isOpen;
    Press(beside, 0.1, beside);
    appState.mainMenuIsOpen = false;  // that tap has closed it
    Press(edge, 0.1, edge);
    // After a plain miss the second tap counts as a first one. If the first tap met the open menu,
    // the quick second one is not heard.
    EXPECT_EQ(Heard("left"), isOpen ? "" : "single ");
  }
}

TEST_F(Taps, CountsQuickTapsOnOneObject) {
  for (int i = 0; i < 3; ++i) Press(left, 0.1, left);
  EXPECT_EQ(Heard("left"), "single 2 times 3 times ");
  Press(right, 0.1, right);
  Press(left, 0.1, left);
  // The tap on the other ball breaks the series, so the left one starts again at "single".
  EXPECT_EQ(Heard("right") + Heard("left"), "single single ");
  Press(nothing, 0.1, left);  // it began beside
  taps->SetEnabled(false);
  Press(left, 0.1, left);
  EXPECT_EQ(Heard("left"), "");
}

TEST_F(Taps, OnNothingEndsTheSelectionAndBringsItBack) {
  auto& part = AddPart("ST_36_L_", &AddCategory("ST_points"));
  auto& deselect = SceneObject::Create("Deselect").Add<DeselectCurrentSelection_NothingHit>();
  deselect.reselectOnNothingHitSecondTime = deselect.preventFastClicking = true;
  Start();
  // The pause comes before the tap, so its length decides whether the tap counts as too fast after
  // the previous one.
  const auto tap = [&](double pause) {
    Step(1, pause);
    Press(nothing, 0.1, nothing);
    return part.isSelected;
  };
  part.SingleTabbed();
  appState.mainMenuIsOpen = true;
  EXPECT_TRUE(tap(1));
  appState.mainMenuIsOpen = false;
  EXPECT_FALSE(tap(1));
  EXPECT_FALSE(tap(0.05));  // too fast
  EXPECT_TRUE(tap(1));
  EXPECT_FALSE(tap(1));
  part.Activate(false);
  // A part that is no longer visible must not be selected again by the second tap.
  EXPECT_FALSE(tap(1));
  // Selecting, deselecting, reselecting and deselecting make four steps; the taps that changed
  // nothing added none.
  EXPECT_EQ(Steps(), 4);
}

TEST_F(Taps, ReachSceneDataUnlessTheyAreSwitchedOff) {
  // Only the right ball becomes a part, so the left one is a hit that is neither "nothing" nor
  // "part".
  world.Find("right")->Add<SelectionObject>();
  auto& held = world.Find("left")->Add<OnLongTabbedEvent>();
  Note("any", Add<OnTabEventEvent>());
  Note("nothing", Add<OnTabEventSystemNothingHitEvent>());
  Note("part", Add<OnTabEventSystemSomethinHitEvent>());
  Note("held", held);
  for (const Vec2 place : {nothing, left, right}) Press(place, 0.1, place);
  Press(left, 1, left);
  // The press of 1 s adds no word: it is too long for a tap and too short for the held event,
  // which the 4 s press below does fire.
  EXPECT_EQ(Noted(), "any nothing any any part ");
  Add<DisableTabEventSystem>().OnEventTriggered();
  Press(left, 4, left);
  Add<EnableTabEventSystem>().OnEventTriggered();
  Press(left, 4, left);
  EXPECT_EQ(Noted(), "held ");
}
