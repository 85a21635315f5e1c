#include "bundle.h"

#include <fstream>
#include <glm/gtc/quaternion.hpp>
#include <nlohmann/json.hpp>

namespace {

using Json = nlohmann::ordered_json;

constexpr int vertexBuffer = 34962, indexBuffer = 34963;
constexpr int bytes = 5121, integers = 5125, floats = 5126;
constexpr int lineStrip = 3;

template <typename T>
const char* Bytes(const T& data) {
  return reinterpret_cast<const char*>(data.data());
}

class Writer {
 public:
  Writer() {
    document_ = {
        {"asset", {{"version", "2.0"}}}, {"scene", 0}, {"scenes", {{{"nodes", Json::array()}}}}};
  }

  void AddSkin(const Skin& skin) {
    int view = AddView(Bytes(skin.vertices), skin.vertices.size() * sizeof(SkinVertex),
                       vertexBuffer, sizeof(SkinVertex));
    AddLevel("body", skin, skin.fine, view, true);
    AddLevel("body_coarse", skin, skin.coarse, view, true);
    AddLevel("body_collider", skin, skin.collider, view, false);
  }

  void AddPoint(const Part& part) {
    Vector helper = std::abs(part.normal.y) < 0.99 ? Vector(0, 1, 0) : Vector(0, 0, 1);
    Vector x = Unit(glm::cross(helper, part.normal)), y = glm::cross(part.normal, x);
    auto turn = glm::quat_cast(glm::dmat3(x, y, part.normal));
    Vector at = part.at / 100.0;
    AddNode({{"name", part.name},
             {"translation", {float(at.x), float(at.y), float(at.z)}},
             {"rotation", {float(turn.x), float(turn.y), float(turn.z), float(turn.w)}}});
  }

  void AddLine(const Part& part, const Body& body) {
    Json primitives;
    for (auto& piece : part.course) {
      std::vector<glm::vec3> corners;  // Positions and normals in turn.
      Box box;
      for (auto& point : piece) {
        corners.push_back(point / 100.0);
        corners.push_back(body.Normal(point));
        box.Add(glm::vec3(point / 100.0));
      }
      int view = AddView(Bytes(corners), corners.size() * sizeof(glm::vec3), vertexBuffer,
                         2 * sizeof(glm::vec3));
      int position = AddAccessor(view, 0, piece.size(), floats, "VEC3");
      SetRange(position, box);
      int normal = AddAccessor(view, sizeof(glm::vec3), piece.size(), floats, "VEC3");
      primitives.push_back(
          {{"attributes", {{"POSITION", position}, {"NORMAL", normal}}}, {"mode", lineStrip}});
    }
    AddMesh(part.name, primitives);
  }

  void Save(const std::string& file) {
    document_["buffers"] = {{{"byteLength", data_.size()}}};
    std::string text = document_.dump();
    text.resize((text.size() + 3) / 4 * 4, ' ');
    std::ofstream out(file, std::ios::binary);
    auto number = [&](size_t value) {
      uint32_t word = uint32_t(value);
      out.write(reinterpret_cast<const char*>(&word), sizeof word);
    };
    for (size_t word : {size_t(0x46546C67), size_t(2), 28 + text.size() + data_.size()})
      number(word);
    number(text.size());
    number(0x4E4F534A);
    out << text;
    number(data_.size());
    number(0x004E4942);
    out << data_;
    if (!out) throw std::runtime_error("cannot write " + file);
  }

 private:
  Json document_;
  std::string data_;

  int Add(const char* list, Json item) {
    document_[list].push_back(std::move(item));
    return int(document_[list].size()) - 1;
  }
  void AddNode(Json node) {
    document_["scenes"][0]["nodes"].push_back(Add("nodes", std::move(node)));
  }
  void AddMesh(const std::string& name, const Json& primitives) {
    AddNode({{"name", name}, {"mesh", Add("meshes", {{"primitives", primitives}})}});
  }

  int AddView(const char* data, size_t size, int target, size_t stride) {
    size_t offset = data_.size();
    data_.append(data, size);
    Json view{{"buffer", 0}, {"byteOffset", offset}, {"byteLength", size}, {"target", target}};
    if (stride > 0) view["byteStride"] = stride;
    return Add("bufferViews", view);
  }
  int AddAccessor(int view, size_t offset, size_t count, int type, const char* shape) {
    Json accessor{{"bufferView", view},
                  {"byteOffset", offset},
                  {"count", count},
                  {"componentType", type},
                  {"type", shape}};
    if (type == bytes) accessor["normalized"] = true;
    return Add("accessors", accessor);
  }
  void SetRange(int accessor, const Box& box) {
    document_["accessors"][accessor]["min"] = {float(box.low.x), float(box.low.y),
                                               float(box.low.z)};
    document_["accessors"][accessor]["max"] = {float(box.high.x), float(box.high.y),
                                               float(box.high.z)};
  }

  // A coarser level needs only the first vertices of the shared list.
  void AddLevel(const std::string& name, const Skin& skin, const std::vector<uint32_t>& triangles,
                int view, bool isSeen) {
    size_t count = *std::max_element(triangles.begin(), triangles.end()) + 1;
    Box box;
    for (size_t i = 0; i < count; i++) {
      auto [x, y, z] = skin.vertices[i].position;
      box.Add({x, y, z});
    }
    Json attributes;
    attributes["POSITION"] = AddAccessor(view, 0, count, floats, "VEC3");
    SetRange(attributes["POSITION"], box);
    if (isSeen) {
      attributes["NORMAL"] = AddAccessor(view, offsetof(SkinVertex, normal), count, floats, "VEC3");
      attributes["COLOR_0"] =
          AddAccessor(view, offsetof(SkinVertex, ambient), count, bytes, "VEC4");
      attributes["COLOR_1"] = AddAccessor(view, offsetof(SkinVertex, colour), count, bytes, "VEC4");
    }
    int indexView = AddView(Bytes(triangles), triangles.size() * 4, indexBuffer, 0);
    int indices = AddAccessor(indexView, 0, triangles.size(), integers, "SCALAR");
    AddMesh(name, {{{"attributes", attributes}, {"indices", indices}}});
  }
};

}  // namespace

void WriteBundle(const std::string& file, const Skin& skin, const std::vector<Part>& parts,
                 const Body& body) {
  Writer writer;
  writer.AddSkin(skin);
  for (auto& part : parts) part.IsLine() ? writer.AddLine(part, body) : writer.AddPoint(part);
  writer.Save(file);
}
