#include <algorithm>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

#include "tests/support/places.h"

namespace fs = std::filesystem;

namespace {

// The floors of the house with their rooms, both lowest first. A file includes only from its own
// room and from what lies below it. Files beside the rooms of a floor stand above all of them.
struct Floor {
  std::string name;
  std::vector<std::string> rooms;
};
const std::vector<Floor> house = {
    {"engine", {"core", "system", "scene", "text", "render", "media", "ui"}},
    {"utilities", {"text", "data", "system", "scene", "media"}},
    {"kit", {"core", "values", "tweens", "displays", "commands", "events", "actions", "lifecycle"}},
    {"content", {"transfer", "pointers", "requests"}},
    {"localization"},
    {"interface",
     {"screen", "layout", "popups", "texts", "widgets", "lists", "tables", "pages", "media",
      "players"}},
    {"body", {"camera", "details", "selection", "model", "taps", "wiring", "widgets"}},
    {"shell"},
    {"collections", {"store", "groups", "favourites", "notes", "views"}},
    {"settings"},
    {"points"},
    {"quiz", {"questions", "results", "run", "pages"}},
    {"drawing"},
    {"services", {"catalogue", "logs", "support", "review"}},
    {"account", {"api", "user", "cloud", "pages"}},
    {"contributions"},
    {"developer"},
    {"app"},
};

// The numbers of a file's floor and room; nothing if the house has no such place.
std::optional<std::pair<long, long>> PlaceOf(const fs::path& file) {
  const std::vector<std::string> names(file.begin(), file.end());
  const auto floor = std::ranges::find(house, names[0], &Floor::name);
  if (floor == house.end()) return {};
  const bool isInRoom = names.size() > 2;
  const auto room = isInRoom ? std::ranges::find(floor->rooms, names[1]) : floor->rooms.end();
  if (isInRoom && room == floor->rooms.end()) return {};
  return std::pair(floor - house.begin(), room - floor->rooms.begin());
}

std::vector<fs::path> IncludesOf(const fs::path& file) {
  std::vector<fs::path> includes;
  std::ifstream stream(file);
  for (std::string line; std::getline(stream, line);) {
    if (!line.starts_with("#include \"")) continue;
    const size_t begin = line.find('"') + 1;
    includes.emplace_back(line.substr(begin, line.find('"', begin) - begin));
  }
  return includes;
}

}  // namespace

TEST(House, FilesIncludeOnlyFromBelow) {
  const fs::path source = fs::path(ProjectFolder()) / "src";
  for (const auto& entry : fs::recursive_directory_iterator(source)) {
    if (!entry.is_regular_file()) continue;
    const fs::path file = fs::relative(entry.path(), source);
    const auto place = PlaceOf(file);
    ASSERT_TRUE(place) << file << " stands in no room of the house";
    for (const fs::path& included : IncludesOf(entry.path())) {
      if (included == *file.begin() / "classes.h") continue;  // it declares each room's list
      const auto other = PlaceOf(included);
      EXPECT_TRUE(other && *other <= *place) << file << " must not include " << included;
    }
  }
}
