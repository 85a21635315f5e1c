/*
 * Drives a zoomable picture with made-up touches, wheel turns and clicks, and checks its scale and
 * position. The tests write to the global input and then run a frame, in which the component reads
 * it; only the panning test calls the component directly. The picture starts at (100, 100) with
 * scale 1, and the expected numbers follow from that.
 */
#include "interface/media/pinch_zoom_image.h"

#include "engine/system/input.h"
#include "engine/ui/canvas.h"
#include "tests/support/kit_test.h"

namespace {

struct PinchZoom : KitTest {
  void SetUp() override {
    auto& canvas = SceneObject::CreateRect("Canvas");
    canvas.Add<Canvas>();
    auto& object = SceneObject::CreateRect("Picture", &canvas);
    picture = object.GetRect();
    picture->SetPosition({100, 100, 0});
    zoom = &object.Add<PinchZoomImage>();
    zoom->pinchGo = picture;
    Step(2, 1);
  }
  void TearDown() override {
    // The input is global, so touches or held buttons left here would reach the next test.
    input = {};
    KitTest::TearDown();
  }
  void Touch(TouchPhase phase, Vec2 first, Vec2 second) {
    input.touches = {{0, first, phase}, {1, second, phase}};
    Step();
  }
  // The press takes a frame of no length, so secondsBefore is the whole time since a click just
  // before it.
  void Click(Vec2 position, double secondsBefore) {
    input.buttonDown[0] = false;
    Step(1, secondsBefore);
    input.mousePosition = position;
    input.buttonDown[0] = true;
    Step(1, 0);
    input.buttonDown[0] = false;
  }
  RectTransform* picture = nullptr;
  PinchZoomImage* zoom = nullptr;
};

}  // namespace

TEST_F(PinchZoom, WhatIsUnderTheFingersStaysThere) {
  // This is the spot midway between the first two fingers. They go from 40 to 80 apart, which
  // gives scale 2, and their middle goes to (160, 150), where the spot must follow.
  const Vec3 point = picture->PointFromWorld({130, 100, 0});
  Touch(TouchPhase::Began, {110, 100}, {150, 100});
  Touch(TouchPhase::Moved, {120, 150}, {200, 150});
  EXPECT_FLOAT_EQ(picture->LocalScale().x, 2);
  EXPECT_NEAR(picture->PointToWorld(point).x, 160, 0.01);
  EXPECT_NEAR(picture->PointToWorld(point).y, 150, 0.01);
  // At the largest size it only moves.
  Touch(TouchPhase::Moved, {-4000, 150}, {4320, 150});
  // The fingers are now 8320 apart, 208 times the start, but the scale stops at 20. Their middle
  // is still at x 160.
  EXPECT_FLOAT_EQ(picture->LocalScale().x, 20);
  EXPECT_NEAR(picture->PointToWorld(point).x, 160, 0.1);
}

TEST_F(PinchZoom, HidingPutsItBack) {
  Touch(TouchPhase::Began, {110, 100}, {150, 100});
  Touch(TouchPhase::Moved, {120, 150}, {200, 150});
  input.touches.clear();
  picture->object->SetActive(false);
  EXPECT_FLOAT_EQ(picture->LocalScale().x, 1);
  // Only y can show the return: x is 100 while pinched too, as 160 - 2 * 30.
  EXPECT_NEAR(picture->Position().y, 100, 0.01);
}

TEST_F(PinchZoom, PartOfItStaysInSight) {
  const Vec2 view = picture->ParentRect()->Size();
  zoom->PanStart({0, 0});
  zoom->PanUpdate({-5000, 5000});
  // However far it is dragged, a strip of 40 remains: here the right edge at the left side and the
  // lower edge at the top.
  EXPECT_NEAR(picture->WorldCorners()[2].x, 40, 0.01);
  EXPECT_NEAR(picture->WorldCorners()[0].y, view.y - 40, 0.01);
}

TEST_F(PinchZoom, AnotherPairOfFingersStartsAnotherPinch) {
  Touch(TouchPhase::Began, {110, 100}, {150, 100});
  input.touches = {{0, {110, 100}, TouchPhase::Ended},
                   {1, {150, 100}, TouchPhase::Stationary},
                   {2, {350, 100}, TouchPhase::Began}};
  Step();
  // The new pair starts 200 apart and ends 220 apart, hence 1.1. Measured from the first pair's 40
  // it would be 5.5.
  for (const float x : {350.f, 370.f}) {
    input.touches = {{1, {150, 100}, TouchPhase::Stationary}, {2, {x, 100}, TouchPhase::Moved}};
    Step();
  }
  EXPECT_FLOAT_EQ(picture->LocalScale().x, 1.1f);
}

TEST_F(PinchZoom, TheWheelZoomsAndADoubleClickPutsItBack) {
  input.mousePosition = {150, 100};
  input.wheel = 0.1f;
  Step();
  input.wheel = 0;
  EXPECT_FLOAT_EQ(picture->LocalScale().x, 1.2f);
  // The pointer is 50 to the right of the picture; at scale 1.2 that becomes 60, and 150 - 60 is
  // 90.
  EXPECT_NEAR(picture->Position().x, 90, 0.01);
  // The two presses are 0.15 seconds apart, quick enough for a double click, but the drag between
  // them prevents it.
  for (int drag = 0; drag < 2; ++drag) {
    Click({150, 100}, 0.1);
    input.buttonHeld[0] = true;
    input.mousePosition = {250, 100};
    Step(1, 0.05);
    input.buttonHeld[0] = false;
  }
  EXPECT_FLOAT_EQ(picture->LocalScale().x, 1.2f);
  Click({150, 100}, 1);
  // After 0.3 seconds this is too late to be a second click, but it counts as the first one for
  // the click that follows.
  Click({150, 100}, 0.3);
  EXPECT_FLOAT_EQ(picture->LocalScale().x, 1.2f);
  Click({150, 100}, 0.2);
  EXPECT_FLOAT_EQ(picture->LocalScale().x, 1);
  EXPECT_NEAR(picture->Position().x, 100, 0.01);
}
