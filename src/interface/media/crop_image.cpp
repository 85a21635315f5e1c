#include "interface/media/crop_image.h"

#include "engine/core/log.h"
#include "engine/render/render_texture.h"
#include "interface/popups/questions.h"
#include "localization/localizeable_keys.h"
#include "utilities/data/exceptions.h"

Task<> CropImageToArea::CropInNextFrame() {
  std::exchange(source_, {}).Cancel();
  const auto token = source_.GetToken();
  if (showOnLoading_optional) showOnLoading_optional->SetActive(true);
  co_await NextFrame{};
  if (token.IsCancelled() || !object) co_return;
  try {
    CropNow();
  } catch (const std::exception& error) {
    Log::Error(std::string("something went wrong copping image:") + error.what());
  }
  if (showOnLoading_optional) showOnLoading_optional->SetActive(false);
}

void CropImageToArea::CropNow() {
  const Texture* picture = imageToUse->GetTexture();
  if (!picture || dynamic_cast<const RenderTexture*>(picture)) return;
  const Rect area = AreaIn(*picture);
  try {
    croppedImage = Texture2DUtilities::Crop(*picture, {area.x, area.y}, {area.width, area.height});
  } catch (const ImageCropOutOfBoundsException& error) {
    Tell(LocalizeableKeys::Exceptions::ImageCropOutOfBounds());
    return Log::Warning(error.what());
  }
  if (placeResultOn_optional) placeResultOn_optional->SetTexture(croppedImage.get());
  OnSucces();
}

Rect CropImageToArea::AreaIn(const Texture& picture) const {
  const RectTransform &frame = CropArea->GetRect(), &image = imageToUse->GetRect();
  const float pixelsPerUnit = (canvas ? canvas.Get() : Canvas::Of(*image.object))->ScaleFactor();
  const Vec2 scale =
      Vec2(picture.Width(), picture.Height()) / image.Size() / Vec2(image.LocalScale());
  const Vec2 corner = Vec2(frame.WorldCorners()[0] - image.WorldCorners()[0]) / pixelsPerUnit;
  // Without rounding, a frame on the picture's very edge could miss it by a trifle.
  const auto inPixels = [&](Vec2 units) { return glm::round(units * scale * 64.f) / 64.f; };
  const Vec2 from = inPixels(corner), size = inPixels(frame.Size());
  return {from.x, from.y, size.x, size.y};
}
