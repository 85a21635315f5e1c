/*
 * Builds the whole skin from its left half, derives two simpler levels and stores everything in a
 * binary file. The constructor makes the vertices, checks them for folds, mirrors them,
 * simplifies, and finally renumbers. All three index lists share one vertex array, so any
 * renumbering must reach each of them. Save and Load rely on the same order of lists and the same
 * memory layout of SkinVertex, so a change to either makes existing files unusable.
 */
#include "skin.h"

#include <fstream>
#include <map>
#include <meshoptimizer.h>
#include <sstream>
#include <stdexcept>

#include "parallel.h"
#include "tools/write_file.h"

namespace {

constexpr size_t coarseTriangles = 55'000, colliderTriangles = 12'000;

SkinVertex MakeVertex(const Body& body, const Vector& point) {
  Vector normal = body.Gradient(point);
  // Both halves share the vertices in the mirror plane, so a normal leaning to one side would show
  // as a seam.
  if (point.x == 0) normal.x = 0;
  normal = Unit(normal);
  auto byte = [](double part) { return uint8_t(std::clamp(part, 0.0, 1.0) * 255 + 0.5); };
  auto floats = [](const Vector& v) { return std::array{float(v.x), float(v.y), float(v.z)}; };
  uint8_t ambient = byte(body.Ambient(point, normal));
  Vector colour = body.Colour(point);
  return {floats(point / 100.0),
          floats(normal),
          {ambient, ambient, ambient, 255},
          {byte(colour.x), byte(colour.y), byte(colour.z), 255}};
}

// Fewer triangles on the same vertices. Colour and light count like relief of the given depth in
// metres, so that the edges of hair, brows and lips stay.
std::vector<uint32_t> Simplify(const std::vector<SkinVertex>& vertices,
                               const std::vector<uint32_t>& triangles, size_t count,
                               float toneDepth) {
  std::vector<glm::vec3> points;
  for (auto& vertex : vertices) {
    auto [x, y, z] = vertex.position;
    auto [nx, ny, nz] = vertex.normal;
    // The tone reaches about 1.5, so a depth of 0.006 shifts a point by up to 9 mm along its
    // normal. A depth of 0 leaves the pure shape.
    float tone = float(vertex.colour[1] + vertex.ambient[0] / 2) / 255;
    points.push_back(glm::vec3(x, y, z) + glm::vec3(nx, ny, nz) * (tone * toneDepth));
  }
  // The library needs room for all the old indices. It returns how many it wrote, which may exceed
  // the target if the error limit of 0.05 stops it earlier.
  std::vector<uint32_t> simple(triangles.size());
  simple.resize(meshopt_simplify(simple.data(), triangles.data(), triangles.size(), &points[0].x,
                                 points.size(), sizeof(glm::vec3), count * 3, 0.05f, 0, nullptr));
  return simple;
}

// A triangle counts as folded when the normals of all three corners point against its own. One
// agreeing corner is enough to pass, as happens at sharp creases.
void Check(const HalfMesh& half, const std::vector<SkinVertex>& vertices) {
  for (auto& triangle : half.triangles) {
    Vector normal = half.Normal(triangle);
    bool inward = std::all_of(triangle.begin(), triangle.end(), [&](int point) {
      auto [x, y, z] = vertices[point].normal;
      return glm::dot(normal, Vector(x, y, z)) < 0;
    });
    if (!inward) continue;
    Vector at = half.points[triangle[0]];
    throw std::runtime_error("the skin is folded at " + std::to_string(at.x) + ' ' +
                             std::to_string(at.y) + ' ' + std::to_string(at.z));
  }
}

// Writes the count as 64 bits and then the raw memory, so T must be trivially copyable.
template <typename T>
void Write(std::ostream& out, const std::vector<T>& list) {
  uint64_t count = list.size();
  out.write(reinterpret_cast<const char*>(&count), sizeof count);
  out.write(reinterpret_cast<const char*>(list.data()), std::streamsize(count * sizeof(T)));
}

template <typename T>
void Read(std::ifstream& in, std::vector<T>& list) {
  // If the stream has already failed, the count stays 0 and the list becomes empty; Load reports
  // the failure at the end.
  uint64_t count = 0;
  in.read(reinterpret_cast<char*>(&count), sizeof count);
  list.resize(count);
  in.read(reinterpret_cast<char*>(list.data()), std::streamsize(count * sizeof(T)));
}

}  // namespace

Skin::Skin(const Body& body, const HalfMesh& half) : vertices(half.points.size()) {
  Parallel(vertices.size(), 256, [&](size_t i) { vertices[i] = MakeVertex(body, half.points[i]); });
  // Must come before mirroring, while vertices and half.points still have the same indices.
  Check(half, vertices);

  std::vector<uint32_t> mirrored(vertices.size());
  for (uint32_t i = 0, count = uint32_t(vertices.size()); i < count; i++) {
    mirrored[i] = i;
    // A point in the plane is its own mirror image, which joins the halves without a gap. This
    // needs an x of exactly 0.
    if (half.points[i].x == 0) continue;
    mirrored[i] = uint32_t(vertices.size());
    SkinVertex other = vertices[i];
    other.position[0] *= -1;
    other.normal[0] *= -1;
    vertices.push_back(other);
  }
  // The mirrored triangle swaps b and c, because mirroring reverses the winding and it would
  // otherwise face inwards.
  for (auto& [a, b, c] : half.triangles)
    for (uint32_t corner :
         {uint32_t(a), uint32_t(b), uint32_t(c), mirrored[a], mirrored[c], mirrored[b]})
      fine.push_back(corner);
  coarse = Simplify(vertices, fine, coarseTriangles, 0.006f);
  // Starting from the coarse level means the collider uses a subset of that level's vertices.
  collider = Simplify(vertices, coarse, colliderTriangles, 0);
  for (auto* level : {&fine, &coarse, &collider}) {
    // Checked for each level, since simplifying could open the surface as well.
    if (size_t open = CountOpenEdges(*level))
      throw std::runtime_error("the skin has " + std::to_string(open) + " open edges");
    meshopt_optimizeVertexCache(level->data(), level->data(), level->size(), vertices.size());
  }

  // Vertices are renumbered in the order of first use. With the collider first and the fine level
  // last, each simpler level finds its vertices at the front of the array.
  std::vector<uint32_t> order(collider), places(vertices.size());
  order.insert(order.end(), coarse.begin(), coarse.end());
  order.insert(order.end(), fine.begin(), fine.end());
  meshopt_optimizeVertexFetchRemap(places.data(), order.data(), order.size(), vertices.size());
  meshopt_remapVertexBuffer(vertices.data(), vertices.data(), vertices.size(), sizeof(SkinVertex),
                            places.data());
  for (auto* level : {&fine, &coarse, &collider})
    meshopt_remapIndexBuffer(level->data(), level->data(), level->size(), places.data());
}

void Skin::Save(const std::string& file) const {
  std::ostringstream out;
  Write(out, vertices);
  for (auto* level : {&fine, &coarse, &collider}) Write(out, *level);
  WriteFile(file, out.view());
}

Skin Skin::Load(const std::string& file) {
  std::ifstream in(file, std::ios::binary);
  Skin skin;
  Read(in, skin.vertices);
  for (auto* level : {&skin.fine, &skin.coarse, &skin.collider}) Read(in, *level);
  // A failed read makes later ones fail, so one test covers the file that does not open and the
  // one that ends too early.
  if (!in) throw std::runtime_error("cannot read " + file);
  return skin;
}

// In a closed surface with consistent winding, each edge is used equally often in both directions.
// A single triangle gives 3, a closed tetrahedron 0. If both directions occur but unequally often,
// the edge counts twice.
size_t CountOpenEdges(const std::vector<uint32_t>& triangles) {
  std::map<std::pair<uint32_t, uint32_t>, int> directed;
  for (size_t i = 0; i < triangles.size(); i += 3)
    for (int c = 0; c < 3; c++) directed[{triangles[i + c], triangles[i + (c + 1) % 3]}]++;
  size_t open = 0;
  for (auto& [edge, count] : directed) {
    auto opposite = directed.find({edge.second, edge.first});
    open += opposite == directed.end() || opposite->second != count;
  }
  return open;
}
