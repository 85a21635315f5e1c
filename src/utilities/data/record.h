#pragma once
#include <string_view>
#include <tuple>
#include <utility>

// RECORD(Name, a, b, c), last in a plain struct, names the fields that are stored, in this order.
// JSON and XML read it. Fields that it leaves out aren't stored; those of a base can be named, too.
#define RECORD(Name, ...)                                      \
  static constexpr std::string_view recordName = #Name;        \
  static constexpr std::string_view fieldNames = #__VA_ARGS__; \
  auto StoredFields() { return std::tie(__VA_ARGS__); }        \
  auto StoredFields() const { return std::tie(__VA_ARGS__); }

// For one that scene data also sets, with the same fields (`engine/core/fields.h`).
#define AUTHORED_RECORD(Name, ...) \
  RECORD(Name, __VA_ARGS__)        \
  RECORD_FIELDS(__VA_ARGS__)

template <class T>
concept Record = requires(const T& record) {
  record.StoredFields();
  T::fieldNames;
};

// Calls visit(name, field) for each stored field.
template <class T, class Visit>
void VisitStoredFields(T& record, const Visit& visit) {
  std::string_view names = record.fieldNames;
  const auto next = [&] {
    const auto name = names.substr(0, names.find(','));
    names.remove_prefix(std::min(names.size(), name.size() + 2));  // ", "
    return name;
  };
  std::apply([&](auto&... fields) { (visit(next(), fields), ...); }, record.StoredFields());
}
