/*
 * Compares the triangles picked for a view with a slow check of each triangle of a ball. For three
 * eyes outside it, a triangle counts as visible when its middle lies within the picture's sides
 * and its front faces the eye; each of those has to be among the picked ones.
 */
#include "engine/render/triangle_groups.h"

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <gtest/gtest.h>
#include <set>

// Around a ball of 100 cm: whatever an eye can see is drawn, and most of the rest isn't.
TEST(TriangleGroups, LeaveOutOnlyWhatCannotBeSeen) {
  std::vector<Mesh::Corner> corners = Mesh::MakeSphere(60)->Corners();
  for (Mesh::Corner& corner : corners) corner.position *= 100;
  const Mesh ball(corners, Mesh::MakeSphere(60)->Triangles());
  const auto& triangles = ball.Triangles();
  TriangleGroups groups(ball);
  for (const Vec3 eye : {Vec3(0, 0, -300), Vec3(70, 20, 10), Vec3(-60, 200, 90)}) {
    const Mat4 toClip = glm::perspectiveLH_NO(0.4f, 1.5f, 1.f, 1000.f) *
                        glm::lookAtLH(eye, Vec3(20, 0, 0), Vec3(0, 1, 0));
    const auto& seen = groups.Select(toClip, Vec4(eye, 1));
    // Triangles are told apart by their three indices in order, so Select has to keep that order
    // within a triangle.
    std::set<std::array<uint32_t, 3>> drawn;
    for (size_t i = 0; i < seen.size(); i += 3) drawn.insert({seen[i], seen[i + 1], seen[i + 2]});
    size_t visible = 0;
    for (size_t i = 0; i < triangles.size(); i += 3) {
      const Vec3 a = corners[triangles[i]].position, b = corners[triangles[i + 1]].position,
                 c = corners[triangles[i + 2]].position;
      const Vec4 place = toClip * Vec4((a + b + c) / 3.f, 1);
      const bool isInside =
          place.w > 0 && std::abs(place.x) < place.w && std::abs(place.y) < place.w;
      if (!isInside || glm::dot(glm::cross(b - a, c - a), eye - a) <= 0) continue;
      ++visible;
      EXPECT_TRUE(drawn.contains({triangles[i], triangles[i + 1], triangles[i + 2]}));
    }
    // Guards against a view in which hardly anything was checked.
    EXPECT_GT(visible, 10u);
    EXPECT_LT(drawn.size(), triangles.size() / 3 * 0.7);
  }
}
