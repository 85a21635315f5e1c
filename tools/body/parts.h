#pragma once
#include <nlohmann/json_fwd.hpp>

#include "atlas.h"
#include "views.h"

// Everything of the body that can be selected: points, the parts of the model that users tap, and
// lines. Places are in the model's space.
struct Part {
  std::string name, key, side, category;
  const Meridian* meridian;
  std::vector<std::string> regions;
  Vector at, normal;                        // Of a point.
  std::vector<std::vector<Vector>> course;  // Of a line.
  View view;

  bool IsLine() const { return !course.empty(); }
};

std::vector<Part> ListParts(const Body& body, const Atlas& atlas);

// A view as the app stores it, in its space.
nlohmann::ordered_json StoredView(const View& view);

// Writes the table of parts, regions and meridians in the space of the app.
void WriteParts(const std::string& file, const std::vector<Part>& parts, const Body& body,
                const Atlas& atlas);
