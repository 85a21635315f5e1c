/*
 * Sets the global screen and input values by hand and checks what the helpers derive from them:
 * taps, physical sizes, orientation and waiting for the Escape key. The waiting tasks advance only
 * when the test steps the frame loop.
 */
#include "utilities/media/screen.h"

#include <gtest/gtest.h>

#include "engine/core/errors.h"
#include "engine/core/frame_loop.h"
#include "engine/system/application.h"
#include "engine/system/input.h"

namespace {

// Resets the system after each test, because density, size and keys are global.
class ScreenUtilitiesTest : public testing::Test {
 protected:
  void TearDown() override { ResetSystem(); }
};

}  // namespace

TEST_F(ScreenUtilitiesTest, ATapIsShortAndStill) {
  using TabUtilities::IsValidSingleTab;
  screen.dotsPerInch = 160;
  // Distance is judged per axis: at this density 7 pixels on both axes still pass, though the
  // diagonal is almost 10, while 8 on one axis fail.
  EXPECT_TRUE(IsValidSingleTab(10, 10.19, {100, 100}, {107, 93}));
  EXPECT_FALSE(IsValidSingleTab(10, 10.19, {100, 100}, {108, 100}));
  EXPECT_FALSE(IsValidSingleTab(10, 10.19, {100, 100}, {100, 92}));
  EXPECT_FALSE(IsValidSingleTab(0, 0.2, {100, 100}, {100, 100}));
}

TEST_F(ScreenUtilitiesTest, UnknownDensityHasTwoFallbacks) {
  screen.dotsPerInch = 0;
  // The two fallbacks differ: 100 / 320 × 2.54 gives 0.79375 cm, so lengths assume 320 dots per
  // inch, while GetScreenDPI reports 120.
  EXPECT_FLOAT_EQ(ScreenUtilities::PixelsToCm(100), 0.79375f);
  EXPECT_EQ(ScreenUtilities::GetScreenDPI(), 120);
  screen.Resize(1080, 1920);
  screen.dotsPerInch = 480;
  // The diagonal has about 2203 pixels, and 2203 / 480 × 2.54 gives 11.66.
  EXPECT_NEAR(ScreenUtilities::GetScreenDiagonalSizeInCm(), 11.66f, 0.01f);
}

TEST_F(ScreenUtilitiesTest, ForcedOrientationsForbidTurning) {
  screen.Resize(100, 100);
  // A square screen counts as portrait.
  EXPECT_EQ(ScreenUtilities::GetScreenOrientation(), ScreenOrientation::Portrait);
  ScreenUtilities::ForceScreenOrientation(ScreenOrientation::Portrait);
  EXPECT_FALSE(screen.mayTurnToPortrait || screen.mayTurnToLandscapeLeft);
  ScreenUtilities::ForceScreenOrientation(ScreenOrientation::Automatic);
  EXPECT_TRUE(screen.mayTurnToPortrait && screen.mayTurnToLandscapeRight);
}

TEST_F(ScreenUtilitiesTest, EscapeCountsFromTheNextFrameOn) {
  CancellationSource source;
  // Escape is already down when the waiting starts, and that press must not count. It is released
  // before the first step, so the tasks stay open.
  input.keysDown = {Key::Escape};
  const auto pressed = InputUtilities::GetEscapeKeyPressed({});
  const auto cancelled = InputUtilities::GetEscapeKeyPressed(source.GetToken());
  input.keysDown = {};
  frames.Step(0.1);
  EXPECT_FALSE(pressed.IsDone());
  // Cancellation and a new press meet in the same step, and for the task that holds the token the
  // cancellation wins.
  source.Cancel();
  input.keysDown = {Key::Escape};
  frames.Step(0.1);
  EXPECT_TRUE(pressed.IsDone());
  EXPECT_THROW(cancelled.Value(), OperationCancelled);
}
