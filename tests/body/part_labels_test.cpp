/*
 * Checks which point names PartLabels paints, and on which side, by handing it a painter that
 * stores text. A test adds points on the visible skin, may switch the names on, and then calls
 * Paint, which returns the texts in painting order. The manager's list and appState outlive a
 * single call, so points add up within a test and the app state is reset after it.
 */
#include "body/part_labels.h"

#include <gmock/gmock.h>

#include "body/selection_manager.h"
#include "engine/render/painter.h"
#include "engine/text/text_layout.h"
#include "engine/ui/canvas.h"
#include "kit/app_state.h"
#include "localization/localization_manager.h"
#include "tests/body/camera_scene.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Boxes, lines, pictures and clips are passed over without a record, so a test sees text alone.
struct TextPainter : Painter {
  void SetPlacement(const Mat4&) override {}
  void PushAlpha(float) override {}
  void PopAlpha() override {}
  void PushClip(const Rect&, Radii) override {}
  void PopClip() override {}
  void Box(const Rect&, const BoxStyle&) override {}
  void Picture(const Rect&, const Texture&, const Rect&, const Color&, Radii) override {}
  void Line(Vec2, Vec2, float, const Color&) override {}
  void Text(const TextLayout& layout, Vec2 topLeft, const Color&) override {
    texts.push_back(layout.visibleText);
    lefts.push_back(topLeft.x);
  }
  std::vector<std::string> texts;
  std::vector<float> lefts;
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
    appState = {};
    CameraScene::TearDown();
  }
  // On the skin that is seen there.
  SelectionObject& AddPoint(const std::string& name, Vec2 pixel, bool onFarSide = false) {
    SceneObject& object = SceneObject::Create(name);
    object.GetTransform().SetPosition(PlaceOnBody(pixel));
    // Facing along -z instead of z turns the point away from the viewer, and D gets no name for
    // it.
    object.GetTransform().LookAlong({0, 0, onFarSide ? -1 : 1});
    auto& part = object.Add<SelectionObject>();
    part.completeCleanName = name;
    part.objRenderer = &object.Add<MarkerRenderer>();
    SelectionManager::Get().allSelectionObjects.emplace_back(&part);
    return part;
  }
  std::vector<std::string> Paint() {
    // Clears what an earlier pass has left, so that its texts are not counted again.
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
  AddPoint("C", {210, 504});  // has no room on either side
  AddPoint("D", {200, 550}, true);
  EXPECT_THAT(Paint(), IsEmpty());
  labels->names->SetActive(true);
  EXPECT_THAT(Paint(), ElementsAre("A", "B"));
  // A's name has gone to the left of its marker: the markers are 20 apart, the names over 40.
  EXPECT_LT(painter.lefts[0], painter.lefts[1] - 40);
}

TEST_F(PartNames, TellWhichPointIsSelectedButNotInAQuiz) {
  SelectionManager::Get().Select(&AddPoint("A", {200, 500}));
  EXPECT_THAT(Paint(), ElementsAre("A", "A"));  // code and name
  appState.quizIsRunning = true;
  // The point is still selected, but a quiz drops both its texts.
  EXPECT_THAT(Paint(), IsEmpty());
}
