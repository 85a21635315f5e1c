#pragma once
#include <memory>
#include <string>

#include "solid.h"

// A soft dab of relief or colour on the skin.
struct Dab {
  Vector at;
  double width, height;
};

// A line drawn on the skin: it raises or lowers it, or colours it.
struct Stroke {
  Box box;
  bool bothSides = false;  // Its mirror image reaches over the middle.
  std::vector<Dab> dabs;
  double red = 0, light = 0;
  double sharpness = 0;  // Of a tone: above 1 its edge is steep and wants a finer mesh.

  double Height(const Vector& point) const;
};

// Short hair on the scalp, above a line around the head.
struct Hair {
  struct Spot {
    Frame frame;
    Vector halfAxes;
  };

  Frame frame;                              // Its axis goes up through the head.
  std::vector<std::array<double, 2>> line;  // Angle from the front in degrees, and height.
  std::vector<Spot> bare;                   // Ears.
  Vector colour{0};
  double thickness = 0, edge = 1;  // The edge fades over this length.

  // How far within the hair a place lies, below 0 outside.
  double Depth(const Vector& point) const;
};

// A named place on the skin that points and lines are measured from.
struct Landmark {
  std::string name;
  Vector at;
};

// The whole body as a distance field, negative inside. Only the left half is described; the right
// half is its mirror image.
class Body {
 public:
  struct Group {
    double blend = 1;
    double across = 0;  // Above 0: fillet to the mirror image.
    std::vector<std::unique_ptr<Solid>> solids;
  };
  struct FineArea {
    Vector centre;
    double radius, edge;
  };

  std::vector<Group> groups;
  std::vector<Stroke> relief, tones;
  std::vector<FineArea> fineAreas;
  Hair hair;
  std::vector<Landmark> landmarks;

  double operator()(const Vector& point) const;
  Vector Gradient(const Vector& point) const;
  Vector Normal(const Vector& point) const { return Unit(Gradient(point)); }

  // The colour of the skin, linear.
  Vector Colour(const Vector& point) const;
  // How much of the sky a place on the skin sees, from 0 to 1. Near things count most.
  double Ambient(const Vector& point, const Vector& normal) const;
  // How long the edges of a good mesh are around a point.
  double EdgeLength(const Vector& point) const;

  // The nearest place on the skin.
  Vector Project(Vector point, int steps) const;
  // Where a straight way from within the flesh, or from close by, meets the skin.
  Vector Leave(const Vector& from, const Vector& way, const std::string& who) const;
};
