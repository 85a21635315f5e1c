// Puts the points and lines on the skin and writes what the app reads:
// body_bundle BODY.txt PLACES.txt SKIN.bin OUTPUT_FOLDER
#include <iostream>

#include "bundle.h"
#include "description.h"

int main(int count, char** arguments) try {
  if (count != 5)
    throw std::runtime_error("usage: body_bundle BODY.txt PLACES.txt SKIN.bin OUTPUT_FOLDER");
  Body body = ReadBody(arguments[1]);
  Atlas atlas(body, arguments[2]);
  atlas.DrawCourses();
  for (auto& problem : atlas.Problems()) std::cerr << problem << '\n';
  if (!atlas.Problems().empty()) throw std::runtime_error("some places contradict their distances");
  auto parts = ListParts(body, atlas);
  std::string folder = arguments[4];
  WriteParts(folder + "/parts.json", parts, body, atlas);
  WriteBundle(folder + "/body.glb", Skin::Load(arguments[3]), parts, body);
} catch (const std::exception& error) {
  std::cerr << "body_bundle: " << error.what() << '\n';
  return 1;
}
