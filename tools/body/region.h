#pragma once
#include <string>

#include "body.h"

// Two measures in cun for every place of a region: one along it, one across it or around it.
struct Measures {
  double along = NAN, across = 0;
};

// A direction of the body in words: up, down, out, in, front, back, thumb, little.
Vector Direction(const std::string& word);
bool IsDirection(const std::string& word);

// A part of the body that is measured in one way.
class Region {
 public:
  explicit Region(const Body& body) : body_(body) {}
  virtual ~Region() = default;

  virtual Vector Skin(const Measures& measures, const std::string& who) const = 0;
  virtual Measures Measure(const Vector& point) const = 0;
  // Goes some cun into a direction of the body.
  virtual Measures Go(Measures from, double cun, const Vector& way,
                      const std::string& who) const = 0;
  // How far to turn from one place to the other.
  virtual double Across(const Measures& from, const Measures& to) const {
    return to.across - from.across;
  }

 protected:
  const Body& body_;
};

// Seen from one side, like a map.
class FlatRegion : public Region {
 public:
  double cunAlong = 1, cunAcross = 1;  // In centimetres.

  // Seen towards the body from the direction of `face`; a and b give the way along it.
  FlatRegion(const Body& body, const Vector& a, const Vector& b, const Vector& face);

  Vector Skin(const Measures& measures, const std::string& who) const override;
  Measures Measure(const Vector& point) const override;
  Measures Go(Measures from, double cun, const Vector& way, const std::string& who) const override;
  const Vector& Axis() const { return axis_; }

 private:
  Vector origin_, axis_, side_, face_;
};

// Levels along the axis of a limb, and angles around it.
class LimbRegion : public Region {
 public:
  double cun = 1;

  // The axis runs from the middle of the flesh behind a to that behind b.
  LimbRegion(const Body& body, const Vector& a, const Vector& b);

  Vector Skin(const Measures& measures, const std::string& who) const override;
  Measures Measure(const Vector& point) const override;
  Measures Go(Measures from, double cun, const Vector& way, const std::string& who) const override;
  double Across(const Measures& from, const Measures& to) const override;
  const Vector& Axis() const { return axis_; }
  double Angle(const Vector& way) const;

 private:
  Vector origin_, axis_, side_, face_;
};

// Ways along the skin from the front hairline over the crown, in planes parallel to the middle.
class ScalpRegion : public Region {
 public:
  double cunAlong = 1, cunAcross = 1;

  ScalpRegion(const Body& body, const Vector& hairline, const Vector& hairlineCorner)
      : Region(body), hairline_(hairline), corner_(hairlineCorner) {}

  Vector Skin(const Measures& measures, const std::string& who) const override;
  Measures Measure(const Vector& point) const override;
  Measures Go(Measures from, double cun, const Vector& way, const std::string& who) const override;

 private:
  Vector hairline_, corner_;

  std::vector<Vector> Arc(double x, const std::string& who) const;
};
