/*
 * Checks the texture helpers for sizing, cropping, testing for emptiness, loading and saving. Most
 * cases build their picture in memory and need no files. Those that store something work in a
 * scratch folder of their own, and what one call saves there is read back by the next.
 */
#include "utilities/media/textures.h"

#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/media/pictures.h"
#include "engine/system/files.h"
#include "tests/support/scratch_folder.h"
#include "utilities/data/exceptions.h"

using namespace Texture2DUtilities;

TEST(Textures, SizesKeepTheirAspect) {
  // The longer side is brought down to 1024 and the other follows: 1500 x 1000 gives 1000 * 1024 /
  // 1500 = 682.67, so 683. An exact half goes to the even number here, as 1001 / 2 = 500.5 gives
  // 500. A side never falls to 0, and smaller pictures are not enlarged.
  const struct {
    PictureSize size, expected;
  } cases[] = {{{4000, 3000}, {1024, 768}}, {{1500, 1000}, {1024, 683}},
               {{2048, 1001}, {1024, 500}}, {{1024, 1024}, {1024, 1024}},
               {{600, 800}, {600, 800}},    {{800, 1600}, {512, 1024}},
               {{5000, 1}, {1024, 1}}};
  for (const auto& [size, expected] : cases) {
    const Texture texture(size.width, size.height);
    EXPECT_EQ(GetResizeSizeKeepAspect(&texture, 1024), expected) << size.width;
  }
  // Without a texture there is no aspect to keep, so the limit is used for both sides.
  EXPECT_EQ(GetResizeSizeKeepAspect(nullptr, 64), (PictureSize{64, 64}));
}

TEST(Textures, CropsInsideThePicture) {
  const auto picture = GenerateFakeTexture(100, 100);
  // Fractions are cut off, not rounded: the part starts at column 10 and is 30 wide.
  const auto part = Crop(*picture, {10.5f, 20}, {30.9f, 40});
  EXPECT_EQ(part->Width(), 30);
  EXPECT_EQ(part->Height(), 40);
  EXPECT_EQ(part->GetPixel(0, 0), picture->GetPixel(10, 20));
  // The bounds are compared before fractions are cut: a width of 100.5 is refused although 100
  // would fit. In the third case 50 + 51 = 101 passes the lower edge by one pixel.
  for (const auto& [position, size] : std::vector<std::pair<Vec2, Vec2>>{
           {{0, 0}, {100.5f, 100}}, {{-1, 0}, {10, 10}}, {{50, 50}, {10, 51}}, {{5, 5}, {-2, 1}}}) {
    EXPECT_THROW(Crop(*picture, position, size), ImageCropOutOfBoundsException);
  }
}

TEST(Textures, OnlyTransparentBlackIsEmpty) {
  Texture texture(3, 2);
  SetColor(texture, transparent);
  EXPECT_TRUE(IsTextureEmpty(texture));
  // One step of an 8-bit alpha in the last pixel is enough, so neither rounding nor an early end
  // of the search may hide it.
  texture.SetPixel(2, 1, {0, 0, 0, 1 / 255.0f});
  EXPECT_FALSE(IsTextureEmpty(texture));
}

TEST(Textures, StoredPicturesComeBackSmaller) {
  const ScratchFolder folder;
  const auto picture = GenerateFakeTexture(64, 32);
  Files::Write(folder / "a.png", Pictures::ToPng(*picture));
  ResizeImageFromPathAndSaveToPath(folder / "a.png", 16, folder / "small/b.png", false);
  const auto small = LoadTextureFromPath(folder / "small/b.png");
  EXPECT_EQ(small->Width(), 16);
  EXPECT_EQ(small->Height(), 8);
  EXPECT_EQ(small->filter, TextureFilter::Bilinear);
  // The last argument forbids replacing: the picture 8 wide is not stored, and the file still
  // equals the one loaded before.
  ResizeImageFromPathAndSaveToPath(folder / "a.png", 8, folder / "small/b.png", false);
  EXPECT_TRUE(IsSameTextureData(small.get(), LoadTextureFromPath(folder / "small/b.png").get()));
  EXPECT_FALSE(IsSameTextureData(small.get(), picture.get()));
}

TEST(Textures, WhatIsNoPictureGivesNone) {
  LogRecorder log;
  EXPECT_EQ(LoadTextureFromBytes("<html>not found</html>"), nullptr);
  EXPECT_EQ(log.Count(LogLevel::Error), 1);
  EXPECT_EQ(LoadTextureFromBytes(""), nullptr);
}

TEST(Textures, RawPixelsNeedTheirSize) {
  const ScratchFolder folder;
  // A pixel takes four bytes, so these are two pixels. A smaller size reads only the start of the
  // file, while 3 x 1 would need 12 bytes and throws.
  const std::vector<uint8_t> pixels{1, 2, 3, 4, 5, 6, 7, 8};
  ColorUtilities::SaveColor32Data(folder / "a.raw", pixels);
  EXPECT_EQ(ColorUtilities::LoadColor32Data(folder / "a.raw", 2, 1), pixels);
  EXPECT_EQ(ColorUtilities::LoadColor32Data(folder / "a.raw", 1, 1).size(), 4u);
  EXPECT_THROW(ColorUtilities::LoadColor32Data(folder / "a.raw", 3, 1), InvalidData);
}
