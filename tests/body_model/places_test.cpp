/*
 * Compares where the atlas puts the points with the distances that their texts state. Locations
 * collects the texts by key, and the table of wordings says for each phrase in which region, from
 * which start and in which direction to measure. The test searches all texts for each phrase,
 * measures the same way in the atlas and compares the two numbers.
 */
#include "tests/support/places.h"

#include <fstream>
#include <gtest/gtest.h>
#include <regex>

#include "atlas.h"
#include "description.h"

namespace {

const Atlas& TheAtlas() {
  static const Body body = ReadBody(ProjectFolder() + "/assets/body/body.txt");
  static const Atlas atlas(body, ProjectFolder() + "/assets/body/places.txt");
  return atlas;
}

// The records' own texts by key.
std::map<std::string, std::string> Locations() {
  std::map<std::string, std::string> locations;
  for (auto& meridian : TheAtlas().meridians) {
    std::ifstream file(ProjectFolder() + "/assets/content/points/" + meridian.code + ".yaml");
    std::string key;
    // The files are read line by line and not as YAML, so key and location must each stand on one
    // line with this indentation, the key first. The cuts at 7 and 12 are the lengths of the two
    // prefixes.
    for (std::string line; std::getline(file, line);) {
      if (line.starts_with("- key: ")) key = line.substr(7);
      if (line.starts_with("  location: ")) locations[key] = line.substr(12);
    }
  }
  return locations;
}

// A distance as the texts word it, and where it is measured. N is the number of cun, "*" the place
// that the text names.
struct Wording {
  const char *text, *region, *from;
  // Either 1 or -1, to turn a way measured against the region's direction into the positive number
  // that a text gives.
  int sense;
  double Measures::* which = &Measures::along;
  // The greatest difference allowed, in cun.
  double tolerance = 0.1;
};

// Each text needs "N " once, as the test replaces it with the group for the number. Other groups
// must not capture, except the one that names the place in rows with "*", because that is read as
// the second match.
const Wording wordings[] = {
    {"N cun (?:below|inferior to) the centre of the navel", "lower belly", "navel", 1},
    {"N cun (?:above|superior to) the centre of the navel", "belly", "navel", 1},
    {"(?:chest|abdomen|groin).* N cun lateral to the (?:anterior )?midline", "chest", "navel", 1,
     &Measures::across, 0.6},
    {"(?:back,|spinal|sacral|buttock).* N cun lateral to the posterior midline", "back",
     "lower end of the sacrum", -1, &Measures::across},
    {"back of the head.* N cun lateral to the posterior midline", "nape", "DU_17", 1,
     &Measures::across},
    {"On the head.* N cun lateral to the (?:anterior )?midline", "scalp", "front hairline, middle",
     1, &Measures::across, 0.75},
    {"N cun (?:behind|within|above) the (?:anterior|front) hairline", "scalp",
     "front hairline, middle", 1},
    {"N cun above the posterior hairline", "nape of the head", "back hairline", -1},
    {"N cun proximal to the (?:palmar )?wrist crease", "forearm", "wrist crease, middle", 1,
     &Measures::along, 0.25},
    {"N cun proximal to the dorsal wrist crease", "forearm", "back of the wrist", 1,
     &Measures::along, 0.25},
    {"N cun distal to the cubital crease", "forearm", "LI_11", -1},
    {"N cun proximal to (LI_11|LU_5)", "upper arm", "*", 1, &Measures::along, 0.25},
    {"N cun proximal to the prominence of the olecranon", "upper arm", "point of the elbow", 1},
    {"N cun distal to the prominence of the olecranon", "forearm", "point of the elbow", -1},
    {"N cun distal to the gluteal fold", "thigh back", "BL_36", -1},
    {"N cun distal to (ST_30)", "thigh inside", "*", -1},
    {"N cun above the upper edge of the kneecap", "thigh inside", "upper edge of the kneecap", 1},
    {"N cun above the crease of the knee", "thigh outside", "knee crease, outer", 1},
    {"N cun distal to the knee crease", "shin outside", "BL_40", -1},
    {"N cun distal to (ST_35)", "shin outside", "*", -1},
    {"N cun proximal to (BL_60)", "shin outside", "*", 1},
    {"N cun above the prominence of the lateral malleolus", "shin outside",
     "prominence of the outer ankle", 1, &Measures::along, 0.45},
    {"N cun distal to (SP_9)", "shin inside", "*", -1},
    {"N cun (?:superior|proximal) to the prominence of the medial malleolus", "shin inside",
     "prominence of the inner ankle", 1},
};

}  // namespace

TEST(Places, LieWhereTheTextsSay) {
  auto locations = Locations();
  // A file that could not be read would just give fewer texts, so their number is compared with
  // that of the points first.
  ASSERT_EQ(locations.size(), TheAtlas().points.size());
  int compared = 0;
  for (auto& [text, region, from, sense, which, tolerance] : wordings) {
    std::string pattern = text;
    // The row for ST_35 then finds "3 cun distal to ST_35" with 3 as the first match and ST_35 as
    // the second. The atlas should give about -3 along the shin, which the sense of -1 turns into
    // 3.
    pattern.replace(pattern.find("N "), 1, "(\\d+(?:\\.\\d+)?)");
    for (auto& [key, location] : locations) {
      std::smatch match;
      // A text without the phrase is passed over, while one with several phrases is compared for
      // each of them.
      if (!std::regex_search(location, match, std::regex(pattern))) continue;
      std::string start = *from == '*' ? match[2].str() : from;
      double way = TheAtlas().Way(region, start, key).*which * sense;
      EXPECT_NEAR(way, std::stod(match[1]), tolerance) << key << ": " << location;
      compared++;
    }
  }
  // Phrases that match nothing raise no failure above, so this lower bound shows that the
  // comparison really took place.
  EXPECT_GT(compared, 170);
}
