/*
 * Turns a JSON object into an XML document and back, and moves such texts to and from files.
 * Writing and reading both walk the tree recursively, with one element for each member. Values
 * become plain text on the way out, so reading yields only strings and objects, and whoever takes
 * the result has to convert numbers and bools. Input that doesn't fit is answered with exceptions.
 */
#include "utilities/data/xml.h"

#include <nlohmann/json.hpp>
#include <pugixml.hpp>
#include <sstream>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/system/files.h"

namespace {

void Write(pugi::xml_node element, const Json& record) {
  for (const auto& [name, value] : record.items()) {
    if (value.is_array()) throw NotSupported("lists can't be written as XML");
    // Null and empty texts leave no element, so after reading they are missing members.
    if (value.is_null() || value == "") continue;
    auto child = element.append_child(name.c_str());
    if (value.is_object()) {
      Write(child, value);
    } else {
      // dump() would put quotes around a string; for numbers and bools it gives the bare JSON
      // spelling, such as 5 or true.
      const auto text = value.is_string() ? value.get<std::string>() : value.dump();
      child.text().set(text.c_str());
    }
  }
}

Json Read(pugi::xml_node element) {
  Json record = Json::object();
  for (const auto child : element.children()) {
    if (child.type() != pugi::node_element) continue;
    const auto inner =
        child.find_child([](auto node) { return node.type() == pugi::node_element; });
    // One child element is enough to make this an object; otherwise it is read as text. A name
    // that occurs twice keeps the last value.
    record[child.name()] = inner ? Read(child) : Json(child.text().get());
  }
  return record;
}

}  // namespace

std::string XMLUtilities::WriteXml(std::string_view root, const Json& record) {
  pugi::xml_document document;
  auto declaration = document.append_child(pugi::node_declaration);
  declaration.append_attribute("version") = "1.0";
  declaration.append_attribute("encoding") = "utf-16";
  auto element = document.append_child(std::string(root).c_str());
  // Read looks at elements alone, so these attributes don't come back as members.
  element.append_attribute("xmlns:xsi") = "http://www.w3.org/2001/XMLSchema-instance";
  element.append_attribute("xmlns:xsd") = "http://www.w3.org/2001/XMLSchema";
  Write(element, record);
  std::ostringstream text;
  document.save(text, "  ", pugi::format_default, pugi::encoding_utf8);
  return text.str();
}

// Blanks that are the whole content of an element are kept through parse_ws_pcdata_single; the
// default parsing would drop them. The root's name has to match exactly.
std::shared_ptr<Json> XMLUtilities::ReadXml(std::string_view root, const std::string& xml) {
  pugi::xml_document document;
  // The declared encoding isn't the real one.
  const auto result =
      document.load_buffer(xml.data(), xml.size(),
                           pugi::parse_default | pugi::parse_ws_pcdata_single, pugi::encoding_utf8);
  if (!result) throw InvalidData(std::string("this is no XML: ") + result.description());
  const auto element = document.document_element();
  if (element.name() != root) {
    throw InvalidData("this XML holds a " + std::string(element.name()) + " and no " +
                      std::string(root));
  }
  return std::make_shared<Json>(Read(element));
}

void XMLUtilities::SaveXml(const std::string& xml, const std::string& filePath,
                           bool overrideExistingFile) {
  if (filePath.empty()) throw Error("path can not be null or empty");
  // Both checks come before the write, so a refusal leaves an existing file untouched.
  if (!overrideExistingFile && Files::Exists(filePath)) throw Error("file already exists!");
  Files::Write(filePath, xml);
  Log::Debug("saved XML at location: " + filePath);
}

std::string XMLUtilities::LoadXml(const std::string& filePath) {
  if (!Files::Exists(filePath)) throw FileNotFound("XML file does not exists: " + filePath);
  return Files::ReadText(filePath);
}
