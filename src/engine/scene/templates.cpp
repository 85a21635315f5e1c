#include "engine/scene/templates.h"

#include <cctype>
#include <nlohmann/json.hpp>
#include <optional>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/scene/scene_data.h"

namespace {

constexpr int deepestNesting = 100;
// The entry of an object that nothing but a path names so far. Its value tells where that stands.
constexpr const char* onlyOnPath = "@path";

// Removes an entry from a mapping and gives its value.
Json Take(Json& data, const char* key) {
  const auto entry = data.find(key);
  if (entry == data.end()) return nullptr;
  Json value = std::move(*entry);
  data.erase(entry);
  return value;
}

// A mapping that grows by itself copies all that is in it, to any depth. This moves it instead.
void MakeRoom(Json::object_t& mapping, size_t more) {
  if (mapping.size() + more <= mapping.capacity()) return;
  Json::object_t larger;
  larger.reserve(2 * mapping.size() + more);
  for (auto& [key, value] : mapping) larger.emplace_back(key, std::move(value));
  mapping.swap(larger);
}

// What a use of a template writes over the template. What is wrong may stand in either.
void Merge(Json& base, Json over) {
  if (!base.is_object() || !over.is_object()) {
    if (!base.is_object() || !over.is_null()) base = std::move(over);
    return;
  }
  if (over.erase(onlyOnPath) == 0) base.erase(onlyOnPath);
  MakeRoom(base.get_ref<Json::object_t&>(), over.size());
  for (auto& [key, value] : over.get_ref<Json::object_t&>()) {
    Json& known = base[key];
    if (key != "@" || known.is_null()) {
      Merge(known, std::move(value));
    } else if (known != value) {
      known = value.get<std::string>() + " over " + known.get<std::string>();
    }
  }
}

// The first step of a path, with the child at its end.
Json FirstStep(const std::string& path, Json child, const Json& parent) {
  const std::string place =
      SceneData::PlaceOf(child.contains("@") ? child : parent) + "\"" + path + "\"";
  for (std::string rest = path;;) {
    child[onlyOnPath] = place;
    const size_t slash = rest.rfind('/');
    if (slash == std::string::npos) return child;
    Json step;
    step["children"][rest.substr(slash + 1)] = std::move(child);
    child = std::move(step);
    rest.resize(slash);
  }
}

// Writes the children that have paths for names out as steps, at all depths.
void Descend(Json& object) {
  const auto children = object.find("children");
  if (children == object.end() || !children->is_object()) return;
  Json stepped = Json::object();
  MakeRoom(stepped.get_ref<Json::object_t&>(), children->size());
  for (auto& [name, child] : children->get_ref<Json::object_t&>()) {
    if (child.is_null()) child = Json::object();
    Descend(child);
    const size_t slash = name.find('/');
    if (slash != std::string::npos) child = FirstStep(name, std::move(child), object);
    Merge(stepped[name.substr(0, slash)], std::move(child));
  }
  *children = std::move(stepped);
}

// What a path leads to exists already, or is plainly new: it has a template, or a place and
// something to put there. Anything else is taken for a misspelt step.
void CheckStep(const std::string& name, Json& child) {
  const Json path = Take(child, onlyOnPath);
  if (path.is_null() || child.contains("template")) return;
  const bool isPlaced = child.contains("rect") || child.contains("transform");
  if (isPlaced && child.size() - child.count("@") > 1) return;
  Log::Error(path.get<std::string>() + " leads nowhere: there is no \"" + name + "\"");
}

// The values of a template's parameters in one use of it.
class Arguments {
 public:
  // Takes those out of "with" that the template declares.
  Arguments(const std::string& name, const Json& declared, Json& with, const Json& use)
      : name_(name), values_(declared), place_(with.is_object() ? with.value("@", "") : "") {
    if (!values_.is_object()) return;
    for (auto& [parameter, value] : values_.get_ref<Json::object_t&>()) {
      if (parameter == "@") continue;
      if (with.contains(parameter)) {
        value = Take(with, parameter.c_str());
      } else if (value == "required") {
        Log::Error(SceneData::PlaceOf(use) + "\"" + name + "\" needs the parameter \"" + parameter +
                   "\"");
        value = nullptr;
      }
    }
  }

  // A copy with the values filled in; nothing if it is left out.
  std::optional<Json> Fill(const Json& data, const Json& around) const {
    if (data.is_string()) return FillText(data.get_ref<const std::string&>(), around);
    if (data.is_object()) return FillMapping(data);
    if (!data.is_array()) return data;
    Json list = Json::array();
    for (const Json& item : data) {
      if (auto filled = Fill(item, around)) list.push_back(std::move(*filled));
    }
    return list;
  }

 private:
  std::optional<Json> FillMapping(const Json& data) const {
    Json mapping = Json::object();
    MakeRoom(mapping.get_ref<Json::object_t&>(), data.size());
    bool hasLost = false, hasArgument = false;
    for (const auto& [key, value] : data.get_ref<const Json::object_t&>()) {
      const auto name = key.find('$') == std::string::npos ? key : FillKey(key, data);
      auto filled = name.empty() ? std::nullopt : Fill(value, data);
      hasLost |= !filled;
      if (!filled) continue;
      hasArgument |= value.is_string() && *filled != value;
      Merge(mapping[name], std::move(*filled));
    }
    const bool hasPlace = mapping.contains("@");
    if (hasLost && mapping.size() == (hasPlace ? 1 : 0)) return std::nullopt;
    // A wrong value is the fault of whoever gave it.
    if (hasArgument && hasPlace && !place_.empty()) {
      mapping["@"] = place_ + " over " + mapping["@"].get<std::string>();
    }
    return mapping;
  }

  std::string FillKey(const std::string& key, const Json& around) const {
    const auto filled = FillText(key, around);
    return filled ? AsText(*filled) : "";
  }

  // A text that is one parameter alone becomes its value, be that a number, a list or a mapping.
  std::optional<Json> FillText(const std::string& text, const Json& around) const {
    if (text.find('$') == std::string::npos) return Json(text);
    std::string filled;
    size_t done = 0;
    for (size_t dollar; (dollar = text.find('$', done)) != std::string::npos;) {
      filled += text.substr(done, dollar - done);
      done = dollar + 1;
      Json value = ReadValue(text, done, around);
      if (value.is_null()) return std::nullopt;
      if (dollar == 0 && done == text.size()) return value;
      filled += AsText(value);
    }
    return Json(filled.append(text, done));
  }

  // Reads what follows a dollar, and moves behind it.
  Json ReadValue(const std::string& text, size_t& at, const Json& around) const {
    if (text[at] == '$') return text.substr(at++, 1);
    const std::string word = ReadWord(text, at);
    if (text[at] != '(' || !(word.empty() || word == "given")) return ValueOf(word, around);
    const Json value = ValueOf(ReadWord(text, ++at), around);
    if (text[at] == ')') ++at;
    return word.empty() ? value : Json(!value.is_null());
  }

  Json ValueOf(const std::string& parameter, const Json& around) const {
    if (values_.contains(parameter)) return values_[parameter];
    Log::Error(SceneData::PlaceOf(around) + "\"" + name_ + "\" declares no parameter \"" +
               parameter + "\"");
    return nullptr;
  }

  static std::string ReadWord(const std::string& text, size_t& at) {
    const size_t begin = at;
    while (std::isalnum(static_cast<unsigned char>(text[at]))) ++at;
    return text.substr(begin, at - begin);
  }
  static std::string AsText(const Json& value) {
    return value.is_string() ? value.get<std::string>() : value.dump();
  }

  std::string name_;
  Json values_;
  std::string place_;  // of the use
};

void CheckDepth(int depth, const Json& data) {
  if (depth <= deepestNesting) return;
  throw InvalidData(SceneData::PlaceOf(data) + "a template contains itself");
}

void ReportUnknown(const Json& with, const std::string& owner, const Json& use) {
  for (const auto& [parameter, value] : with.items()) {
    if (parameter == "@") continue;
    Log::Error(SceneData::PlaceOf(use) + owner + " has no parameter \"" + parameter + "\"");
  }
}

// A template with its values, over those that it is made from. Its children keep their templates
// for now, so that a use can still give them other values.
Json Instantiate(const Json& nameData, Json with, const Json& use, int depth) {
  CheckDepth(depth, use);
  const std::string name = nameData.is_string() ? nameData.get<std::string>() : nameData.dump();
  const Json* source = SceneData::Find("templates", name);
  if (!source || !source->is_object()) {
    Log::Error(SceneData::PlaceOf(use) + "there is no template \"" + name + "\"");
    return Json::object();
  }
  const Arguments arguments(name, source->value("parameters", Json()), with, use);
  Json object = arguments.Fill(*source, *source).value_or(Json::object());
  Take(object, "parameters");
  Descend(object);
  const Json baseName = Take(object, "template");
  Json baseWith = Take(object, "with");
  Merge(baseWith, std::move(with));
  if (baseName.is_null()) {
    ReportUnknown(baseWith, "\"" + name + "\"", use);
    return object;
  }
  Json base = Instantiate(baseName, std::move(baseWith), use, depth + 1);
  Merge(base, std::move(object));
  return base;
}

void Expand(Json& object, int depth) {
  CheckDepth(depth, object);
  Json with = Take(object, "with");
  if (const Json name = Take(object, "template"); name.is_null()) {
    ReportUnknown(with, "an object without a template", object);
  } else {
    Json base = Instantiate(name, std::move(with), object, depth);
    Merge(base, std::move(object));
    object = std::move(base);
  }
  const auto children = object.find("children");
  if (children == object.end() || !children->is_object()) return;
  for (auto& [name, child] : children->get_ref<Json::object_t&>()) {
    CheckStep(name, child);
    Expand(child, depth + 1);
  }
}

}  // namespace

Json ExpandTemplates(Json object) {
  Descend(object);
  Expand(object, 0);
  return object;
}
