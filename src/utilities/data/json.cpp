/*
 * Does the work behind the JSON templates, so that the library is compiled here alone. Writing
 * fills a tree through Set and the calls that make objects and lists, then dumps it; reading
 * parses a text and walks the tree by pointers into it, which hold only while the tree lives.
 * Single values are converted leniently, and null leaves the target as it was.
 */
#include "utilities/data/json.h"

#include <nlohmann/json.hpp>

#include "engine/core/errors.h"
#include "engine/core/json_text.h"
#include "engine/core/log.h"
#include "utilities/text/formats.h"

using namespace std::string_literals;

std::shared_ptr<Json> json_data::Parse(const std::string& text) {
  return std::make_shared<Json>(ParseJson(text));
}

std::shared_ptr<Json> json_data::Empty() { return std::make_shared<Json>(); }

std::string json_data::Dump(const Json& data, JsonStyle style) {
  const int indent = style == JsonStyle::Compact ? -1 : 2;
  // Bytes that aren't valid UTF-8 become replacement characters; by default the library would
  // throw.
  return data.dump(indent, ' ', false, Json::error_handler_t::replace);
}

void json_data::Fail(const std::string& message) { throw InvalidData(message); }

void json_data::MakeObject(Json& data, std::string_view typeName) {
  // Replaces whatever was there, so it must come before any member. The members keep their order,
  // which puts "$type" first.
  data = Json::object();
  if (!typeName.empty()) data["$type"] = typeName;
}

// With a type name the list sits inside an object, as {"$type": ..., "$values": [...]}, and the
// inner list is returned. ItemsOf reads both forms.
Json& json_data::MakeList(Json& data, std::string_view typeName) {
  if (typeName.empty()) return data = Json::array();
  MakeObject(data, typeName);
  return data["$values"] = Json::array();
}

// Creates a missing member as null. Adding another one to the same object may move those before
// it, so finish with the reference first; the same goes for Append.
Json& json_data::Member(Json& object, std::string_view name) { return object[std::string(name)]; }

Json& json_data::Append(Json& list) { return list.emplace_back(); }

const Json* json_data::FindMember(const Json& object, std::string_view name) {
  if (!object.is_object()) return nullptr;
  const auto member = object.find(std::string(name));
  return member == object.end() || member->is_null() ? nullptr : &*member;
}

std::vector<std::pair<std::string, const Json*>> json_data::MembersOf(const Json& object) {
  std::vector<std::pair<std::string, const Json*>> members;
  // Null counts as an object without members, whereas ItemsOf refuses it.
  if (object.is_null()) return members;
  if (!object.is_object()) Fail("there is a "s + object.type_name() + " in place of an object");
  for (const auto& [name, member] : object.items()) members.emplace_back(name, &member);
  return members;
}

std::vector<const Json*> json_data::ItemsOf(const Json& list) {
  const Json* values = FindMember(list, "$values");
  const Json& array = values ? *values : list;
  if (!array.is_array()) Fail("there is a "s + array.type_name() + " in place of a list");
  std::vector<const Json*> items;
  for (const Json& item : array) items.push_back(&item);
  return items;
}

bool json_data::IsNull(const Json& data) { return data.is_null(); }

void json_data::Set(Json& data, bool value) { data = value; }
void json_data::Set(Json& data, int64_t value) { data = value; }
// Stored as a double, so 0.1f is written as 0.10000000149011612 and reads back as the same float.
void json_data::Set(Json& data, float value) { data = value; }
void json_data::Set(Json& data, double value) { data = value; }
void json_data::Set(Json& data, const std::string& value) { data = value; }
void json_data::Set(Json& data, DateTime value) { data = ToIsoText(value); }

void json_data::Get(const Json& data, double& value) {
  if (data.is_null()) return;
  if (data.is_boolean()) {
    value = data.get<bool>() ? 1 : 0;
  } else if (data.is_number()) {
    value = data.get<double>();
  } else if (const auto number = data.is_string() ? ParseNumber(data.get<std::string>())
                                                  : std::optional<double>()) {
    value = *number;
  } else {
    Fail(data.dump() + " is no number");
  }
}

void json_data::Get(const Json& data, float& value) {
  // Starts from the old value, so that null keeps it.
  double number = value;
  Get(data, number);
  value = static_cast<float>(number);
}

void json_data::Get(const Json& data, int64_t& value) {
  // Whole numbers are read directly, since a double is exact only up to 2^53, about 9.007e15. The
  // rest goes through a double, hence the limit below; 2.9 becomes 2.
  if (data.is_number_integer()) {
    value = data.get<int64_t>();
    return;
  }
  auto number = static_cast<double>(value);
  Get(data, number);
  if (std::abs(number) > 9e15) Fail(data.dump() + " is too large");
  value = static_cast<int64_t>(number);
}

void json_data::Get(const Json& data, bool& value) {
  // These texts are no numbers, so they are handled before the numeric way, which takes real truth
  // values as 1 or 0 and anything but 0 as true.
  if (data == "true" || data == "True") {
    value = true;
  } else if (data == "false" || data == "False" || data == "") {
    value = false;
  } else {
    double number = value ? 1 : 0;
    Get(data, number);
    value = number != 0;
  }
}

void json_data::Get(const Json& data, std::string& value) {
  if (data.is_string()) {
    value = data.get<std::string>();
  } else if (data.is_structured()) {
    Fail("there is a "s + data.type_name() + " in place of a text");
  } else if (!data.is_null()) {
    // A number or truth value is taken as it is written in JSON: 12 gives "12".
    value = data.dump();
  }
}

void json_data::Get(const Json& data, DateTime& value) {
  std::string text;
  Get(data, text);
  // Null and "" both end here and keep the old date.
  if (text.empty()) return;
  // An odd date isn't worth the loss of all that stands beside it.
  if (const auto date = FromIsoText(text)) {
    value = *date;
  } else {
    Log::Warning("a date that can't be read is left out");
  }
}

std::string JsonUtilities::FixJsonArray(const std::string& value) {
  // "[1,2]" becomes {"Items":[1,2]}, the form that FromJson reads. The text is put in unchecked.
  return "{\"Items\":" + value + "}";
}
