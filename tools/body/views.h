#pragma once
#include "body.h"

// What a stored camera view frames, as seen from the direction `toEye`.
struct View {
  Vector centre, toEye;
  double width, height;
};

constexpr double steepestPitch = 80;

// The direction from which a place on the skin is seen best: along its normal, unless that is too
// steep or another part of the body is in the way.
Vector BestDirection(const Body& body, const Vector& at);

// Whether a camera at any distance in this direction sees the place.
bool IsOpen(const Body& body, const Vector& at, const Vector& toEye);

// Frames places with a margin.
View FrameView(const std::vector<Vector>& places, const Vector& toEye, double margin);

// The direction that shows most of a line.
Vector BestDirection(const Body& body, const std::vector<Vector>& line);
