/*
 * Draws boxes, edges and pictures into the rectangles of interface elements. Setters store a value
 * and request a draw; painting reads the fields later. An image shows its sprite's texture if it
 * has one and a box otherwise, while a raw image works on a texture directly and may cut it to the
 * proportions of its place.
 */
#include "engine/ui/image.h"

#include <algorithm>

#include "engine/core/redraw.h"
#include "engine/render/material.h"
#include "engine/render/painter.h"
#include "engine/render/texture.h"
#include "engine/scene/scene_object.h"

std::shared_ptr<Sprite> Sprite::Of(Texture& texture) {
  const auto sprite = std::make_shared<Sprite>();
  sprite->name = texture.name;
  sprite->texture = &texture;
  sprite->keptTexture_ = texture.KeepMemory();
  return sprite;
}

void Image::VisitFields(FieldVisitor& visit) {
  Graphic::VisitFields(visit);
  visit("sprite", sprite_);
  visit("material", material);
  visit("fillAmount", fillAmount_);
  visit("radius", radius_);
  visit("radii", radii_);
  visit("border", border_);
  visit("borderWidth", borderWidth_);
  visit("shadow", shadow_);
  visit("shadowOffset", shadowOffset_);
  visit("shadowBlur", shadowBlur_);
  visit("bottomColor", bottomColor_);
}

void Image::SetSprite(Sprite* sprite) {
  sprite_ = sprite;
  RequestDraw();
}
// The other overload leaves ownSprite_ alone, so a sprite given here stays held until the next
// shared one comes.
void Image::SetSprite(std::shared_ptr<Sprite> sprite) {
  ownSprite_ = std::move(sprite);
  SetSprite(ownSprite_.get());
}
Texture* Image::MainTexture() const { return sprite_ ? sprite_->texture.Get() : nullptr; }

void Image::SetFillAmount(float share) {
  const float next = std::clamp(share, 0.f, 1.f);
  // Compared after clamping, so setting 1.5 on a full image requests no draw either.
  if (next == fillAmount_) return;
  fillAmount_ = next;
  RequestDraw();
}

// Four zeros mean that the single radius holds for each corner.
Vec4 Image::Radii() const { return radii_ == Vec4(0) ? Vec4(radius_) : radii_; }

void Image::Paint(Painter& painter) {
  Rect rect = GetRect().LocalRect();
  rect.width *= fillAmount_;
  if (rect.width <= 0 || rect.height <= 0) return;
  if (const Texture* texture = MainTexture()) {
    Rect area = sprite_->area;
    // The picture is cut by the same share as its place and so isn't squeezed: at 0.25, the left
    // quarter of the sprite fills the left quarter of the rectangle.
    area.width *= fillAmount_;
    if (material) {
      const Vec2 offset = material->GetTextureOffset("_MainTex");
      area.x += offset.x;
      area.y += offset.y;
    }
    painter.Picture(rect, *texture, area, ShownColor(), Radii());
    return;
  }
  const Color border = border_;
  painter.Box(rect, {.fill = ShownColor(),
                     .radii = Radii(),
                     .border = border,
                     .borderWidth = border.a > 0 ? borderWidth_ : 0,
                     .shadow = shadow_,
                     .shadowOffset = shadowOffset_,
                     .shadowBlur = shadowBlur_,
                     .fillBottom = bottomColor_});
}

void Border::VisitFields(FieldVisitor& visit) {
  Graphic::VisitFields(visit);
  visit("width", width_);
  visit("radius", radius_);
}

void Border::Paint(Painter& painter) {
  painter.Box(GetRect().LocalRect(),
              {.radii = Vec4(radius_), .border = ShownColor(), .borderWidth = width_});
}

void RawImage::VisitFields(FieldVisitor& visit) {
  Graphic::VisitFields(visit);
  visit("texture", texture_);
  visit("textureArea", area_);
  visit("cover", cover_);
  visit("radius", radius_);
}

void RawImage::SetTexture(Texture* texture) {
  texture_ = texture;
  keptTexture_ = texture ? texture->KeepMemory() : nullptr;
  RequestDraw();
}
void RawImage::SetTextureArea(const Rect& area) {
  area_ = area;
  RequestDraw();
}

Rect RawImage::ShownArea(const Rect& place) const {
  if (!cover_ || place.width <= 0 || place.height <= 0) return area_;
  const float width = area_.width * static_cast<float>(texture_->Width()) / place.width;
  const float height = area_.height * static_cast<float>(texture_->Height()) / place.height;
  // The longer side is cut. A whole texture of 200 by 100 in a square place gives width 2 and
  // height 1, so the share is (0.5, 1): the middle half, starting at x 0.25.
  const Vec2 share = Vec2(std::min(1.f, height / width), std::min(1.f, width / height));
  const Vec2 size(area_.width * share.x, area_.height * share.y);
  return {area_.x + (area_.width - size.x) / 2, area_.y + (area_.height - size.y) / 2, size.x,
          size.y};
}

void RawImage::Paint(Painter& painter) {
  const Rect place = GetRect().LocalRect();
  if (!texture_) {
    painter.Box(place, {.fill = ShownColor(), .radii = Vec4(radius_)});
  } else {
    painter.Picture(place, *texture_, ShownArea(place), ShownColor(), Vec4(radius_));
  }
}
