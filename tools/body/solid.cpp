/*
 * Estimates signed distances from a point to a form. Distance moves the point into the form's own
 * frame and asks the bounding box first; only points near the box reach the costlier LocalDistance
 * of the subclass. Each constructor therefore has to fill box_ from its own measures. Loft and
 * Ball divide the value of a superellipse by the length of its gradient, while Tube takes the
 * nearest link of a chain.
 */
#include "solid.h"

namespace {

// Farther than this from its box a form answers with the distance to the box, so a fillet that
// reaches farther would follow the box and not the form.
constexpr double farthestFillet = 7;

// A base of 0 gives 0 even for a negative exponent, where std::pow would give infinity.
double Power(double base, double exponent) {
  if (base <= 0) return 0;
  return exponent == 2 ? base * base : std::pow(base, exponent);
}

}  // namespace

double Solid::Distance(const Vector& point) const {
  Vector local = frame.In(point);
  double far = box_.Distance(local);
  return far > farthestFillet ? far : LocalDistance(local);
}

Loft::Loft(std::vector<Section> sections, double lowerRounding, double upperRounding)
    : lowerRounding_(lowerRounding), upperRounding_(upperRounding) {
  // Sections compare by their first element, the place on the axis. LocalDistance takes the first
  // and last rows as the two ends.
  std::sort(sections.begin(), sections.end());
  table_ = Spline(sections, 1024);
  for (auto& [at, lateral, medial, front, back, widest, squareFront, squareBack] : table_) {
    box_.Add({lateral, at, front});
    box_.Add({medial, at, back});
  }
}

double Loft::LocalDistance(const Vector& point) const {
  double start = table_.front()[0], end = table_.back()[0], last = double(table_.size() - 1);
  double place = std::clamp((point.y - start) / (end - start), 0.0, 1.0) * last;
  // Stops one row early so that row + 1 exists: with 1024 rows the far end has place 1023, row
  // 1022 and a weight of 1 for the next row.
  size_t row = std::min(size_t(place), table_.size() - 2);
  Section section;
  for (size_t c = 1; c < section.size(); c++)
    section[c] = table_[row][c] + (table_[row + 1][c] - table_[row][c]) * (place - double(row));
  auto [at, lateral, medial, front, back, widest, squareFront, squareBack] = section;

  double across = point.x - (lateral + medial) / 2, deep = point.z - widest;
  double width = std::max((lateral - medial) / 2, 0.01);
  double depth = std::max(deep > 0 ? front - widest : widest - back, 0.01);
  // Blends the squareness smoothly from back to front. On the widest line turn is 0.5, which gives
  // 0.25 * 2 = 0.5, the mean of both.
  double turn = std::clamp(0.5 + deep / (front - back), 0.0, 1.0);
  double n = squareBack + (squareFront - squareBack) * turn * turn * (3 - 2 * turn);
  double x = std::abs(across) / width, z = std::abs(deep) / depth;
  // At the centre the gradient vanishes and can't be divided by, so the smaller half axis stands
  // as the depth there.
  double sum = Power(x, n) + Power(z, n), distance = -std::min(width, depth);
  if (sum > 1e-12) {
    // The radius is 1 on the outline. For a circle of 10 and a point 20 from its centre, sum is 4,
    // radius 2, scale 0.5 and the gradient 0.1, so the distance is 1 / 0.1 = 10.
    double radius = std::pow(sum, 1 / n), scale = std::pow(radius, 1 - n);
    distance =
        (radius - 1) / std::hypot(scale * Power(x, n - 1) / width, scale * Power(z, n - 1) / depth);
  }

  double rounding = point.y * 2 < start + end ? lowerRounding_ : upperRounding_;
  // Side and ends are both drawn in by the rounding, and the last step moves the surface out
  // again, which rounds the rim. With a rounding of 5, a side of 3 and a top of 4 give 5 - 5 = 0,
  // a point on the surface.
  double side = distance + rounding;
  double top = std::max(point.y - end, start - point.y) + rounding;
  return std::min(std::max(side, top), 0.0) + std::hypot(std::max(side, 0.0), std::max(top, 0.0)) -
         rounding;
}

Ball::Ball(const Vector& halfAxes, double squareness)
    : halfAxes_(halfAxes), squareness_(squareness) {
  box_.Add(Vector(0), std::max({halfAxes.x, halfAxes.y, halfAxes.z}));
}

// The estimate of Loft with a third axis, and with the same way out at the centre.
double Ball::LocalDistance(const Vector& point) const {
  Vector part = glm::abs(point) / halfAxes_;
  auto powers = [&](double n) {
    return Vector(Power(part.x, n), Power(part.y, n), Power(part.z, n));
  };
  Vector all = powers(squareness_);
  double sum = all.x + all.y + all.z;
  if (sum < 1e-12) return -std::min({halfAxes_.x, halfAxes_.y, halfAxes_.z});
  double radius = std::pow(sum, 1 / squareness_);
  double scale = std::pow(radius, 1 - squareness_);
  return (radius - 1) / glm::length(powers(squareness_ - 1) / halfAxes_ * scale);
}

Tube::Tube(std::vector<Ring> path) : path_(std::move(path)) {
  for (auto& [x, y, z, radius] : path_) box_.Add({x, y, z}, radius);
}

// The radius changes evenly between two rings. A path of fewer than two rings has no link and
// stays at 1e9.
double Tube::LocalDistance(const Vector& point) const {
  double nearest = 1e9;
  for (size_t i = 0; i + 1 < path_.size(); i++) {
    auto& [ax, ay, az, ar] = path_[i];
    auto& [bx, by, bz, br] = path_[i + 1];
    Vector a{ax, ay, az}, b{bx, by, bz};
    double place = Nearest(point, a, b);
    nearest = std::min(nearest, glm::length(point - a - (b - a) * place) - ar - (br - ar) * place);
  }
  return nearest;
}
