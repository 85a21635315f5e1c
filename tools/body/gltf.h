#pragma once
#include <nlohmann/json.hpp>
#include <string>

#include "skin.h"

// Puts a binary glTF file together. Operations that add something return its index.
class Gltf {
 public:
  using Json = nlohmann::ordered_json;

  Gltf();
  int AddNode(Json node);  // for a parent to name among its children
  void AddRoot(Json node);
  int AddMesh(const Json& primitives);

  // Corners, which several surfaces may share, and the primitive of a surface on them. One that is
  // not seen has only positions.
  int AddCorners(const std::vector<SkinVertex>& vertices);
  Json Surface(const std::vector<SkinVertex>& vertices, int corners,
               const std::vector<uint32_t>& triangles, bool isSeen);
  int AddTexturePlaces(const std::vector<glm::vec2>& places);
  Json LineStrip(const std::vector<Vector>& points, const Body& body);  // with the skin's normals

  // A node without a mesh at a place in centimetres. Its z axis is the normal.
  static Json Place(const std::string& name, const Vector& at, const Vector& normal);

  void Save(const std::string& file);

 private:
  int Add(const char* list, Json item);
  int AddView(const char* data, size_t size, int target, size_t stride);
  int AddAccessor(int view, size_t offset, size_t count, int type, const char* shape);
  void SetRange(int accessor, const Box& box);

  Json document_;
  std::string data_;
};
