/*
 * Cuts the skin at the plane y = 0 of a frame and keeps the connected part at the seed, closed by
 * a flat lid. Cutter works in the frame's coordinates: FindKept marks vertices, Clip copies the
 * triangles up to the plane and collects the rim, and Close turns the finished rim into the lid.
 * The steps must run in this order. The seed must lie off the plane, since the sign of its y
 * chooses the side.
 */
#include "piece.h"

#include <map>
#include <numeric>
#include <stdexcept>

namespace {

Vector ToVector(const std::array<float, 3>& v) { return {v[0], v[1], v[2]}; }
Vector ColourOf(const SkinVertex& v) {
  return Vector(v.colour[0], v.colour[1], v.colour[2]) / 255.0;
}

class Cutter {
 public:
  Cutter(const Skin& skin, const Frame& frame, const Vector& seed)
      : skin_(skin), frame_(frame), seed_(frame.In(seed)) {
    for (auto& vertex : skin.vertices)
      places_.push_back(frame.In(ToVector(vertex.position) * 100.0));
  }

  Piece Cut(const Vector& lidColour) {
    FindKept();
    for (size_t i = 0; i < skin_.fine.size(); i += 3) Clip(&skin_.fine[i]);
    Close(lidColour);
    return piece_;
  }

 private:
  using Edge = std::pair<uint32_t, uint32_t>;

  // A vertex exactly on the plane belongs to neither side.
  bool IsOnSeedsSide(uint32_t vertex) const { return places_[vertex].y * seed_.y > 0; }

  // The plane cuts other limbs, too.
  void FindKept() {
    // Disjoint sets: each vertex points towards the representative of its group, and find shortens
    // the path as it walks. Edges that cross the plane join nothing, so limbs that hang together
    // only beyond the cut stay separate groups.
    std::vector<uint32_t> group(places_.size());
    std::iota(group.begin(), group.end(), 0);
    const auto find = [&](uint32_t vertex) {
      while (group[vertex] != vertex) vertex = group[vertex] = group[group[vertex]];
      return vertex;
    };
    for (size_t i = 0; i < skin_.fine.size(); i++) {
      // The third corner is followed by the first: index 5 leads back to 3.
      const uint32_t a = skin_.fine[i], b = skin_.fine[i % 3 == 2 ? i - 2 : i + 1];
      if (IsOnSeedsSide(a) && IsOnSeedsSide(b)) group[find(a)] = find(b);
    }
    const auto nearest =
        std::ranges::min_element(places_, {}, [&](auto& at) { return glm::distance(at, seed_); });
    const uint32_t own = find(uint32_t(nearest - places_.begin()));
    for (uint32_t vertex = 0; vertex < places_.size(); vertex++)
      isKept_.push_back(find(vertex) == own);
  }

  // Where the plane meets an edge from a kept vertex; twice the same vertex means that vertex.
  uint32_t Corner(uint32_t from, uint32_t to) {
    // Clip passes the kept vertex first, so both triangles at an edge ask for the same key and
    // share one vertex. Without this the surface would come apart along its edges.
    if (const auto known = corners_.find({from, to}); known != corners_.end()) return known->second;
    // Two neighbours on the seed's side are always kept together, so here `to` lies on the plane
    // or beyond it and the divisor is not 0. Heights of 3 and -1 give 0.75.
    const double part = from == to ? 0 : places_[from].y / (places_[from].y - places_[to].y);
    const SkinVertex &a = skin_.vertices[from], &b = skin_.vertices[to];
    const Vector normal = Unit(glm::mix(ToVector(a.normal), ToVector(b.normal), part));
    return corners_[{from, to}] = piece_.Add(
               glm::mix(places_[from], places_[to], part), frame_.In(frame_.origin + normal),
               glm::mix(ColourOf(a), ColourOf(b), part), a.ambient[0] / 255.0);
  }

  // One kept corner leaves a triangle, two leave a quadrilateral that becomes two triangles, and
  // none leaves nothing. The outline follows the triangle's own order, so its winding stays.
  void Clip(const uint32_t* triangle) {
    std::vector<uint32_t> outline;
    Edge rim;
    for (int i = 0; i < 3; i++) {
      const uint32_t a = triangle[i], b = triangle[(i + 1) % 3];
      if (isKept_[a]) outline.push_back(Corner(a, a));
      if (isKept_[a] && !isKept_[b]) outline.push_back(rim.first = Corner(a, b));
      if (!isKept_[a] && isKept_[b]) outline.push_back(rim.second = Corner(b, a));
    }
    for (size_t i = 2; i < outline.size(); i++)
      piece_.triangles.insert(piece_.triangles.end(), {outline[0], outline[i - 1], outline[i]});
    // An uncut triangle leaves both ends at 0, while a cut one has two different corners.
    if (rim.first != rim.second) rim_.push_back(rim);
  }

  // A fan around the middle is enough for a limb or a neck.
  void Close(const Vector& colour) {
    Vector middle(0);
    for (auto& [from, to] : rim_) middle += piece_.At(from) / double(rim_.size());
    // The lid faces away from the kept part.
    const Vector normal(0, seed_.y > 0 ? -1 : 1, 0);
    const uint32_t centre = piece_.Add(middle, normal, colour);
    for (auto& [from, to] : rim_) {
      // The rim edge is taken backwards, so that the lid's winding agrees with its normal. Its
      // corners are added anew because the skin's vertices carry other normals and colours.
      const Vector a = piece_.At(to), b = piece_.At(from);
      if (glm::dot(glm::cross(a - middle, b - middle), normal) < -1e-3)
        throw std::runtime_error("a cut is not round enough to be closed");
      piece_.triangles.insert(piece_.triangles.end(), {centre, piece_.Add(a, normal, colour),
                                                       piece_.Add(b, normal, colour)});
    }
  }

  const Skin& skin_;
  Frame frame_;
  Vector seed_;
  std::vector<Vector> places_;
  std::vector<bool> isKept_;
  std::map<Edge, uint32_t> corners_;
  std::vector<Edge> rim_;
  Piece piece_;
};

}  // namespace

Vector Piece::At(uint32_t vertex) const { return ToVector(vertices[vertex].position) * 100.0; }

// Takes centimetres and stores metres. Colour and ambient must lie within 0 to 1, since the
// conversion to a byte does not clamp.
uint32_t Piece::Add(const Vector& at, const Vector& normal, const Vector& colour, double ambient) {
  const auto byte = [](double part) { return uint8_t(std::lround(part * 255)); };
  const auto floats = [](const Vector& v) {
    return std::array{float(v.x), float(v.y), float(v.z)};
  };
  vertices.push_back({floats(at / 100.0),
                      floats(normal),
                      {byte(ambient), byte(ambient), byte(ambient), 255},
                      {byte(colour.x), byte(colour.y), byte(colour.z), 255}});
  return uint32_t(vertices.size() - 1);
}

// Needs two complete rows at the end of the vertices. With rows of 3 and 6 vertices, the first
// square gives the triangles 0, 1, 3 and 3, 1, 4.
void Piece::JoinRows(uint32_t rowLength) {
  const auto end = uint32_t(vertices.size());
  for (uint32_t here = end - rowLength; here + 1 < end; here++) {
    const uint32_t before = here - rowLength;
    triangles.insert(triangles.end(), {before, before + 1, here, here, before + 1, here + 1});
  }
}

Piece CutPiece(const Skin& skin, const Frame& frame, const Vector& seed, const Vector& lidColour) {
  return Cutter(skin, frame, seed).Cut(lidColour);
}
