/*
 * Checks how a texture addresses its bytes, refuses areas and data that don't fit, and mixes
 * pixels when it shrinks.
 */
#include "engine/render/texture.h"

#include <stdexcept>

#include "tests/support/offscreen.h"

TEST(Texture, BlocksAreCountedFromTheLowerLeftAndStayInside) {
  Texture texture(3, 2, 3);
  texture.SetPixel(2, 0, {1, 0.5f, 0, 1});
  // Row 0 from x = 1: the untouched pixel is zero, and 0.5 * 255 = 127.5 rounds up to 128.
  EXPECT_EQ(texture.GetBlock(1, 0, 2, 1), (std::vector<uint8_t>{0, 0, 0, 255, 128, 0}));
  texture.SetBlock(0, 1, 1, 1, {7, 8, 9});
  EXPECT_EQ(texture.GetBlock(0, 1, 1, 1), (std::vector<uint8_t>{7, 8, 9}));
  EXPECT_THROW(texture.GetBlock(2, 0, 2, 1), std::out_of_range);
  // The area fits, yet 3 x 2 pixels of 3 bytes need 18 bytes and not 1.
  EXPECT_THROW(texture.SetBlock(0, 0, 3, 2, {1}), std::out_of_range);
  EXPECT_THROW(texture.Reset(2, 2, 4, {1}), std::invalid_argument);
}

// Black and white make the grey of half the light, and what is transparent lends no colour.
TEST(Texture, ScalingMixesTheLightThatCanBeSeen) {
  Texture stripes(4, 4, 4);
  for (int i = 0; i < 16; ++i) stripes.SetPixel(i % 4, i / 4, i % 2 ? white : black);
  stripes.Scale(1, 1);
  // Half the light, 0.5 on a linear scale, is 0.735 in sRGB.
  EXPECT_NEAR(stripes.GetPixel(0, 0).r, 0.735f, 0.01f);

  Texture edge(2, 1, 4);
  edge.SetPixel(0, 0, {1, 0, 0, 1});
  edge.SetPixel(1, 0, {0, 1, 0, 0});
  edge.Scale(1, 1);
  EXPECT_EQ(edge.GetPixel(0, 0).r, 1);
  EXPECT_EQ(edge.GetPixel(0, 0).g, 0);
  EXPECT_NEAR(edge.GetPixel(0, 0).a, 0.5f, 0.01f);
}
