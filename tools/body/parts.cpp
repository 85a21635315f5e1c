/*
 * Turns the body and its atlas into a list of selectable parts and writes them with their views as
 * JSON. ListParts works out the points and lines of the left half and adds a mirrored copy of
 * whatever lies off the middle; WriteParts formats the result. Vectors stay in the model's space
 * until ToJson rounds them and flips z, so they must pass through it exactly once. Parts point
 * into the atlas's meridians, so the atlas must outlive them.
 */
#include "parts.h"

#include <nlohmann/json.hpp>
#include <numbers>
#include <sstream>

#include "parallel.h"
#include "tools/write_file.h"

namespace {

using Json = nlohmann::ordered_json;

// How much of the surroundings a view of a point shows, in centimetres.
const std::map<std::string, double> closeness{{"head", 26},  {"neck", 30}, {"hand", 24},
                                              {"foot", 28},  {"arm", 44},  {"leg", 48},
                                              {"chest", 44}, {"back", 48}, {"abdomen", 44}};
constexpr double lineMargin = 6, regionMargin = 5, bodyMargin = 8;
// The standing body takes this part of the view's height, and this part stays free above the head.
constexpr double bodyHeight = 0.77, aboveHead = 0.1;
// The part of its view that a line or a limb takes: bars cover the upper and lower edge.
constexpr double freeHeight = 0.76;
// Who looks at a limb expects to see its end, too.
const std::map<std::string, std::string> limbEnds{{"arm", "hand"}, {"leg", "foot"}};

Vector Mirror(const Vector& v) { return {-v.x, v.y, v.z}; }

// The name must contain "_L_", as ListParts ensures, because replace throws when rfind finds
// nothing. The key stays the same, so both sides share it.
Part MirrorPart(Part part) {
  part.name.replace(part.name.rfind("_L_"), 3, "_R_");
  part.side = "right";
  for (Vector* vector : {&part.at, &part.normal, &part.view.centre, &part.view.toEye})
    *vector = Mirror(*vector);
  for (auto& piece : part.course)
    for (auto& point : piece) point = Mirror(point);
  return part;
}

// A key may lie in several regions. The result is never empty, which ListParts needs to choose the
// size of a view.
std::vector<std::string> RegionsOf(const Atlas& atlas, const std::string& key) {
  std::vector<std::string> regions;
  for (auto& [region, keys] : atlas.bodyRegions)
    if (std::find(keys.begin(), keys.end(), key) != keys.end()) regions.push_back(region);
  if (regions.empty()) throw std::runtime_error(key + " lies in no region of the body");
  return regions;
}

std::vector<Vector> Joined(const std::vector<std::vector<Vector>>& course) {
  std::vector<Vector> all;
  for (auto& piece : course) all.insert(all.end(), piece.begin(), piece.end());
  return all;
}

// The app's space is left-handed, so the model is mirrored on z.
double Rounded(double number, double step) {
  double rounded = std::round(number / step) * step;
  // Multiplying by the step can leave binary noise: 3 * 0.1 is 0.30000000000000004 and becomes 0.3
  // here. Adding 0.0 turns -0 into 0. Steps below 0.0001 would be lost.
  return std::round(rounded * 1e4) / 1e4 + 0.0;
}
Json ToJson(const Vector& v, double step) {
  return {Rounded(v.x, step), Rounded(v.y, step), Rounded(-v.z, step)};
}
Json ToJson(const View& view) {
  auto degrees = [](double angle) { return Rounded(angle * 180 / std::numbers::pi, 0.1); };
  // Rounding can push a unit vector's y slightly over 1, where asin would give NaN.
  double pitch = degrees(std::asin(std::clamp(view.toEye.y, -1.0, 1.0)));
  double yaw = degrees(std::atan2(-view.toEye.x, view.toEye.z));
  // Seen straight from behind, x is 0 and its negation -0.0, for which atan2 gives -180. Both
  // signs mean the same turn, so one is stored.
  if (yaw == -180) yaw = 180;
  return {{"position", ToJson(view.centre, 0.01)},
          {"rotation", {pitch, yaw, 0}},
          {"frustum", {Rounded(view.width, 0.1), Rounded(view.height, 0.1)}},
          {"distance", 0}};
}

Json ToJson(const Part& part) {
  Json json{{"name", part.name},
            {"key", part.key},
            {"side", part.side},
            {"category", part.category},
            {"regions", part.regions},
            {"tag", part.IsLine() ? "meridian" : "acupoint"},
            {"colours", {{"light", part.meridian->light}, {"dark", part.meridian->dark}}}};
  if (!part.IsLine()) {
    json["position"] = ToJson(part.at, 0.001);
    json["normal"] = ToJson(part.normal, 0.0001);
  }
  json["view"] = ToJson(part.view);
  return json;
}

// Both views look down by some degrees.
Json FrontAndBack(View view, double pitch = 0) {
  // A pitch of 30 gives an eye direction of (0, 0.5, 0.87) for the front and (0, 0.5, -0.87) for
  // the back. Centre and size are shared.
  double up = std::sin(glm::radians(pitch)), away = std::cos(glm::radians(pitch));
  view.toEye = {0, up, away};
  Json front = ToJson(view);
  view.toEye = {0, up, -away};
  return {{"front", front}, {"back", ToJson(view)}};
}

Json BodyViews(const Body& body) {
  std::vector<Vector> places;
  for (auto& landmark : body.landmarks) {
    places.push_back(landmark.at);
    places.push_back(Mirror(landmark.at));
  }
  View view = FrameView(places, {0, 0, 1}, 0);
  // The top must be taken before the height grows. With a top and height of 170, the view becomes
  // 220.8 high and its centre lies at 170 - 220.8 * 0.4 = 81.7. Its upper edge is then at 192.1, a
  // tenth of the view above the head.
  double top = view.centre.y + view.height / 2;
  view.width += 2 * bodyMargin;
  view.height /= bodyHeight;
  view.centre.y = top - view.height * (0.5 - aboveHead);
  return FrontAndBack(view);
}

// Of two hands or arms the left one is shown, since both together would be small.
Json RegionViews(const Atlas& atlas, const std::string& region, std::vector<std::string> keys) {
  const bool isLimb = limbEnds.contains(region);
  for (auto& [other, more] : atlas.bodyRegions)
    if (isLimb && other == limbEnds.at(region)) keys.insert(keys.end(), more.begin(), more.end());
  std::vector<Vector> places;
  // The keys of the hand or foot were added above, so they are framed together with their limb.
  for (auto& key : keys) {
    places.push_back(atlas.Find(key));
    if (region != "hand" && region != "arm") places.push_back(Mirror(places.back()));
  }
  View view = FrameView(places, {0, 0, 1}, regionMargin);
  if (isLimb) view.height /= freeHeight;
  return FrontAndBack(view, region == "foot" ? 30 : 0);
}

// One record on each line.
void WriteList(std::ostream& out, const std::string& name, const Json& list) {
  // A Json that never got an element is null and has size 0, so an empty list still comes out as a
  // valid array.
  out << '"' << name << "\": [\n";
  for (size_t i = 0; i < list.size(); i++) out << list[i] << (i + 1 < list.size() ? ",\n" : "\n");
  out << ']';
}

}  // namespace

Json StoredView(const View& view) { return ToJson(view); }

std::vector<Part> ListParts(const Body& body, const Atlas& atlas) {
  // All slots exist before the threads start, points first and meridians behind them, so each call
  // of addPoint writes to its own element without a lock.
  std::vector<Part> left(atlas.points.size() + atlas.meridians.size());
  auto addPoint = [&](size_t i) {
    Part& part = left[i];
    part.key = atlas.points[i];
    part.at = atlas.Find(part.key);
    part.normal = body.Normal(part.at);
    part.regions = RegionsOf(atlas, part.key);
    // The key "AB_3" gives the code "AB". ToJson reads the colours through the meridian, so the
    // code must belong to one in the atlas.
    std::string code = part.key.substr(0, part.key.find('_'));
    part.category = code + "_points";
    for (auto& meridian : atlas.meridians)
      if (meridian.code == code) part.meridian = &meridian;
    // The closest view wins: a point in both hand (24) and arm (44) is shown at 24.
    double size = 1e9;
    for (auto& region : part.regions) size = std::min(size, closeness.at(region));
    // A direction given in the atlas takes precedence over the computed one.
    const auto view = atlas.views.find(part.key);
    part.view = {part.at, view != atlas.views.end() ? view->second : BestDirection(body, part.at),
                 size, size};
  };
  Parallel(atlas.points.size(), 4, addPoint);

  for (size_t i = 0; i < atlas.meridians.size(); i++) {
    Part& part = left[atlas.points.size() + i];
    const Meridian& meridian = atlas.meridians[i];
    part.key = meridian.code;
    part.category = part.key + "_line";
    part.meridian = &meridian;
    part.course = meridian.course;
    // The underscore keeps the code "A" from matching the key "AB_1".
    for (auto& [region, keys] : atlas.bodyRegions)
      if (std::any_of(keys.begin(), keys.end(),
                      [&](auto& key) { return key.starts_with(part.key + '_'); }))
        part.regions.push_back(region);
    auto line = Joined(part.course);
    part.view = FrameView(line, BestDirection(body, line), lineMargin);
    // A line framed at 38 cm gets a view 50 cm high.
    part.view.height /= freeHeight;
  }

  std::vector<Part> parts;
  for (Part& part : left) {
    // The test is for exactly 0, so points in the middle must not carry rounding errors. For a
    // line, the first point of its first piece decides.
    bool isMiddle = part.IsLine() ? part.course[0][0].x == 0 : part.at.x == 0;
    part.side = isMiddle ? "none" : "left";
    part.name = part.key + (isMiddle ? "" : "_L_");
    parts.push_back(part);
    // The copy follows its left part directly and takes over the finished view, mirrored rather
    // than computed again.
    if (!isMiddle) parts.push_back(MirrorPart(part));
  }
  return parts;
}

void WriteParts(const std::string& file, const std::vector<Part>& parts, const Body& body,
                const Atlas& atlas) {
  Json meridians, regions, records;
  for (auto& meridian : atlas.meridians)
    meridians.push_back({{"code", meridian.code},
                         {"colours", {{"light", meridian.light}, {"dark", meridian.dark}}}});
  for (auto& [region, keys] : atlas.bodyRegions)
    regions.push_back({{"key", region}, {"views", RegionViews(atlas, region, keys)}});
  for (auto& part : parts) records.push_back(ToJson(part));

  // The text is completed in memory first, so an exception on the way leaves an existing file
  // untouched.
  std::ostringstream out;
  out << "{\n\"body\": " << BodyViews(body) << ",\n";
  WriteList(out, "meridians", meridians);
  out << ",\n";
  WriteList(out, "regions", regions);
  out << ",\n";
  WriteList(out, "parts", records);
  out << "\n}\n";
  WriteFile(file, out.view());
}
