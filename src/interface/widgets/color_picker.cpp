/*
 * Shows the colour of the picture's texel under the pointer on a second image. OnCreate keeps the
 * texture only if it has pixels to read, and without it Pick does nothing. A press and the drags
 * after it change just the shown colour; letting go reports that colour to the listeners.
 */
#include "interface/widgets/color_picker.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/render/texture.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/screen_points.h"

void ColorPicker::OnCreate() {
  if (!colorTextureImage || !colorTextureImage->GetSprite()) {
    return Log::Error("Color texture image or sprite is not set.");
  }
  const Ref<Texture> texture = colorTextureImage->GetSprite()->texture;
  if (!texture || texture->Pixels().empty()) return Log::Error("Texture is not set to Read/Write.");
  colorTexture_ = texture;
}

void ColorPicker::SetColor(Color color) {
  selectedColorImage->SetColor(color);
  onColorSelected(color);
}

void ColorPicker::OnPointerDown(const PointerEvent& event) {
  isDragging_ = true;
  Pick(event.position);
}

void ColorPicker::OnDrag(const PointerEvent& event) {
  if (isDragging_) Pick(event.position);
}

void ColorPicker::OnPointerUp(const PointerEvent&) {
  isDragging_ = false;
  onColorSelected(selectedColorImage->GetColor().Get());
}

// Beside the picture it takes the nearest edge.
void ColorPicker::Pick(Vec2 position) const {
  Vec2 local;
  if (!colorTexture_ || !ScreenToLocal(colorTextureImage->GetRect(), position, local)) return;
  const Rect area = colorTextureImage->GetRect().LocalRect();
  if (area.width <= 0 || area.height <= 0) return;
  const auto texel = [](float share, int count) {
    const auto end = static_cast<float>(count);
    // The far edge would give an index one too high: with 256 texels a share of 1 gives 256, which
    // is held to 255, and a share of -0.2 becomes 0.
    return static_cast<int>(std::clamp(std::nearbyint(share * end), 0.f, end - 1));
  };
  selectedColorImage->SetColor(
      colorTexture_->GetPixel(texel((local.x - area.x) / area.width, colorTexture_->Width()),
                              texel((local.y - area.y) / area.height, colorTexture_->Height())));
}
