#pragma once
#include <cstdint>
#include <vector>

#include "engine/core/geometry.h"
#include "engine/render/card.h"

class Mesh;

// What all who draw a part of the scene ask of the card.
namespace render {

// A value of the present program.
void Set(Shader& shader, const char* name, const Mat4& value);
void Set(Shader& shader, const char* name, const Vec4& value);
void Set(Shader& shader, const char* name, const Color& value);
void Set(Shader& shader, const char* name, float value);

uint32_t Pack(const Color& color);  // as a corner's attribute of four bytes

void Send(GLenum kind, CardObject& buffer, const auto& list, GLenum use) {
  glBindBuffer(kind, buffer.Get());
  glBufferData(kind, static_cast<GLsizeiptr>(list.size() * sizeof(list[0])), list.data(), use);
}
// Tells the present vertex array where one attribute of its corners lies in the present buffer.
void SetAttribute(GLuint place, int count, GLenum type, size_t stride, size_t offset);

bool HasManyTriangles(const Mesh& mesh);
void DrawTriangles(const Mesh& mesh);
// Leaves out what faces away or lies beside the picture, where that saves something.
void DrawSeenTriangles(const Mesh& mesh, const Mat4& toWorld, const Mat4& toClip, Vec4 eye);

// Quads that are made anew for each picture. `Corner::Describe` lists a corner's attributes.
template <class Corner>
class Quads {
 public:
  void AddCorner(const Corner& corner) { corners_.push_back(corner); }
  // Makes a quad of the last four corners, which run in a zigzag.
  void JoinCorners() {
    const auto first = static_cast<uint32_t>(corners_.size()) - 4;
    for (const uint32_t index : {0, 1, 2, 2, 1, 3}) triangles_.push_back(first + index);
  }
  void DrawAndForget(Shader& shader) {
    if (!triangles_.empty()) Draw(shader);
    corners_.clear();
    triangles_.clear();
  }

 private:
  void Draw(Shader& shader) {
    shader.Use();
    const bool isNew = vertices_.IsMissing();
    glBindVertexArray(vertices_.Get());
    Send(GL_ARRAY_BUFFER, cornerBuffer_, corners_, GL_STREAM_DRAW);
    Send(GL_ELEMENT_ARRAY_BUFFER, triangleBuffer_, triangles_, GL_STREAM_DRAW);
    if (isNew) {
      GLuint place = 0;
      Corner::Describe([&](int count, GLenum type, size_t offset) {
        SetAttribute(place++, count, type, sizeof(Corner), offset);
      });
    }
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(triangles_.size()), GL_UNSIGNED_INT, nullptr);
  }

  std::vector<Corner> corners_;
  std::vector<uint32_t> triangles_;
  CardObject vertices_{CardKind::VertexArray};
  CardObject cornerBuffer_{CardKind::Buffer}, triangleBuffer_{CardKind::Buffer};
};

}  // namespace render
