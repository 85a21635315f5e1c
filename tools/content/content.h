#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <vector>
#include <yaml-cpp/yaml.h>

// A language that the app offers.
struct Language {
  std::string name;  // as it heads the columns of all language tables: "German(de)"
  YAML::Node texts;

  std::string Code() const;
  // The name of a point, meridian or vessel in this language.
  std::string NameOf(const YAML::Node& part) const;
};

// Everything that is authored about points and meridians, and the languages it is offered in.
class Content {
 public:
  explicit Content(const std::filesystem::path& assets);

  std::vector<YAML::Node> meridians;
  std::vector<YAML::Node> points;  // meridian by meridian, in the order of their numbers
  YAML::Node functions, indications, groups, combinations, questions, files;
  std::map<std::string, YAML::Node> parts;  // points, meridians and extraordinary vessels by key
  std::vector<Language> languages;          // English first
  std::string interfaceTable;
  std::string InternationalCode(const std::string& key) const;  // "LR3" of LIV_3, "ST36" of ST_36
  // All codes that books in a language have for it, the international one first.
  std::vector<std::string> BookCodes(const std::string& key, const Language& language) const;
  std::multimap<std::string, std::string> regions;  // of the body, by the keys of their points

  // Every fault that could mislead a reader or break a form, one message each.
  std::vector<std::string> Faults() const;
};

std::string Text(const YAML::Node& node);  // empty for a field that is left out
std::vector<std::string> Texts(const YAML::Node& list);
std::string Join(const std::vector<std::string>& texts, const std::string& separator);
std::string Sentence(std::string text);  // with a capital letter at its start

// "ST_36" becomes "ST 36", as people read it.
std::string Code(const std::string& key);
std::string MeridianOf(const std::string& point);
