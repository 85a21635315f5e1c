/*
 * Drives the camera with fingers, mouse, flights and changes of window, and checks where places on
 * the body end up on the screen, what the navigation aims at and how many undo steps were
 * recorded. Tests usually act, let some frames pass so that the movement comes to rest, and then
 * compare. Several repeat this at 60, 30 and 120 frames per second, starting afresh through
 * StartAnew, because the result must not depend on the rate. The fixtures build on CameraHands,
 * which adds the step count to the scene.
 */
#include <cmath>
#include <glm/geometric.hpp>
#include <limits>

#include "body/wiring/camera_setters.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "tests/body/camera/camera_scene.h"

namespace {

// Views here give either a frustum, from which the distance follows, or a distance with an empty
// frustum.
CamView View(Vec3 position, Vec3 rotation, Vec2 frustum, float distance = 0) {
  return std::make_shared<CamNavigationData>(
      CamNavigationData{position, rotation, frustum, distance});
}
const Vec3 shin{13.197f, 40.208f, -4.225f};
const CamView shinView = View(shin, {9, -24.5f, 0}, {48, 48});

// The default allows less than one pixel, measured as a straight distance and not per axis.
void ExpectNear(Vec2 found, Vec2 expected, float tolerance = 0.7f) {
  EXPECT_LT(glm::distance(found, expected), tolerance)
      << found.x << ", " << found.y << " is not " << expected.x << ", " << expected.y;
}

struct CameraHands : CameraScene {
  // The same before each frame rate.
  void StartAnew(float rate) {
    framesPerSecond = rate;
    flights->AutoNavigateCamHardSet(navigation->startView->GetValue());
    // Time for the jump to settle before the history is emptied; without the clearing, Steps would
    // go on from the last rate's count.
    Frames(2);
    commands->ClearContext(true);
  }
  int Steps() const { return commands->GetNrOfCommands("global"); }
};

}  // namespace

TEST_F(CameraHands, StartsWithTheWholeBodyAndRests) {
  Picture("start");
  ExpectNear(OnScreen({0, 174.96f, 0}), {200, 720}, 4);  // 80 from the top
  // A camera at rest must not ask for new pictures, so the flag has to stay down for the whole
  // second.
  pictureChanged = false;
  Frames(1);
  EXPECT_FALSE(pictureChanged);
}

TEST_F(CameraHands, TurnsAboutThePlaceThatIsTouchedAtEveryFrameRate) {
  CamView expected;
  for (const float rate : {60.f, 30.f, 120.f}) {
    StartAnew(rate);
    const Vec2 finger(190, 560);
    const Vec3 touched = PlaceOnBody(finger);
    Press({finger});
    for (const Vec2 to : {Vec2(260, 580), Vec2(330, 600)}) {
      Move({to}, 0.1);
      // The finger has moved on, yet the place stays where it was first touched: it is the pivot
      // of the turn.
      ExpectNear(OnScreen(touched), finger);
    }
    Release();
    Frames(1);
    ExpectNear(OnScreen(touched), finger);
    Picture("turned");
    // From x 190 to 330 are 140 pixels, at 160 to the inch 2.22 centimetres; with 20 degrees for
    // each that makes 44.45.
    const float centimetres = 140 / 160.f * 2.54f;
    EXPECT_NEAR(navigation->currentRotation.y, centimetres * 20, 0.01);
    EXPECT_EQ(Steps(), 1);

    const CamView view = navigation->CurrentView();
    // Compares with the rate before; the first round has nothing to compare with yet.
    if (expected) EXPECT_FALSE(view->IsDifferent(expected.get()));
    expected = view;
  }
  // At 20 degrees a centimetre these 690 pixels would be some 219 degrees, so the tilt must stop
  // at its limit.
  Swipe({200, 100}, {200, 790});
  Frames(1);
  EXPECT_FLOAT_EQ(navigation->currentRotation.x, -80);
}

TEST_F(CameraHands, TwoFingersKeepWhatTheyTouch) {
  CamView expected;
  for (const float rate : {60.f, 30.f, 120.f}) {
    StartAnew(rate);
    const Vec3 between = PlaceOnBody({200, 500});
    const float size = glm::distance(OnScreen({0, 90, 0}), OnScreen({0, 130, 0}));
    Press({{150, 500}, {250, 500}});
    // The gap grows from 100 to 200 pixels and the middle goes from 200, 500 to 230, 470, so this
    // one gesture both zooms and pans.
    Move({{130, 470}, {330, 470}});  // twice as far apart
    Release();
    Frames(1);
    ExpectNear(OnScreen(between), {230, 470});
    EXPECT_NEAR(glm::distance(OnScreen({0, 90, 0}), OnScreen({0, 130, 0})) / size, 2, 0.05);
    EXPECT_EQ(Steps(), 1);

    const CamView view = navigation->CurrentView();
    if (expected) EXPECT_FALSE(view->IsDifferent(expected.get()));
    expected = view;
  }
  // Fingers that only turn around each other don't zoom.
  const float distance = navigation->targetDistance;
  Press({{100, 400}, {300, 400}});
  // The rate is still 120, so this takes two frames. On their straight lines the fingers are 141
  // pixels apart after the first and 200 again after the second, so the zoom has to come back to
  // where it was.
  Move({{200, 300}, {200, 500}}, 1.0 / 60);
  EXPECT_NEAR(navigation->targetDistance, distance, distance * 0.01);
}

TEST_F(CameraHands, OneFingerGoesOnWhenTheOtherLifts) {
  Press({{150, 500}, {250, 500}});
  Move({{100, 500}, {300, 500}});
  const float distance = navigation->targetDistance;
  input.touches[0].phase = TouchPhase::Ended;
  Frame();
  // Frame has removed the lifted finger, so index 0 is now the one at 300, 500. It moves 63
  // pixels, which is one centimetre and so 20 degrees.
  Move({{363, 500}});
  Release();
  Frames(1);
  EXPECT_NEAR(navigation->currentRotation.y, 20, 0.1);
  EXPECT_NEAR(navigation->targetDistance, distance, 5);
  EXPECT_EQ(Steps(), 1);  // one gesture
}

TEST_F(CameraHands, TheMouseTurnsPansAndZooms) {
  // Press, halfway and release take a frame each. The last position arrives together with the
  // release, so that frame's movement must still count. Frame doesn't clear buttonHeld, so it is
  // cleared here.
  const auto drag = [&](int button, Vec2 from, Vec2 to) {
    input.mousePosition = from;
    input.buttonDown[button] = input.buttonHeld[button] = true;
    Frame();
    input.mousePosition = (from + to) / 2.f;
    Frame();
    input.mousePosition = to;
    input.buttonHeld[button] = false;
    input.buttonUp[button] = true;
    Frame();
    Frames(1);
  };
  drag(0, {200, 500}, {263, 500});
  EXPECT_NEAR(navigation->currentRotation.y, 20, 0.1);
  const Vec3 held = PlaceOnBody({200, 500});
  drag(1, {200, 500}, {230, 440});
  ExpectNear(OnScreen(held), {230, 440});
  EXPECT_EQ(Steps(), 2);

  const float distance = navigation->targetDistance;
  navigation->reverseScroll = true;
  for (int notch = 0; notch < 3; ++notch) {
    // Has to be set again for each notch, because Frame puts the wheel back to zero.
    input.wheel = 0.1f;
    Frame();
  }
  EXPECT_EQ(Steps(), 2);  // the wheel may go on turning
  Frames(1);
  EXPECT_LT(navigation->currentDistance, distance * 0.75f);
  // The pointer still rests at 230, 440 from the drag, so the wheel zooms about the place under
  // it.
  ExpectNear(OnScreen(held), {230, 440});
  EXPECT_EQ(Steps(), 3);

  // Takes back the three notches together, as they were recorded as one step.
  commands->UndoLastCommand("global");
  Frames(1);
  EXPECT_NEAR(navigation->currentDistance, distance, 0.1);
}

TEST_F(CameraHands, TapsAndRestingFingersAreNoSteps) {
  Press({{200, 500}});
  // Four pixels in three frames are a tap that trembles, not a turn.
  Move({{204, 500}}, 0.05);
  Release();
  Press({{200, 300}});
  Frames(1);
  Release();
  EXPECT_EQ(Steps(), 0);

  // A real swipe this time, but with the recording switched off.
  navigation->addChangesAsUndo = false;
  Swipe({200, 500}, {300, 500});
  EXPECT_EQ(Steps(), 0);
}

TEST_F(CameraHands, WhatBeginsOnTheInterfaceLeavesTheBodyAlone) {
  auto& bar = SceneObject::CreateRect("Canvas");
  bar.Add<Canvas>();
  auto& button = SceneObject::CreateRect("Button", &bar);
  button.Add<Image>();
  // 300 below the middle of a window 800 high, which puts the button at 200, 100, where the swipe
  // and the wheel begin.
  button.GetRect()->SetAnchoredPosition({0, -300});
  Frame();
  Swipe({200, 100}, {200, 500});
  input.mousePosition = {200, 100};
  input.wheel = 0.1f;
  Frame();
  EXPECT_EQ(navigation->targetRotation, Vec3(0));
  EXPECT_EQ(Steps(), 0);
  // The other way round: it begins off the button and ends on it, and where it begins decides.
  Swipe({200, 500}, {200, 100});
  // Without any turn the distance would be exactly 70, so less means that the view has tilted
  // towards it.
  EXPECT_LT(glm::distance(navigation->targetRotation, {70, 0, 0}), 70);
  EXPECT_EQ(Steps(), 1);
}

TEST_F(CameraHands, NoPanAndNoZoomLosesTheBody) {
  const auto isInSight = [&] {
    // Casts rays through a grid 10 pixels apart; one hit is enough, and a body seen smaller than
    // that could slip through.
    for (float x = 5; x < 400; x += 10) {
      for (float y = 5; y < 800; y += 10) {
        if (CastRay(navigation->cam->RayThrough({x, y}))) return true;
      }
    }
    return false;
  };
  for (const Vec2 way : {Vec2(1, 0), Vec2(-1, 0), Vec2(0, 1), Vec2(0, -1), Vec2(1, 1)}) {
    StartAnew(60);
    for (int i = 0; i < 4; ++i) {
      // Four strokes of 300 pixels along each way. The gap between the fingers grows from 40 to 60
      // at the same time, so each stroke also asks for one and a half times the size.
      const Vec2 from = Vec2(200, 400) - way * 150.f, to = Vec2(200, 400) + way * 150.f;
      const Vec2 apart(20, 0);
      Press({from - apart, from + apart});
      Move({to - apart * 1.5f, to + apart * 1.5f}, 0.1);
      Release();
    }
    Frames(1);
    EXPECT_TRUE(isInSight());
  }
  StartAnew(60);
  // In the upper left corner, beside the body, where zooming in towards the pointer would soonest
  // leave the body behind.
  input.mousePosition = {20, 780};
  navigation->reverseScroll = true;
  for (int notch = 0; notch < 30; ++notch) {
    input.wheel = 0.1f;
    Frame();
  }
  Frames(1);
  EXPECT_TRUE(isInSight());
}

struct CameraFlights : CameraHands {};

TEST_F(CameraFlights, ArriveInTimeAtEveryFrameRate) {
  for (const float rate : {60.f, 30.f, 120.f}) {
    StartAnew(rate);
    const float from = navigation->currentDistance;
    const Task<> flight = flights->AutoNavigateCamTweenAsync(shinView, 1, false);
    Frames(0.5);
    // Runs from 0 at the start to 1 at the goal. After half the time about three quarters are
    // done, so the flight is quick at first and slows down towards its end.
    const float share =
        (from - navigation->targetDistance) / (from - shinView->GetTargetDistance());
    EXPECT_NEAR(share, 0.74, 0.05);
    EXPECT_FALSE(flight.IsDone());
    Frames(0.6);
    EXPECT_TRUE(flight.IsDone());
    // The task ends with the flight's time; the view gets a little longer to come to rest.
    Frames(0.2);
    Picture("flown");
    ExpectNear(OnScreen(shin), {200, 400});
    EXPECT_FALSE(navigation->CurrentView()->IsDifferent(shinView.get()));
  }
}

TEST_F(CameraFlights, AreStepsThatCanBeUndone) {
  FlyTo(shinView, 1);
  Frames(1.5);
  // Flying to where the camera already is must not add a step that undoes nothing.
  FlyTo(shinView, 1);  // is there already
  EXPECT_EQ(Steps(), 1);
  commands->UndoLastCommand("global");
  Frames(1.5);
  EXPECT_FALSE(navigation->CurrentView()->IsDifferent(navigation->startView->GetValue().get()));
  commands->RedoLastUndoCommand("global");
  Frames(1.5);
  ExpectNear(OnScreen(shin), {200, 400});

  navigation->addChangesAsUndo = false;
  FlyTo(navigation->startView->GetValue(), 2, true);
  Frames(1);
  // Halfway through its two seconds this flight is as far out as half of maxZoom, before it comes
  // in again to the start view.
  EXPECT_NEAR(navigation->targetDistance, navigation->maxZoom / 2, 1);
  Frames(1.5);
  EXPECT_FALSE(navigation->CurrentView()->IsDifferent(navigation->startView->GetValue().get()));
  EXPECT_EQ(Steps(), 1);
}

TEST_F(CameraFlights, TurnTheShorterWayAndEndUnderAFinger) {
  flights->AutoNavigateCamHardSet(View(shin, {0, 350, 0}, {48, 48}));
  Frames(1);
  // From 350 to 10 the shorter way is 20 degrees forwards, so the yaw runs on to 370 instead of
  // going back through 180.
  flights->AutoNavigateCamTween(View(shin, {0, 10, 0}, {48, 48}), 1, false);
  Frames(0.5);
  Press({{200, 400}});
  const float yaw = navigation->targetRotation.y;
  EXPECT_TRUE(yaw > 350 && yaw < 370) << yaw;
  Frames(1);
  // The touch has ended the flight; otherwise the yaw would have gone on towards 370 in this
  // second.
  EXPECT_FLOAT_EQ(navigation->targetRotation.y, yaw);
}

TEST_F(CameraFlights, ATurntableStartsAgainAfterATouch) {
  flights->StartRotatingAroundFocusPoint();
  Frames(1);
  EXPECT_NEAR(navigation->targetRotation.y, 10, 0.5);
  Press({{200, 400}});
  Release();
  const float yaw = navigation->targetRotation.y;
  Frames(1);
  EXPECT_FLOAT_EQ(navigation->targetRotation.y, yaw);
  flights->StartRotatingAroundFocusPoint();
  Frames(1);
  // It goes on from where the touch left it, again with 10 degrees a second, and not from the
  // first start.
  EXPECT_NEAR(navigation->targetRotation.y, yaw + 10, 0.5);
  flights->StopRotatingAroundFocusPoint();
}

TEST_F(CameraFlights, EstimateTheirTime) {
  EXPECT_FLOAT_EQ(flights->normalizeAutoLocateTime({}, {}, {}), 0.5f);
  // With nothing to change the estimate is 0.5; a way of 1000 adds just 0.05.
  EXPECT_FLOAT_EQ(flights->normalizeAutoLocateTime(Vec3(1000, 0, 0), {}, {}), 0.55f);
}

struct CameraViews : CameraHands {
  // How many pixels a centimetre has where the camera looks.
  float Scale() const {
    const Vec3 aside = navigation->target->GetTransform().Right();
    return glm::distance(OnScreen(shin), OnScreen(shin + aside));
  }
};

TEST_F(CameraViews, FitEveryWindowAndWhatPanelsLeaveOfIt) {
  struct Case {
    int width, height;
    Rect view;  // from the lower left
    float scale;
    float covered = 0;  // at the view's upper edge
  };
  // The scale is in pixels per centimetre, for a frustum of 48 x 48. The strip keeps 400 / 48
  // although it is just 148 high, and the view that is 500 wide gets 590 / 48, half the window's
  // width, so a narrow view cuts off the sides rather than shrinking the shin.
  for (const Case& each : {
           Case{400, 800, {0, 0, 400, 800}, 400 / 48.f},
           Case{400, 800, {0, 104, 400, 696}, 400 / 48.f},
           Case{400, 800, {0, 372, 400, 428}, 400 / 48.f},
           Case{400, 800, {0, 652, 400, 148}, 400 / 48.f},  // a strip shows a part
           Case{400, 800, {0, 104, 400, 696}, 400 / 48.f, 44},
           Case{800, 400, {0, 0, 800, 400}, 400 / 48.f},
           Case{800, 400, {0, 0, 800, 400}, 360 / 48.f, 40},
           Case{1180, 760, {0, 0, 1180, 760}, 760 / 48.f},
           Case{1180, 760, {680, 0, 500, 760}, 590 / 48.f},
       }) {
    flights->AutoNavigateCamHardSet(shinView);
    // Before, and while it is shown.
    for (int turn = 0; turn < 2; ++turn) {
      const float width = static_cast<float>(each.width), height = static_cast<float>(each.height);
      screen.Resize(each.width, each.height);
      // The viewport is in shares of the window: 680 of 1180 gives 0.576.
      navigation->cam->viewport = Rect{each.view.x / width, each.view.y / height,
                                       each.view.width / width, each.view.height / height};
      navigation->covered = {0, 0, 0, each.covered / height};
      Frames(2);
      // What is covered moves the middle down by half its height: a view from 104 to 800 has its
      // middle at 452, and with 44 covered the shin belongs at 430.
      ExpectNear(OnScreen(shin), each.view.Center() - Vec2(0, each.covered / 2));
      EXPECT_NEAR(Scale(), each.scale, 0.05);
      flights->AutoNavigateCamHardSet(shinView);
    }
  }
}

TEST_F(CameraViews, APanelDoesNotChangeTheSizeOfWhatTheUserLooksAt) {
  // Given by distance and not by frustum, so there is no size to fit into the smaller view.
  flights->AutoNavigateCamHardSet(View(shin, {}, {}, 200));
  Frames(2);
  const float scale = Scale();
  navigation->cam->viewport = Rect{0, 0.5f, 1, 0.5f};
  Frames(2);
  EXPECT_NEAR(Scale(), scale, 0.01);
  // The upper half of the window runs from 400 to 800, with its middle at 600.
  ExpectNear(OnScreen(shin), {200, 600});
}

TEST_F(CameraViews, AnotherWindowKeepsThePointOrElseTheBodyInSight) {
  const Vec3 navel{0, 100, 9}, heel{10, 2, -5};
  const auto resize = [&](int width, int height) {
    screen.Resize(width, height);
    Frames(1);
  };
  const auto expectInSight = [&](Vec3 place) {
    const Vec2 seen = OnScreen(place) / Vec2(screen.width, screen.height);
    EXPECT_TRUE(seen.x > 0.2f && seen.x < 0.8f && seen.y > 0 && seen.y < 1) << seen.x;
  };
  // With no selected place the navel stands for the body.
  for (const auto& selected : {std::optional(navel), std::optional(heel), std::optional<Vec3>()}) {
    navigation->selectedPlace = selected;
    resize(1180, 760);
    flights->AutoNavigateCamHardSet(View({60, 85, 0}, {0, 5, 0}, {}, 650));
    Frames(1);
    // Taken in the wide window, so setting it again in a narrow one has to adapt it anew.
    const CamView chosen = navigation->CurrentView();
    const Vec2 before = OnScreen(navel);
    for (const auto& [width, height] : {std::pair(590, 760), {400, 800}, {360, 640}}) {
      resize(width, height);
      expectInSight(selected.value_or(navel));
      flights->AutoNavigateCamHardSet(shinView);
      flights->AutoNavigateCamHardSet(chosen);  // as by undo
      Frames(1);
      expectInSight(selected.value_or(navel));
      resize(1180, 760);
      flights->AutoNavigateCamHardSet(chosen);
      Frames(1);
    }
    // Going back and forth must not add up small shifts, hence the tight tolerance of 0.1 below.
    for (int turn = 0; turn < 5; ++turn) {
      resize(400, 800);
      resize(800, 400);
    }
    resize(1180, 760);
    ExpectNear(OnScreen(navel), before, 0.1f);
  }
}

TEST_F(CameraViews, TheLastStepRefusesWhatIsNoNumber) {
  const CamView before = navigation->CurrentView();
  const float none = std::numeric_limits<float>::quiet_NaN();
  flights->AutoNavigateCamHardSet(View({none, 0, 0}, {0, none, 0}, {}, none));
  Frames(1);
  EXPECT_FALSE(navigation->CurrentView()->IsDifferent(before.get()));
  // Comparisons with NaN come out false, so the check above might miss one; this looks at the
  // camera's own position.
  EXPECT_TRUE(std::isfinite(navigation->cam->object->GetTransform().Position().x));
}

TEST_F(CameraViews, AreFlatOnRequest) {
  flights->AutoNavigateCamHardSet(View(shin, {45, 135, 0}, {48, 48}));
  Frames(2);
  const float scale = Scale();
  navigation->SwitchCamModeToTwoD();
  Frames(1);
  // The tilt of 45 is gone and the yaw of 135 has become 180, while the scale stays as it was.
  EXPECT_EQ(navigation->currentRotation, Vec3(0, 180, 0));
  EXPECT_NEAR(Scale(), scale, 0.05);
  Press({{200, 400}});
  // In the flat mode one finger pans: the shin follows it by 30 and -20 pixels and nothing turns.
  Move({{230, 380}});
  Release();
  Frames(1);
  ExpectNear(OnScreen(shin), {230, 380});
  navigation->SwitchCamModeToThreeD();
  Frames(1);
  EXPECT_NEAR(Scale(), scale, 0.5);
}

TEST_F(CameraViews, AreComparedWithinAHair) {
  const CamNavigationData view{{1, 2, 3}, {4, 5, 6}, {48, 48}, 100};
  struct Case {
    CamNavigationData other;
    bool isDifferent;
  };
  // The bound for the position lies between 0.03 and 0.032. A full turn counts as different though
  // it looks the same, and a frustum that differs doesn't matter when the distances agree.
  for (const Case& each : {
           Case{view, false},
           Case{{{1.03f, 2, 3}, {4, 5, 6}, {}, 100}, false},
           Case{{{1.032f, 2, 3}, {4, 5, 6}, {}, 100}, true},
           Case{{{1, 2, 3}, {4, 365, 6}, {}, 100}, true},
           Case{{{1, 2, 3}, {4, 5, 6}, {}, 100.01f}, true},
           Case{{{1, 2, 3}, {4, 5, 6}, {48, 48}, 0}, true},
       }) {
    EXPECT_EQ(view.IsDifferent(&each.other), each.isDifferent);
  }
  EXPECT_TRUE(view.IsDifferent(nullptr));
  EXPECT_FALSE((CamNavigationData{{}, {}, {}, 5}.GotData()));

  screen.Resize(1920, 1080);
  navigation->cam->fieldOfView = 60;
  // Half of the 60 degrees has a tangent of 0.577. A width of 4 at 16:9 needs a height of 2.25,
  // more than the 2 asked for, so the distance is 1.125 / 0.577 = 1.949. In the next case the
  // height decides: 1 / 0.577 = 1.732.
  EXPECT_NEAR((CamNavigationData{{}, {}, {4, 2}}.GetTargetDistance()), 1.9486, 1e-3);
  EXPECT_NEAR((CamNavigationData{{}, {}, {1, 2}}.GetTargetDistance()), 1.7321, 1e-3);
}

TEST_F(CameraHands, LimitsThatAreCrossedLeaveTheLowerOne) {
  // The range is now empty, as its lower end lies above its upper one; the distance must settle on
  // minZoom instead of jumping between the two.
  navigation->minZoom = 2 * navigation->maxZoom;
  flights->AutoNavigateCamHardSet(shinView);
  Frames(0.2);
  EXPECT_FLOAT_EQ(navigation->targetDistance, navigation->minZoom);
}

TEST_F(CameraViews, KeptSettingsComeBackExactlyAcrossBothModes) {
  const CamNavigationSettings deep = navigation->GetCurrentCamSettings();
  const CamNavigationSettings flat{shin, {0, 90, 0}, 40, 40, 20, CamMode::TwoDimension};
  CamNavigationCommand command(navigation, flat);
  command.Do();
  Frames(1);
  EXPECT_TRUE(navigation->cam->isOrthographic);
  EXPECT_FALSE(navigation->GetCurrentCamSettings().IsDifferentFrom(&flat));
  // Shows that the comparison can tell the two apart, so that the checks for equality mean
  // something.
  EXPECT_TRUE(navigation->GetCurrentCamSettings().IsDifferentFrom(&deep));
  command.Undo();
  Frames(1);
  EXPECT_FALSE(navigation->cam->isOrthographic);
  EXPECT_FALSE(navigation->GetCurrentCamSettings().IsDifferentFrom(&deep));
}

TEST_F(CameraViews, OnlyLayersWithANameAreSwitched) {
  Assets::Find<RenderLayers>("value:renderLayers")->names = {"Default", "", "Organs"};
  auto& setter = Add<SetCameraRenderLayer>();
  setter.AddEvent = &Add<PlainEvent>();
  setter.RemoveEvent = &Add<PlainEvent>();
  Enable(setter);
  struct Case {
    uint32_t mask, hidden;
    const char* complaint;
  };
  // A mask names a layer by its bit: 4 is index 2, Organs, and gets hidden. 2 is index 1, whose
  // name is empty, 512 is index 9, beyond the three names, and 0 has no bit, so these three leave
  // the camera's layers alone and log an error.
  for (const Case& each :
       {Case{4, 4, nullptr}, Case{2, 0, "No layer found at index 1"},
        Case{512, 0, "No layer found at index 9"}, Case{0, 0, "Invalid layer"}}) {
    // A new recorder for each case, so that no complaint is counted for the next one.
    const LogRecorder log;
    setter.layerToModify = each.mask;
    setter.RemoveEvent->NotifyNow();
    EXPECT_EQ(navigation->cam->layers.Get(), ~each.hidden);
    setter.AddEvent->NotifyNow();
    EXPECT_EQ(navigation->cam->layers.Get(), ~0u);
    EXPECT_TRUE(each.complaint ? log.Has(each.complaint) : log.Count(LogLevel::Error) == 0);
  }
}

TEST_F(CameraFlights, ACurvedTurntableMakesOneTurnInItsTime) {
  flights->progressCurve = AnimationCurve{{{0, 0}, {1, 1}}};
  flights->StartRampRotatingAroundFocusPoint(2);
  Frames(1);
  // Half of the two seconds on a curve from 0 to 1 is half a turn.
  EXPECT_NEAR(navigation->targetRotation.y, 180, 10);
  flights->StopRampRotatingAroundFocusPoint();
  Frames(0.5);
  // Half a second more would have carried it well past 190 if it hadn't stopped.
  EXPECT_NEAR(navigation->targetRotation.y, 180, 10);
}
