/*
 * Checks that the resting body stands 80 pixels below the top, that a still scene asks for no new
 * picture, and pictures a swipe and a pinch.
 */
#include "tests/body/camera_scene.h"

TEST_F(CameraScene, StartsWithTheWholeBodyAtRest) {
  Picture("start");
  EXPECT_NEAR(OnScreen({0, 175, 0}).y, 720, 3);  // 80 from the top
  EXPECT_NEAR(OnScreen({0, 0, 0}).y, 800 - 80 - 0.77 * 800, 5);
  pictureChanged = false;
  Frames(1);
  EXPECT_FALSE(pictureChanged);
}

TEST_F(CameraScene, Tour) {
  Swipe({200, 500}, {320, 520});
  Frames(1);
  Picture("turned");
  Press({{150, 550}, {250, 550}});
  Move({{100, 650}, {300, 650}});
  Release();
  Frames(1);
  Picture("pinched");
}
