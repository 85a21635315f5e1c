#include <algorithm>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <map>
#include <regex>
#include <set>

#include "tests/support/places.h"

namespace fs = std::filesystem;

namespace {

// The floors of the house, lowest first. A folder includes only from the floors below it; the
// folders of one floor may include each other in one direction at most. In the engine each folder
// is a floor.
const std::vector<std::vector<std::string>> floors = {
    {"engine"},
    {"utilities"},
    {"kit"},
    {"content"},
    {"localization"},
    {"interface"},
    {"body"},
    {"shell", "settings"},
    {"points", "collections", "quiz", "drawing", "account", "contributions", "services",
     "developer"},
    {"app"}};
const std::vector<std::vector<std::string>> engineFloors = {
    {"core"}, {"system"}, {"scene"}, {"text"}, {"render"}, {"media"}, {"ui"}};

using Links = std::map<std::string, std::map<std::string, std::string>>;  // from, to, an example

Links FindLinks(const fs::path& root, const std::string& prefix) {
  Links links;
  const std::regex include("#include \"" + prefix + "([a-z]+)/");
  for (const auto& entry : fs::recursive_directory_iterator(root)) {
    const std::string file = fs::relative(entry.path(), root);
    const size_t slash = file.find('/');
    if (!entry.is_regular_file() || slash == std::string::npos) continue;
    std::ifstream stream(entry.path());
    for (std::string line; std::getline(stream, line);) {
      std::smatch match;
      if (std::regex_search(line, match, include)) links[file.substr(0, slash)][match[1]] = file;
    }
  }
  return links;
}

void CheckFloors(const Links& links, const std::vector<std::vector<std::string>>& house) {
  const auto floorOf = [&](const std::string& folder) {
    const auto floor = std::ranges::find_if(
        house, [&](const auto& folders) { return std::ranges::count(folders, folder) > 0; });
    return floor - house.begin();
  };
  for (const auto& [from, targets] : links) {
    EXPECT_LT(floorOf(from), std::ssize(house)) << from << " stands on no floor";
    for (const auto& [to, example] : targets) {
      if (from == to) continue;
      const bool bothWays = links.contains(to) && links.at(to).contains(from);
      EXPECT_TRUE(floorOf(to) < floorOf(from) || (floorOf(to) == floorOf(from) && !bothWays))
          << from << " must not include from " << to << ", as it does in " << example;
    }
  }
}

}  // namespace

TEST(House, FoldersIncludeOnlyFromTheFloorsBelow) {
  const fs::path source = fs::path(ProjectFolder()) / "src";
  CheckFloors(FindLinks(source, ""), floors);
  CheckFloors(FindLinks(source / "engine", "engine/"), engineFloors);
}
