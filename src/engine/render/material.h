#pragma once
#include <string>
#include <vector>

#include "engine/render/texture.h"

// How a surface looks: a shader and its properties by name. A property that isn't set has the
// shader's own value. The shaders:
//   skin    A matte surface with the light and the colours that its mesh brings along. "_Color"
//           tints it; with an alpha below 1 it is see-through. "_highlight" is mixed in by its
//           alpha. "_Outline" draws a line of "_OutlineWidth" around it. "_MainTex"
//   flat    As it is, without light: "_Color", "_highlight", "_MainTex"
//   marker  A disc that faces the viewer: "_Color", its edge "_Casing", "_Diameter" in the scene,
//           kept between "_Smallest" and "_Largest" interface units, and "_Scale". "_highlight"
//           turns it into a ring with a halo by its alpha
//   line    "_Color" times the line's own; its edge "_Casing" is "_CasingWidth" wide. The width is
//           kept between "_Smallest" and "_Largest" interface units
//   shadow  A soft dark oval, on the floor, seen only from above: "_Color"
//   blur    Holds "_Radius" for an interface that is out of focus
class Material : public Asset {
 public:
  FIELDS(Asset, shader, colors, numbers, textures)

  Material() = default;
  Material(const std::string& shaderName, const Color& color);
  void TakeOver(const Material& other);  // its shader and all its properties

  Color GetColor(const std::string& property) const;
  void SetColor(const std::string& property, const Tint& color);
  float GetNumber(const std::string& property) const;
  void SetNumber(const std::string& property, float number);
  Texture* GetTexture(const std::string& property) const;
  void SetTexture(const std::string& property, Texture* texture);
  Vec2 GetTextureOffset(const std::string& property) const;
  void SetTextureOffset(const std::string& property, Vec2 offset);

  bool Has(const std::string& property) const;
  std::vector<std::string> TextureProperties() const;
  bool IsSeeThrough() const { return GetColor("_Color").a < 1; }

  struct NamedColor {
    std::string name;
    Tint value;
    RECORD_FIELDS(name, value)
  };
  struct NamedNumber {
    std::string name;
    float value = 0;
    RECORD_FIELDS(name, value)
  };
  struct NamedTexture {
    std::string name;
    Ref<Texture> value;
    Vec2 offset{0};
    RECORD_FIELDS(name, value, offset)
  };
  std::string shader = "skin";
  std::vector<NamedColor> colors;
  std::vector<NamedNumber> numbers;
  std::vector<NamedTexture> textures;
};
