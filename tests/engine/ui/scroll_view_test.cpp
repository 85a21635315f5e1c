/*
 * Drives a scroll view with touches, the wheel and the keyboard, and reads the result from the
 * anchored position of its content. The touch tests send the phases of a finger in order, let
 * frames run until the motion has died down and compare how far the content went. The window
 * covers 100 to 600 on the screen, so a place in the unscrolled content lies 100 lower on the
 * screen, and the content can scroll by 2000 - 500 = 1500.
 */
#include "engine/ui/scroll_view.h"

#include "engine/ui/button.h"
#include "engine/ui/slider.h"
#include "tests/support/interface_fixture.h"

// A content of 2000 units in a window of 500.
struct ScrollViewTest : InterfaceTest {
  void SetUp() override {
    InterfaceTest::SetUp();
    SceneObject& window = Add("Window", {0, 100, 400, 500});
    content = &Add("Content", {0, 0, 400, 2000}, &window);
    view = &window.Add<ScrollView>();
    view->content = content->GetRect();
  }
  // Grows as the content moves up: 0 at the top, 1500 at the bottom, negative when pulled down
  // beyond the top edge.
  float ScrolledBy() const { return content->GetRect()->AnchoredPosition().y; }
  static void Rest() {
    for (int i = 0; i < 200; ++i) Step();
  }

  SceneObject* content = nullptr;
  ScrollView* view = nullptr;
};

TEST_F(ScrollViewTest, FollowsTheFingerThenGlidesAndRests) {
  Touch({200, 500}, TouchPhase::Began);
  Touch({200, 450}, TouchPhase::Moved);
  Touch({200, 400}, TouchPhase::Moved);
  // The distance that turns a touch into a drag is taken off the finger's 100 units.
  EXPECT_NEAR(ScrolledBy(), 100 - EventSystem::DragDistance(), 0.1)
      << "without a jump at the start";
  Touch({200, 350}, TouchPhase::Ended);
  const float released = ScrolledBy();
  Step();
  EXPECT_GT(ScrolledBy(), released);
  Rest();
  const float rested = ScrolledBy();
  EXPECT_GT(rested, released + 50);
  pictureChanged = false;
  Step();
  EXPECT_FALSE(pictureChanged) << "a list at rest asks for no drawing";
}

TEST_F(ScrollViewTest, BeyondAnEdgeItStretchesAndComesBackUnlessClamped) {
  Touch({200, 200}, TouchPhase::Began);
  Touch({200, 500}, TouchPhase::Moved);
  // The finger went 300 down from the top edge, and the content follows only in part.
  EXPECT_LT(ScrolledBy(), -50);
  EXPECT_GT(ScrolledBy(), -200);
  Touch({200, 500}, TouchPhase::Ended);
  Rest();
  EXPECT_NEAR(ScrolledBy(), 0, 0.01);
  view->movement = ScrollMovement::Clamped;
  Touch({200, 200}, TouchPhase::Began);
  Touch({200, 500}, TouchPhase::Moved);
  EXPECT_NEAR(ScrolledBy(), 0, 0.01);
}

TEST_F(ScrollViewTest, TheWheelAndTheNormalisedPositionReachBothEnds) {
  input.hasMouse = true;
  input.mousePosition = {200, 400};
  input.wheel = -0.1f;
  Step();
  // Set back so that the frames of Rest scroll no further.
  input.wheel = 0;
  Rest();
  EXPECT_NEAR(ScrolledBy(), 80, 0.1);
  EXPECT_NEAR(view->NormalizedPosition().y, 1 - 80 / 1500.f, 1e-4);
  view->SetNormalizedPosition({0, 0});
  EXPECT_EQ(ScrolledBy(), 1500);
  // At 300 the content is shorter than the window's 500, so both ends are the same place.
  content->GetRect()->SetHeight(300);
  view->SetNormalizedPosition({0, 0});
  EXPECT_EQ(ScrolledBy(), 0) << "a short content stays at the top";
}

TEST_F(ScrollViewTest, AButtonInItScrollsInsteadOfClicking) {
  Button& button = Add("Button", {0, 0, 400, 100}, content).Add<Button>();
  // It spans 1900 to 2000 in the content, so it is wholly in sight only when scrolled by 2000 -
  // 500 = 1500.
  Button& last = Add("Last", {0, 1900, 400, 100}, content).Add<Button>();
  int clicks = 0;
  button.OnClick.Connect(&*button.object, [&] { ++clicks; });
  Touch({200, 180}, TouchPhase::Began);
  Touch({200, 140}, TouchPhase::Moved);
  EXPECT_FALSE(button.IsPressed());
  EXPECT_TRUE(events->IsDragging());
  Touch({200, 140}, TouchPhase::Ended);
  EXPECT_EQ(clicks, 0);
  Press(Key::Tab);
  EXPECT_TRUE(last.HasFocus());
  EXPECT_NEAR(ScrolledBy(), 1500, 0.01) << "the focus scrolls into sight";
}

TEST_F(ScrollViewTest, AStripInAPageScrollsSidewaysAndLeavesTheRestToThePage) {
  SceneObject& strip = Add("Strip", {0, 0, 400, 100}, content);
  SceneObject& labels = Add("Labels", {0, 0, 1000, 100}, &strip);
  ScrollView& sideways = strip.Add<ScrollView>();
  sideways.content = labels.GetRect();
  sideways.horizontal = true;
  sideways.vertical = false;
  Slider& slider = Add("Slider", {0, 200, 400, 44}, content).Add<Slider>();
  Drag({300, 150}, {200, 155});
  EXPECT_LT(labels.GetRect()->AnchoredPosition().x, -50);
  EXPECT_EQ(ScrolledBy(), 0);
  Rest();
  Drag({300, 180}, {300, 120});
  EXPECT_GT(ScrolledBy(), 30);
  Rest();
  // Back at the top, the slider lies at 300 to 344 on the screen again, and the finger at 320
  // lands on it.
  view->SetNormalizedPosition({0, 1});
  Drag({200, 320}, {205, 260});
  EXPECT_GT(ScrolledBy(), 30);
  EXPECT_EQ(slider.Value(), 0) << "scrolling over a slider doesn't change it";
}

TEST_F(ScrollViewTest, OfTwoFingersItFollowsTheOneThatBeganLast) {
  using enum TouchPhase;
  Add("Slider", {0, 300, 400, 44}, content).Add<Slider>();  // hands on what goes up or down
  // At 420 the first finger lands on the slider, which covers 400 to 444 on the screen, at 550 on
  // the bare content.
  for (const float place : {420.f, 550.f}) {
    view->SetNormalizedPosition({0, 1});
    Touch({200, place}, Began);
    Touch({200, place - 50}, Moved);
    const Finger first{{200, place - 50}, Stationary};
    const float moved = ScrolledBy();
    Touch({first, {{100, 250}, Began}});
    Touch({first, {{100, 200}, Moved}});
    EXPECT_NEAR(ScrolledBy() - moved, 50 - EventSystem::DragDistance(), 0.1);
    // The first finger goes up by 40, the second by 10. Only the 10 count: 50 + 10 = 60, less the
    // drag distance.
    Touch({{{200, place - 90}, Moved}, {{100, 190}, Moved}});
    EXPECT_NEAR(ScrolledBy() - moved, 60 - EventSystem::DragDistance(), 0.1);
    Touch({{{200, place - 90}, Ended}, {{100, 190}, Ended}});
    input.touches.clear();
    Rest();
  }
}

TEST_F(ScrollViewTest, ComesBackAlsoIfWhatTheFingerHeldHasGone) {
  SceneObject& slider = Add("Slider", {0, 0, 400, 400}, content);
  slider.Add<Slider>();
  Touch({200, 200}, TouchPhase::Began);
  Touch({200, 500}, TouchPhase::Moved);
  slider.SetActive(false);
  Touch({200, 500}, TouchPhase::Ended);
  Rest();
  EXPECT_NEAR(ScrolledBy(), 0, 0.01);
}

TEST_F(ScrollViewTest, ATapHoldsAGlidingPageAndClicksNothing) {
  Button& button = Add("Button", {0, 0, 400, 2000}, content).Add<Button>();
  int clicks = 0;
  button.OnClick.Connect(&*button.object, [&] { ++clicks; });
  Drag({200, 500}, {200, 300});
  // The page still glides here, so this tap only stops it. The second tap finds it at rest and
  // clicks.
  Tap({200, 300});
  const float held = ScrolledBy();
  Rest();
  EXPECT_EQ(ScrolledBy(), held);
  EXPECT_EQ(clicks, 0);
  Tap({200, 300});
  EXPECT_EQ(clicks, 1);
}
