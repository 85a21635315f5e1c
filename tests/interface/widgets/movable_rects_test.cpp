/*
 * Tries small interface helpers on objects made in code: a box resized by its corner handles,
 * rectangles that copy its size within limits, a color picker, and components that copy or destroy
 * objects. Each test wires the fields by hand and then acts through a drag or through
 * OnEventTriggered. Places are counted from the upper left corner of the screen.
 */
#include "interface/widgets/movable_rects.h"

#include "engine/render/texture.h"
#include "interface/classes.h"
#include "interface/widgets/color_picker.h"
#include "interface/widgets/object_listeners.h"
#include "tests/support/interface_fixture.h"

namespace {

struct SmallHelpers : InterfaceTest {
  SmallHelpers() { AddInterfaceWidgetsClasses(); }
};

TEST_F(SmallHelpers, AHandleResizesAroundTheOppositeCornerAndAFollowerKeepsItsLimits) {
  SceneObject& box = Add("Box", {100, 100, 100, 100});
  auto& resizable = box.Add<ResizableUI>();
  // Only the upper right handle matters here; the other three share one button that is never
  // touched.
  resizable.topLeftButton = resizable.bottomLeftButton = resizable.bottomRightButton =
      &Add("Others", {0, 0, 10, 10}).Add<Button>();
  resizable.topRightButton = &Add("Handle", {190, 90, 20, 20}).Add<Button>();
  auto& follower = Add("Follower", {0, 700, 10, 10}).Add<ClampRectWidth>();
  follower.getHeightFromRect = box.GetRect();
  follower.minWidth = 120;
  auto& high = follower.object->Add<ClampRectHeight>();
  high.getHeightFromRect = box.GetRect();
  high.minHeight = 0;
  high.maxHeight = 130;
  Step();
  // The box is 100 wide, below the least width, so the follower takes 120.
  EXPECT_EQ(follower.object->GetRect()->Width(), 120);
  const Vec3 lowerLeft = box.GetRect()->WorldCorners()[0];
  // The drag goes 100 right and 80 up in two steps. Only the second half counts, 50 by 40, which
  // makes the box 150 by 140. The follower takes the width and stops at its greatest height, 130.
  Drag({200, 100}, {300, 20}, 2);  // the first half only moves the pivot
  EXPECT_EQ(box.GetRect()->Size(), Vec2(150, 140));
  EXPECT_EQ(box.GetRect()->WorldCorners()[0], lowerLeft);
  EXPECT_EQ(follower.object->GetRect()->Size(), Vec2(150, 130));
}

TEST_F(SmallHelpers, APickBesideThePictureTakesItsEdge) {
  const auto texture = std::make_shared<Texture>(2, 2);
  texture->SetPixel(1, 1, {0, 1, 0, 1});
  SceneObject& palette = Add("Palette", {100, 100, 100, 100});
  palette.Get<Image>()->SetSprite(Sprite::Of(*texture));
  auto& picker = palette.Add<ColorPicker>();
  picker.colorTextureImage = palette.Get<Image>();
  picker.selectedColorImage = Add("Picked", {0, 0, 10, 10}).Get<Image>();
  picker.OnCreate();
  // The drag ends far beyond the upper right corner, so the pick is held at the edge and reads the
  // green pixel at (1, 1).
  Drag({110, 190}, {390, 10});
  EXPECT_EQ(picker.selectedColorImage->GetColor().Get(), (Color{0, 1, 0, 1}));
}

TEST_F(SmallHelpers, CopiesComeUnderTheirParentAndOnlyActiveOnesAreDestroyed) {
  SceneObject& list = Add("List", {0, 0, 100, 100});
  auto& maker = list.Add<InstantiateTextTemplate>();
  maker.uiTemplate = &Add("Original", {0, 0, 10, 10});
  maker.parent = &list;
  maker.OnEventTriggered();
  maker.OnEventTriggered();
  list.Children().at(1)->SetActive(false);
  list.Add<DestroyAllChildren>().OnEventTriggered();
  // Destroyed children leave the list only with the next frame.
  Step();
  ASSERT_EQ(list.Children().size(), 1u);
  EXPECT_FALSE(list.Children()[0]->IsActiveSelf());
  auto& destroyer = list.Add<DestroySceneObject>();
  destroyer.objectToDestroy = list.Children()[0].get();
  destroyer.OnEventTriggered();
  Step();
  EXPECT_TRUE(list.Children().empty());
  destroyer.OnEventTriggered();  // without its object it does nothing
}

}  // namespace
