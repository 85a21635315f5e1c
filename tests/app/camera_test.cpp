// The camera among the app's bars and panels: what was chosen is in free sight, whatever came
// before.
#include <glm/geometric.hpp>
#include <random>

#include "body/camera/flight.h"
#include "body/camera/navigation.h"
#include "body/camera/sight.h"
#include "body/selection/selection_manager.h"
#include "engine/system/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "kit/commands/command_manager.h"
#include "shell/information_tweening_manager.h"
#include "tests/support/running_app.h"

namespace {

// Measures where markers stand in relation to the bars. The helpers look the camera and the
// interface up anew on each call, so that they follow every resize.
struct CameraAmongBars : RunningApp {
  static CamNavigation& Navigation() { return *CamNavigation::Instance(); }
  // Leaves out the right side, so that a point which exists on both sides is tested once, by its
  // left marker.
  static std::vector<SelectionObject*> Points() {
    std::vector<SelectionObject*> points;
    for (const auto& part : SelectionManager::Get().allSelectionObjects) {
      if (part->visibilityTag == "acupoint" && part->side != SelectionObjectSide::right)
        points.push_back(part.Get());
    }
    return points;
  }
  static const Transform& MarkerOf(const SelectionObject& part) {
    return part.objRenderer->object->GetTransform();
  }
  // In units from the window's lower edge.
  static float HeightOf(const SelectionObject& part) {
    // Dividing by the canvas scale turns pixels into interface units, so the limits in the tests
    // hold for any scale.
    return Navigation().cam->WorldToScreen(MarkerOf(part).Position()).y /
           Canvas::Of(Find("Interface"))->ScaleFactor();
  }
  static Rect FreeView() {
    const Rect view = Navigation().cam->PixelRect();
    const float width = static_cast<float>(screen.width),
                height = static_cast<float>(screen.height);
    // The covered parts are fractions of the window in the order left, bottom, right, top. In a
    // window 800 wide, 0.1 at the left takes away 80 pixels. The left and bottom parts also move
    // the origin of the free view.
    const Vec4 covered = Navigation().covered * Vec4(width, height, width, height);
    return {view.x + covered.x, view.y + covered.y, view.width - covered.x - covered.z,
            view.height - covered.y - covered.w};
  }
  static bool IsInFreeSight(const SelectionObject& part) {
    const Sight sight{*Navigation().cam};
    const Vec3 place = MarkerOf(part).Position();
    const Vec2 pixel(sight.PixelOf(place));
    // Three things must hold: the pixel lies between the bars, the body doesn't hide the marker
    // from the camera, and no element of the interface lies on top. The marker's backward
    // direction is passed as the way it faces.
    return FreeView().Contains(pixel) && sight.Sees(place, -MarkerOf(part).Forward()) &&
           !EventSystem::TopmostElementAt(pixel);
  }
  static void TapBody(Vec2 place) {
    // A tap needs its phases in this order, with frames between them in which the app can react.
    // The list is emptied afterwards, or the finger would still be there for the next step.
    for (const auto phase : {TouchPhase::Began, TouchPhase::Stationary, TouchPhase::Ended}) {
      input.touches = {{.position = place, .phase = phase}};
      StepFrames(2);
    }
    input.touches.clear();
  }
};

}  // namespace

TEST_F(CameraAmongBars, TheBodyGlidesWhenBarsComeAndGo) {
  SelectionObject& part =
      *Ref(SelectionManager::Get().GetSelectionObjectFromCompleteCleanName("REN_7", true));
  // Returns the largest change of height within six frames, a tenth of a second at 60 frames a
  // second. The seventh entry is compared with the first, the eighth with the second and so on, so
  // a jump shows even if it is spread over a few frames.
  const auto watch = [&](double seconds) {
    constexpr size_t tenth = 6;
    std::vector<float> heights{HeightOf(part)};
    float most = 0;
    for (double time = 0; time < seconds; time += 1.0 / 60) {
      StepFrames();
      heights.push_back(HeightOf(part));
      if (heights.size() > tenth)
        most = std::max(most, std::abs(heights.back() - heights[heights.size() - 1 - tenth]));
    }
    return most;
  };
  part.SingleTabbed();
  EXPECT_LT(watch(1.5), 20);
  SelectionManager::Get().DeselectCurrentSelection();
  // The limit is higher here, but the movement has to be nearly over after 0.45 seconds: the
  // height may change by less than about 2 units in the second that follows.
  EXPECT_LT(watch(0.45), 35);
  const float height = HeightOf(part);
  StepFor(1);
  EXPECT_NEAR(HeightOf(part), height, 2);
}

TEST_F(CameraAmongBars, WhatIsSelectedIsInFreeSightAfterQuickChoicesAndTheWayBack) {
  // The fixed seed makes every run take the same choices, so that a failure can be repeated.
  std::mt19937 random(7);
  const auto upTo = [&](size_t end) { return static_cast<size_t>(random() % end); };
  const auto points = Points();
  auto& panel = *InformationTweeningManager::Instance();
  for (int round = 0; round < 40; ++round) {
    if (round == 20) Resize(1180, 760);
    std::string way;
    // Two to four choices a round. The first twenty rounds use the window as it starts, the others
    // one of 1180 by 760.
    for (size_t steps = 2 + upTo(3); steps > 0; --steps) {
      SelectionObject& part = *points[upTo(points.size())];
      const Vec2 place(Navigation().cam->WorldToScreen(MarkerOf(part).Position()));
      // A point is tapped where its marker is free to touch and chosen directly otherwise, since a
      // tap on a bar would press the bar.
      const bool taps = FreeView().Contains(place) && !EventSystem::TopmostElementAt(place);
      taps ? TapBody(place) : part.SingleTabbed();
      if (upTo(3) == 0) panel.OnCLicked();  // up or down
      // Waits 0 to 59 frames, less than a second, so that a new choice often comes while the
      // camera is still flying to the one before.
      StepFrames(static_cast<int>(upTo(60)));
      way += (taps ? " tap " : " choose ") + part.completeCleanName;
    }
    StepFor(1.5);
    // Checks the result of the round, then the state after one undo and after two. An undo can
    // leave nothing selected, and then there is nothing to check. The collected way and this word
    // tell in a failure how the state came about.
    for (const char* when : {"", ", undo", ", undo twice"}) {
      const SelectionObject* part = SelectionManager::Get().GetSingleSelection();
      if (part) {
        EXPECT_TRUE(part->visibilityTag != "acupoint" || IsInFreeSight(*part))
            << part->completeCleanName << way << when;
        EXPECT_NEAR(Navigation().targetDistance,
                    Navigation().DistanceToFit(part->camNavigationData->Frustum), 0.5f)
            << part->completeCleanName << way << when;
      }
      CommandManager::Get().UndoLastCommand("global");
      StepFor(1.5);
    }
  }
}

TEST_F(CameraAmongBars, TheBarsKeepClearOfANotchThatChangesItsSide) {
  Resize(800, 400);
  // A notch of 44 leaves 800 - 44 = 756 of the width, and the rectangle begins at 44 or at 0
  // depending on its side.
  const Rect window{0, 0, 800, 400}, notchAtLeft{44, 0, 756, 400}, notchAtRight{0, 0, 756, 400};
  for (const Rect& safe : {window, notchAtLeft, notchAtRight}) {
    screen.safeArea = safe;
    StepFor(1);
    const auto menu = Find("Interface/TopBar").GetRect()->WorldCorners();
    const auto pill = Find("Interface/ViewPill").GetRect()->WorldCorners();
    // The gap between the safe area's left edge and the menu must equal the gap between the pill
    // and the right edge. The free view has its centre at 400, 422 and 378 in turn, the centres of
    // the three areas.
    EXPECT_NEAR(menu[0].x - safe.x, safe.Right() - pill[2].x, 0.1f);
    EXPECT_NEAR(FreeView().Center().x, safe.Center().x, 0.1f);
  }
}

TEST_F(CameraAmongBars, AMeridianIsInFreeSightOnAPhoneHeldAcross) {
  struct Case {
    int width, height;
    float notch;  // at both sides
  };
  for (const Case& each : {Case{640, 360, 0}, {640, 360, 44}, {740, 360, 0}, {844, 390, 44}}) {
    const float width = static_cast<float>(each.width), height = static_cast<float>(each.height);
    Resize(each.width, each.height);
    // The notch counts twice: 640 wide with 44 at both sides leaves 552.
    screen.safeArea = {each.notch, 0, width - 2 * each.notch, height};
    Select("ST");
    StepFor(1.5);
    for (const SelectionObject* part : Points()) {
      if (!part->completeCleanName.starts_with("ST_")) continue;
      const Vec2 place(Navigation().cam->WorldToScreen(MarkerOf(*part).Position()));
      EXPECT_FALSE(EventSystem::TopmostElementAt(place))
          << part->completeCleanName << " at " << each.width;
    }
    // The next size has to start from a new selection, or the camera might merely keep its old
    // place.
    SelectionManager::Get().DeselectCurrentSelection();
  }
}

TEST_F(CameraAmongBars, TheBodyIsCalmWhileTheWindowsEdgeIsDragged) {
  Resize(1180, 760);
  Select("REN_6");
  StepFor(1);
  SelectionObject& part = *SelectionManager::Get().GetSingleSelection();
  Navigation().targetPosition.y += 20;  // from here on, bars of smaller windows cover it
  StepFor(1);
  const float height = HeightOf(part);
  // Changes the width in 20 steps of four frames each and returns the largest movement in a single
  // frame. Step 0 jumps to the starting width and isn't counted. The division is one of whole
  // numbers: from 750 to 400 the first step gives 750 - 17 = 733.
  const auto drag = [&](int from, int to) {
    float most = 0;
    for (int step = 0; step <= 20; ++step) {
      screen.Resize(from + (to - from) * step / 20, 760);
      for (int frame = 0; frame < 4; ++frame) {
        const float before = HeightOf(part);
        StepFrames();
        if (step > 0) most = std::max(most, std::abs(HeightOf(part) - before));
      }
    }
    return most;
  };
  EXPECT_LT(drag(750, 400), 5);
  StepFor(0.25);  // it begins to make way
  // The body is just making way for the bars, so more movement is allowed than in the other two
  // drags.
  EXPECT_LT(drag(400, 420), 15);
  StepFor(1);
  EXPECT_TRUE(IsInFreeSight(part));
  EXPECT_LT(drag(420, 750), 5);
  Resize(1180, 760);
  StepFor(1);
  // Back at the first size, the point must return to its old height, so the detour may not have
  // changed what the user had set.
  EXPECT_NEAR(HeightOf(part), height, 0.1f);
}

TEST_F(CameraAmongBars, ACoveredPointComesOutOnceTheThumbOnTheBodyLifts) {
  Resize(1180, 760);
  Select("REN_6");
  StepFor(1);
  // Moves the view so that the smaller window to come will cover the point with its bars.
  Navigation().targetPosition.y += 20;
  StepFor(1);
  input.touches = {{.position = {300, 500}, .phase = TouchPhase::Began}};
  StepFrames();
  // The finger has to rest on the body while the window shrinks. The camera is expected to bring
  // the point out after the finger has lifted, which needs a frame with the phase Ended before the
  // list is emptied.
  input.touches[0].phase = TouchPhase::Stationary;
  Resize(700, 760);
  input.touches[0].phase = TouchPhase::Ended;
  StepFrames();
  input.touches.clear();
  StepFor(1);
  EXPECT_TRUE(IsInFreeSight(*SelectionManager::Get().GetSingleSelection()));
}

TEST_F(CameraAmongBars, FrontOrBackFromCloseByShowsTheBody) {
  const auto points = Points();
  // Every fifteenth point is enough to cover the body and keeps the test short.
  for (size_t i = 0; i < points.size(); i += 15) {
    points[i]->Select(false);
    AutoLocate_Manager::Instance()->AutoNavigateCamHardSet(points[i]->camNavigationData);
    StepFrames(2);
    // As close as the zoom allows, a turn can easily leave the camera looking past the body.
    Navigation().targetDistance = Navigation().minZoom;
    StepFor(0.6);
    Tap("Interface/ViewPill/Buttons/Turn");
    StepFor(0.6);
    const Rect view = FreeView();
    int seen = 0;
    // Sends nine rays through the free view, at a tenth, half and nine tenths of its width and
    // height. One hit is enough to count as showing the body.
    for (const float x : {0.1f, 0.5f, 0.9f}) {
      for (const float y : {0.1f, 0.5f, 0.9f}) {
        const Vec2 pixel(view.x + view.width * x, view.y + view.height * y);
        seen += CastRay(Navigation().cam->RayThrough(pixel)).has_value();
      }
    }
    EXPECT_GT(seen, 0) << points[i]->completeCleanName;
  }
}
