/*
 * Drives the running app with taps, selections and fixed time steps, then checks how the body view
 * comes out: names, the plate of a selected point, marker colours, skin opacity and raw pixels.
 * The fixture draws a frame before it reads marks or pixels, so each reading belongs to the
 * present state. Markers are projected through the main camera and interface elements taken from
 * their corners; both end in the coordinates of the labels, where they can be compared. Movements
 * must have run out before a place is measured, hence the frames stepped after each flight or
 * visit.
 */
#include <gmock/gmock.h>

#include "body/model/part_labels.h"
#include "body/model/part_looks.h"
#include "body/selection/selection_manager.h"
#include "engine/engine.h"
#include "engine/render/graphics.h"
#include "engine/render/render_texture.h"
#include "engine/system/screen.h"
#include "kit/core/app_state.h"
#include "tests/support/running_app.h"
#include "tools/pictures/name_check.h"

using testing::IsEmpty;

namespace {

// The helpers hold no state and are static, so the lambdas in the tests can call them without
// capturing the fixture.
struct BodyLooks : RunningApp {
  static const PartLabels& DrawLabels() {
    Engine::Draw(*windowOfFrames);
    return Find<PartLabels>();
  }
  // The taps end with the region's row, and 8 frames of 0.25 s then let 2 s pass, so that callers
  // measure a view at rest.
  static void FlyToRegion(const std::string& region, const std::string& side) {
    Tap("Interface/ViewPill/Buttons/Regions");
    Tap("Interface/RegionMenu/Area/Card/Sides/" + side);
    Tap("Interface/RegionMenu/Area/Card/Rows/Content/" + region);
    StepFrames(8, 0.25);
  }
  static void Visit(const std::string& point) {
    Select(point);
    StepFrames(4, 0.25);
  }
  // There is no check for a missing marker, so the name must be that of an existing object: with
  // its side for a paired point, as in ST_37_R_, and bare for one like REN_3.
  static MarkerRenderer& Marker(const std::string& name) {
    return *Ref(Find("Body/Renderers/" + name).Get<MarkerRenderer>());
  }
  // In the coordinates of the labels, which have their origin in the middle of the screen.
  static Vec2 Own(Vec3 pixel) { return Find<PartLabels>().GetRect().PointFromWorld(pixel); }
  // Uses the camera as it stands at the moment of the call, so the result is out of date as soon
  // as the view moves or the window is resized.
  static Vec2 PlaceOf(const std::string& name) {
    return Own(Camera::Main()->WorldToScreen(Marker(name).object->GetTransform().Position()));
  }
  // Corners 0 and 2 lie diagonally opposite each other. Converting both, instead of one corner and
  // a size, also brings width and height into the units of the labels.
  static Rect RectOf(const std::string& path) {
    const auto corners = Find(path).GetRect()->WorldCorners();
    const Vec2 low = Own(corners[0]), size = Own(corners[2]) - low;
    return {low.x, low.y, size.x, size.y};
  }
  // Takes the first mark, so it is meant for states in which the names of all markers are not
  // shown. Without a mark or a label, at() or value() throws and the test fails.
  static Rect Plate() { return DrawLabels().Marks().at(0).label.value().rect; }
  static std::vector<uint8_t> Picture() {
    Engine::Draw(*windowOfFrames);
    Texture picture(screen.width, screen.height);
    ReadPixels(picture,
               {0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)});
    return picture.Pixels();
  }
};

}  // namespace

TEST_F(BodyLooks, InEveryRegionANameStandsForItsOwnMarker) {
  Tap("Interface/VisibilityBar/Names");
  for (const char* side : {"Front", "Back"}) {
    for (const char* region : {"Head", "Neck", "Chest", "Belly", "Arm", "Hand", "Leg", "Foot"}) {
      FlyToRegion(region, side);
      const PartLabels& labels = DrawLabels();
      EXPECT_THAT(MisleadingNames(labels), IsEmpty()) << region << " " << side;
      // A view without any names would pass the checks around this one, so at least 8 have to be
      // there.
      EXPECT_GE(std::ranges::count_if(labels.Marks(), [](auto& it) { return !!it.label; }), 8)
          << region << " " << side;
      for (const PartLabels::Mark& mark : labels.Marks()) {
        if (!mark.label) continue;
        // The reverse of Own: the middle of the name goes from the coordinates of the labels back
        // to the screen, where a tap would land.
        const Vec3 middle(mark.label->rect.Center(), 0);
        EXPECT_EQ(PartLooks::PartAt(labels.GetRect().PointToWorld(middle)), mark.part)
            << "a tap on the name of " << mark.part->uniqueID;
      }
    }
  }
}

TEST_F(BodyLooks, LimbsAreShownToTheirEnds) {
  Resize(360, 640);
  for (const auto& [region, end] : {std::pair("Arm", "P_9_L_"), std::pair("Leg", "SP_1_L_")}) {
    FlyToRegion(region, "Front");
    // Heights grow upwards here, so the end of the limb is in sight when it lies higher than the
    // upper edge of the bar.
    EXPECT_GT(PlaceOf(end).y, RectOf("Interface/VisibilityBar").Top()) << region;
  }
}

TEST_F(BodyLooks, ThePlateStaysInTheFreeViewOfASmallPhone) {
  Resize(360, 640);
  Visit("ST_36");
  Tap("Interface/SelectionBar/Title/Details");
  for (const char* point : {"REN_12", "BL_28", "BL_1"}) {
    Visit(point);
    const Rect plate = Plate();
    // The part inside the view is as wide as the plate only if nothing sticks out to the left or
    // right. Heights are not compared here.
    EXPECT_NEAR(plate.Intersect(Find<PartLabels>().GetRect().LocalRect()).width, plate.width,
                0.01f);
    for (const char* bar : {"TopBar/Search", "ViewPill/Buttons", "SelectionOptions/Options"}) {
      const Rect covered = plate.Intersect(RectOf(std::string("Interface/") + bar));
      // Rectangles that overlap have a common part with both sides above zero. It is enough that
      // one side is zero or less, so touching edges are allowed.
      EXPECT_LE(std::min(covered.width, covered.height), 0) << point << " under " << bar;
    }
  }
}

TEST_F(BodyLooks, ThePlateKeepsOffEyesAndEars) {
  // Draws a circle through both points around their middle and gives the plate's distance from
  // that middle in radii. With points 40 apart the radius is 20: a plate 30 away gives 1.5 and
  // passes, one 10 away gives 0.5 and fails.
  const auto awayFrom = [](const std::string& one, const std::string& other) {
    const Vec2 a = PlaceOf(one), b = PlaceOf(other);
    return labels::Distance((a + b) / 2.f, Plate()) / (glm::distance(a, b) / 2);
  };
  Visit("BL_1");
  EXPECT_GE(awayFrom("BL_1_L_", "GB_1_L_"), 1);
  EXPECT_GE(awayFrom("BL_1_R_", "GB_1_R_"), 1);
  Tap("Interface/SelectionBar/Title/Close");
  SelectionManager::Get().Select(Find("Body/Parts/SI_19_L_").Get<SelectionObject>(), true);
  Find("Body/Parts/SI_19_L_").Get<SelectionObject>()->AutoLocate();
  StepFrames(8, 0.25);
  EXPECT_GE(awayFrom("SJ_20_L_", "SJ_17_L_"), 1);
}

TEST_F(BodyLooks, TheSelectedPointsPlateIsNotTakenForThatOfItsNeighbour) {
  for (const char* point : {"BL_13", "BL_18", "BL_23", "BL_25", "ST_36", "LI_4"}) {
    SCOPED_TRACE(point);
    Visit(point);
    // The first tap isolates the point and the second ends that, with a drawing after each, so the
    // plate is placed while the point stands alone and has to cope with the neighbours later.
    for (int i = 0; i < 2; ++i) {  // its neighbours come back after it has found its place
      Tap("Interface/SelectionOptions/Options/Isolate");
      DrawLabels();
      StepFrames(4, 0.25);
    }
    Find<PartLabels>().names->SetActive(true);  // then all markers are listed
    // A copy, in which the selected mark is then found; that is why comparing addresses in the
    // loop below recognises it.
    const auto marks = DrawLabels().Marks();
    const auto selected = std::ranges::find_if(marks, [](auto& it) { return it.part->isSelected; });
    ASSERT_TRUE(selected != marks.end() && selected->label);
    for (const auto& other : marks) {
      // Hidden and dimmed markers may lie under the plate; only those at full opacity have to stay
      // clear of it.
      if (&other == &*selected || !other.isSeen || other.opacity < 1) continue;
      EXPECT_GE(labels::Distance(other.place, selected->label->rect), other.radius)
          << other.part->completeCleanName;
      // The line from the point to its plate must not cross a neighbour's disc either, or it would
      // seem to start there.
      EXPECT_GE(DistanceToStretch(other.place, selected->place, *selected->label->leaderEnd),
                other.radius)
          << other.part->completeCleanName;
    }
    Find<PartLabels>().names->SetActive(false);
  }
}

TEST_F(BodyLooks, ThePlateStandsBesideItsPointOverDimmedMarkers) {
  for (const char* point : {"REN_3", "REN_4", "REN_5"}) {
    Visit(point);
    const Vec2 place = PlaceOf(point);
    // The left edge of the plate stands 40 units to the right of the marker and its middle at the
    // marker's height, each within 1. A plate that dimmed neighbours had pushed aside would miss
    // this.
    EXPECT_NEAR(Plate().x - place.x, 40, 1) << point;
    EXPECT_NEAR(Plate().Center().y, place.y, 1) << point;
  }
}

TEST_F(BodyLooks, TheSkinIsSeeThroughWhileAPartIsFaded) {
  const auto skin = [] { return Find<PartLooks>().skin->opacity.Get(); };
  Visit("ST_36");
  Tap("Interface/SelectionOptions/Options/Xray");
  EXPECT_FLOAT_EQ(skin(), 0.18f);
  Tap("Interface/SelectionOptions/Options/Isolate");
  EXPECT_EQ(skin(), 1);
  // Takes back the isolation alone, so the X-ray view returns and with it the opacity of 0.18.
  Tap("Interface/TopBar/History/Undo");
  EXPECT_FLOAT_EQ(skin(), 0.18f);
}

TEST_F(BodyLooks, InAQuizNoMarkerTellsItsMeridian) {
  Visit("ST_36");
  const MarkerRenderer &same = Marker("ST_37_R_"), &other = Marker("GB_34_R_");
  // Compares what is seen in the end: the material's colour after overpainting, together with the
  // opacity, since a difference in either would give a marker away.
  const auto colorOf = [](const MarkerRenderer& marker) {
    const Color color = marker.Overpainted(marker.GetMaterial()->GetColor("_Color"));
    return Vec4(color.r, color.g, color.b, marker.opacity.Get());
  };
  for (const bool inQuiz : {true, false}) {
    appState.quizIsRunning = inQuiz;
    Settle();
    // Both directions count: the two must look alike in the quiz and differ outside it. As false
    // comes last, the loop also leaves the quiz switched off.
    EXPECT_EQ(glm::distance(colorOf(same), colorOf(other)) < 0.001f, inQuiz);
  }
}

TEST_F(BodyLooks, SettingsOfThePictureChangeItAndOutlastARestart) {
  const std::string rows = "Interface/SideMenu/Pages/Settings/List/Content/";
  Resize(1180, 1100);
  Visit("LI_20");
  Tap("Interface/TopBar/Menu/Button");
  Tap("Interface/SideMenu/Tabs/Settings");
  const auto face = [] {
    const auto pixels = Picture();
    // Four bytes make a pixel. At 1180 by 1100 the strip starts at (550 * 1180 + 600) * 4 =
    // 2598400 and covers pixels 600 to 1099 of the middle row, so it stays within that row.
    const auto row = pixels.begin() + (screen.height / 2 * screen.width + 600) * 4;
    return std::vector(row, row + 500 * 4);
  };
  for (const char* control : {"Occlusion/Switch", "Textures/Switch/Low"}) {
    // Taken anew for each control, so that the second one can't pass on the change made by the
    // first.
    const auto before = face();
    Tap(rows + control);
    EXPECT_NE(face(), before) << control;
  }
  Restart();
  // After the restart these values can only come from what was saved, so both taps must have been
  // stored and not just applied.
  EXPECT_EQ(graphicsSettings.skippedMipmaps, 2);
  EXPECT_FALSE(RenderEffects().front()->isActive);
}
