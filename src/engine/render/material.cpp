/*
 * Keeps the colors, numbers and textures that were set on a material and fills in the rest from a
 * table of each shader's own values. Getters look first among the set values, then in that table,
 * and end with transparent, 0 or null. Setters go through FindOrAdd, which asks for a new picture
 * of the scene. Because the getters never add anything, a property that was only read still
 * follows the table when the shader changes.
 */
#include "engine/render/material.h"

#include <algorithm>

#include "engine/core/redraw.h"
#include "engine/render/marker_measures.h"

namespace {

struct OwnValues {
  const char* shader;
  std::vector<std::pair<const char*, Color>> colors;
  std::vector<std::pair<const char*, float>> numbers;
  std::vector<const char*> textures;
};

// The table is built at the first call and then shared. The entry with the empty name has to stay
// last, because unknown shaders get whatever is at the end.
const OwnValues& OwnValuesOf(const std::string& shader) {
  static const std::vector<OwnValues> all = {
      {"skin",
       {{"_Color", white}, {"_highlight", transparent}, {"_Outline", transparent}},
       {{"_OutlineWidth", 2}},
       {"_MainTex"}},
      {"flat", {{"_Color", white}, {"_highlight", transparent}}, {}, {"_MainTex"}},
      {"marker",
       {{"_Color", white}, {"_Casing", white}, {"_highlight", transparent}},
       {{"_Diameter", 1.4f},
        {"_Smallest", 2 * marker::leastDisc},
        {"_Largest", 2 * marker::largestDisc},
        {"_Scale", 1}},
       {}},
      {"line",
       {{"_Color", white}, {"_Casing", transparent}},
       {{"_CasingWidth", 0.8f}, {"_Smallest", 0}, {"_Largest", 0}},
       {}},
      {"shadow", {{"_Color", {0.314f, 0.235f, 0.157f, 0.3f}}}, {}, {}},
      {"blur", {}, {{"_Radius", 0}}, {}},
      {"", {{"_Color", white}}, {}, {}},
  };
  // Compares the text, not the pointers, as one side is a std::string.
  const auto found = std::ranges::find(all, shader, &OwnValues::shader);
  return found == all.end() ? all.back() : *found;
}

// The pointer holds only until the list grows.
template <class List>
auto* Find(List& list, const std::string& name) {
  const auto found = std::ranges::find(list, name, [](const auto& item) { return item.name; });
  return found == list.end() ? nullptr : &*found;
}
template <class Value>
const Value* FindOwn(const std::vector<std::pair<const char*, Value>>& list,
                     const std::string& name) {
  const auto found = std::ranges::find(list, name, [](const auto& item) { return item.first; });
  return found == list.end() ? nullptr : &found->second;
}
// Asks for a new picture even if the value turns out the same. The reference has to be used at
// once, since the next addition may move the list.
template <class List>
auto& FindOrAdd(List& list, const std::string& name) {
  RequestSceneDraw();
  if (auto* found = Find(list, name)) return *found;
  list.push_back({name});
  return list.back();
}

}  // namespace

Material::Material(const std::string& shaderName, const Color& color) : shader(shaderName) {
  SetColor("_Color", color);
}

// Replaces everything instead of merging: a property set here but not in the other one falls back
// to the shader's own value.
void Material::TakeOver(const Material& other) {
  shader = other.shader;
  colors = other.colors;
  numbers = other.numbers;
  textures = other.textures;
  RequestSceneDraw();
}

// With nothing set, the casing of a marker is white, that of a line is transparent by the table,
// and that of skin is transparent because the table has none.
Color Material::GetColor(const std::string& property) const {
  if (const auto* found = Find(colors, property)) return found->value.Get();
  const Color* own = FindOwn(OwnValuesOf(shader).colors, property);
  return own ? *own : transparent;
}
void Material::SetColor(const std::string& property, const Tint& color) {
  FindOrAdd(colors, property).value = color;
}

float Material::GetNumber(const std::string& property) const {
  if (const auto* found = Find(numbers, property)) return found->value;
  const float* own = FindOwn(OwnValuesOf(shader).numbers, property);
  return own ? *own : 0;
}
void Material::SetNumber(const std::string& property, float number) {
  FindOrAdd(numbers, property).value = number;
}

// Only set textures are found here; the table knows their names but has no pictures for them.
Texture* Material::GetTexture(const std::string& property) const {
  const auto* found = Find(textures, property);
  return found ? found->value.Get() : nullptr;
}
void Material::SetTexture(const std::string& property, Texture* texture) {
  FindOrAdd(textures, property).value = texture;
}
Vec2 Material::GetTextureOffset(const std::string& property) const {
  const auto* found = Find(textures, property);
  return found ? found->offset : Vec2(0);
}
// Texture and offset share one entry, so either may be set first and neither overwrites the other.
void Material::SetTextureOffset(const std::string& property, Vec2 offset) {
  FindOrAdd(textures, property).offset = offset;
}

// True also for what the shader merely knows and nobody has set, so it doesn't tell whether a
// getter returns a set value.
bool Material::Has(const std::string& property) const {
  const OwnValues& own = OwnValuesOf(shader);
  return Find(colors, property) || Find(numbers, property) || Find(textures, property) ||
         FindOwn(own.colors, property) || FindOwn(own.numbers, property) ||
         std::ranges::find(own.textures, property) != own.textures.end();
}

// The shader's own names come first, in the order of the table, even if no texture is set. Names
// that were set follow, without those already listed.
std::vector<std::string> Material::TextureProperties() const {
  std::vector<std::string> names(OwnValuesOf(shader).textures.begin(),
                                 OwnValuesOf(shader).textures.end());
  for (const NamedTexture& texture : textures) {
    if (std::ranges::find(names, texture.name) == names.end()) names.push_back(texture.name);
  }
  return names;
}
