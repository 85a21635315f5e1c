/*
 * Draws boxes, shadows, clips, pictures and text with a FlatPainter on a small offscreen screen
 * and compares single pixels. The fixture begins the painter and blackens the screen; a test then
 * queues its shapes and At ends the painter and reads a pixel, with y counted from the bottom.
 * Colours are compared exactly where a pixel is fully covered, and with a tolerance where blending
 * rounds.
 */
#include "engine/render/flat_painter.h"
#include "engine/text/fonts.h"
#include "tests/support/offscreen.h"
#include "tests/support/places.h"

namespace {

constexpr Color red{1, 0, 0, 1}, green{0, 1, 0, 1};

BoxStyle Filled(const Color& color, float radius = 0) {
  BoxStyle style;
  style.fill = color;
  style.radii = Radii(radius);
  return style;
}

}  // namespace

// A screen of 64 x 64 pixels that begins black.
class PainterTest : public Offscreen {
 protected:
  void SetUp() override {
    Offscreen::SetUp();
    painter.Begin();
    // The framebuffer outlives a test, so whatever it held before is painted over.
    painter.Box({0, 0, 64, 64}, Filled(black));
  }
  // End brings what is queued to the screen. Drawing may go on afterwards without another Begin,
  // as some tests do.
  Color At(int x, int y) {
    painter.End();
    return Screenshot().GetPixel(x, y);
  }
  FlatPainter painter;
};

TEST_F(PainterTest, BoxesHaveSharpEdgesRoundCornersAndABorderInside) {
  BoxStyle style = Filled(red, 8);
  style.radii = {8, 0, 0, 0};  // the upper left corner
  style.border = green;
  style.borderWidth = 2;
  // Covers pixels 10 to 39, the outer two of them border. The round corner has its middle at (18,
  // 32), and the centre of pixel (10, 39) is 10.6 away from it, more than the radius of 8.
  painter.Box({10.3f, 10.3f, 30, 30}, style);  // edges go to whole pixels
  EXPECT_EQ(At(9, 20), black);
  EXPECT_EQ(At(10, 20), green);
  EXPECT_EQ(At(11, 20), green);
  EXPECT_EQ(At(12, 20), red);
  EXPECT_EQ(At(39, 39), green);
  EXPECT_EQ(At(40, 39), black);
  EXPECT_EQ(At(10, 39), black) << "outside the round corner";
}

TEST_F(PainterTest, ShadowAndAlphaFade) {
  BoxStyle style = Filled(white, 4);
  style.shadow = red;
  style.shadowBlur = 10;
  painter.PushAlpha(0.5f);
  painter.Box({20, 20, 24, 24}, style);
  painter.PopAlpha();
  EXPECT_NEAR(At(32, 32).r, 0.5f, 0.01f) << "no shadow under the box itself";
  const float near = At(32, 18).r, far = At(32, 10).r;
  EXPECT_GT(near, far);
  EXPECT_GT(far, 0.01f);
  EXPECT_LT(At(32, 46).r, near) << "the shadow falls down";
}

TEST_F(PainterTest, ClipsIntersectWithTheirRoundCornersUnderAnyPlacement) {
  painter.PushClip({0, 0, 40, 40}, Radii(20));
  painter.PushClip({2, 2, 60, 60}, Radii(0));  // its corner pokes out of the curve of the first
  painter.Box({0, 0, 64, 64}, Filled(red));
  painter.PopClip();
  painter.PopClip();
  // The first clip is a circle of radius 20 around (20, 20), and this pixel is 23 away from its
  // middle. The next one is inside the circle but left of the second clip, which begins at 2.
  EXPECT_EQ(At(3, 3), black);
  EXPECT_EQ(At(1, 20), black);
  EXPECT_EQ(At(20, 3), red);
  EXPECT_EQ(At(41, 20), black);

  painter.SetPlacement(Placement({32, 32, 0}, RotationFromAngles({0, 0, 45}), Vec3(1)));
  // A clip keeps the placement it was pushed under, even when that changes before the drawing.
  // Half the square's diagonal is 14.1, so its upper corner reaches 46.
  painter.PushClip({-10, -10, 20, 20});
  painter.SetPlacement(Mat4(1));
  painter.Box({0, 0, 64, 64}, Filled(green));
  painter.PopClip();
  EXPECT_EQ(At(32, 44), green) << "the upper corner of the turned square";
  EXPECT_NE(At(40, 40), green);
}

// As in a scene: what is farther away is smaller, and two placements on one plane are one batch.
TEST_F(PainterTest, DrawsUnderAPerspectivePlacement) {
  // Sends off the background box first, so that it is not counted among the batches below.
  painter.End();
  const int before = painter.BatchCount();
  Mat4 view(1);
  // A point at x lands at x / (1 + 0.1x), and its height above or below row 32 shrinks by the same
  // divisor: the red box's right end, 30, comes to 7.5, with 20 / 4 = 5 to either side.
  view[0] = {1, 3.2f, 0, 0.1f};  // the way to the right leads away
  view[3] = {0, 32, 0, 1};
  painter.SetPlacement(view);
  painter.Box({0, -20, 30, 40}, Filled(red));
  painter.SetPlacement(view * Placement({10, 0, 0}, Quat(1, 0, 0, 0), Vec3(1)));
  painter.Box({0, -5, 10, 10}, Filled(green));
  EXPECT_EQ(At(1, 45), red);
  EXPECT_EQ(At(6, 45), black);
  EXPECT_EQ(At(5, 32), green);
  EXPECT_EQ(painter.BatchCount() - before, 1);
}

TEST_F(PainterTest, PicturesKeepTheirSidesAndFadeWithoutDarkEdges) {
  Texture texture(2, 2);
  texture.filter = TextureFilter::Point;
  texture.SetPixel(0, 0, red);
  texture.SetPixel(1, 1, {0, 1, 0, 0.5f});
  painter.Box({0, 0, 64, 64}, Filled(white));
  painter.Picture({0, 0, 64, 64}, texture, {0, 0, 1, 1}, white);
  EXPECT_EQ(At(1, 1), red);
  EXPECT_EQ(At(62, 1), white);
  EXPECT_NEAR(At(62, 62).r, 0.5f, 0.01f);
  EXPECT_EQ(At(62, 62).g, 1);

  texture.SetPixel(0, 0, green);
  texture.Apply();
  // Takes only the lower left of the four pixels, so that one has to fill the whole screen.
  painter.Picture({0, 0, 64, 64}, texture, {0, 0, 0.5f, 0.5f}, white);
  EXPECT_EQ(At(62, 62), green);
}

TEST_F(PainterTest, APictureWiderThanTheCardAllowsIsStillDrawn) {
  constexpr int width = 70'000;
  Texture texture(width, 2);
  for (int x = 0; x < width; ++x) {
    for (const int y : {0, 1}) texture.SetPixel(x, y, x < width / 2 ? red : green);
  }
  painter.Picture({0, 0, 64, 64}, texture, {0, 0, 1, 1}, white);
  EXPECT_EQ(At(10, 32), red);
  EXPECT_EQ(At(54, 32), green);
}

TEST_F(PainterTest, TextStandsWhereItsLayoutSays) {
  Assets::SetFolder(DataFolder() + "/assets");
  TextStyle style;
  style.size = 40;
  const auto layout = Fonts::Layout("I", style, 1000);
  painter.Text(*layout, {20, 60}, red);
  painter.End();
  const Texture& picture = Screenshot();
  // Left and bottom start at 64, right and top at 0, so the first inked pixel sets all four sides.
  Rect inked{64, 64, -64, -64};
  for (int y = 0; y < 64; ++y) {
    for (int x = 0; x < 64; ++x) {
      if (picture.GetPixel(x, y).r < 0.5f) continue;
      const float left = static_cast<float>(x), bottom = static_cast<float>(y);
      // Right and top are derived from x and y, so they have to be worked out before those move.
      const float right = std::max(inked.Right(), left + 1),
                  top = std::max(inked.Top(), bottom + 1);
      inked.x = std::min(inked.x, left), inked.y = std::min(inked.y, bottom);
      inked.width = right - inked.x, inked.height = top - inked.y;
    }
  }
  EXPECT_NEAR(inked.y, 60 - layout->lines[0].baseline, 1);
  EXPECT_NEAR(inked.height, 40 * 0.727f, 1.5f) << "the height of Inter's capitals";
  EXPECT_NEAR(inked.Center().x, 20 + layout->size.x / 2, 1);
}
