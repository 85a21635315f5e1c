#pragma once
#include <string>

#include "utilities/data/json.h"

// One record as XML: a root named after it and one element for each stored field. Texts without
// content are left out.
namespace XMLUtilities {

std::string WriteXml(std::string_view root, const Json& record);
std::shared_ptr<Json> ReadXml(std::string_view root, const std::string& xml);
void SaveXml(const std::string& xml, const std::string& filePath, bool overrideExistingFile);
std::string LoadXml(const std::string& filePath);

template <class T>
std::string SerializeXml(const T& record) {
  const auto data = json_data::Empty();
  json_data::Operations<T>::Write(*data, record, false);
  return WriteXml(T::recordName, *data);
}
template <class T>
T DeserializeXml(const std::string& xml) {
  T record{};
  json_data::Operations<T>::Read(*ReadXml(T::recordName, xml), record);
  return record;
}
template <class T>
void SerializeAndSaveXml(const T& record, const std::string& filePath, bool overrideExistingFile) {
  SaveXml(SerializeXml(record), filePath, overrideExistingFile);
}
template <class T>
T DeserializeXmlFromPath(const std::string& filePath) {
  return DeserializeXml<T>(LoadXml(filePath));
}

}  // namespace XMLUtilities
