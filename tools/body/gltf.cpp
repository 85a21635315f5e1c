/*
 * Gathers one JSON document and one run of bytes, then joins them into a binary glTF. Adding
 * geometry appends bytes to data_, describes them by a buffer view and then by accessors, and the
 * returned primitives carry the accessor indices for AddMesh. Meshes and nodes are named by index
 * in the same way, so whatever is referred to must be added first. Save comes last, since it
 * writes the byte count of what has been gathered by then.
 */
#include "gltf.h"

#include <glm/gtc/quaternion.hpp>
#include <sstream>

#include "tools/write_file.h"

namespace {

constexpr int vertexBuffer = 34962, indexBuffer = 34963;
constexpr int bytes = 5121, integers = 5125, floats = 5126;
constexpr int lineStrip = 3;

template <typename T>
const char* Bytes(const T& data) {
  return reinterpret_cast<const char*>(data.data());
}

}  // namespace

Gltf::Gltf() {
  document_ = {
      {"asset", {{"version", "2.0"}}}, {"scene", 0}, {"scenes", {{{"nodes", Json::array()}}}}};
}

int Gltf::AddNode(Json node) { return Add("nodes", std::move(node)); }
void Gltf::AddRoot(Json node) {
  const int index = AddNode(std::move(node));
  document_["scenes"][0]["nodes"].push_back(index);
}
int Gltf::AddMesh(const Json& primitives) { return Add("meshes", {{"primitives", primitives}}); }

int Gltf::AddCorners(const std::vector<SkinVertex>& vertices) {
  return AddView(Bytes(vertices), vertices.size() * sizeof(SkinVertex), vertexBuffer,
                 sizeof(SkinVertex));
}

// A coarser level needs only the first vertices of the shared list.
Gltf::Json Gltf::Surface(const std::vector<SkinVertex>& vertices, int corners,
                         const std::vector<uint32_t>& triangles, bool isSeen) {
  // Indices count from 0, so triangles {0, 1, 2, 2, 1, 3} need 4 vertices. The list must not be
  // empty, as its largest entry is read.
  size_t count = *std::max_element(triangles.begin(), triangles.end()) + 1;
  Box box;
  for (size_t i = 0; i < count; i++) {
    auto [x, y, z] = vertices[i].position;
    box.Add({x, y, z});
  }
  Json attributes;
  attributes["POSITION"] = AddAccessor(corners, 0, count, floats, "VEC3");
  SetRange(attributes["POSITION"], box);
  if (isSeen) {
    attributes["NORMAL"] =
        AddAccessor(corners, offsetof(SkinVertex, normal), count, floats, "VEC3");
    attributes["COLOR_0"] =
        AddAccessor(corners, offsetof(SkinVertex, ambient), count, bytes, "VEC4");
    attributes["COLOR_1"] =
        AddAccessor(corners, offsetof(SkinVertex, colour), count, bytes, "VEC4");
  }
  // Four bytes for each uint32_t index. Stride 0 leaves byteStride out, which glTF allows for
  // vertex data alone.
  int indexView = AddView(Bytes(triangles), triangles.size() * 4, indexBuffer, 0);
  int indices = AddAccessor(indexView, 0, triangles.size(), integers, "SCALAR");
  return {{"attributes", attributes}, {"indices", indices}};
}

int Gltf::AddTexturePlaces(const std::vector<glm::vec2>& places) {
  int view = AddView(Bytes(places), places.size() * sizeof(glm::vec2), vertexBuffer, 0);
  return AddAccessor(view, 0, places.size(), floats, "VEC2");
}

Gltf::Json Gltf::LineStrip(const std::vector<Vector>& points, const Body& body) {
  std::vector<glm::vec3> corners;  // Positions and normals in turn.
  Box box;
  for (auto& point : points) {
    // glTF measures in metres, while the body is asked for its normal in centimetres.
    corners.push_back(point / 100.0);
    corners.push_back(body.Normal(point));
    box.Add(glm::vec3(point / 100.0));
  }
  int view = AddView(Bytes(corners), corners.size() * sizeof(glm::vec3), vertexBuffer,
                     2 * sizeof(glm::vec3));
  int position = AddAccessor(view, 0, points.size(), floats, "VEC3");
  SetRange(position, box);
  int normal = AddAccessor(view, sizeof(glm::vec3), points.size(), floats, "VEC3");
  return {{"attributes", {{"POSITION", position}, {"NORMAL", normal}}}, {"mode", lineStrip}};
}

Gltf::Json Gltf::Place(const std::string& name, const Vector& at, const Vector& normal) {
  // A helper almost parallel to the normal would give a cross product near zero and no usable x
  // axis. For normal (0, 0, 1) the other axes come out as (1, 0, 0) and (0, 1, 0), so nothing
  // turns. The normal must have length 1, or the matrix is no rotation.
  Vector helper = std::abs(normal.y) < 0.99 ? Vector(0, 1, 0) : Vector(0, 0, 1);
  Vector x = Unit(glm::cross(helper, normal)), y = glm::cross(normal, x);
  auto turn = glm::quat_cast(glm::dmat3(x, y, normal));
  Vector metres = at / 100.0;
  return {{"name", name},
          {"translation", {float(metres.x), float(metres.y), float(metres.z)}},
          {"rotation", {float(turn.x), float(turn.y), float(turn.z), float(turn.w)}}};
}

void Gltf::Save(const std::string& file) {
  document_["buffers"] = {{{"byteLength", data_.size()}}};
  std::string text = document_.dump();
  // A chunk's length must be a multiple of 4: 10 characters become 12, filled with spaces, which
  // JSON ignores. The binary data gets no filling, so each list added has to keep it a multiple of
  // 4.
  text.resize((text.size() + 3) / 4 * 4, ' ');
  std::ostringstream out;
  auto number = [&](size_t value) {
    // Copies the word as it lies in memory, so the host must be little-endian, as the format is.
    uint32_t word = uint32_t(value);
    out.write(reinterpret_cast<const char*>(&word), sizeof word);
  };
  // The 28 bytes are the file's header of 12 and the two chunk heads of 8.
  for (size_t word : {size_t(0x46546C67), size_t(2), 28 + text.size() + data_.size()}) number(word);
  number(text.size());
  number(0x4E4F534A);
  out << text;
  number(data_.size());
  number(0x004E4942);
  out << data_;
  WriteFile(file, out.view());
}

int Gltf::Add(const char* list, Json item) {
  // A list that is not there yet is null in the JSON, and push_back turns it into an array.
  document_[list].push_back(std::move(item));
  return int(document_[list].size()) - 1;
}

int Gltf::AddView(const char* data, size_t size, int target, size_t stride) {
  size_t offset = data_.size();
  data_.append(data, size);
  Json view{{"buffer", 0}, {"byteOffset", offset}, {"byteLength", size}, {"target", target}};
  if (stride > 0) view["byteStride"] = stride;
  return Add("bufferViews", view);
}

int Gltf::AddAccessor(int view, size_t offset, size_t count, int type, const char* shape) {
  Json accessor{{"bufferView", view},
                {"byteOffset", offset},
                {"count", count},
                {"componentType", type},
                {"type", shape}};
  if (type == bytes) accessor["normalized"] = true;
  return Add("accessors", accessor);
}

void Gltf::SetRange(int accessor, const Box& box) {
  // glTF wants these limits for positions, in the float precision in which they are stored.
  document_["accessors"][accessor]["min"] = {float(box.low.x), float(box.low.y), float(box.low.z)};
  document_["accessors"][accessor]["max"] = {float(box.high.x), float(box.high.y),
                                             float(box.high.z)};
}
