#pragma once
#include <map>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/core/geometry.h"
#include "utilities/data/date_time.h"
#include "utilities/data/record.h"

using Json = nlohmann::ordered_json;

// Records (utilities/data/record.h), lists, maps and single values as JSON.
//
// WriteJson gives every stored field, a text without content as "" and an enumeration as a number;
// std::optional and pointers give null for nothing. ReadJson ignores what the record doesn't know,
// leaves the rest at its defaults, and throws InvalidData if the text isn't what it should be.

// WithTypes puts "$type" first in each object, so that lists of std::shared_ptr to a base get their
// own classes back.
enum class JsonStyle { Compact, Indented, IndentedWithTypes };

// What a kind of value does; the JSON library itself is compiled once, behind these functions.
namespace json_data {

std::shared_ptr<Json> Parse(const std::string& text);
std::shared_ptr<Json> Empty();
std::string Dump(const Json& data, JsonStyle style);
[[noreturn]] void Fail(const std::string& message);

void MakeObject(Json& data, std::string_view typeName);  // with "$type" unless that is empty
Json& MakeList(Json& data, std::string_view typeName);   // the list to append to
Json& Member(Json& object, std::string_view name);
Json& Append(Json& list);

const Json* FindMember(const Json& object, std::string_view name);  // nothing for null, too
std::vector<std::pair<std::string, const Json*>> MembersOf(const Json& object);
std::vector<const Json*> ItemsOf(const Json& list);
bool IsNull(const Json& data);

void Set(Json& data, bool value);
void Set(Json& data, int64_t value);
void Set(Json& data, float value);
void Set(Json& data, double value);
void Set(Json& data, const std::string& value);
void Set(Json& data, DateTime value);
// A text that holds a number or a truth value is taken for it, and the other way round.
void Get(const Json& data, bool& value);
void Get(const Json& data, int64_t& value);
void Get(const Json& data, float& value);
void Get(const Json& data, double& value);
void Get(const Json& data, std::string& value);
void Get(const Json& data, DateTime& value);

// The names of the floats that make up a value, as in {"x": 1, "y": 2}.
template <class T>
inline constexpr std::string_view components = "";
template <>
inline constexpr std::string_view components<Vec2> = "xy";
template <>
inline constexpr std::string_view components<Vec3> = "xyz";
template <>
inline constexpr std::string_view components<Vec4> = "xyzw";
template <>
inline constexpr std::string_view components<Quat> = "xyzw";
template <>
inline constexpr std::string_view components<Color> = "rgba";

template <class T>
struct Operations {
  static constexpr bool isInteger =
      std::is_enum_v<T> || (std::is_integral_v<T> && !std::is_same_v<T, bool>);
  static constexpr std::string_view TypeName() {
    if constexpr (Record<T>) return T::recordName;
    return components<T>.empty() ? "value" : "floats";
  }

  static void Write(Json& data, const T& value, bool withTypes) {
    if constexpr (Record<T>) {
      MakeObject(data, withTypes ? TypeName() : "");
      VisitStoredFields(value, [&]<class Field>(std::string_view name, const Field& field) {
        Operations<Field>::Write(Member(data, name), field, withTypes);
      });
    } else if constexpr (!components<T>.empty()) {
      MakeObject(data, withTypes ? TypeName() : "");
      for (size_t i = 0; i < components<T>.size(); ++i) {
        Set(Member(data, components<T>.substr(i, 1)), reinterpret_cast<const float*>(&value)[i]);
      }
    } else if constexpr (isInteger) {
      Set(data, static_cast<int64_t>(value));
    } else {
      Set(data, value);
    }
  }

  static void Read(const Json& data, T& value) {
    if constexpr (Record<T>) {
      MembersOf(data);  // fails for what is no object
      VisitStoredFields(value, [&]<class Field>(std::string_view name, Field& field) {
        if (const Json* member = FindMember(data, name)) Operations<Field>::Read(*member, field);
      });
    } else if constexpr (!components<T>.empty()) {
      for (size_t i = 0; i < components<T>.size(); ++i) {
        const Json* member = FindMember(data, components<T>.substr(i, 1));
        if (member) Get(*member, reinterpret_cast<float*>(&value)[i]);
      }
    } else if constexpr (isInteger) {
      auto number = static_cast<int64_t>(value);
      Get(data, number);
      value = static_cast<T>(number);
      if (static_cast<int64_t>(value) != number) Fail("a number is too large");
    } else {
      Get(data, value);
    }
  }
};

template <class T>
struct Operations<std::vector<T>> {
  static void Write(Json& data, const std::vector<T>& values, bool withTypes) {
    Json& list =
        MakeList(data, withTypes ? std::string(Operations<T>::TypeName()) + "[]" : std::string());
    for (const T& value : values) Operations<T>::Write(Append(list), value, withTypes);
  }
  static void Read(const Json& data, std::vector<T>& values) {
    for (const Json* item : ItemsOf(data)) {
      T value{};
      Operations<T>::Read(*item, value);
      values.push_back(std::move(value));
    }
  }
  static constexpr std::string_view TypeName() { return "list"; }
};

template <class T>
struct Operations<std::map<std::string, T>> {
  static void Write(Json& data, const std::map<std::string, T>& values, bool withTypes) {
    MakeObject(data, "");
    for (const auto& [name, value] : values)
      Operations<T>::Write(Member(data, name), value, withTypes);
  }
  static void Read(const Json& data, std::map<std::string, T>& values) {
    for (const auto& [name, member] : MembersOf(data)) Operations<T>::Read(*member, values[name]);
  }
  static constexpr std::string_view TypeName() { return "map"; }
};

template <class T>
struct Operations<std::optional<T>> : Operations<T> {
  static void Write(Json& data, const std::optional<T>& value, bool withTypes) {
    if (value) Operations<T>::Write(data, *value, withTypes);
  }
  static void Read(const Json& data, std::optional<T>& value) {
    if (IsNull(data)) return value.reset();
    Operations<T>::Read(data, value.emplace());
  }
};

// The classes that a pointer to a base may lead to.
template <class Base>
struct Kind {
  std::string_view name;
  const std::type_info* type;
  std::shared_ptr<Base> (*create)();
  void (*write)(Json& data, const Base& value, bool withTypes);
  void (*read)(const Json& data, Base& value);
};
template <class Base>
inline std::vector<Kind<Base>> kinds;

template <class T>
struct Operations<std::shared_ptr<T>> : Operations<T> {
  static void Write(Json& data, const std::shared_ptr<T>& pointer, bool withTypes) {
    if (!pointer) return;
    const T& value = *pointer;
    for (const auto& kind : kinds<T>) {
      if (*kind.type == typeid(value)) return kind.write(data, value, withTypes);
    }
    Operations<T>::Write(data, value, withTypes);
  }
  static void Read(const Json& data, std::shared_ptr<T>& pointer) {
    if (IsNull(data)) return pointer.reset();
    std::string typeName;
    if (const Json* member = FindMember(data, "$type")) Get(*member, typeName);
    for (const auto& kind : kinds<T>) {
      if (kind.name != typeName) continue;
      pointer = kind.create();
      return kind.read(data, *pointer);
    }
    pointer = std::make_shared<T>();
    Operations<T>::Read(data, *pointer);
  }
};

}  // namespace json_data

template <class T>
std::string WriteJson(const T& value, JsonStyle style = JsonStyle::Compact) {
  const auto data = json_data::Empty();
  json_data::Operations<T>::Write(*data, value, style == JsonStyle::IndentedWithTypes);
  return json_data::Dump(*data, style);
}

// Into what is already there: single values are replaced, lists get longer.
template <class T>
void AddFromJson(const std::string& text, T& value) {
  json_data::Operations<T>::Read(*json_data::Parse(text), value);
}

template <class T>
T ReadJson(const std::string& text) {
  T value{};
  AddFromJson(text, value);
  return value;
}

// Makes a class known to pointers to its base; reading creates no other.
template <class Derived, class Base>
void RegisterRecord() {
  json_data::kinds<Base>.push_back(
      {Derived::recordName, &typeid(Derived),
       []() -> std::shared_ptr<Base> { return std::make_shared<Derived>(); },
       [](Json& data, const Base& value, bool withTypes) {
         json_data::Operations<Derived>::Write(data, static_cast<const Derived&>(value), withTypes);
       },
       [](const Json& data, Base& value) {
         json_data::Operations<Derived>::Read(data, static_cast<Derived&>(value));
       }});
}

// Lists travel as an object with the one key "Items".
namespace JsonUtilities {

template <class T>
struct Wrapper {
  std::vector<T> Items;
  RECORD(Wrapper, Items)
};

template <class T>
std::string ToJson(const std::vector<T>& array, bool prettyPrint = false) {
  return WriteJson(Wrapper<T>{array}, prettyPrint ? JsonStyle::Indented : JsonStyle::Compact);
}
template <class T>
std::vector<T> FromJson(const std::string& json) {
  return ReadJson<Wrapper<T>>(json).Items;
}
std::string FixJsonArray(const std::string& value);  // a list as servers send it, wrapped

}  // namespace JsonUtilities
