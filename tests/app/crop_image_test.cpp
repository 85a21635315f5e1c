/*
 * Checks that a crop takes the pixels under the frame, and that it reports a frame which reaches
 * beyond the picture.
 */
#include "interface/media/crop_image.h"

#include "tests/support/running_app.h"

using Cropping = RunningApp;

TEST_F(Cropping, TakesWhatLiesUnderTheFrameOrSaysThatItCannot) {
  Resize(700, 1400);
  const auto texture = std::make_shared<Texture>(200, 100);
  texture->SetPixel(95, 40, white);
  auto& crop = SceneObject::Create("Crop", &Find("Interface")).Add<CropImageToArea>();
  crop.imageToUse = &SceneObject::Create("Picture", &*crop.object).Add<RawImage>();
  crop.CropArea = &SceneObject::Create("Frame", &*crop.object).Add<Image>();
  crop.imageToUse->SetTexture(texture.get());
  RectTransform &picture = crop.imageToUse->GetRect(), &frame = crop.CropArea->GetRect();
  picture.SetSizeDelta({100, 50});
  frame.SetSizeDelta({100, 50});
  crop.CropNow();
  EXPECT_EQ(crop.croppedImage->Pixels(), texture->Pixels());

  // Doubled, the picture covers 200 by 100 units, one for each pixel. The frame's left edge is at
  // 100 + 10 - 15 = 95 and its lower edge at 50 - 10 = 40, the white pixel.
  picture.SetLocalScale(Vec3(2));
  frame.SetSizeDelta({30, 20});
  frame.SetAnchoredPosition({10, 0});
  crop.Crop();
  Settle();
  EXPECT_EQ(crop.croppedImage->Width(), 30);
  EXPECT_EQ(crop.croppedImage->GetPixel(0, 0), white);

  crop.croppedImage = nullptr;
  // The frame now ends at 90 + 15 = 105, past the picture's edge at 100.
  frame.SetAnchoredPosition({90, 0});
  crop.Crop();
  Settle();
  EXPECT_FALSE(crop.croppedImage);
  TapText("OK");
}
