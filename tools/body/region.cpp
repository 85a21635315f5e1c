/*
 * Converts between points on the skin and pairs of measures: a flat map, levels and angles around
 * a limb, or arcs over the scalp. Skin turns measures into a point, Measure does the reverse, and
 * Go moves measures by a distance in a direction of the body. The scales start at 1 and enter
 * these conversions, so measures taken before a scale changes no longer fit afterwards.
 */
#include "region.h"

#include <map>
#include <numbers>
#include <stdexcept>

namespace {

constexpr double arcStep = 0.1;
constexpr int arcLength = 450;
constexpr double cunToCrown = 5;

// The palms look forward, so the thumb is on the outside.
const std::map<std::string, Vector> directions{
    {"up", {0, 1, 0}},    {"down", {0, -1, 0}}, {"out", {1, 0, 0}},   {"in", {-1, 0, 0}},
    {"front", {0, 0, 1}}, {"back", {0, 0, -1}}, {"thumb", {1, 0, 0}}, {"little", {-1, 0, 0}}};

// The middle of the flesh behind a place on the skin.
Vector Behind(const Body& body, const Vector& skin, const Vector& way) {
  // The ray starts 0.6 inside the skin, so that it does not leave the body at once where it
  // entered.
  return (skin + body.Leave(skin + way * 0.6, way, "the flesh behind a landmark")) * 0.5;
}

// The shorter way round, with its sign: from 3 to -3 it is 0.28, not -6.
double Turn(double from, double to) { return std::remainder(to - from, 2 * std::numbers::pi); }

}  // namespace

Vector Direction(const std::string& word) { return directions.at(word); }
bool IsDirection(const std::string& word) { return directions.count(word) > 0; }

FlatRegion::FlatRegion(const Body& body, const Vector& a, const Vector& b, const Vector& face)
    : Region(body), face_(face) {
  // The part along `face` is removed, so a and b must differ in more than depth.
  axis_ = Unit(b - a - face * glm::dot(b - a, face));
  if (std::abs(axis_.y) > 0.98) axis_ = {0, axis_.y > 0 ? 1 : -1, 0};  // A standing trunk.
  side_ = glm::cross(face, axis_);
  // The origin moves only in depth, to the middle of the flesh, so the rays of Skin start within
  // the body and a keeps its place on the map.
  origin_ = a + face * glm::dot(Behind(body, a, -body.Normal(a)) - a, face);
}

Vector FlatRegion::Skin(const Measures& measures, const std::string& who) const {
  Vector from = origin_ + axis_ * (measures.along * cunAlong);
  return body_.Leave(from + side_ * (measures.across * cunAcross), face_, who);
}

Measures FlatRegion::Measure(const Vector& point) const {
  Vector way = point - origin_;
  return {glm::dot(way, axis_) / cunAlong, glm::dot(way, side_) / cunAcross};
}

Measures FlatRegion::Go(Measures from, double cun, const Vector& way,
                        const std::string& who) const {
  double along = glm::dot(way, axis_), across = glm::dot(way, side_);
  // A direction within about 45 degrees of an axis counts as that axis and moves by the full
  // distance.
  if (std::abs(along) > 0.7)
    from.along += along > 0 ? cun : -cun;
  else if (std::abs(across) > 0.7)
    from.across += across > 0 ? cun : -cun;
  else
    throw std::runtime_error(who + ": this region has no such direction");
  return from;
}

LimbRegion::LimbRegion(const Body& body, const Vector& a, const Vector& b) : Region(body) {
  auto middle = [&](const Vector& skin) {
    // The gradient points out of the body, so the way leads backwards from a front side and
    // forwards from a back.
    return Behind(body, skin, {0, 0, body.Gradient(skin).z > 0 ? -1 : 1});
  };
  origin_ = middle(a);
  axis_ = Unit(middle(b) - origin_);
  face_ = Unit(Vector(0, 0, 1) - axis_ * axis_.z);
  side_ = glm::cross(face_, axis_);
  // Angle 0 is the front, and positive angles turn towards the outside, whichever way the axis
  // runs.
  if (side_.x < 0) side_ = -side_;
}

double LimbRegion::Angle(const Vector& way) const {
  return std::atan2(glm::dot(way, side_), glm::dot(way, face_));
}

Vector LimbRegion::Skin(const Measures& measures, const std::string& who) const {
  Vector way = face_ * std::cos(measures.across) + side_ * std::sin(measures.across);
  return body_.Leave(origin_ + axis_ * (measures.along * cun), way, who);
}

Measures LimbRegion::Measure(const Vector& point) const {
  Vector way = point - origin_;
  return {glm::dot(way, axis_) / cun, Angle(way)};
}

Measures LimbRegion::Go(Measures from, double cuns, const Vector& way,
                        const std::string& who) const {
  double along = glm::dot(way, axis_);
  if (std::abs(along) > 0.7) {
    from.along += along > 0 ? cuns : -cuns;
    return from;
  }
  // A distance around the limb becomes an angle through the radius at this level: 2 cun of 2.5 cm
  // at a radius of 5 cm are 1 radian.
  Vector out = Skin(from, who) - origin_;
  double radius = glm::length(out - axis_ * glm::dot(out, axis_));
  from.across += std::copysign(cuns * cun / radius, Turn(from.across, Angle(way)));
  return from;
}

double LimbRegion::Across(const Measures& from, const Measures& to) const {
  return Turn(from.across, to.across);
}

Vector ScalpRegion::Skin(const Measures& measures, const std::string& who) const {
  auto arc = Arc(measures.across * cunAcross, who);
  // With a step of 0.1, 2.53 cm along the arc give 25.3, a point 0.3 of the way from entry 25 to
  // 26. The arc ends at 45 cm.
  double place = measures.along * cunAlong / arcStep;
  if (place < 0 || place + 1 >= double(arc.size()))
    throw std::runtime_error(who + " is no place of the scalp");
  size_t step = size_t(place);
  return glm::mix(arc[step], arc[step + 1], place - double(step));
}

Measures ScalpRegion::Measure(const Vector& point) const {
  auto arc = Arc(point.x, "scalp");
  auto nearer = [&](const Vector& a, const Vector& b) {
    return glm::distance(a, point) < glm::distance(b, point);
  };
  // The nearest entry counts without interpolation, so the result is a whole number of arc steps.
  auto nearest = std::min_element(arc.begin(), arc.end(), nearer);
  return {double(nearest - arc.begin()) * arcStep / cunAlong, point.x / cunAcross};
}

Measures ScalpRegion::Go(Measures from, double cun, const Vector& way, const std::string&) const {
  if (way.x != 0)
    from.across += cun * way.x;
  else if (way.y != 0)  // Up leads to the crown from both ends.
    from.along += cun * way.y * (from.along < cunToCrown + 1 ? 1 : -1);
  else
    from.along -= cun * way.z;
  return from;
}

std::vector<Vector> ScalpRegion::Arc(double x, const std::string& who) const {
  double part = x / corner_.x;
  // A parabola through both hairline points: its height is that of hairline_ at x = 0 and of
  // corner_ at x = corner_.x.
  double start = hairline_.y + (corner_.y - hairline_.y) * part * part;
  Vector point = body_.Leave({x, start, 0}, {0, 0, 1}, who);
  std::vector<Vector> arc{point};
  for (int i = 0; i < arcLength; i++) {
    Vector slope = body_.Gradient(point);
    // The gradient turned by a quarter within the plane of constant x: up on the forehead,
    // backwards on the crown.
    point += Vector(0, slope.z, -slope.y) / std::hypot(slope.y, slope.z) * arcStep;
    slope = body_.Gradient(point);
    slope.x = 0;
    // One Newton step back to the surface, where the body's function is 0. Without it the errors
    // of 450 straight steps would add up. With slope.x at 0 the point keeps its x.
    point -= slope * (body_(point) / glm::dot(slope, slope));
    arc.push_back(point);
  }
  return arc;
}
