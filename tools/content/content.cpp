/*
 * Loads the authored content from YAML files, a table and the list of body regions, and answers
 * questions about keys and codes. The constructor reads everything at once and throws if a file
 * can't be read, so a finished Content has all its files. Points, meridians and vessels also stand
 * in one map by key, through which the code lookups find the meridian of a point.
 */
#include "content.h"

#include <fstream>
#include <iterator>
#include <regex>
#include <sstream>

namespace {

std::string ReadText(const std::filesystem::path& path) {
  std::ifstream file(path);
  if (!file) throw std::runtime_error(path.string() + " cannot be read");
  return {std::istreambuf_iterator<char>(file), {}};
}

// Adds the path to the parser's message, so that the fault can be found among the many files.
YAML::Node ReadYaml(const std::filesystem::path& path) {
  try {
    return YAML::LoadFile(path);
  } catch (const YAML::Exception& failure) {
    throw std::runtime_error(path.string() + ": " + failure.what());
  }
}

// From the lines "body hand: LU_9..LU_11 P_8".
std::multimap<std::string, std::string> ReadRegions(const std::string& places) {
  static const std::regex line(R"(body (\w+):(.*))"),
      range(R"(([A-Z]+_)(\d+)(?:\.\.[A-Z]+_(\d+))?)");
  std::multimap<std::string, std::string> regions;
  std::istringstream lines(places);
  for (std::string text; std::getline(lines, text);) {
    std::smatch region;
    if (!std::regex_match(text, region, line)) continue;
    // A range counts from its first number to its last, and a single key is a range of one:
    // "LU_9..LU_11 P_8" gives LU_9, LU_10, LU_11 and P_8. The letters of the second key are not
    // compared with the first.
    for (std::sregex_iterator keys(region[2].first, region[2].second, range), end; keys != end;
         ++keys) {
      const int first = std::stoi(keys->str(2)),
                last = (*keys)[3].matched ? std::stoi(keys->str(3)) : first;
      for (int number = first; number <= last; number++)
        regions.emplace(keys->str(1) + std::to_string(number), region[1]);
    }
  }
  return regions;
}

// "36" of ST_36, nothing of a meridian.
std::string NumberOf(const std::string& key) {
  const size_t line = key.find('_');
  return line == key.npos ? "" : key.substr(line + 1);
}

}  // namespace

std::string Text(const YAML::Node& node) { return node ? node.as<std::string>() : ""; }

std::vector<std::string> Texts(const YAML::Node& list) {
  return list ? list.as<std::vector<std::string>>() : std::vector<std::string>();
}

std::string Join(const std::vector<std::string>& texts, const std::string& separator) {
  std::string result;
  // Compares addresses and not contents, so a later text that equals the first still gets its
  // separator.
  for (const std::string& text : texts) result += (&text == &texts.front() ? "" : separator) + text;
  return result;
}

std::string Sentence(std::string text) {
  if (!text.empty()) text[0] = static_cast<char>(toupper(text[0]));
  return text;
}

std::string Code(const std::string& key) {
  std::string code = key;
  std::replace(code.begin(), code.end(), '_', ' ');
  return code;
}

// A key without an underscore comes back whole, so this also works for a meridian's own key.
std::string MeridianOf(const std::string& point) { return point.substr(0, point.find('_')); }

std::string Language::Code() const {
  // For "German(de)" start is 7 and the closing bracket stands at 9, which leaves the two letters
  // "de".
  size_t start = name.find('(') + 1;
  return name.substr(start, name.find(')') - start);
}

std::string Language::NameOf(const YAML::Node& part) const {
  const YAML::Node& names = texts["names"];
  // A language either gives the name of a field that each part has, or a map of its own from keys
  // to names.
  return names.IsScalar() ? Text(part[Text(names)]) : Text(names[Text(part["key"])]);
}

Content::Content(const std::filesystem::path& assets) {
  const std::filesystem::path folder = assets / "content";
  functions = ReadYaml(folder / "functions.yaml");
  indications = ReadYaml(folder / "indications.yaml");
  groups = ReadYaml(folder / "groups.yaml");
  combinations = ReadYaml(folder / "combinations.yaml");
  questions = ReadYaml(folder / "questions.yaml");
  files = ReadYaml(folder / "files.yaml");
  regions = ReadRegions(ReadText(assets / "body" / "places.txt"));

  YAML::Node lines = ReadYaml(folder / "meridians.yaml");
  // Vessels go only into parts. They have no file of points and aren't among the meridians.
  for (const YAML::Node& vessel : lines["extraordinary_vessels"])
    parts[Text(vessel["key"])] = vessel;
  for (const YAML::Node& meridian : lines["meridians"]) {
    const std::string key = Text(meridian["key"]);
    // A YAML::Node is a handle, so the map and the list share one node.
    meridians.push_back(parts[key] = meridian);
    for (const YAML::Node& point : ReadYaml(folder / "points" / (key + ".yaml")))
      points.push_back(parts[Text(point["key"])] = point);
  }

  for (const YAML::Node& name : ReadYaml(assets / "languages" / "languages.yaml")) {
    Language language = {Text(name), {}};
    // The name has to be set first, because the file is called after the code within it.
    language.texts = ReadYaml(assets / "languages" / (language.Code() + ".yaml"));
    languages.push_back(language);
  }
  interfaceTable = ReadText(assets / "languages" / "interface.csv");
}

std::string Content::InternationalCode(const std::string& key) const {
  const std::string meridian = MeridianOf(key), differing = Text(parts.at(meridian)["who_code"]);
  // A key without a number gives the bare code of the meridian, as NumberOf is then empty.
  return (differing.empty() ? meridian : differing) + NumberOf(key);
}

std::vector<std::string> Content::BookCodes(const std::string& key,
                                            const Language& language) const {
  std::vector<std::string> codes = {InternationalCode(key)};
  const YAML::Node& others = parts.at(MeridianOf(key))["book_codes"];
  // Codes used in all books come before those of the given language, and each gets the number of
  // the point.
  for (const std::string& books : {std::string("all"), language.Code()})
    for (const std::string& code : Texts(others[books])) codes.push_back(code + NumberOf(key));
  return codes;
}
