/*
 * Paints the point labels into a recording painter and checks which names appear, where they stand
 * and that they keep off each other and off the markers. Points are placed on the visible skin and
 * entered in the SelectionManager, then Paint draws one pass and returns its texts. The names
 * object switches the names of all visible points on, while a selected point is labelled without
 * it.
 */
#include "body/model/part_labels.h"

#include <gmock/gmock.h>

#include "body/selection/selection_manager.h"
#include "engine/text/text_layout.h"
#include "engine/ui/canvas.h"
#include "kit/core/app_state.h"
#include "localization/localization_manager.h"
#include "tests/body/camera/camera_scene.h"
#include "tests/support/dry_painter.h"

using testing::ElementsAre;
using testing::Gt;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

struct TextPainter : DryPainter {
  void Box(const Rect& rect, const BoxStyle&) override { boxes.push_back(rect); }
  void Line(Vec2, Vec2, float, const Color&) override { ++lines; }
  void Text(const TextLayout& layout, Vec2 topLeft, const Color&) override {
    texts.push_back(layout.visibleText);
    lefts.push_back(topLeft.x);
  }
  std::vector<std::string> texts;
  std::vector<float> lefts;
  std::vector<Rect> boxes;
  int lines = 0;
};

struct PartNames : CameraScene {
  void SetUp() override {
    CameraScene::SetUp();
    AddManager<SelectionManager>();
    AddManager<LocalizationManager>();
    auto& canvas = SceneObject::CreateRect("Canvas");
    canvas.Add<Canvas>();
    labels = SceneObject::Copy(*Assets::Find<SceneObject>("template:point-names"), &canvas)
                 .Get<PartLabels>();
  }
  void TearDown() override {
    // appState is shared between tests, so a quiz begun in one would still run in the next.
    appState = {};
    CameraScene::TearDown();
  }
  // On the skin that is seen there.
  SelectionObject& AddPoint(const std::string& name, Vec2 pixel, bool onFarSide = false) {
    SceneObject& object = SceneObject::Create(name);
    object.GetTransform().SetPosition(PlaceOnBody(pixel));
    // A point on the far side is turned the other way; D shows that it then gets no name, though
    // its place is in view.
    object.GetTransform().LookAlong({0, 0, onFarSide ? -1 : 1});
    auto& part = object.Add<SelectionObject>();
    part.completeCleanName = name;
    part.objRenderer = &object.Add<MarkerRenderer>();
    SelectionManager::Get().allSelectionObjects.emplace_back(&part);
    return part;
  }
  std::vector<std::string> Paint() {
    painter = {};
    labels->Paint(painter);
    return painter.texts;
  }
  TextPainter painter;
  PartLabels* labels = nullptr;
};

}  // namespace

TEST_F(PartNames, StandBesideTheirMarkersWhereThereIsRoom) {
  AddPoint("A", {200, 500});
  AddPoint("B", {220, 500});  // in the way of A's name
  AddPoint("C", {210, 504});  // between them, so it needs a line
  AddPoint("D", {200, 550}, true);
  EXPECT_THAT(Paint(), IsEmpty());
  labels->names->SetActive(true);
  EXPECT_THAT(Paint(), ElementsAre("A", "B", "C"));
  EXPECT_LT(painter.lefts[0], painter.lefts[1] - 40);
  EXPECT_EQ(painter.lines, 1);

  for (int i = 0; i < 10; ++i) AddPoint("Crowd", {200, 400 + 8 * i});
  EXPECT_THAT(Paint(), SizeIs(Gt(3u)));
  for (const Rect& a : painter.boxes) {
    for (const Rect& b : painter.boxes) {
      // Boxes may touch but not overlap; a box is told from itself by its address.
      if (&a != &b) EXPECT_LE(std::min(a.Intersect(b).width, a.Intersect(b).height), 0);
    }
  }
}

TEST_F(PartNames, CoverNoMarker) {
  SelectionManager::Get().Select(&AddPoint("A", {200, 500}));
  AddPoint("B", {246, 500});
  // The label of the selected point alone and the full set of names both have to leave B's marker
  // free.
  for (const bool hasNames : {false, true}) {
    labels->names->SetActive(hasNames);
    Frames(0.2);
    Paint();
    // Painted boxes are measured from the middle of the view, so the pixel is shifted to match.
    const Vec2 place = Vec2(246, 500) - Camera::Main()->PixelRect().Center();
    const auto covers = [&](const Rect& box) { return box.Contains(place); };
    EXPECT_TRUE(std::ranges::none_of(painter.boxes, covers));
  }
}

TEST_F(PartNames, TellWhichPointIsSelectedButNotInAQuiz) {
  SelectionManager::Get().Select(&AddPoint("A", {200, 500}));
  EXPECT_THAT(Paint(), ElementsAre("A", "A"));  // code and name
  appState.quizIsRunning = true;
  labels->names->SetActive(true);
  AddPoint("B", {200, 560});
  // The quiz hides B's name and leaves a question mark for the selected point.
  EXPECT_THAT(Paint(), ElementsAre("?"));
}
