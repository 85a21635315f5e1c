/*
 * Checks how materials are assigned and copied and how a renderer feature is found by name. One
 * object has a renderer and the other has none, so a single call shows both the change and the
 * object passed over.
 */
#include "utilities/scene/rendering.h"

#include <gtest/gtest.h>

#include "engine/render/graphics.h"

using namespace MaterialUtilities;

namespace {

class RenderingTest : public testing::Test {
 protected:
  void TearDown() override { world.Clear(); }

  // Members are built in the order they are declared, so the objects must stand above the renderer
  // that is added to one of them.
  SceneObject& first = SceneObject::Create("first");
  SceneObject& second = SceneObject::Create("second");
  Renderer& renderer = first.Add<MeshRenderer>();
  Material red{"flat", {1, 0, 0, 1}};
  Material blue{"skin", {0, 0, 1, 1}};
};

}  // namespace

TEST_F(RenderingTest, SetsSharedMaterials) {
  SetMaterial({&first, &second, nullptr}, &red);
  EXPECT_EQ(GetMaterial(&first), &red);
  EXPECT_EQ(GetMaterial(&second), nullptr);
  // None of these three calls changes anything: a null material, two objects with only one
  // material, and a random choice from an empty list. Red must still be set.
  SetMaterial(&first, nullptr);
  SetMaterial(std::vector<SceneObject*>{&first, &second}, std::vector<Material*>{&blue});
  SetRandomMaterial(&first, {});
  EXPECT_EQ(GetMaterial(&first), &red);
  SetRandomMaterial(&first, {&blue});
  EXPECT_EQ(GetMaterial(&first), &blue);
}

TEST_F(RenderingTest, SettingTheSameMaterialKeepsOwnValues) {
  SetMaterial(&first, &red);
  renderer.OwnMaterial().SetNumber("_Scale", 2);
  // Assigning the shared material again must not discard the renderer's own copy, or the number
  // set on it would be lost.
  SetMaterial(&first, &red);
  EXPECT_EQ(renderer.GetMaterial()->GetNumber("_Scale"), 2);
}

TEST_F(RenderingTest, TheFirstMaterialReceives) {
  // The receiving list comes first. Red takes over both the shader and the values of blue.
  CopyMaterial({&red}, {&blue, nullptr});
  EXPECT_EQ(red.shader, "skin");
  EXPECT_EQ(red.GetColor("_Color"), (Color{0, 0, 1, 1}));
}

TEST_F(RenderingTest, FindsTheAmbientOcclusion) {
  // The query is in lower case and the name found has a capital, so case does not matter.
  const auto* effect = RendererUtilities::GetRendererFeature("occlusion");
  ASSERT_TRUE(effect);
  EXPECT_NE(effect->name.find("Occlusion"), std::string::npos);
  EXPECT_FALSE(RendererUtilities::GetRendererFeature("no such effect"));
}
