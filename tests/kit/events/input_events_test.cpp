/*
 * Feeds made-up pointers, touches, keys and mouse positions to buttons and input events and checks
 * what they report. Pointer events are handed over as calls, while the rest is state: a test
 * writes to the global input and then lets a frame pass, in which the components look at it. The
 * fixture sets the screen density and the clock, since distance and time decide what a click is,
 * and several tests collect their reports as words in one string, so that order and number show.
 */
#include "kit/events/input_events.h"

#include "engine/core/clock.h"
#include "engine/system/application.h"
#include "engine/system/screen.h"
#include "engine/ui/event_trigger.h"
#include "tests/support/kit_test.h"

namespace {

struct Presses : KitTest {
  void SetUp() override {
    ResetSystem();
    screen.dotsPerInch = 254;  // 100 pixels are a centimetre
    now.game = 10;
    button = &Add<QuillaryButton>();
    button->OnClick.Connect(button, [this] { heard += "click "; });
    button->OnMultiClick.Connect(button,
                                 [this](int count) { heard += std::to_string(count) + " "; });
  }
  // Holds the button for the given time in frames of 0.05 seconds and moves just before the
  // release. The added half rounds to the nearest frame, as 0.3 / 0.05 may come out slightly below
  // 6. No time passes between two presses, so the time from one release to the next is how long
  // the later press is held.
  void Press(double seconds, Vec2 movement = Vec2(0)) {
    PointerEvent event;
    button->OnPointerDown(event);
    Step(static_cast<int>(seconds / 0.05 + 0.5), 0.05);
    event.position += movement;
    button->OnPointerUp(event);
  }
  // For one that can't be enabled without its fields.
  template <class T>
  static T& AddInactive() {
    // The object is off before the component is added. The caller sets the fields and then
    // switches it on.
    SceneObject& object = SceneObject::CreateRect("Object");
    object.SetActive(false);
    return object.Add<T>();
  }
  QuillaryButton* button = nullptr;
  std::string heard;
};

}  // namespace

TEST_F(Presses, QuickReleasesAreOneRun) {
  // Releases 0.2 seconds apart still belong to one run and count up to 3; after 0.3 seconds a new
  // run begins with a plain click.
  Press(0.1);
  Press(0.2);
  Press(0.2);
  Press(0.3);
  EXPECT_EQ(heard, "click 2 3 click ");
  button->OnPointerDown({});
  button->OnPointerUp({.isCancelled = true});
  EXPECT_EQ(heard, "click 2 3 click ");
}

TEST_F(Presses, OnlyAMouseThatMovesOverItsElementIsReported) {
  auto& event = Add<MouseOverAndMovingEvent>();
  Enable(event);
  event.Notify().Connect(&event, [this] { heard += "moved "; });
  input.hasMouse = true;
  input.mousePosition = {5, 5};
  // While there is a touch, entering the element doesn't count as the mouse coming over it.
  input.touches = {{}};
  event.OnPointerEnter({});
  Step();
  EXPECT_EQ(heard, "");
  input.touches.clear();
  event.OnPointerEnter({});
  // The mouse rests at one place during these frames, so one move is reported. The next move comes
  // after the exit and is not.
  Step(3);
  event.OnPointerExit({});
  input.mousePosition = {9, 9};
  Step();
  EXPECT_EQ(heard, "moved ");
}

TEST_F(Presses, APressIsInsideOnlyAShownElementAndCountsWhenItBegins) {
  auto& watcher = Add<OnClickedOutsideRect>();
  SceneObject& area = SceneObject::CreateRect("Area");
  area.GetRect()->SetSizeDelta({100, 100});
  watcher.rectsToUse = {area.GetRect()};
  SceneObject &inside = SceneObject::Create("Inside"), &outside = SceneObject::Create("Outside");
  // The entries name a method to call, here SetActive, so the object that comes on shows which of
  // the two lists was run.
  watcher.OnClickInSideRect.entries = {{&inside, "SetActive", true}};
  watcher.OnClickOutSideRect.entries = {{&outside, "SetActive", true}};
  // Switches both markers off, lets one frame pass and names the one that came back on, or
  // nothing.
  const auto told = [&] {
    inside.SetActive(false);
    outside.SetActive(false);
    Step();
    return std::string(inside.IsActive() ? "in" : "") + (outside.IsActive() ? "out" : "");
  };
  const auto corners = area.GetRect()->WorldCorners();
  input.mousePosition = Vec2(corners[0] + corners[2]) / 2.f;
  EXPECT_EQ(told(), "");
  input.buttonDown[1] = true;
  EXPECT_EQ(told(), "in");
  input.touches = {{.position = {900, 900}, .phase = TouchPhase::Began}};
  EXPECT_EQ(told(), "out");
  // The mouse button is still down over the area, yet nothing is told: while there are touches,
  // they are looked at in its place, and a touch that moves has already begun.
  input.touches[0].phase = TouchPhase::Moved;
  EXPECT_EQ(told(), "");
  input.touches.clear();
  // Same button, same place, but an area that is off contains nothing, so the press is now
  // outside.
  area.SetActive(false);
  EXPECT_EQ(told(), "out");
}

TEST_F(Presses, AnotherFontSizeIsReportedOnce) {
  SceneObject& object = SceneObject::CreateRect("Label");
  auto& event = Add<OnFontSizeChanges>();
  event.text = &object.Add<Label>();
  Enable(event);
  event.Notify().Connect(&event, [this] { heard += "size "; });
  // The event sees the first size in this frame, so that the change below is a change.
  Step();
  event.text->SetFontSize(31);
  Step(3);
  EXPECT_EQ(heard, "size ");
}

TEST_F(Presses, WhatMovedOrLastedTooLongIsNoClick) {
  // The limit holds for each axis, not for the length: {24, -24} is about 34 pixels long and
  // passes, while 26 on one axis is too far.
  Press(0.3, {24, -24});
  EXPECT_EQ(heard, "click ");
  Press(0.3, {0, 26});
  Press(1.6);
  EXPECT_EQ(heard, "click ");
}

TEST_F(Presses, ALongPressIsToldWhileItIsHeld) {
  const Counter counter(button->OnLongPress);
  // This press ends too early, and the frames after its release add nothing. The next one is never
  // released, so its report can't come from letting go.
  Press(1.4);
  Step(10);
  EXPECT_EQ(counter.count, 0);
  button->OnPointerDown({});
  Step(16);
  EXPECT_EQ(counter.count, 1);
}

TEST_F(Presses, AGroupTellsItsFirstToggleOnAndItsLastOff) {
  auto& group = Add<ToggleGroup>();
  auto &first = Add<Toggle>(&*group.object), &second = Add<Toggle>(&*group.object);
  // Out of the group, both toggles can be on together, which the steps below need.
  first.SetGroup(nullptr);
  second.SetGroup(nullptr);
  auto& event = AddInactive<OnToggleGroupAnyONEvent>();
  event.toggleGroup = &group;
  event.notifyOnAnyToggleON = event.notifyOnAllTogglesOFF = true;
  event.object->SetActive(true);
  const Counter counter(event.Notify());
  // The first one on is told. The second on and the first off are not, since one toggle is on
  // before and after; when the last goes off, it is told again.
  first.SetOn(true);
  second.SetOn(true);
  first.SetOn(false);
  EXPECT_EQ(counter.count, 1);
  second.SetOn(false);
  EXPECT_EQ(counter.count, 2);
}

// The slider can outlive the event.
TEST_F(Presses, ASliderForgetsAnEventThatIsGone) {
  auto& slider = Add<Slider>();
  auto& event = AddInactive<OnSliderReleased>();
  event.slider = &slider;
  event.object->SetActive(true);
  const Counter counter(event.Notify());
  // The signal belongs to the slider's object, so this reference stays good after the event is
  // destroyed. A subscription left in it would call an object that is gone.
  auto& up = slider.object->Get<EventTrigger>()->On(PointerEventKind::Up);
  up({});
  EXPECT_EQ(counter.count, 1);
  event.object->DestroyNow();
  EXPECT_FALSE(up.HasSubscribers());
}

TEST_F(Presses, SeveralKeysInOneFrameAreOneEvent) {
  const Counter keys(Add<OnAnyKeyInput>().Notify());
  input.keysDown = {Key::Return, Key::Space};
  Step();
  EXPECT_EQ(keys.count, 1);
  // The frame without input keeps the two reports apart. A mouse button then counts as a key.
  input.keysDown.clear();
  Step();
  input.buttonDown[1] = true;
  Step();
  EXPECT_EQ(keys.count, 2);
}
