/*
 * Takes pictures through a camera that sees nothing but a red background, so size and middle pixel
 * tell whether the right thing was captured. Requests finish only when the test steps the world to
 * the end of the frame. Other tests compare the measured view with plain geometry and follow a
 * projection as it changes over simulated frames.
 */
#include "utilities/media/cameras.h"

#include "engine/core/log.h"
#include "engine/scene/world.h"
#include "tests/support/offscreen.h"
#include "utilities/media/screen.h"

namespace {

// Draws on a screen of 60 by 40 pixels. The world is shared, so it is cleared after each test to
// remove the camera and its routines.
class CamerasTest : public Offscreen {
 protected:
  void SetUp() override {
    SetSize(60, 40);
    camera.background = camera.backgroundBottom = Color{1, 0, 0, 1};
  }
  void TearDown() override { world.Clear(); }

  // A picture is asked for now and taken when the frame's is finished.
  static TexturePointer Await(const Task<TexturePointer>& task) {
    // A task that is already done here would have taken its picture before the frame was finished.
    EXPECT_FALSE(task.IsDone());
    world.StepEndOfFrame();
    return task.Value();
  }
  static bool IsRed(const Texture& picture) {
    return picture.GetPixel(picture.Width() / 2, picture.Height() / 2) == Color{1, 0, 0, 1};
  }

  Camera& camera = SceneObject::Create("camera").Add<Camera>();
};

}  // namespace

TEST_F(CamerasTest, PicturesOfACameraLeaveItAsItWas) {
  const auto picture = Await(Texture2DUtilities::TakeScreenshotAsync(&camera));
  EXPECT_EQ(picture->Width(), 60);
  EXPECT_EQ(picture->Channels(), 3);
  EXPECT_TRUE(IsRed(*picture));
  EXPECT_FALSE(camera.target.Get());

  // A camera with its own target gives pictures of that target's size, not the screen's, and must
  // still have that target afterwards.
  RenderTexture own(25, 16);
  camera.target = &own;
  const auto small = Await(Texture2DUtilities::TakeScreenshotAsync(&camera));
  EXPECT_EQ(small->Width(), 25);
  EXPECT_TRUE(IsRed(*small));
  // Fractions of a pixel are cut off, so 31.9 gives a width of 31. This picture is returned
  // directly, with no wait for the end of the frame.
  EXPECT_EQ(CameraUtilities::GrabCamScreen(camera, {31.9f, 20})->Width(), 31);
  EXPECT_EQ(camera.target.Get().Get(), &own);
  EXPECT_EQ(RenderTexture::Active(), nullptr);
}

TEST_F(CamerasTest, ThePictureOfTheScreenIsWhatWasDrawn) {
  DrawPicture([](Painter&) {});
  const auto picture = Await(Texture2DUtilities::TakeScreenshotAsync());
  EXPECT_EQ(picture->Height(), 40);
  EXPECT_TRUE(IsRed(*picture));
}

TEST_F(CamerasTest, WithoutACameraThereIsNoPicture) {
  LogRecorder log;
  // An empty reference is not the same as no argument, which asks for the screen. The task has its
  // null result at once, without a step of the world.
  EXPECT_EQ(Texture2DUtilities::TakeScreenshotAsync(Ref<Camera>()).Value(), nullptr);
  EXPECT_TRUE(log.Has("Camera is null. Cannot take screenshot."));
}

TEST_F(CamerasTest, MeasuresItsView) {
  camera.fieldOfView = 60;
  const Vec2 size = CameraUtilities::GetFustrumSizeAtDistance(&camera, 10);
  // The height is 2 × 10 × tan(30°) = 11.55. The width is that times the screen's ratio, 60 / 40 =
  // 1.5, which gives 17.32.
  EXPECT_NEAR(size.x, 17.32f, 0.01f);
  EXPECT_NEAR(size.y, 11.55f, 0.01f);
  camera.isOrthographic = true;
  EXPECT_EQ(CameraUtilities::GetFustrumSizeAtDistance(&camera, 10).y, 100);
  EXPECT_TRUE(ScreenUtilities::IsMainCameraRectScreensize());
  camera.viewport = Rect{0, 0, 0.5f, 1};
  EXPECT_FALSE(ScreenUtilities::IsMainCameraRectScreensize());
}

TEST_F(CamerasTest, RoutinesDeliverTheirPicturesAtTheEndOfTheFrame) {
  std::vector<int> widths;
  const auto note = [&](TexturePointer picture) { widths.push_back(picture->Width()); };
  camera.StartRoutine(Texture2DUtilities::TakeScreenshot(note));
  camera.StartRoutine(Texture2DUtilities::TakeScreenshotRoutine(&camera, note));
  EXPECT_TRUE(widths.empty());
  world.StepEndOfFrame();
  EXPECT_EQ(widths, (std::vector{60, 60}));
}

TEST_F(CamerasTest, TheProjectionArrivesExactly) {
  const Mat4 from(1), to(3);
  // Fractions outside 0 to 1 are held at the nearer end, so the result never overshoots.
  EXPECT_EQ(CameraUtilities::MatrixLerp(from, to, 1.7f), to);
  EXPECT_EQ(CameraUtilities::MatrixLerp(from, to, -1), from);
  int ended = 0;
  world.Step(1 / 60.0);
  camera.StartRoutine(
      CameraUtilities::MatrixLerpRoutine(&camera, from, to, 2, {}, [&] { ++ended; }));
  // The 2 acts as a speed, not as a duration: the change takes 1 / 2 second, or 30 frames of 1/60.
  // After 29 it must still be running, and the four further steps leave room for rounding.
  for (int i = 0; i < 29; ++i) world.Step(1 / 60.0);
  EXPECT_EQ(ended, 0);
  for (int i = 0; i < 4; ++i) world.Step(1 / 60.0);
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(camera.Projection(), to);
}
