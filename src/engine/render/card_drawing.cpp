/*
 * Puts meshes on the card when they are first drawn, and draws them whole or without their unseen
 * triangles. Both ways go through Bind, which fills a mesh's vertex array while it is missing and
 * otherwise just binds it. They share that array's binding for indices, so each binds its own list
 * before it draws. The Set functions write into the present program, so Shader::Use has to come
 * first.
 */
#include "engine/render/card_drawing.h"

#include <algorithm>
#include <cstddef>
#include <glm/matrix.hpp>

#include "engine/render/mesh_on_card.h"

namespace render {
namespace {

Mesh::OnCard& Bind(const Mesh& constMesh) {
  auto& mesh = const_cast<Mesh&>(constMesh);
  if (!mesh.onCard) mesh.onCard = std::make_unique<Mesh::OnCard>();
  Mesh::OnCard& side = *mesh.onCard;
  // This is asked before Get, which makes the object and would hide that it still has to be
  // filled. After a lost context it is missing again, and everything is sent anew.
  const bool isMissing = side.vertices.IsMissing();
  glBindVertexArray(side.vertices.Get());
  if (!isMissing) return side;
  Send(GL_ARRAY_BUFFER, side.corners, mesh.Corners(), GL_STATIC_DRAW);
  SetAttribute(0, 3, GL_FLOAT, sizeof(Mesh::Corner), offsetof(Mesh::Corner, position));
  SetAttribute(1, 4, GL_INT_2_10_10_10_REV, sizeof(Mesh::Corner), offsetof(Mesh::Corner, normal));
  SetAttribute(2, 4, GL_UNSIGNED_BYTE, sizeof(Mesh::Corner), offsetof(Mesh::Corner, skin));
  if (!mesh.texturePlaces.empty()) {
    Send(GL_ARRAY_BUFFER, side.texturePlaces, mesh.texturePlaces, GL_STATIC_DRAW);
    SetAttribute(3, 2, GL_FLOAT, sizeof(Vec2), 0);
  }
  Send(GL_ELEMENT_ARRAY_BUFFER, side.triangles, mesh.Triangles(), GL_STATIC_DRAW);
  return side;
}

}  // namespace

void Set(Shader& shader, const char* name, const Mat4& value) {
  glUniformMatrix4fv(shader.Find(name), 1, GL_FALSE, &value[0][0]);
}
void Set(Shader& shader, const char* name, const Vec4& value) {
  glUniform4f(shader.Find(name), value.x, value.y, value.z, value.w);
}
void Set(Shader& shader, const char* name, const Color& value) {
  glUniform4f(shader.Find(name), value.r, value.g, value.b, value.a);
}
void Set(Shader& shader, const char* name, float value) { glUniform1f(shader.Find(name), value); }

// Red takes the lowest byte, alpha the highest. Adding 0.5 rounds to the nearest step: 0.5 becomes
// 128.
uint32_t Pack(const Color& color) {
  const auto byte = [](float value) {
    return static_cast<uint32_t>(std::clamp(value, 0.f, 1.f) * 255 + 0.5f);
  };
  return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

void SetAttribute(GLuint place, int count, GLenum type, size_t stride, size_t offset) {
  glEnableVertexAttribArray(place);
  // Types other than floats are normalized: an unsigned byte of 255 reaches the shader as 1.
  glVertexAttribPointer(place, count, type, type != GL_FLOAT, static_cast<GLsizei>(stride),
                        reinterpret_cast<const void*>(offset));
}

bool HasManyTriangles(const Mesh& mesh) {
  // Triangles() holds three indices per triangle, so this means 10000 triangles.
  constexpr size_t manyCorners = 30000;
  return mesh.Triangles().size() >= manyCorners;
}

void DrawTriangles(const Mesh& mesh) {
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, Bind(mesh).triangles.Get());
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(mesh.Triangles().size()), GL_UNSIGNED_INT,
                 nullptr);
}

void DrawSeenTriangles(const Mesh& mesh, const Mat4& toWorld, const Mat4& toClip, Vec4 eye) {
  if (!HasManyTriangles(mesh)) return DrawTriangles(mesh);
  Mesh::OnCard& side = Bind(mesh);
  if (!side.groups) side.groups = std::make_unique<TriangleGroups>(mesh);
  const auto& seen = side.groups->Select(toClip * toWorld, glm::inverse(toWorld) * eye);
  if (seen.empty()) return;
  Send(GL_ELEMENT_ARRAY_BUFFER, side.seenTriangles, seen, GL_STREAM_DRAW);
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(seen.size()), GL_UNSIGNED_INT, nullptr);
}

}  // namespace render
