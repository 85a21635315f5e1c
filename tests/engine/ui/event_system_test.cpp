/*
 * Plays touches, mouse presses and keys on a few elements and compares what they heard, mostly
 * with its order. Listener writes the pointer events of an EventTrigger down as words, so that a
 * whole gesture can be compared as one list. Places given to Add, Tap, Drag and Touch count down
 * from the upper left, while input.mousePosition counts up from the lower edge. Time matters
 * between taps, so some tests let a second pass before the next round.
 */
#include "engine/ui/button.h"
#include "engine/ui/event_trigger.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "tests/support/interface_fixture.h"

namespace {

struct Listener : Object {
  std::vector<std::string> heard;
  void Hear(EventTrigger& trigger, const std::string& name) {
    // The order has to be that of PointerEventKind, since i serves both as the kind and as the
    // index here.
    constexpr const char* kinds[] = {"enter", "exit",  "down", "up",
                                     "click", "begin", "drag", "end"};
    for (int i = 0; i < 8; ++i) {
      // Capturing by copy lets the handler use name, kinds and i after Hear has returned; heard is
      // reached through this.
      trigger.On(static_cast<PointerEventKind>(i)).Connect(this, [=, this](const PointerEvent&) {
        heard.push_back(name + " " + kinds[i]);
      });
    }
  }
};
using Heard = std::vector<std::string>;

}  // namespace

TEST_F(InterfaceTest, AnEventGoesToTheNearestElementThatHandlesIt) {
  SceneObject& row = Add("Row", {0, 100, 400, 100});
  SceneObject& icon = Add("Icon", {10, 10, 50, 50}, &row);
  Button& button = icon.Add<Button>();
  Listener listener;
  int clicks = 0;
  button.OnClick.Connect(&listener, [&] { ++clicks; });
  EventTrigger& trigger = row.Add<EventTrigger>();
  // One for the button and ten for the row let the sum tell who heard the click. The tap at x 200
  // misses the icon, which ends at 60, so 1 + 10 = 11.
  trigger.On(PointerEventKind::Click).Connect(&listener, [&](const PointerEvent&) {
    clicks += 10;
  });
  Tap({30, 130});
  EXPECT_EQ(clicks, 1);
  Tap({200, 130});
  EXPECT_EQ(clicks, 11);
  button.SetInteractable(false);
  Tap({30, 130});
  EXPECT_EQ(clicks, 11) << "a disabled button keeps its clicks to itself";
}

TEST_F(InterfaceTest, ADragNeedsAQuarterOfACentimetreAndSpoilsTheClick) {
  Listener listener;
  listener.Hear(Add("Element", {100, 100, 200, 200}).Add<EventTrigger>(), "it");
  Drag({150, 150}, {165, 150});  // 15.7 pixels at 160 dots per inch
  EXPECT_EQ(listener.heard, (Heard{"it enter", "it down", "it up", "it click", "it exit"}));
  listener.heard.clear();
  // One pixel more than before is beyond the limit (160 / 2.54 / 4 = 15.7), so begin and end take
  // the place of the click.
  Drag({150, 150}, {166, 150}, 1);
  EXPECT_EQ(listener.heard,
            (Heard{"it enter", "it down", "it begin", "it drag", "it up", "it end", "it exit"}));
  listener.heard.clear();
  Touch({150, 150}, TouchPhase::Began);
  // The release lies outside the element, which ends at 300 both ways.
  Touch({350, 350}, TouchPhase::Ended);
  EXPECT_EQ(listener.heard.back(), "it end") << "up goes to the element that took down";
}

TEST_F(InterfaceTest, AMousePressThatIsTakenAwayClicksNothing) {
  Listener listener;
  listener.Hear(Add("Element", {100, 100, 200, 200}).Add<EventTrigger>(), "it");
  input.hasMouse = true;
  input.mousePosition = {150, 650};
  // The second round clears the button without setting buttonUp: up is still told, but no click.
  // There is no exit either, as the mouse stays over the element.
  for (const bool isHeld : {true, false}) {
    input.buttonDown[0] = input.buttonHeld[0] = isHeld;
    Step();
  }
  EXPECT_EQ(listener.heard, (Heard{"it enter", "it down", "it up"}));
}

TEST_F(InterfaceTest, ASecondTapBelongsToWhatTheFirstOneHit) {
  Listener listener;
  listener.Hear(Add("Below", {0, 0, 400, 400}).Add<EventTrigger>(), "below");
  SceneObject& cover = Add("Cover", {0, 0, 400, 400});
  const auto clicks = [&] { return std::ranges::count(listener.heard, "below click"); };
  cover.Add<Button>().OnClick.Connect(&listener, [&] { cover.SetActive(false); });
  Tap({200, 200});
  // Ten pixels from the first tap, at about 63 to a centimetre, still count as the same place, so
  // the uncovered element gets no click.
  Tap({210, 200});
  Tap({200, 190});
  EXPECT_EQ(clicks(), 0) << "what was meant has closed";
  Drag({200, 200}, {300, 200});
  EXPECT_EQ(std::ranges::count(listener.heard, "below drag"), 5) << "a drag loses nothing";
  Tap({200, 200});
  Tap({200, 200});
  EXPECT_EQ(clicks(), 2) << "quick taps on one control all count";

  const struct {
    Vec2 place;
    double pause;
  } others[] = {{{240, 200}, 0}, {{200, 200}, 0.35}};  // 0.6 centimetres beside, or later
  for (const auto& other : others) {
    listener.heard.clear();
    // This wait keeps the taps of the round before from counting as the first one.
    Step(1);
    cover.SetActive(true);
    Tap({200, 200});
    Step(other.pause);
    Tap(other.place);
    EXPECT_EQ(clicks(), 1);
  }
}

TEST_F(InterfaceTest, AQuickSecondTapCorrectsOneBesideAControl) {
  SceneObject& bar = Add("Bar", {0, 0, 400, 400});
  Listener listener;
  listener.Hear(Add("Control", {0, 0, 200, 400}, &bar).Add<EventTrigger>(), "it");
  for (const bool closesKeyboard : {false, true}) {
    listener.heard.clear();
    Step(1);
    screen.keyboardIsVisible = closesKeyboard;
    Tap({210, 200});
    // The keyboard is gone by the second tap. What counts is that it was open at the first, which
    // is then taken as closing it and not as a miss.
    screen.keyboardIsVisible = false;
    Tap({190, 200});
    EXPECT_EQ(std::ranges::count(listener.heard, "it click"), closesKeyboard ? 0 : 1);
  }
}

TEST_F(InterfaceTest, WhatOneFingerHoldsHearsOfNoOther) {
  using enum TouchPhase;
  Listener listener;
  listener.Hear(Add("Element", {100, 100, 200, 200}).Add<EventTrigger>(), "it");
  const Finger first{{150, 150}, Stationary};
  Touch({150, 150}, Began);
  listener.heard.clear();
  Touch({first, {{200, 200}, Began}});
  Touch({first, {{250, 200}, Moved}});
  Touch({first, {{250, 200}, Ended}});
  EXPECT_EQ(listener.heard, (Heard{"it enter", "it exit"}));
  Touch({150, 150}, Ended);
  // The click stands before the exit; the 50 pixels the other finger moved haven't turned this
  // press into a drag.
  EXPECT_EQ(listener.heard.end()[-2], "it click");
}

TEST_F(InterfaceTest, ASmallControlCanBeTouchedAroundItsEdges) {
  SceneObject& panel = Add("Panel", {0, 0, 400, 400});
  Toggle& first = Add("First", {100, 100, 48, 28}, &panel).Add<Toggle>();
  Toggle& second = Add("Second", {100, 130, 48, 28}, &panel).Add<Toggle>();
  Tap({120, 94});
  EXPECT_TRUE(first.IsOn());
  Tap({120, 133});  // exactly on the second, within the first one's margin
  EXPECT_TRUE(second.IsOn());
  EXPECT_TRUE(first.IsOn());
  // Ten pixels above the edge are too far, where six were near enough; a hit would have switched
  // it off again.
  Tap({120, 90});
  EXPECT_TRUE(first.IsOn());
  Add("Cover", {0, 0, 400, 400});
  Tap({120, 94});
  EXPECT_TRUE(first.IsOn());
}

TEST_F(InterfaceTest, EverythingCanBeOperatedByKeys) {
  Toggle& toggle = Add("Toggle", {0, 0, 100, 50}).Add<Toggle>();
  Slider& slider = Add("Slider", {0, 100, 100, 50}).Add<Slider>();
  Button& hidden = Add("Hidden", {0, 200, 100, 50}).Add<Button>();
  Add("Cover", {0, 200, 100, 50});
  Press(Key::Return);
  EXPECT_FALSE(toggle.IsOn());
  Press(Key::Tab);
  Press(Key::Space);
  EXPECT_TRUE(toggle.IsOn());
  Press(Key::Down);
  EXPECT_TRUE(slider.HasFocus());
  Press(Key::Right);
  EXPECT_FLOAT_EQ(slider.Value(), 0.05f);
  Press(Key::Tab);
  EXPECT_TRUE(toggle.HasFocus()) << "what is covered gets no focus";
  EXPECT_FALSE(hidden.HasFocus());
  EXPECT_TRUE(events->FocusIsVisible());
  Tap({50, 125});
  EXPECT_FALSE(events->FocusIsVisible());
}

TEST_F(InterfaceTest, OfAGroupOneToggleIsOnAndBothChangesAreTold) {
  SceneObject& row = Add("Row", {0, 0, 400, 50});
  ToggleGroup& group = row.Add<ToggleGroup>();
  Toggle& first = Add("First", {0, 0, 100, 50}, &row).Add<Toggle>();
  Toggle& second = Add("Second", {100, 0, 100, 50}, &row).Add<Toggle>();
  first.SetOnSilently(true);
  Listener listener;
  for (Toggle* toggle : {&first, &second}) {
    toggle->OnValueChanged.Connect(&listener, [&, toggle](bool on) {
      listener.heard.push_back(toggle->object->name + (on ? " on" : " off"));
    });
  }
  Tap({150, 25});
  // The toggle that is on stays on when tapped again, so this adds nothing to what was heard.
  Tap({150, 25});
  EXPECT_EQ(listener.heard, (Heard{"First off", "Second on"}));
  group.SwitchAllOff();
  EXPECT_FALSE(group.IsAnyOn());
  EXPECT_EQ(listener.heard.back(), "Second off");
}
