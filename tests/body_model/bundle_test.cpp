/*
 * Loads the built model and the table of parts and checks that they agree with each other and with
 * the description of the body. Model takes the GLB container apart by hand and turns its positions
 * into the app's space, while TheModel and Table parse their files once and share the result
 * between tests. The tests then look at size and closed surfaces, at sides and places, at whether
 * a stored view sees its point, and at how closely the meridian lines follow the skin.
 */
#include <cstring>
#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include "description.h"
#include "parallel.h"
#include "skin.h"
#include "tests/support/places.h"

// What the build makes of the body, read like any other model file and table.

namespace {

using Json = nlohmann::json;

const std::string folder = DataFolder() + "/assets/body/";
constexpr double fieldOfView = 20, farthest = 700;

struct Mesh {
  std::vector<Vector> points;  // In the app's space.
  std::vector<uint32_t> triangles;
};

class Model {
 public:
  Model() {
    std::ifstream in(folder + "body.glb", std::ios::binary);
    std::string bytes{std::istreambuf_iterator<char>(in), {}};
    // A GLB file has a 12-byte header, then the length of the JSON chunk, its type, and the JSON
    // from byte 20. The binary chunk has 8 bytes of its own before its data, so with 1000 bytes of
    // JSON the data start at 1028.
    uint32_t size;
    std::memcpy(&size, &bytes.at(12), 4);
    document_ = Json::parse(bytes.substr(20, size));
    data_ = bytes.substr(28 + size);
    for (auto& node : document_["nodes"]) nodes[node["name"]] = node;
  }

  std::map<std::string, Json> nodes;

  std::vector<Mesh> Read(const std::string& name) const {
    std::vector<Mesh> meshes;
    for (auto& primitive : document_["meshes"][nodes.at(name)["mesh"].get<int>()]["primitives"]) {
      Mesh mesh;
      // glTF counts in meters and its z runs the other way, so (0.1, 1.2, 0.05) becomes (10, 120,
      // -5).
      for (auto& [x, y, z] : Items<std::array<float, 3>>(primitive["attributes"]["POSITION"]))
        mesh.points.push_back(Vector(x, y, -z) * 100.0);
      // A primitive without indices keeps an empty triangle list. The meridian lines are read for
      // their points alone.
      if (primitive.contains("indices")) mesh.triangles = Items<uint32_t>(primitive["indices"]);
      meshes.push_back(mesh);
    }
    return meshes;
  }

 private:
  Json document_;
  std::string data_;

  // Copies the elements of an accessor out of the binary data. T must have the layout of a stored
  // element, such as three floats for a position. Without a stride the elements lie close
  // together: from start 100, the 12-byte element with index 3 is at 136.
  template <typename T>
  std::vector<T> Items(int index) const {
    auto& accessor = document_["accessors"][index];
    auto& view = document_["bufferViews"][accessor["bufferView"].get<int>()];
    size_t start = view["byteOffset"].get<size_t>() + accessor["byteOffset"].get<size_t>();
    size_t stride = view.value("byteStride", sizeof(T));
    std::vector<T> items(accessor["count"].get<size_t>());
    for (size_t i = 0; i < items.size(); i++)
      std::memcpy(&items[i], &data_.at(start + i * stride), sizeof(T));
    return items;
  }
};

const Model& TheModel() {
  static const Model model;
  return model;
}

const Json& Table() {
  static const Json table = Json::parse(std::ifstream(folder + "parts.json"));
  return table;
}

Vector ToVector(const Json& json) { return {json[0], json[1], json[2]}; }

// From the pivot to the camera of a stored view, as the app places it.
Vector WayToCamera(const Json& view) {
  double pitch = glm::radians(view["rotation"][0].get<double>());
  double yaw = glm::radians(view["rotation"][1].get<double>());
  // With pitch and yaw 0 this is (0, 0, 1), so the camera stands on the side of negative z. A
  // positive pitch looks down and thus raises the camera.
  Vector forward(std::sin(yaw) * std::cos(pitch), -std::sin(pitch),
                 std::cos(yaw) * std::cos(pitch));
  // At this distance the frustum's height just fills the field of view. A height of 40 gives 20 /
  // tan(10°), about 113.4.
  return -forward *
         (view["frustum"][1].get<double>() / 2 / std::tan(glm::radians(fieldOfView / 2)));
}

// Whether a triangle stands between two places.
bool Crosses(const Mesh& mesh, size_t triangle, const Vector& from, const Vector& way) {
  auto corner = [&](size_t i) { return mesh.points[mesh.triangles[triangle + i]]; };
  // This is the Möller–Trumbore test: u and v place the hit within the triangle and t along the
  // way. The argument triangle is the index of a first corner, so callers step by 3.
  Vector a = corner(0), ab = corner(1) - a, ac = corner(2) - a, across = glm::cross(way, ac);
  double area = glm::dot(ab, across);
  // A value near 0 means that the way runs parallel to the triangle or that the triangle has no
  // area, and dividing by it would give nothing usable.
  if (std::abs(area) < 1e-12) return false;
  Vector off = from - a;
  double u = glm::dot(off, across) / area;
  if (u < 0 || u > 1) return false;
  Vector up = glm::cross(off, ab);
  double v = glm::dot(way, up) / area, t = glm::dot(ac, up) / area;
  // Limiting t to between 0 and 1 leaves out triangles behind the start and beyond the camera.
  return v >= 0 && u + v <= 1 && t > 0 && t < 1;
}

}  // namespace

TEST(Bundle, IsSmallAndWatertight) {
  EXPECT_LT(std::filesystem::file_size(folder + "body.glb"), 8'000'000);
  for (auto [name, most] :
       {std::pair{"body", 250'000}, {"body_coarse", 56'000}, {"body_collider", 15'000}}) {
    Mesh mesh = TheModel().Read(name)[0];
    EXPECT_EQ(CountOpenEdges(mesh.triangles), 0) << name;
    EXPECT_LT(mesh.triangles.size() / 3, most) << name;
  }
}

TEST(Parts, HaveANodeAndLieOnTheirSide) {
  std::map<std::string, int> sides;
  for (auto& part : Table()["parts"]) {
    std::string name = part["name"], side = part["side"];
    ASSERT_TRUE(TheModel().nodes.count(name)) << name;
    EXPECT_EQ(side, name.ends_with("_L_") ? "left" : name.ends_with("_R_") ? "right" : "none");
    EXPECT_FALSE(part["regions"].empty()) << name;
    // A line has no single place to compare, so for meridians the node, the name's side and the
    // regions are all that is checked.
    if (part["tag"] == "meridian") continue;
    sides[side]++;
    double x = part["position"][0];
    // A point without a side must have an x of exactly 0, not just a small one.
    EXPECT_EQ(side, x > 0 ? "left" : x < 0 ? "right" : "none") << name;
    // The node's translation is in glTF's space and gets the same turn of z and the same scale as
    // the mesh points.
    auto& node = TheModel().nodes.at(name)["translation"];
    EXPECT_NEAR(glm::distance(ToVector(part["position"]),
                              Vector(node[0], node[1], -node[2].get<double>()) * 100.0),
                0, 0.01)
        << name;
  }
  EXPECT_THAT(sides, testing::ElementsAre(std::pair("left", 309), std::pair("none", 52),
                                          std::pair("right", 309)));
}

// The body faces the camera of an unturned view, and its left is on the right of the screen.
TEST(Parts, AreInTheSpaceOfTheApp) {
  std::map<std::string, Vector> places;
  for (auto& part : Table()["parts"])
    if (part.contains("position")) places[part["name"]] = ToVector(part["position"]);
  // REN_17 is on the chest and DU_11 on the back, so the front has the smaller z.
  EXPECT_LT(places.at("REN_17").z, places.at("DU_11").z);
  EXPECT_GT(places.at("ST_36_L_").x, 0);
  EXPECT_GT(places.at("DU_20").y, 170);
}

TEST(Parts, AreSeenInTheirViews) {
  Mesh skin = TheModel().Read("body")[0];
  auto& parts = Table()["parts"];
  // One char for each part lets the threads write side by side. A vector of bool packs its
  // elements into shared bytes, and writing those at once would be a data race.
  std::vector<char> isHidden(parts.size());
  Parallel(parts.size(), 8, [&](size_t i) {
    auto& part = parts[i];
    if (part["tag"] == "meridian") return;
    // The start is lifted 0.1 off the skin along the normal, so that the triangle under the point
    // does not count as hiding it.
    Vector from = ToVector(part["position"]) + ToVector(part["normal"]) * 0.1;
    Vector way = WayToCamera(part["view"]);
    for (size_t t = 0; t < skin.triangles.size() && !isHidden[i]; t += 3)
      isHidden[i] = Crosses(skin, t, from, way);
  });
  for (size_t i = 0; i < parts.size(); i++) {
    auto& view = parts[i]["view"];
    std::string name = parts[i]["name"];
    EXPECT_FALSE(isHidden[i]) << name;
    EXPECT_LE(std::abs(view["rotation"][0].get<double>()), 80) << name;
    EXPECT_EQ(view["distance"], 0) << name;
    // With this field of view the limit of 700 allows a frustum height of just under 247.
    EXPECT_LT(glm::length(WayToCamera(view)), farthest) << name;
    if (parts[i].contains("position"))
      EXPECT_NEAR(glm::distance(ToVector(view["position"]), ToVector(parts[i]["position"])), 0, 0.1)
          << name;
  }
}

TEST(Lines, StayOnTheSkin) {
  Body body = ReadBody(ProjectFolder() + "/assets/body/body.txt");
  int lines = 0;
  for (auto& part : Table()["parts"]) {
    if (part["tag"] != "meridian") continue;
    lines++;
    for (auto& piece : TheModel().Read(part["name"])) {
      for (size_t i = 0; i < piece.points.size(); i++) {
        Vector at = piece.points[i];
        // The body's function has z the other way round, so the sign is turned back. Its value is
        // 0 on the surface.
        EXPECT_NEAR(body({at.x, at.y, -at.z}), 0, 0.05) << part["name"] << " at " << at.y;
        // Neighbors within a piece must be less than 1 apart, so a line cannot jump. Between two
        // pieces a gap is allowed.
        if (i > 0) EXPECT_LT(glm::distance(at, piece.points[i - 1]), 1) << part["name"];
      }
    }
  }
  // Twelve meridians on both sides and the two on the midline make 26.
  EXPECT_EQ(lines, 26);
}
