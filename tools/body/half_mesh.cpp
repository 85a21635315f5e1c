/*
 * Turns the body's signed distance into a triangle mesh of the half with x from 0 up, open along
 * the plane x = 0. MakeHalfMesh first cuts the surface out of a regular grid and drops loose
 * pieces, then repeats rounds that split long edges, merge short ones, flip badly placed ones and
 * slide the points along the skin. The passes hand on nothing but the mesh; each finds the edges
 * or rim it needs anew, since the pass before may have changed points or triangles. Triangles keep
 * their winding throughout, so that their normals point out of the body.
 */
#include "half_mesh.h"

#include <iostream>
#include <map>
#include <numbers>
#include <unordered_map>

#include "parallel.h"

namespace {

using Triangle = HalfMesh::Triangle;
using Key = uint64_t;

// The smaller index goes into the upper half, so both directions give one key: (5, 2) and (2, 5)
// become 2 << 32 | 5.
Key EdgeKey(Key a, Key b) { return a < b ? a << 32 | b : b << 32 | a; }
int FirstEnd(Key edge) { return int(edge >> 32); }
int SecondEnd(Key edge) { return int(uint32_t(edge)); }

struct Edge {
  Key key;
  int triangle;
};

// Every edge once for each triangle at it, sorted.
std::vector<Edge> Edges(const HalfMesh& mesh) {
  std::vector<Edge> edges;
  edges.reserve(mesh.triangles.size() * 3);
  for (int t = 0; t < int(mesh.triangles.size()); t++)
    for (int c = 0; c < 3; c++)
      edges.push_back({EdgeKey(mesh.triangles[t][c], mesh.triangles[t][(c + 1) % 3]), t});
  // Entries of one edge become neighbours, which Rim, Split and Flip rely on. The triangle breaks
  // ties, so the order is the same in each run.
  std::sort(edges.begin(), edges.end(), [](const Edge& a, const Edge& b) {
    return a.key != b.key ? a.key < b.key : a.triangle < b.triangle;
  });
  return edges;
}

std::vector<char> Rim(const HalfMesh& mesh) {
  std::vector<char> rim(mesh.points.size());
  auto edges = Edges(mesh);
  // From i to next runs one edge. A run of one entry has a triangle on one side only, so both its
  // ends lie on the rim.
  for (size_t i = 0, next; i < edges.size(); i = next) {
    for (next = i + 1; next < edges.size() && edges[next].key == edges[i].key;) next++;
    if (next == i + 1) rim[FirstEnd(edges[i].key)] = rim[SecondEnd(edges[i].key)] = 1;
  }
  return rim;
}

// Marching tetrahedra on a grid, block by block.
class Polygoniser {
 public:
  Polygoniser(const Body& body, double step) : body_(body), step_(step) {}

  HalfMesh Run() {
    parts_.resize(size_t(Blocks(width)) * Blocks(height) * Blocks(depth));
    Parallel(parts_.size(), 4, [&](size_t block) { March(block); });

    HalfMesh mesh;
    std::unordered_map<Key, int> known;
    for (auto& part : parts_)
      for (size_t i = 0; i < part.size(); i += 3) {
        Triangle triangle;
        for (int c = 0; c < 3; c++) {
          // Neighbouring tetrahedra and blocks name a crossing by the same grid edge, so they get
          // one shared point and the mesh has no seams.
          auto [place, isNew] = known.try_emplace(part[i + c].gridEdge, int(mesh.points.size()));
          if (isNew) mesh.points.push_back(part[i + c].at);
          triangle[c] = place->second;
        }
        auto [a, b, c] = triangle;
        if (a != b && b != c && c != a) mesh.triangles.push_back(triangle);
      }
    return mesh;
  }

 private:
  static constexpr int block = 12;
  static constexpr double width = 54, height = 179, depth = 44;

  struct Corner {
    Key gridEdge;
    Vector at;
  };
  struct GridPoint {
    Key id;
    int place;  // Which corner of its cube, in bits.
    double distance;
    Vector at;
  };

  const Body& body_;
  double step_;
  std::vector<std::vector<Corner>> parts_;

  int Blocks(double size) const { return int(size / step_) / block + 1; }
  Vector At(int x, int y, int z) const {
    // x starts at exactly 0, so the surface ends there in an open rim on the middle plane.
    return Vector(0, -1.03, -18.07) + Vector(x, y, z) * step_;
  }

  void March(size_t index) {
    int across = Blocks(width), up = Blocks(height);
    // Undoes index = (z * up + y) * across + x: with 19 across and 60 up, block 1200 is x 3, y 3,
    // z 1.
    int x0 = int(index % across) * block, y0 = int(index / across % up) * block;
    int z0 = int(index / across / up) * block;
    Vector middle = At(x0 + block / 2, y0 + block / 2, z0 + block / 2);
    // No corner is farther from the middle than 0.87 * block * step, so a block beyond 1.5 cannot
    // hold skin unless the distance is overstated by more than about 1.7 times.
    if (std::abs(body_(middle)) > 1.5 * block * step_) return;

    constexpr int side = block + 1;
    std::vector<double> distances(side * side * side);
    auto distance = [&](int x, int y, int z) -> double& {
      return distances[(z * side + y) * side + x];
    };
    for (int z = 0; z < side; z++)
      for (int y = 0; y < side; y++)
        for (int x = 0; x < side; x++) distance(x, y, z) = body_(At(x0 + x, y0 + y, z0 + z));

    // Bits 1, 2 and 4 of a corner are its steps in x, y and z. All six share the diagonal from 0
    // to 7, and cubes side by side split their common face along the same diagonal, so no cracks
    // open.
    static const int tetrahedra[6][4] = {{0, 1, 3, 7}, {0, 3, 2, 7}, {0, 2, 6, 7},
                                         {0, 6, 4, 7}, {0, 4, 5, 7}, {0, 5, 1, 7}};
    const Key rows = Key(up) * block + 1, columns = Key(across) * block + 1;
    for (int z = 0; z < block; z++)
      for (int y = 0; y < block; y++)
        for (int x = 0; x < block; x++)
          for (auto& tetrahedron : tetrahedra) {
            std::array<GridPoint, 4> points;
            for (int c = 0; c < 4; c++) {
              int place = tetrahedron[c];
              int px = x + (place & 1), py = y + (place >> 1 & 1), pz = z + (place >> 2);
              points[c] = {(Key(z0 + pz) * rows + (y0 + py)) * columns + (x0 + px), place,
                           distance(px, py, pz), At(x0 + px, y0 + py, z0 + pz)};
            }
            Cross(points, parts_[index]);
          }
  }

  // One or two triangles where the skin crosses a tetrahedron.
  static void Cross(std::array<GridPoint, 4>& points, std::vector<Corner>& part) {
    auto outside = std::partition(points.begin(), points.end(),
                                  [](auto& point) { return point.distance < 0; });
    auto inner = outside - points.begin();
    if (inner == 0 || inner == 4) return;
    // The partition puts inside points first, and a distance of exactly 0 counts as outside. With
    // 1 to 3 points inside, the first is inside and the last outside, which tells add which way a
    // triangle has to face.
    Vector outward = points[3].at - points[0].at;
    auto add = [&](Corner a, Corner b, Corner c) {
      if (glm::dot(glm::cross(b.at - a.at, c.at - a.at), outward) < 0) std::swap(b, c);
      part.insert(part.end(), {a, b, c});
    };
    auto& [p, q, r, s] = points;
    if (inner == 1) return add(Between(p, q), Between(p, r), Between(p, s));
    if (inner == 3) return add(Between(p, s), Between(q, s), Between(r, s));
    // Each crossing shares a grid point with the next, so a, b, c, d go round the four-sided cut
    // and a to c is a diagonal.
    Corner a = Between(p, r), b = Between(p, s), c = Between(q, s), d = Between(q, r);
    add(a, b, c);
    add(a, c, d);
  }

  static Corner Between(const GridPoint& one, const GridPoint& other) {
    // Both ends are put in a fixed order, so that each tetrahedron at the edge computes the same
    // key.
    auto [a, b] = one.id < other.id ? std::tie(one, other) : std::tie(other, one);
    // Distances -0.1 and 0.3 give 0.25. The signs differ, so the divisor is not 0. The limits keep
    // crossings of different edges from falling together on a grid point.
    double place = std::clamp(a.distance / (a.distance - b.distance), 0.02, 0.98);
    return {a.id * 8 + Key(a.place ^ b.place), a.at + (b.at - a.at) * place};
  }
};

void KeepLargestPiece(HalfMesh& mesh) {
  std::vector<int> parent(mesh.points.size());
  for (size_t i = 0; i < parent.size(); i++) parent[i] = int(i);
  auto root = [&](int a) {
    while (parent[a] != a) a = parent[a] = parent[parent[a]];
    return a;
  };
  for (auto& [a, b, c] : mesh.triangles) {
    parent[root(a)] = root(b);
    parent[root(b)] = root(c);
  }
  std::map<int, int> sizes;
  for (auto& triangle : mesh.triangles) sizes[root(triangle[0])]++;
  auto smaller = [](auto& a, auto& b) { return a.second < b.second; };
  int largest = std::max_element(sizes.begin(), sizes.end(), smaller)->first;
  if (sizes.size() > 1) std::cerr << "dropped " << sizes.size() - 1 << " loose pieces\n";
  // Points of dropped pieces stay in the list until Merger rebuilds it.
  std::erase_if(mesh.triangles, [&](auto& triangle) { return root(triangle[0]) != largest; });
}

// Halves all long edges at once.
void Split(HalfMesh& mesh, const Body& body) {
  auto edges = Edges(mesh);
  std::vector<Key> keys;
  for (auto& edge : edges)
    if (keys.empty() || keys.back() != edge.key) keys.push_back(edge.key);
  std::vector<char> isLong(keys.size());
  Parallel(keys.size(), 256, [&](size_t i) {
    Vector a = mesh.points[FirstEnd(keys[i])], b = mesh.points[SecondEnd(keys[i])];
    isLong[i] = glm::length(a - b) > 1.35 * body.EdgeLength((a + b) * 0.5);
  });
  std::unordered_map<Key, int> middles;
  for (size_t i = 0; i < keys.size(); i++) {
    if (!isLong[i]) continue;
    // Neighbours find the same middle by the key, so no gap opens between them. It lies on the
    // chord until Relax puts it on the skin.
    middles[keys[i]] = int(mesh.points.size());
    Vector middle = (mesh.points[FirstEnd(keys[i])] + mesh.points[SecondEnd(keys[i])]) * 0.5;
    mesh.points.push_back(middle);
  }

  std::vector<Triangle> finer;
  auto add = [&](std::initializer_list<Triangle> pieces) { finer.insert(finer.end(), pieces); };
  for (auto& triangle : mesh.triangles) {
    int halves[3], count = 0;
    for (int c = 0; c < 3; c++) {
      auto middle = middles.find(EdgeKey(triangle[c], triangle[(c + 1) % 3]));
      halves[c] = middle == middles.end() ? -1 : middle->second;
      count += halves[c] >= 0;
    }
    if (count == 0) add({triangle});
    if (count == 3)
      add({{triangle[0], halves[0], halves[2]},
           {halves[0], triangle[1], halves[1]},
           {halves[2], halves[1], triangle[2]},
           {halves[0], halves[1], halves[2]}});
    for (int c = 0; c < 3; c++) {
      int a = triangle[c], b = triangle[(c + 1) % 3], d = triangle[(c + 2) % 3];
      int ab = halves[c], bd = halves[(c + 1) % 3];
      if (count == 1 && ab >= 0) add({{a, ab, d}, {ab, b, d}});
      // Exactly one c fits: corner b, between the split sides, is cut off, and the remaining
      // four-sided piece is divided from a to bd.
      if (count == 2 && ab >= 0 && bd >= 0) add({{ab, b, bd}, {a, ab, bd}, {a, bd, d}});
    }
  }
  mesh.triangles = finer;
}

// Merges the ends of short edges, one after the other.
class Merger {
 public:
  Merger(HalfMesh& mesh, const Body& body)
      : mesh_(mesh),
        body_(body),
        rim_(Rim(mesh)),
        at_(mesh.points.size()),
        gone_(mesh.triangles.size()) {
    for (int t = 0; t < int(mesh.triangles.size()); t++)
      for (int point : mesh.triangles[t]) at_[point].push_back(t);
  }

  void Run() {
    auto& triangles = mesh_.triangles;
    for (int t = 0; t < int(triangles.size()); t++)
      for (int c = 0; c < 3 && !gone_[t]; c++) Try(triangles[t][c], triangles[t][(c + 1) % 3]);

    HalfMesh merged;
    std::vector<int> place(mesh_.points.size(), -1);
    for (int t = 0; t < int(triangles.size()); t++) {
      if (gone_[t]) continue;
      for (int& point : triangles[t]) {
        // Numbers points by first use, so those in no remaining triangle drop out.
        if (place[point] < 0) {
          place[point] = int(merged.points.size());
          merged.points.push_back(mesh_.points[point]);
        }
        point = place[point];
      }
      merged.triangles.push_back(triangles[t]);
    }
    mesh_ = std::move(merged);
  }

 private:
  HalfMesh& mesh_;
  const Body& body_;
  std::vector<char> rim_;
  std::vector<std::vector<int>> at_;  // The triangles at each point.
  std::vector<char> gone_;

  static bool Has(const Triangle& triangle, int point) {
    return std::find(triangle.begin(), triangle.end(), point) != triangle.end();
  }

  std::vector<int> Neighbours(int point) const {
    std::vector<int> around;
    for (int t : at_[point])
      for (int other : mesh_.triangles[t])
        if (other != point) around.push_back(other);
    std::sort(around.begin(), around.end());
    around.erase(std::unique(around.begin(), around.end()), around.end());
    return around;
  }

  void Try(int a, int b) {
    Vector middle = (mesh_.points[a] + mesh_.points[b]) * 0.5;
    double wanted = body_.EdgeLength(middle);
    if (glm::length(mesh_.points[a] - mesh_.points[b]) > 0.75 * wanted) return;
    auto shared = std::count_if(at_[a].begin(), at_[a].end(),
                                [&](int t) { return Has(mesh_.triangles[t], b); });
    // An inner edge between two rim points has two triangles; merging it would pinch the opening
    // together.
    if (rim_[a] && rim_[b] && shared != 1) return;
    auto aroundA = Neighbours(a), aroundB = Neighbours(b);
    std::vector<int> both;
    std::set_intersection(aroundA.begin(), aroundA.end(), aroundB.begin(), aroundB.end(),
                          std::back_inserter(both));
    // Each triangle at the edge gives one common neighbour. One more means three edges in a ring
    // without a triangle, which merging would fold flat.
    if (std::ssize(both) != shared) return;  // It would pinch the surface.

    // A rim point keeps its place when merged with an inner one, so the rim stays on its plane.
    Vector to = rim_[a] == rim_[b] ? middle : mesh_.points[rim_[a] ? a : b];
    if (!StaysGood(a, b, to, wanted) || !StaysGood(b, a, to, wanted)) return;
    for (int t : at_[b]) {
      auto& triangle = mesh_.triangles[t];
      if (Has(triangle, a)) {
        gone_[t] = 1;
        // b is left out because the loop runs over at_[b], which is cleared afterwards.
        for (int point : triangle)
          if (point != b) std::erase(at_[point], t);
      } else {
        std::replace(triangle.begin(), triangle.end(), b, a);
        at_[a].push_back(t);
      }
    }
    at_[b].clear();
    mesh_.points[a] = to;
    rim_[a] |= rim_[b];
  }

  // Whether no triangle turns over or grows long when the point moves.
  bool StaysGood(int moved, int other, const Vector& to, double wanted) const {
    for (int t : at_[moved]) {
      auto& triangle = mesh_.triangles[t];
      if (Has(triangle, other)) continue;
      std::array<Vector, 3> corners;
      for (int c = 0; c < 3; c++) {
        bool moves = triangle[c] == moved;
        corners[c] = moves ? to : mesh_.points[triangle[c]];
        if (!moves && glm::length(to - corners[c]) > 1.3 * wanted) return false;
      }
      Vector before = mesh_.Normal(triangle);
      Vector after = glm::cross(corners[1] - corners[0], corners[2] - corners[0]);
      // The normal may turn by about 72 degrees at most, where the cosine is 0.3. A triangle
      // without area fails too, because 0 <= 0.
      if (glm::dot(after, before) <= 0.3 * glm::length(after) * glm::length(before)) return false;
    }
    return true;
  }
};

// Turns edges that face two wide angles.
void Flip(HalfMesh& mesh) {
  auto edges = Edges(mesh);
  std::vector<char> busy(mesh.triangles.size());
  std::unordered_map<Key, int> added;
  // The sorted list stays as it was at the start, so edges made since are looked up in added.
  // Edges that are gone still count, which at worst skips a flip.
  auto exists = [&](Key key) {
    auto found = std::lower_bound(edges.begin(), edges.end(), key,
                                  [](const Edge& edge, Key wanted) { return edge.key < wanted; });
    return (found != edges.end() && found->key == key) || added.count(key) > 0;
  };
  for (size_t i = 0; i + 1 < edges.size(); i++) {
    auto [key, one] = edges[i];
    auto [sameKey, other] = edges[i + 1];
    if (key != sameKey || busy[one] || busy[other]) continue;
    int a = FirstEnd(key), b = SecondEnd(key);
    Triangle &s = mesh.triangles[one], &t = mesh.triangles[other];
    int c = s[0] + s[1] + s[2] - a - b, d = t[0] + t[1] + t[2] - a - b;
    auto angle = [&](int point) {
      Vector toA = mesh.points[a] - mesh.points[point], toB = mesh.points[b] - mesh.points[point];
      return std::atan2(glm::length(glm::cross(toA, toB)), glm::dot(toA, toB));
    };
    // The 0.02 keeps an edge from turning back and forth when both diagonals are about equally
    // good. An edge from c to d that exists already would end up with too many triangles.
    if (angle(c) + angle(d) < std::numbers::pi + 0.02 || exists(EdgeKey(c, d))) continue;
    // Makes s run from a to b, so that x and y keep the winding.
    if (s[(std::find(s.begin(), s.end(), a) - s.begin() + 1) % 3] != b) std::swap(a, b);
    Triangle x{a, d, c}, y{d, b, c};
    Vector normal = mesh.Normal(s) + mesh.Normal(t);
    auto turnsAway = [&](const Triangle& triangle) {
      Vector own = mesh.Normal(triangle);
      return glm::dot(own, normal) < 0.5 * glm::length(own) * glm::length(normal);
    };
    if (turnsAway(x) || turnsAway(y)) continue;
    // Their entries in edges are out of date now, so both rest until the next call.
    busy[one] = busy[other] = 1;
    s = x;
    t = y;
    added[EdgeKey(c, d)] = 1;
  }
}

// Evens out the points along the skin and puts them back onto it.
void Relax(HalfMesh& mesh, const Body& body, int steps) {
  auto rim = Rim(mesh);
  std::vector<double> edgeLengths(mesh.triangles.size());
  auto centre = [&](const Triangle& t) {
    return (mesh.points[t[0]] + mesh.points[t[1]] + mesh.points[t[2]]) / 3.0;
  };
  Parallel(mesh.triangles.size(), 256,
           [&](size_t t) { edgeLengths[t] = body.EdgeLength(centre(mesh.triangles[t])); });
  std::vector<Vector> sums(mesh.points.size(), Vector(0)), normals = sums;
  std::vector<double> weights(mesh.points.size());
  for (size_t t = 0; t < mesh.triangles.size(); t++) {
    auto& triangle = mesh.triangles[t];
    Vector normal = mesh.Normal(triangle), middle = centre(triangle);
    // Twice the area over the square of the wanted length: a doubled area of 0.5 weighs 2 where
    // 0.5 cm is wanted and 0.5 where 1 cm is, so points gather where edges should be short.
    double weight = glm::length(normal) / (edgeLengths[t] * edgeLengths[t]);
    for (int point : triangle) {
      sums[point] += middle * weight;
      weights[point] += weight;
      normals[point] += normal;
    }
  }
  Parallel(mesh.points.size(), 256, [&](size_t i) {
    Vector& point = mesh.points[i];
    Vector way = sums[i] / std::max(weights[i], 1e-12) - point, up = Unit(normals[i]);
    way -= up * glm::dot(way, up);
    point = body.Project(rim[i] ? point : point + way * 0.7, steps);
    // Rim points stay on the plane x = 0 and the others at least 0.01 away, so none of these joins
    // or crosses it.
    point.x = rim[i] ? 0 : std::max(point.x, 0.01);
  });
}

}  // namespace

Vector HalfMesh::Normal(const Triangle& triangle) const {
  // The length is twice the area, not 1: (0, 0, 0), (2, 0, 0), (0, 1, 0) give (0, 0, 2).
  auto [a, b, c] = triangle;
  return glm::cross(points[b] - points[a], points[c] - points[a]);
}

HalfMesh MakeHalfMesh(const Body& body) {
  HalfMesh mesh = Polygoniser(body, 0.25).Run();
  KeepLargestPiece(mesh);
  const int rounds = 9;
  for (int round = 1; round <= rounds; round++) {
    if (round > 1) Split(mesh, body);
    Merger(mesh, body).Run();
    // A triangle takes part in at most one flip per call, so edges close to each other need
    // several calls.
    for (int i = 0; i < 3; i++) Flip(mesh);
    // Comes last in a round, because splitting and merging leave points off the skin.
    Relax(mesh, body, round == rounds ? 3 : 1);
  }
  return mesh;
}
