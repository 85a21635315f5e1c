#pragma once
#include "geometry.h"

// A form that the body is joined from. Distances are negative inside.
class Solid {
 public:
  Frame frame;
  double blend = 1;  // Fillet to what stands before it in its group; below 0 it is cut away.

  virtual ~Solid() = default;
  double Distance(const Vector& point) const;

 protected:
  Box box_;  // In the frame.

 private:
  virtual double LocalDistance(const Vector& point) const = 0;
};

// Measured cross-sections, joined along the axis by splines so that highlights run smoothly.
class Loft : public Solid {
 public:
  // Place on the axis, lateral, medial, front, back, place of the widest line, squareness in front
  // and behind (2 is an ellipse).
  using Section = std::array<double, 8>;

  Loft(std::vector<Section> sections, double lowerRounding, double upperRounding);

 private:
  std::vector<Section> table_;
  double lowerRounding_, upperRounding_;

  double LocalDistance(const Vector& point) const override;
};

class Ball : public Solid {
 public:
  Ball(const Vector& halfAxes, double squareness);

 private:
  Vector halfAxes_;
  double squareness_;

  double LocalDistance(const Vector& point) const override;
};

class Tube : public Solid {
 public:
  using Ring = std::array<double, 4>;  // Lateral, along, forward, radius.

  explicit Tube(std::vector<Ring> path);

 private:
  std::vector<Ring> path_;

  double LocalDistance(const Vector& point) const override;
};
