// pack SOURCE OUTPUT FOLDER...: turns the YAML files of these folders below SOURCE into JSON below
// OUTPUT, each mapping with its place ("@": "scenes/main.yaml:12"), and copies all other files.
#include <charconv>
#include <filesystem>
#include <iostream>
#include <nlohmann/json.hpp>
#include <yaml-cpp/yaml.h>

#include "tools/write_file.h"

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

// Tries the narrowest reading first: "12" becomes a whole number, "1.5" a fraction, while "12px"
// and "+5" stay text because from_chars has to reach the end. Quoted scalars stay text whatever
// they hold.
static Json ScalarToJson(const YAML::Node& node) {
  const std::string& text = node.Scalar();
  if (node.Tag() == "!") return text;  // it was quoted
  if (text == "true") return true;
  if (text == "false") return false;
  const char* end = text.data() + text.size();
  long whole = 0;
  // An empty text is at its end from the start, so the second test is needed to keep it from
  // becoming 0.
  if (const auto read = std::from_chars(text.data(), end, whole);
      read.ptr == end && !text.empty()) {
    return whole;
  }
  double number = 0;
  if (const auto read = std::from_chars(text.data(), end, number);
      read.ptr == end && !text.empty()) {
    return number;
  }
  return text;
}

static Json ToJson(const YAML::Node& node, const std::string& file) {
  if (node.IsNull()) return nullptr;
  if (node.IsScalar()) return ScalarToJson(node);
  if (node.IsSequence()) {
    Json list = Json::array();
    for (const auto& item : node) list.push_back(ToJson(item, file));
    return list;
  }
  Json map = Json::object();
  // Marks count lines from 0. As the place is put in first, it leads the ordered object, and a
  // YAML key "@" is refused below as a duplicate.
  map["@"] = file + ":" + std::to_string(node.Mark().line + 1);
  for (const auto& entry : node) {
    const std::string key = entry.first.Scalar();
    if (map.contains(key)) {
      throw std::runtime_error(file + ":" + std::to_string(entry.first.Mark().line + 1) + ": \"" +
                               key + "\" stands twice");
    }
    map[key] = ToJson(entry.second, file);
  }
  return map;
}

static void Pack(const fs::path& source, const fs::path& output, const fs::path& file) {
  const fs::path relative = fs::relative(file, source);
  if (file.extension() == ".yaml") {
    // The relative path ends up in each "@", so places don't depend on where SOURCE lies.
    const Json data = ToJson(YAML::LoadFile(file), relative);
    WriteFile((output / relative).replace_extension(".json"), data.dump());
  } else {
    // copy_file doesn't make missing folders.
    fs::create_directories((output / relative).parent_path());
    fs::copy_file(file, output / relative, fs::copy_options::overwrite_existing);
  }
}

int main(int count, char** arguments) try {
  if (count < 4) throw std::runtime_error("pack SOURCE OUTPUT FOLDER...");
  const fs::path source = arguments[1], output = arguments[2];
  for (int i = 3; i < count; ++i) {
    // Clearing comes before the check for the source, so that files and whole folders that have
    // gone from SOURCE also vanish from OUTPUT.
    fs::remove_all(output / arguments[i]);
    if (!fs::exists(source / arguments[i])) continue;
    for (const auto& file : fs::recursive_directory_iterator(source / arguments[i])) {
      if (file.is_regular_file()) Pack(source, output, file.path());
    }
  }
} catch (const std::exception& error) {
  std::cerr << "pack: " << error.what() << '\n';
  return 1;
}
