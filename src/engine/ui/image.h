#pragma once
#include "engine/ui/graphic.h"

class Material;
class Texture;

// A part of a texture, with a pivot.
class Sprite : public Asset {
 public:
  static std::shared_ptr<Sprite> Of(Texture& texture);  // all of it, which the sprite keeps

  Ref<Texture> texture;
  Rect area{0, 0, 1, 1};  // share of the texture
  Vec2 pivot{0.5f};

 private:
  std::shared_ptr<const Object> keptTexture_;
};

// A box with round corners, a border, a gradient and a shadow, or a sprite in its place.
class Image : public Graphic {
 public:
  void VisitFields(FieldVisitor& visit) override;
  void Paint(Painter& painter) override;

  Sprite* GetSprite() const { return sprite_.Get(); }
  void SetSprite(Sprite* sprite);
  void SetSprite(std::shared_ptr<Sprite> sprite);  // and keeps it
  Texture* MainTexture() const;
  float FillAmount() const { return fillAmount_; }  // the share that is drawn, from the left
  void SetFillAmount(float share);
  Vec4 Radii() const;

  Ref<Material> material;  // the offset of its "_MainTex" moves the sprite's texture

 private:
  Ref<Sprite> sprite_;
  std::shared_ptr<Sprite> ownSprite_;
  float fillAmount_ = 1;
  float radius_ = 0;
  Vec4 radii_{0};  // one by one: top left, top right, bottom right, bottom left
  Tint border_ = transparent;
  float borderWidth_ = 1;
  Tint shadow_ = transparent;
  Vec2 shadowOffset_{0, -4};
  float shadowBlur_ = 20;
  Tint bottomColor_ = transparent;
};

// Only an edge, in its colour.
class Border : public Graphic {
 public:
  void VisitFields(FieldVisitor& visit) override;
  void Paint(Painter& painter) override;

 private:
  float width_ = 1;
  float radius_ = 0;
};

// A whole texture, whatever made it. It keeps the one that it shows.
class RawImage : public Graphic {
 public:
  void VisitFields(FieldVisitor& visit) override;
  void Paint(Painter& painter) override;

  Texture* GetTexture() const { return texture_.Get(); }
  void SetTexture(Texture* texture);
  Rect TextureArea() const { return area_; }  // may run beyond 0..1
  void SetTextureArea(const Rect& area);

 private:
  Ref<Texture> texture_;
  std::shared_ptr<const Object> keptTexture_;
  Rect ShownArea(const Rect& place) const;
  Rect area_{0, 0, 1, 1};
  bool cover_ = false;  // in its own proportions, cut at two sides instead of stretched
  float radius_ = 0;
};
