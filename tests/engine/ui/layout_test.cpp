/*
 * Lays out stacks, grids and canvases and compares the resulting rectangles, then asks which
 * element lies at a point. Text is a graphic whose size is easy to reckon, and PlaceOf turns world
 * corners into the measure from the upper left that Add takes. Step or a direct Layout::Run brings
 * the children into place. Points for TopmostElementAt count from the lower edge, so y 750 is 50
 * below the top.
 */
#include "engine/render/camera.h"
#include "engine/ui/button.h"
#include "engine/ui/screen_points.h"
#include "tests/support/interface_fixture.h"

namespace {

struct Text : Graphic {  // ten units for each letter, in lines of twenty
  float letters = 0;
  Vec2 PreferredSize(float width) const override {
    const float across = std::min(width, letters * 10);
    // Twelve letters in a width of 80 give 120 / 80 = 1.5, so two lines, 40 high. The number of
    // letters ends up in the divisor and has to be above zero when a layout runs.
    return {across, 20 * std::ceil(letters * 10 / across)};
  }
  void Paint(Painter&) override {}
};

// Corner 0 is the lower left, 1 the upper left and 2 the upper right. The result holds for a
// canvas 800 high at scale 1.
Rect PlaceOf(const SceneObject& element) {  // from the canvas's upper left
  const auto corners = element.GetRect()->WorldCorners();
  return {corners[1].x, 800 - corners[1].y, corners[2].x - corners[1].x,
          corners[1].y - corners[0].y};
}

}  // namespace

TEST_F(InterfaceTest, AStackFitsItsContentAndWrapsTexts) {
  SceneObject& page = Add("Page", {20, 30, 100, 10});
  Stack& stack = page.Add<Stack>();
  stack.vertical = true;
  stack.padding = {10, 5, 10, 5};
  stack.spacing = 4;
  stack.SetFit(Fit::Height);
  SceneObject& text = SceneObject::Create("Text", &page);
  text.Add<Text>().letters = 12;
  SceneObject& picture = Add("Picture", {0, 0, 30, 40}, &page);
  Step();
  // Padding leaves 80 of the 100 for the text. The picture follows at 35 + 40 + 4 = 79, and the
  // page needs 5 + 40 + 4 + 40 + 5 = 94.
  EXPECT_EQ(PlaceOf(text), (Rect{30, 35, 80, 40}));
  EXPECT_EQ(PlaceOf(picture), (Rect{30, 79, 30, 40}));
  EXPECT_EQ(PlaceOf(page), (Rect{20, 30, 100, 94}));
  text.Get<Text>()->letters = 3;
  // A plain field tells nobody of its change, so the layout is asked for directly.
  Layout::Run(page);
  EXPECT_EQ(PlaceOf(page).height, 74);
}

TEST_F(InterfaceTest, ATextBesideSomethingIsAsHighAsItsOwnWidthNeeds) {
  SceneObject& row = Add("Row", {0, 0, 110, 10});
  Stack& stack = row.Add<Stack>();
  stack.grow = "Text";
  stack.SetFit(Fit::Height);
  Add("Icon", {0, 0, 30, 20}, &row);
  SceneObject& text = SceneObject::Create("Text", &row);
  text.Add<Text>().letters = 9;  // one line in the whole row, two in what the icon leaves
  Step();
  EXPECT_EQ(PlaceOf(text), (Rect{30, 0, 80, 40}));
  EXPECT_EQ(PlaceOf(row).height, 40);
}

TEST_F(InterfaceTest, ARowThatWasTooNarrowForAMomentLooksAsBefore) {
  SceneObject& row = Add("Row", {0, 0, 200, 44});
  row.Add<Stack>();
  SceneObject& button = Add("Button", {0, 0, 44, 44}, &row);
  SceneObject& text = SceneObject::Create("Text", &row);
  text.Add<Text>().letters = 9;
  // The button and the text need 44 + 90 = 134. Squeezed sizes mustn't replace their own ones, or
  // the last round couldn't bring these back.
  for (const float width : {100.f, 10.f, 200.f}) {
    row.GetRect()->SetWidth(width);
    Step();
  }
  EXPECT_EQ(PlaceOf(button).width, 44);
  EXPECT_EQ(PlaceOf(text).width, 90);
}

TEST_F(InterfaceTest, AGridPlacesItsActiveChildrenAndTellsNewSizes) {
  struct Witness : Component {
    int told = 0;
    void OnRectChanged() override { ++told; }
  };
  SceneObject& page = Add("Page", {0, 0, 230, 500});
  GridLayout& grid = page.Add<GridLayout>();
  grid.cellSize = {100, 40};
  grid.spacing = {10, 5};
  // The second value is the lower edge and the fourth the upper. The inactive cell takes no place,
  // so the last one begins the second row, at 3 + 40 + 5 = 48.
  grid.padding = {5, 7, 5, 3};
  grid.SetFit(Fit::Height);
  std::vector<SceneObject*> cells;
  for (int i = 0; i < 4; ++i) cells.push_back(&Add("Cell", {0, 0, 10, 10}, &page));
  cells[1]->SetActive(false);
  Witness& witness = cells[3]->Add<Witness>();
  Step();
  EXPECT_EQ(PlaceOf(*cells[3]), (Rect{5, 48, 100, 40}));
  EXPECT_EQ(PlaceOf(page).height, 3 + 40 + 5 + 40 + 7);
  Step();
  EXPECT_EQ(witness.told, 1);
  // Of 230, the sides take 5 + 5 and the gap 10, which leaves 105 for each of two.
  grid.SetCells(2, {0, 40});  // they share the width
  Step();
  EXPECT_EQ(PlaceOf(*cells[3]).width, 105);
}

TEST_F(InterfaceTest, TheScalerKeepsTheReferenceInOneOfTwoWindows) {
  CanvasScaler& scaler = canvas->Add<CanvasScaler>();
  scaler.SetReferenceResolution({400, 800});
  screen.Resize(800, 1600);
  Step();
  EXPECT_FLOAT_EQ(canvas->Get<Canvas>()->ScaleFactor(), 2);
  EXPECT_EQ(canvas->GetRect()->Size(), Vec2(400, 800));
  EXPECT_EQ(canvas->Get<Canvas>()->PixelRect(), (Rect{0, 0, 800, 1600}));
  scaler.SetReferenceResolution({800, 1600});
  EXPECT_EQ(canvas->GetRect()->Size(), Vec2(800, 1600)) << "a larger one makes elements smaller";
}

TEST_F(InterfaceTest, TheHigherCanvasIsTouchedFirst) {
  SceneObject& first = Add("First", {0, 0, 100, 100});
  SceneObject& second = Add("Second", {0, 0, 100, 100});
  EXPECT_EQ(EventSystem::TopmostElementAt({50, 750}), &second);
  first.Add<Canvas>().sortingOrder = 1;
  EXPECT_EQ(EventSystem::TopmostElementAt({50, 750}), &first);
  canvas->GetTransform().SetLocalScale({1, 1, 0});
  EXPECT_EQ(EventSystem::TopmostElementAt({50, 750}), &first);
  // The group stands on the outer canvas and yet holds for the first element, which has a canvas
  // of its own.
  canvas->Add<CanvasGroup>().touchable = false;
  EXPECT_EQ(EventSystem::TopmostElementAt({50, 750}), nullptr);
}

// A label of ten centimetres, twenty in front of a camera that sees twenty there.
TEST_F(InterfaceTest, ACanvasInTheSceneIsTouchedWhereTheCameraSeesIt) {
  SceneObject& eye = SceneObject::Create("Eye");
  Camera& camera = eye.Add<Camera>();
  // At a distance of 20 half the view is 20 * 0.5 = 10 high, so 800 pixels show 20 units, 40 for
  // each. The label covers 400 pixels around the middle and ends at 600, between the two points
  // tried below.
  camera.fieldOfView = glm::degrees(2 * std::atan(0.5f));
  SceneObject& label = SceneObject::CreateRect("Label");
  Canvas& plane = label.Add<Canvas>();
  plane.SetEnabled(false);
  plane.standsInWorld = true;
  plane.SetEnabled(true);
  label.Add<Image>();
  label.GetRect()->SetSizeDelta({10, 10});
  label.GetTransform().SetLocalPosition({0, 0, 20});
  EXPECT_EQ(EventSystem::TopmostElementAt({390, 590}), &label);
  EXPECT_EQ(EventSystem::TopmostElementAt({390, 610}), nullptr);
  label.GetTransform().SetLocalPosition({0, 0, -20});
  EXPECT_EQ(EventSystem::TopmostElementAt({200, 400}), nullptr) << "behind the camera";
}
