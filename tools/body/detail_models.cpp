/*
 * Writes a closer model of the hand, the foot and the head, each to a file of its own. Plans sets
 * where the skin is cut; ModelWriter takes the piece on the seed's side, adds a collider and
 * sometimes a stand, then hangs on it the points and lines that lie on that piece. Its constructor
 * prepares the cut piece that AddPoint and AddFlow test places against, and Save must come last,
 * as it ties the gathered nodes together. The geometry is moved into the plan's frame, with the
 * cut at y = 0.
 */
#include "detail_models.h"

#include <meshoptimizer.h>
#include <numbers>

#include "gltf.h"
#include "piece.h"

namespace {

using Json = Gltf::Json;
constexpr double pi = std::numbers::pi;

// Colours are linear, lengths in centimetres.
const Vector standColour(0.13, 0.075, 0.045);  // also of the lid on the cut
constexpr double standRim = 1.6, standHeight = 1.5, standRounding = 0.35;
constexpr double bandWidth = 0.28, bandHeight = 0.1, stripeLength = 1.8;
constexpr double onSkin = 1.2;  // farther from its corners, a place is not on a piece
constexpr size_t colliderTriangles = 5000;
// The part of the opening view that a model takes: labels stand beside it, bars above and below.
constexpr double freeWidth = 0.63, freeHeight = 0.77;

struct Plan {
  std::string name;
  Frame frame;  // its plane y = 0 is the cut
  Vector seed;
  bool hasStand;       // a foot has none, since it would hide the sole
  double pitch, turn;  // of the view: degrees above the model, and to its left
};

// up is followed exactly, front just roughly: it is straightened to stand square on up, so the two
// must not be parallel.
Frame Upright(const Vector& origin, const Vector& up, const Vector& front) {
  const Vector along = Unit(up), lateral = Unit(glm::cross(along, front));
  return {origin, lateral, along, glm::cross(lateral, along)};
}

std::vector<Plan> Plans(const Atlas& atlas) {
  const Vector palmSide = atlas.Find("wrist crease, middle"),
               back = atlas.Find("back of the wrist");
  const Vector wrist = (palmSide + back) / 2.0;
  const Vector elbow =
      (atlas.Find("middle of the elbow crease") + atlas.Find("point of the elbow")) / 2.0;
  const Vector forearm = Unit(wrist - elbow);
  const Vector ankle = atlas.Find("front of the ankle"), larynx = atlas.Find("larynx");
  // forearm points to the hand, so the cut lies 4.6 cm on the elbow's side of the wrist and the
  // hand stands above it.
  return {{"hand", Upright(wrist - forearm * 4.6, forearm, back - palmSide), atlas.Find("P_8"),
           true, 8, 0},
          {"foot", {ankle + Vector(0, 4.2, 0)}, atlas.Find("KID_1"), false, 30, 52},
          {"head", {{0, larynx.y + 0.6, 0}}, atlas.Find("DU_20"), true, 10, 46}};
}

// A round plate with a soft edge below the cut.
Piece MakeStand(const Piece& piece) {
  constexpr uint32_t sides = 96, edgeSteps = 6;
  Box cut;
  // Corners of the cut lie at height 0; they tell how wide the plate must be.
  for (uint32_t i = 0; i < piece.vertices.size(); i++)
    if (std::abs(piece.At(i).y) < 1e-3) cut.Add(piece.At(i));
  const Vector middle = (cut.low + cut.high) / 2.0;
  const double radius = std::max(cut.high.x - middle.x, cut.high.z - middle.z) + standRim;

  Piece stand;
  const auto addRing = [&](double away, double height, double slope) {
    // The last corner repeats the first, which closes the ring.
    for (uint32_t side = 0; side <= sides; side++) {
      const Vector out(std::sin(2 * pi * side / sides), 0, std::cos(2 * pi * side / sides));
      stand.Add(middle + out * away + Vector(0, height, 0),
                out * std::cos(slope) + Vector(0, std::sin(slope), 0), standColour);
    }
    if (stand.vertices.size() > sides + 1) stand.JoinRows(sides + 1);
  };
  const auto addEdge = [&](double height, double firstSlope) {
    // A quarter circle about a centre one rounding further in. From -90 degrees it goes from
    // radius - 0.35 out to radius while rising by 0.35.
    for (uint32_t step = 0; step <= edgeSteps; step++) {
      const double slope = firstSlope + pi / 2 * step / edgeSteps;
      addRing(radius + standRounding * (std::cos(slope) - 1),
              height + standRounding * std::sin(slope), slope);
    }
  };
  // From the middle of the underside out, up the rim and back to the middle of the top. A ring is
  // joined to the one before, so this order makes the shape.
  addRing(0, -standHeight, -pi / 2);
  addEdge(standRounding - standHeight, -pi / 2);
  addEdge(-standRounding, 0);
  addRing(0, 0, pi / 2);
  return stand;
}

// A meridian as a low ridge on the skin.
struct Band : Piece {
  std::vector<glm::vec2> texturePlaces;

  void AddStretch(const std::vector<Vector>& line, const Body& body, const Frame& frame) {
    constexpr uint32_t across = 7;
    double length = 0;
    for (size_t i = 0; line.size() > 1 && i < line.size(); i++) {
      const Vector before = line[i > 0 ? i - 1 : 0], after = line[std::min(i + 1, line.size() - 1)];
      length += glm::distance(before, line[i]);
      // Three normals are blended so that the ridge doesn't twist sharply on uneven skin.
      const Vector up = Unit(body.Normal(before) + body.Normal(line[i]) + body.Normal(after));
      const Vector left = Unit(glm::cross(up, after - before));
      for (uint32_t k = 0; k < across; k++) {
        // The arch spans 216 degrees, from -108 to 108, so its two edges dip about 0.03 below the
        // line, which sinks them into the skin.
        const double share = double(k) / (across - 1), angle = (share - 0.5) * pi * 1.2;
        const Vector aside = left * std::sin(angle), above = up * std::cos(angle);
        Add(frame.In(line[i] - aside * (bandWidth / 2) + above * bandHeight),
            frame.In(frame.origin + Unit(up + above - aside)), Vector(1));
        // The first coordinate grows by 1 for 1.8 cm of line, so after 3.6 cm it is 2. It starts
        // afresh with a new stretch.
        texturePlaces.emplace_back(length / stripeLength, share);
      }
      if (i > 0) JoinRows(across);
    }
  }
};

class ModelWriter {
 public:
  ModelWriter(const Plan& plan, const Skin& skin, const Body& body)
      : plan_(plan), body_(body), piece_(CutPiece(skin, plan.frame, plan.seed, standColour)) {
    AddSkin();
    if (plan.hasStand) AddStand();
  }

  void AddPoint(const Part& part) {
    if (!Holds(part.at)) return;
    const Frame& frame = plan_.frame;
    Json node = Gltf::Place(part.name, frame.In(part.at), frame.In(frame.origin + part.normal));
    node["extras"]["point"] = {{"key", part.key}, {"labelled", part.side != "right"}};
    children_.push_back(gltf_.AddNode(node));
  }

  void AddFlow(const Part& part) {
    Band band;
    for (auto& course : part.course)
      for (auto& stretch : StretchesOn(course)) band.AddStretch(stretch, body_, plan_.frame);
    if (band.triangles.empty()) return;
    Json surface = SurfaceOf(band);
    surface["attributes"]["TEXCOORD_0"] = gltf_.AddTexturePlaces(band.texturePlaces);
    Json node = MeshNode(part.name, surface);
    node["extras"]["flow"]["meridian"] = part.key;
    children_.push_back(gltf_.AddNode(node));
  }

  void Save(const std::string& folder) {
    const double pitch = glm::radians(plan_.pitch), turn = glm::radians(plan_.turn);
    const Vector toEye(std::sin(turn) * std::cos(pitch), std::sin(pitch),
                       std::cos(turn) * std::cos(pitch));
    View view = FrameView(outline_, toEye, 0);
    // Widens the view so that the model fills the free share: a width of 12.6 becomes 20.
    view.width /= freeWidth;
    view.height /= freeHeight;
    gltf_.AddRoot(
        {{"name", plan_.name}, {"children", children_}, {"extras", {{"view", StoredView(view)}}}});
    gltf_.Save(folder + "/" + plan_.name + "-_universal");
  }

 private:
  Json SurfaceOf(const Piece& piece) {
    return gltf_.Surface(piece.vertices, gltf_.AddCorners(piece.vertices), piece.triangles, true);
  }
  Json MeshNode(const std::string& name, const Json& surface) {
    return {{"name", name}, {"mesh", gltf_.AddMesh(Json::array({surface}))}};
  }
  void AddShape(const std::string& name, const Piece& piece,
                const std::vector<uint32_t>& collider) {
    // The collider uses the same corners but stands beside the model as a root of its own, not as
    // its child.
    const int corners = gltf_.AddCorners(piece.vertices);
    children_.push_back(gltf_.AddNode(
        MeshNode(name, gltf_.Surface(piece.vertices, corners, piece.triangles, true))));
    gltf_.AddRoot(
        MeshNode(name + "_collider", gltf_.Surface(piece.vertices, corners, collider, false)));
    for (uint32_t i = 0; i < piece.vertices.size(); i++) outline_.push_back(piece.At(i));
  }

  void AddSkin() {
    std::vector<uint32_t> simple(piece_.triangles.size());
    // The array is made as long as the input, which the simplifier may need, and then cut to what
    // it returned. That may exceed 5000 triangles if the 0.01 error limit is met first.
    simple.resize(meshopt_simplify(simple.data(), piece_.triangles.data(), piece_.triangles.size(),
                                   piece_.vertices[0].position.data(), piece_.vertices.size(),
                                   sizeof(SkinVertex), colliderTriangles * 3, 0.01f, 0, nullptr));
    AddShape("skin", piece_, simple);
  }
  void AddStand() {
    const Piece stand = MakeStand(piece_);
    AddShape("stand", stand, stand.triangles);
  }

  bool Holds(const Vector& place) const {
    const Vector at = plan_.frame.In(place);
    // Drops places beyond the cut or far off before the slow search through the corners.
    if (at.y * plan_.frame.In(plan_.seed).y <= 0 || glm::length(at) > 40) return false;
    for (uint32_t i = 0; i < piece_.vertices.size(); i++)
      if (glm::distance(piece_.At(i), at) < onSkin) return true;
    return false;
  }

  // In finer steps than on the whole body, and right up to the cut.
  std::vector<std::vector<Vector>> StretchesOn(const std::vector<Vector>& course) const {
    // Starts with one empty stretch so that back() is valid; if it stays empty, AddStretch skips
    // it.
    std::vector<std::vector<Vector>> stretches(1);
    bool wasHeld = false;
    for (size_t i = 0; i < course.size(); i++) {
      const bool isHeld = Holds(course[i]);
      if (i > 0 && isHeld && wasHeld) {
        // The middle of a chord lies off curved skin, so it is projected back.
        stretches.back().push_back(body_.Project((course[i - 1] + course[i]) / 2.0, 4));
      } else if (i > 0 && isHeld != wasHeld) {
        const double from = plan_.frame.In(course[i - 1]).y, to = plan_.frame.In(course[i]).y;
        if (isHeld) stretches.emplace_back();
        // Where the line crosses the cut it ends right on it: heights 0.3 and -0.2 give 0.3 / 0.5
        // = 0.6 of the way. Where it leaves the piece otherwise, nothing is added.
        if (from * to < 0)
          stretches.back().push_back(glm::mix(course[i - 1], course[i], from / (from - to)));
      }
      if (isHeld) stretches.back().push_back(course[i]);
      wasHeld = isHeld;
    }
    return stretches;
  }

  // Both are borrowed and must outlive the writer.
  const Plan& plan_;
  const Body& body_;
  Piece piece_;
  Gltf gltf_;
  Json children_;
  std::vector<Vector> outline_;  // all that the view has to show
};

}  // namespace

void WriteDetailModels(const std::string& folder, const Skin& skin, const std::vector<Part>& parts,
                       const Body& body, const Atlas& atlas) {
  for (const Plan& plan : Plans(atlas)) {
    ModelWriter writer(plan, skin, body);
    for (auto& part : parts) part.IsLine() ? writer.AddFlow(part) : writer.AddPoint(part);
    writer.Save(folder);
  }
}
