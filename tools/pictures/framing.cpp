#include "framing.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <map>
#include <set>

#include "body/selection/region.h"

namespace {

// Tables and sides are those of the body's left half, like its description. Shots are mirrored
// last.

// What belongs together, and how many centimetres from top to bottom the pictures show there.
struct Region {
  std::string neighbour;
  float near, wide;
};
const std::map<std::string, Region> regions{
    {"head", {"neck", 15, 42}},     {"neck", {"head", 17, 46}}, {"hand", {"arm", 16, 29}},
    {"arm", {"hand", 22, 80}},      {"foot", {"leg", 18, 56}},  {"leg", {"foot", 25, 108}},
    {"chest", {"abdomen", 21, 80}}, {"back", {"back", 15, 80}}, {"abdomen", {"chest", 15, 80}}};
// Where one would look in vain for a usual side.
const std::map<std::string, Vec3> wideSides{{"HT_1", {-30, 0, 0}},
                                            {"GB_21", {20, 180, 0}},
                                            {"GB_22", {-10, -20, 0}},
                                            {"GB_23", {-30, -40, 0}},
                                            {"SP_21", {-30, -40, 0}}};
// From near one has to see at which corner of its nail such a point lies.
const std::set<std::string> atNails{"LU_11", "LI_1",  "HT_9",  "SI_1",  "SJ_1",
                                    "SP_1",  "LIV_1", "ST_45", "GB_44", "BL_67"};
constexpr float nailCloseness = 3, nailRing = 0.5f;
// From where one sees most of a meridian, and then most of the rest.
const std::map<std::string, std::array<float, 2>> courseSides{
    {"LU", {0, -50}},   {"LI", {-70, 0}},   {"ST", {0, -50}},  {"SP", {0, 40}}, {"HT", {0, 40}},
    {"SI", {180, -90}}, {"BL", {180, -40}}, {"KID", {0, 140}}, {"P", {0, -40}}, {"SJ", {180, -90}},
    {"GB", {-90, -20}}, {"LIV", {0, 40}},   {"REN", {0, -40}}, {"DU", {180, 0}}};

constexpr float crotch = 78, legInside = 64;

// The smallest one, if it lies in several.
std::string RegionOf(const SelectionObject& point) {
  const auto& all = point.bodypartCategories;
  return (*std::ranges::min_element(
              all, {}, [](const auto& region) { return regions.at(region->name).near; }))
      ->name;
}

Transform& MarkerOf(const SelectionObject& point) {
  return point.objRenderer->object->GetTransform();
}
Vec3 ToEye(Vec3 rotation) { return RotationFromAngles(rotation) * Vec3(0, 0, -1); }

// Moves the point out of the middle, so that more of its region shows.
void ShowRegion(CamNavigationData& view, const SelectionObject& point, float most) {
  const std::string region = RegionOf(point), neighbour = regions.at(region).neighbour;
  const Quat rotation = RotationFromAngles(view.Rotation);
  const Vec3 right = rotation * Vec3(1, 0, 0), up = rotation * Vec3(0, 1, 0);
  Vec2 low(0), high(0);
  for (const auto& other : SelectionManager::Get().allSelectionObjects) {
    const bool belongs = std::ranges::any_of(other->bodypartCategories, [&](const auto& it) {
      return it->name == region || it->name == neighbour;
    });
    if (!belongs || other->visibilityTag != point.visibilityTag) continue;
    if (point.side != SelectionObjectSide::none && other->side != point.side) continue;
    const Vec3 way = MarkerOf(*other).Position() - MarkerOf(point).Position();
    const Vec2 at(glm::dot(way, right), glm::dot(way, up));
    low = glm::min(low, at), high = glm::max(high, at);
  }
  const Vec2 limit(most * view.Frustum.y);
  const Vec2 moved = glm::clamp((low + high) / 2.f, -limit, limit);
  view.Position += right * moved.x + up * moved.y;
}

// The better one knows the side and the more the skin there faces the viewer, the less it costs.
// The point's own view is the last resort.
Vec3 FindKnownSide(const SelectionObject& point, CamNavigationData view, Stage& stage) {
  const std::string region = RegionOf(point);
  const bool isArm = region == "arm";  // the trunk is behind it from the side
  Vec3 best = view.Rotation;
  float lowest = 1.5f;
  for (float yaw = -135; yaw <= 180; yaw += 45) {
    const bool isSide = std::abs(yaw) == 90, isAskew = std::fmod(yaw, 90) != 0;
    for (const float pitch : {0.f, 30.f, 55.f}) {
      view.Rotation = {pitch, yaw, 0};
      const float facing = glm::dot(-MarkerOf(point).Forward(), ToEye(view.Rotation));
      const float strangeness = isAskew ? 0.2f : !isSide ? 0 : isArm ? 0.6f : 0.1f;
      const float cost = 1 - facing + strangeness + std::pow(pitch / 85, 2.f);
      if (facing < 0.25f || cost >= lowest) continue;
      stage.Show({view});
      if (!stage.Sees(point)) continue;
      best = view.Rotation, lowest = cost;
    }
  }
  return best;
}

// The inside of a leg is shown without the other one.
bool IsInsideLeg(const SelectionObject& point) {
  const std::string region = RegionOf(point);
  const bool isLeg = region == "leg" || region == "foot";
  return isLeg && -MarkerOf(point).Forward().x < -0.55f &&
         MarkerOf(point).Position().y < crotch - 8;
}

// The forearm lies across the picture with the hand, so that the trunk stays out of it.
void ShowWithForearm(CamNavigationData& view, const SelectionObject& point) {
  constexpr Vec3 middle(33.5f, 91, -1);
  constexpr float armAngle = 74, askew = 35;
  const Vec3 outward = -MarkerOf(point).Forward();
  const bool isBack = ToEye(point.camNavigationData->Rotation).z > 0;
  const float turn = std::abs(outward.x) > 0.7f ? std::copysign(askew, outward.x) : 0;
  view.Position = middle;
  // Turned around the arm's own axis.
  const Quat across = RotationFromAngles({0, isBack ? 180 : 0, isBack ? armAngle : -armAngle});
  const Quat tilt = RotationFromAngles({turn, 0, 0});
  view.Rotation = AnglesFromRotation(across * tilt);
}

// From straight below, and without the body behind it.
Shot FrameSole() {
  Shot shot{{.Position = {13, 0, -4.5f}, .Rotation = {-88, 82, 0}, .Frustum = {0, 20}}};
  shot.behind = 9;
  shot.keepsPlateOffBody = true;
  return shot;
}

Shot Mirrored(Shot shot) {
  shot.view.Position.x *= -1;
  shot.view.Rotation *= Vec3(1, -1, -1);
  return shot;
}

const SelectionObject& LeftTwin(const SelectionObject& point) {
  for (const auto& other : SelectionManager::Get().allSelectionObjects) {
    const bool isTwin = other->completeCleanName == point.completeCleanName;
    if (isTwin && other->side == SelectionObjectSide::left) return *other;
  }
  return point;
}

Shot FrameOnLeft(const SelectionObject& point, Closeness closeness, Stage& stage) {
  const Region& region = regions.at(RegionOf(point));
  const bool isWide = closeness == Closeness::Wide;
  Shot shot{*point.camNavigationData};
  CamNavigationData& view = shot.view;
  view.Frustum = {0, isWide ? region.wide : region.near};
  if (!isWide && point.completeCleanName == "KID_1") return FrameSole();
  if (!isWide && atNails.contains(point.completeCleanName)) {
    view.Frustum.y /= nailCloseness;
    shot.ringSize = nailRing;
    ShowRegion(view, point, 0.1f);
    return shot;
  }
  if (isWide && RegionOf(point) == "hand") {
    ShowWithForearm(view, point);
    return shot;
  }
  const auto wideSide = wideSides.find(point.completeCleanName);
  if (isWide && wideSide != wideSides.end()) {
    view.Rotation = wideSide->second;
  } else if (IsInsideLeg(point)) {
    const Vec3 outward = -MarkerOf(point).Forward();
    const float turn = isWide ? 90 : glm::degrees(std::atan2(-outward.x, -outward.z));
    view.Rotation = {isWide ? 0 : 10, turn, 0};
    if (isWide) view.Frustum.y = std::min(view.Frustum.y, legInside);
    shot.before = view.Position.x;
  } else if (isWide) {
    view.Rotation = FindKnownSide(point, view, stage);
  }
  ShowRegion(view, point, isWide ? 0.3f : 0.15f);
  if (shot.before < 1000) view.Position.y = std::min(view.Position.y, crotch - view.Frustum.y / 2);
  return shot;
}

}  // namespace

Shot FramePoint(const SelectionObject& point, Closeness closeness, Stage& stage) {
  return Mirrored(FrameOnLeft(LeftTwin(point), closeness, stage));
}

bool AreNeighbours(const SelectionObject& point, const SelectionObject& other) {
  constexpr float near = 8;
  if (atNails.contains(point.completeCleanName)) return false;  // names would cover the nail
  if (glm::distance(MarkerOf(point).Position(), MarkerOf(other).Position()) < near) return true;
  return std::ranges::any_of(other.bodypartCategories, [&](const auto& region) {
    return std::ranges::count(point.bodypartCategories, region) > 0;
  });
}

std::array<Shot, 2> FrameCourse(const SelectionObject& line) {
  // The app writes a caption below the feet or hands.
  constexpr float feet = -40, hips = 45, head = 182, handToHand = 94;
  const auto& course = static_cast<const LineRenderer&>(*line.objRenderer).points.Get();
  const bool isOnLegs = std::ranges::any_of(course, [](Vec3 place) { return place.y < hips; });
  const float lowest = isOnLegs ? feet : hips;
  const float pitch = line.completeCleanName == "HT" ? -30 : 0;  // into the armpit
  std::array<Shot, 2> shots;
  for (size_t i = 0; i < shots.size(); ++i) {
    CamNavigationData& view = shots[i].view;
    view.Position = {0, (lowest + head) / 2, 0};
    view.Rotation = {pitch, -courseSides.at(line.completeCleanName)[i], 0};
    view.Frustum = {handToHand, head - lowest};
  }
  return shots;
}

// From the front, the point under the sole would seem to lie on the toes.
size_t ShotOfHiddenEnd(const SelectionObject& end) {
  return end.completeCleanName == "KID_1" ? 1 : 0;
}
