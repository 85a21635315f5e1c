/*
 * Casts rays at a ball and a strip of triangles and compares the hits with what geometry predicts.
 * One test goes through the scene's colliders, the others ask a mesh's triangle tree directly, in
 * the mesh's own units. The fixture owns the ball's mesh and clears the world before letting go of
 * it.
 */
#include "engine/render/colliders.h"

#include <glm/geometric.hpp>
#include <gtest/gtest.h>

#include "engine/render/triangle_tree.h"
#include "engine/scene/world.h"

// A ball of 20 cm made of triangles, whose middle stands at (0, 0, 50).
class CollidersTest : public testing::Test {
 protected:
  void SetUp() override {
    object = &SceneObject::Create("ball");
    object->GetTransform().SetLocalPosition({0, 0, 50});
    object->GetTransform().SetLocalScale(Vec3(20));
    object->Add<MeshCollider>().mesh = mesh.get();
  }
  void TearDown() override { world.Clear(); }
  std::shared_ptr<Mesh> mesh = Mesh::MakeSphere(60);
  SceneObject* object = nullptr;
};

TEST_F(CollidersTest, FindsTheNearestSurfaceThatFacesTheRay) {
  const auto hit = CastRay({{0, 1, 0}, {0, 0, 1}});
  ASSERT_TRUE(hit);
  // At one above its middle, the ball of radius 10 reaches sqrt(100 - 1) = 9.95 towards the ray,
  // which thus meets it at 50 - 9.95 = 40.05.
  EXPECT_NEAR(hit->distance, 40.05f, 0.1f);
  EXPECT_EQ(hit->collider->object.Get(), object);
  EXPECT_FALSE(CastRay({{0, 1, 0}, {0, 0, 1}}, 39)) << "too short";
  EXPECT_FALSE(CastRay({hit->point, {0, 0, 1}})) << "neither where it starts nor the far side";
  EXPECT_FALSE(CastRay({{0, 11, 0}, {0, 0, 1}})) << "past it";

  SceneObject& marker = SceneObject::Create("marker");
  SphereCollider& sphere = marker.Add<SphereCollider>();
  sphere.center = {0, 1, 30};
  sphere.radius = 2;
  EXPECT_NEAR(CastRay({{0, 1, 0}, {0, 0, 1}})->distance, 28, 1e-3f);
  sphere.SetEnabled(false);
  EXPECT_GT(CastRay({{0, 1, 0}, {0, 0, 1}})->distance, 39);
  object->SetActive(false);
  EXPECT_FALSE(CastRay({{0, 1, 0}, {0, 0, 1}}));
}

TEST_F(CollidersTest, BoxesWithinBoxesMissNoTriangle) {
  const TriangleTree& tree = mesh->Tree();
  int hits = 0;
  for (int i = 0; i < 2000; ++i) {
    // Repeatable values from -0.5 to 0.499: i = 200 with step 7 gives 1400 % 1000 = 400, thus
    // -0.1.
    const auto part = [&](int step) { return static_cast<float>(i * step % 1000) / 1000 - 0.5f; };
    const Ray ray{Vec3(part(7), part(13), -2), glm::normalize(Vec3(part(3), part(11), 3))};
    // As the direction has length one, this cross product is as long as the distance of the ray's
    // line from the middle.
    const Vec3 aside = glm::cross(-ray.origin, ray.direction);
    const float away = glm::length(aside);
    if (std::abs(away - 0.5f) < 0.01f) continue;  // along the rim, where the ball has edges
    const auto hit = tree.Find(ray, 0, 10);
    EXPECT_EQ(hit.has_value(), away < 0.5f);
    if (!hit) continue;
    ++hits;
    EXPECT_NEAR(glm::length(ray.origin + ray.direction * hit->distance), 0.5f, 2e-3f);
  }
  EXPECT_GT(hits, 500);
}

TEST_F(CollidersTest, NoRaySlipsThroughWhereBoxesMeet) {
  std::vector<Mesh::Corner> corners;
  std::vector<uint32_t> triangles;
  for (const float x : {-3.f, -2.f, -1.f, 0.f, 1.f, 2.f, 3.f}) {
    const auto next = static_cast<uint32_t>(corners.size());
    for (const float y : {-1.f, 1.f}) corners.push_back({{x, y, 5}});
    if (next > 0)
      triangles.insert(triangles.end(), {next - 2, next - 1, next, next, next - 1, next + 1});
  }
  const Mesh strip(corners, triangles);
  for (const float x : {-2.f, 0.f, 1.f, 1.5f}) {
    // Dividing by the two zeros gives infinities of opposite sign, and zero times infinity is not
    // a number. A ray in the very plane where two boxes touch must hit in spite of that.
    for (const float aside : {0.f, -0.f})
      EXPECT_TRUE(strip.Tree().Find({{x, 0.3f, 0}, {aside, aside, 1}}, 0, 10)) << x;
  }
}
