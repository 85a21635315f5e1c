/*
 * Reads a file of statements about a body and turns them into places on its skin. Each line is
 * carried out at once and can use only regions and places from lines before it; distance checks
 * are queued and run after the last line. Most places come from Follow, which changes a pair of
 * measures, along and across a region, clause by clause until Region::Skin makes a position of
 * them. A line that can't be understood throws, while contradictions between places collect in
 * problems_. DrawCourses is a separate, later step that gives the meridians their curves.
 */
#include "atlas.h"

#include <fstream>
#include <stdexcept>

#include "parallel.h"
#include "text.h"

namespace {

constexpr double sameDistance = 0.1;  // In cun.
// These are lengths in the body's own units: points nearer to each other than closest are
// reported, and a point needs openSky of free space in front of it.
constexpr double closest = 0.4, openSky = 3;

[[noreturn]] void Fail(const std::string& what) { throw std::runtime_error(what); }

// "A > B = 5" gives A and B, and 5.
struct Distance {
  std::vector<std::string> ends;
  std::optional<double> cun;

  // Without an equals sign, find gives npos, substr takes the whole text and cun stays empty. A
  // single end is allowed too and means a distance across.
  explicit Distance(const std::string& text) {
    size_t equals = text.find('=');
    ends = Split(text.substr(0, equals), ">");
    if (equals != std::string::npos) cun = Number(Trim(text.substr(equals + 1)));
  }
};

}  // namespace

bool IsPoint(const std::string& name) {
  // Keys such as LU_5 pass; other names are helping places. The underscore is looked for first, so
  // name[0] is read only when the name isn't empty.
  return name.find('_') != std::string::npos && std::isupper(name[0]);
}

// The body is kept by reference and has to outlive the atlas.
Atlas::Atlas(const Body& body, const std::string& file) : body_(body) {
  for (auto& landmark : body.landmarks) landmarks_[landmark.name] = landmark.at;
  std::ifstream in(file);
  if (!in) Fail("cannot open " + file);
  std::string line;
  // The try block is the loop's body, so an error in a line gets its file and number, then leaves
  // the constructor.
  for (int number = 1; std::getline(in, line); number++) try {
      // Only a # with a blank after it starts a comment, so "#abc" stays in the line. A lone #
      // isn't cut off and needs the test below.
      line = Trim(line.substr(0, line.find("# ")));
      if (!line.empty() && line != "#") Statement(line);
    } catch (const std::exception& error) {
      Fail(file + ':' + std::to_string(number) + ": " + error.what());
    }
  CheckPoints();
  for (auto& check : checks_) check();
}

// The first word chooses the statement, and whatever is left must be a place, "NAME = ...". The
// name of a place therefore can't begin with one of these words and a blank.
void Atlas::Statement(const std::string& text) {
  std::string word = text.substr(0, text.find(' ')), rest = Trim(text.substr(word.size()));
  if (word == "region") return AddRegion(rest);
  if (word == "line") return AddCourse(rest);
  if (word == "body") return AddBodyRegion(rest);
  if (word == "meridian") {
    auto words = Words(rest);
    if (words.size() != 3) Fail("a meridian has a code and two colours");
    return void(meridians.push_back({words[0], words[1], words[2], {}}));
  }
  // The pair is compared as text in CheckPoints: one blank between the keys, and the point that is
  // placed earlier comes first.
  if (word == "close") return void(mayBeClose_.insert(rest));
  if (word == "fold") return void(mayFaceSkin_.insert(rest));
  if (word == "view") return AddView(Words(rest));
  // rest is copied because the check runs long after this call. An unknown name in it fails
  // without a line number, as the reading is over by then.
  if (word == "cun")
    return checks_.push_back([this, rest] { CheckDistances(rest, &Measures::along); });
  if (word == "across")
    return checks_.push_back([this, rest] { CheckDistances(rest, &Measures::across); });
  size_t equals = text.find(" = ");
  if (equals == std::string::npos) Fail("can't understand this line");
  AddPlace(Trim(text.substr(0, equals)), Trim(text.substr(equals + 3)));
}

void Atlas::AddView(const std::vector<std::string>& words) {
  if (words.size() != 3) Fail("a view has a point and two angles");
  const double pitch = glm::radians(std::stod(words[1])), yaw = glm::radians(std::stod(words[2]));
  // Gives a vector of length 1: angles 0 and 0 look from (0, 0, 1), a pitch of 90 from (0, 1, 0)
  // and a yaw of 90 from (-1, 0, 0).
  views[words[0]] = {-std::sin(yaw) * std::cos(pitch), std::sin(pitch),
                     std::cos(yaw) * std::cos(pitch)};
}

const Vector& Atlas::Find(const std::string& name) const {
  if (auto place = places_.find(name); place != places_.end()) return place->second;
  // The map is sorted, so the first name that isn't less than the wanted one is also the first
  // that can begin with it, and others that do follow directly.
  auto landmark = landmarks_.lower_bound(name);
  if (name.empty() || landmark == landmarks_.end() || !landmark->first.starts_with(name))
    Fail("no place called \"" + name + '"');
  auto next = std::next(landmark);
  // A full name wins even if longer names begin with it; a beginning that fits two landmarks is an
  // error. The references returned stay valid while places are added, since a map doesn't move its
  // entries.
  if (landmark->first != name && next != landmarks_.end() && next->first.starts_with(name))
    Fail('"' + name + "\" may be \"" + landmark->first + "\" or \"" + next->first + '"');
  return landmark->second;
}

const Region& Atlas::FindRegion(const std::string& name) const {
  auto region = regions_.find(name);
  if (region == regions_.end()) Fail("no region called \"" + name + '"');
  return *region->second;
}

Measures Atlas::Way(const std::string& region, const std::string& from,
                    const std::string& to) const {
  const Region& in = FindRegion(region);
  Measures a = in.Measure(Find(from)), b = in.Measure(Find(to));
  // The sign tells the direction along. The way across is left to the region instead of being
  // subtracted here.
  return {b.along - a.along, in.Across(a, b)};
}

// NAME | limb, scalp or the side it is seen from | A > B [= cun] | [C > D = cun] | [E = cun across]
void Atlas::AddRegion(const std::string& text) {
  auto parts = Split(text, "|");
  if (parts.size() < 3) Fail("a region has at least three parts");
  std::vector<Distance> distances;
  for (size_t i = 2; i < parts.size(); i++) distances.emplace_back(parts[i]);
  if (distances[0].ends.size() != 2) Fail("the second part leads from one place to another");
  const Vector &a = Find(distances[0].ends[0]), &b = Find(distances[0].ends[1]);

  auto& region = regions_[parts[0]];
  // A scale that a kind of region doesn't let the file set stays pointed at none, so the loop
  // below can write through both pointers without asking.
  double none = 1, *cunAlong = &none, *cunAcross = &none;
  Vector axis{0};
  if (parts[1] == "scalp") {
    auto scalp = std::make_unique<ScalpRegion>(body_, Find("front hairline, middle"),
                                               Find("front hairline, corner"));
    // Scales are body units for one cun: 18 units stated as 9 cun give 2. A scalp region must
    // state this length, as value() throws without it.
    scalp->cunAlong =
        std::abs(scalp->Measure(b).along - scalp->Measure(a).along) / distances[0].cun.value();
    cunAcross = &scalp->cunAcross;
    region = std::move(scalp);
  } else if (parts[1] == "limb") {
    auto limb = std::make_unique<LimbRegion>(body_, a, b);
    axis = limb->Axis();
    cunAlong = &limb->cun;
    region = std::move(limb);
  } else {
    if (!IsDirection(parts[1])) Fail("no region is seen from \"" + parts[1] + '"');
    auto flat = std::make_unique<FlatRegion>(body_, a, b, Direction(parts[1]));
    axis = flat->Axis();
    cunAlong = &flat->cunAlong;
    cunAcross = &flat->cunAcross;
    region = std::move(flat);
  }
  // A single end is measured from the middle of the body: x = 8 stated as 4 cun gives a scale of 2
  // across. Two ends set both scales, so a different scale across has to come after them. The
  // scalp has no axis here and keeps its length from above.
  for (auto& [ends, cun] : distances) {
    if (!cun) continue;
    if (ends.size() == 1)
      *cunAcross = std::abs(Find(ends[0]).x) / *cun;
    else if (axis != Vector(0))
      *cunAlong = *cunAcross = std::abs(glm::dot(Find(ends[1]) - Find(ends[0]), axis)) / *cun;
  }
  // A scale of exactly 1 counts as not stated and takes over the one across.
  if (*cunAlong == 1) *cunAlong = *cunAcross;
}

void Atlas::AddPlace(const std::string& name, const std::string& text) {
  if (places_.count(name)) Fail(name + " is placed twice");
  Vector at;
  if (text.starts_with("beside ")) {
    at = BesideNail(Trim(text.substr(7)));
  } else if (text.starts_with("at ")) {
    at = Find(Trim(text.substr(3)));
  } else {
    size_t colon = text.find(':');
    const Region& region = FindRegion(Trim(text.substr(0, colon)));
    Measures measures;
    // Order matters, as each clause starts from the measures that the one before it left.
    for (auto& clause : Split(text.substr(colon + 1), ";"))
      measures = Follow(region, measures, clause, name);
    // NaN means that no clause has given a level along the region.
    if (std::isnan(measures.along)) Fail(name + " has no level");
    at = region.Skin(measures, name);
  }
  // Places almost in the middle are put exactly there, so that their mirror image in a course is
  // the same place.
  if (std::abs(at.x) < 0.03) at.x = 0;
  places_[name] = at;
  if (IsPoint(name)) points.push_back(name);
}

// A tenth of a cun beside and behind the corner of a nail.
Vector Atlas::BesideNail(const std::string& corner) const {
  std::string digit = corner.substr(0, corner.find("nail corner"));
  if (digit == corner) Fail(corner + " is no corner of a nail");
  Vector at = Find(corner), other = at;
  // The nail's other corner is the one farthest away on the same digit. With a single corner, at -
  // other would be zero and give no direction.
  for (auto& [name, place] : landmarks_)
    if (name.starts_with(digit + "nail corner") &&
        glm::distance(place, at) > glm::distance(other, at))
      other = place;
  Vector middle = (at + other) * 0.5, aside = Unit(at - other), up = body_.Normal(middle);
  // Starts as the way from the tip to the middle of the nail, then loses its parts sideways and
  // off the skin, which leaves the way back along the digit.
  Vector back = middle - Find(digit + "tip");
  back = Unit(back - aside * glm::dot(back, aside) - up * glm::dot(back, up));
  return body_.Project(at + aside * 0.2 + back * 0.15, 8);
}

// Returns new measures: "at" replaces both, "level" only the one along, "line" and "side" only the
// one across.
Measures Atlas::Follow(const Region& region, Measures from, const std::string& clause,
                       const std::string& who) const {
  auto words = Words(clause);
  std::string rest = Trim(clause.substr(words[0].size()));
  if (words[0] == "at") return region.Measure(Find(rest));
  if (words[0] == "level") return {region.Measure(Find(rest)).along, from.across};
  if (words[0] == "line") {
    auto ends = Split(rest, ">");
    Measures first = region.Measure(Find(ends[0]));
    if (ends.size() == 1) return {from.along, first.across};
    // Finds where a slanted line crosses the level reached so far. With ends at levels 2 and 10
    // and a level of 4, the part is 2 / 8, so across is taken a quarter of the way. The ends must
    // differ in level, and a level must come first.
    double whole = region.Measure(Find(ends[1])).along - first.along;
    return {from.along, Between(region, rest, (from.along - first.along) / whole).across};
  }
  if (auto limb = dynamic_cast<const LimbRegion*>(&region); limb && words[0] == "side") {
    Vector way(0);
    // Several directions add up, so two of them give the diagonal between them.
    for (size_t i = 1; i < words.size(); i++) way += Direction(words[i]);
    return {from.along, limb->Angle(way)};
  }
  if (auto number = Number(words[0]); number && words.size() > 1) {
    if (words[1] == "of") return Between(region, Trim(rest.substr(2)), *number);
    if (IsDirection(words[1])) {
      Vector way = Direction(words[1]);
      if (words.size() == 2) return region.Go(from, *number, way, who);
      if (words[2] == "from") {  // Counts from there and leaves the other measure alone.
        Measures start = region.Measure(Find(Trim(clause.substr(clause.find(" from ") + 6))));
        Measures end = region.Go(start, *number, way, who);
        // The measure that the step changed is taken over. The comparison is exact, so it relies
        // on Go returning along untouched after a step across.
        if (end.along != start.along) return {end.along, from.across};
        return {from.along, end.across};
      }
    }
  }
  Fail("can't understand \"" + clause + '"');
}

// The given part of a way "A > B".
Measures Atlas::Between(const Region& region, const std::string& way, double part) const {
  auto ends = Split(way, ">");
  if (ends.size() != 2) Fail('"' + way + "\" doesn't lead from one place to another");
  Measures a = region.Measure(Find(ends[0])), b = region.Measure(Find(ends[1]));
  // Part 0 is A and 1 is B; other values go on beyond the ends.
  return {a.along + (b.along - a.along) * part, a.across + region.Across(a, b) * part};
}

// "LU_3..LU_5" gives three keys.
std::vector<std::string> Atlas::Range(const std::string& text) const {
  auto ends = Split(text, "..");
  if (ends.size() == 1) return ends;
  // The code keeps its underscore, "LU_", and the second end is cut at the same length, so both
  // ends need the same code. A falling range gives no keys.
  std::string code = ends[0].substr(0, ends[0].find('_') + 1);
  std::vector<std::string> keys;
  int first = std::stoi(ends[0].substr(code.size())), last = std::stoi(ends[1].substr(code.size()));
  for (int number = first; number <= last; number++) keys.push_back(code + std::to_string(number));
  return keys;
}

void Atlas::AddCourse(const std::string& text) {
  size_t colon = text.find(':');
  Course course{text.substr(0, colon), {}};
  for (auto& item : Split(text.substr(colon + 1), ">")) {
    bool isOtherSide = item.starts_with("other ");
    for (auto& name : Range(isOtherSide ? item.substr(6) : item)) {
      // Looked up right away, so a course has to stand below its places. "other " holds for a
      // whole range and mirrors it to the other side.
      Vector at = Find(name);
      course.through.push_back({isOtherSide ? -at.x : at.x, at.y, at.z});
    }
  }
  courses_.push_back(course);
}

void Atlas::AddBodyRegion(const std::string& text) {
  size_t colon = text.find(':');
  bodyRegions.push_back({text.substr(0, colon), {}});
  // Keys are stored as written, without a check that such points exist.
  for (auto& item : Words(text.substr(colon + 1)))
    for (auto& key : Range(item)) bodyRegions.back().second.push_back(key);
}

// "REGION: LU_5 5 LU_6 < LU_7": five cun apart, then only in this order.
void Atlas::CheckDistances(const std::string& text, double Measures::* which) {
  size_t colon = text.find(':');
  std::string region = Trim(text.substr(0, colon));
  auto words = Words(text.substr(colon + 1));
  double sense = 0;
  // Steps by two, as the end of one pair is the start of the next.
  for (size_t i = 0; i + 2 < words.size(); i += 2) {
    double way = Way(region, words[i], words[i + 2]).*which;
    // The first way that isn't zero sets the direction of the whole row: ways of -5 and -2 count
    // as 5 and 2, and a later +1 as -1.
    if (sense == 0 && way != 0) sense = way > 0 ? 1 : -1;
    auto wanted = Number(words[i + 1]);
    // A number allows for sameDistance; any other word, such as <, only asks for progress in the
    // row's direction, so a way of zero fails.
    if (wanted ? std::abs(way * sense - *wanted) > sameDistance : way * sense <= 0)
      problems_.push_back(words[i] + " to " + words[i + 2] + " is " + std::to_string(way * sense) +
                          " cun, not " + words[i + 1]);
  }
}

void Atlas::CheckPoints() {
  for (size_t i = 0; i < points.size(); i++) {
    const Vector& at = Find(points[i]);
    for (size_t k = 0; k < i; k++)
      if (glm::distance(at, Find(points[k])) < closest &&
          !mayBeClose_.count(points[k] + ' ' + points[i]))
        problems_.push_back(points[k] + " and " + points[i] + " are almost in one place");
    if (mayFaceSkin_.count(points[i])) continue;
    Vector way = body_.Normal(at);
    // body_ is above zero outside the body. The search starts a little off the skin so as not to
    // find the point's own surface, and ends at the first hit.
    for (double t = 0.2; t < openSky; t += 0.05) {
      if (body_(at + way * t) > 0) continue;
      problems_.push_back(points[i] + " looks at skin close by");
      break;
    }
  }
}

void Atlas::DrawCourses() {
  std::vector<std::vector<Vector>> curves(courses_.size());
  std::vector<std::string> errors(courses_.size());
  // Each task writes only to its own slots, so no lock is needed. Errors are caught inside the
  // task and reported afterwards in the order of the file.
  Parallel(courses_.size(), 1, [&](size_t i) {
    try {
      curves[i] = CurveOnSkin(body_, courses_[i].through);
    } catch (const std::exception& error) {
      errors[i] = courses_[i].code + ": " + error.what();
    }
  });
  for (auto& error : errors)
    if (!error.empty()) problems_.push_back(error);
  // Several courses may share a code and become parts of one meridian; a failed one adds an empty
  // part. A second call would add them all again.
  for (auto& meridian : meridians)
    for (size_t i = 0; i < curves.size(); i++)
      if (courses_[i].code == meridian.code) meridian.course.push_back(curves[i]);
}
