/*
 * Keeps one table of the names that scene data may use. A name stands either for a class that can
 * be made or for a test that recognises derived components. Both ways of listing go through List,
 * which refuses a name from a second place, and each lookup gives null for an unknown name or one
 * of the other sort.
 */
#include "engine/scene/classes.h"

#include <map>

#include "engine/core/errors.h"

namespace {

struct Listing {
  std::string place;
  ClassInfo* info = nullptr;
  References::Fits isDerived = nullptr;
};

std::map<std::string, Listing>& All() {
  static std::map<std::string, Listing> all;
  return all;
}

// A list may run again. The places are compared since the linker takes two classes of one name for
// the same class.
Listing& List(const std::string& name, const char* file, int line) {
  const std::string place = std::string(file) + ":" + std::to_string(line);
  // An existing entry is left as it is, so its place remains that of the first listing and can be
  // compared.
  Listing& listing = All().try_emplace(name, Listing{place}).first->second;
  if (listing.place == place) return listing;
  throw Error(place + ": the class \"" + name + "\" is listed already at " + listing.place);
}

}  // namespace

std::shared_ptr<DataObject> ClassInfo::Create() const {
  return std::shared_ptr<DataObject>(allocate());
}

void Classes::Add(ClassInfo& info, const std::string& name, const char* file, int line) {
  Listing& listing = List(name, file, line);
  listing.info = &info;
  info.name = name;
  info.place = listing.place;
}

void Classes::AddBase(References::Fits isDerived, const std::string& name, const char* file,
                      int line) {
  List(name, file, line).isDerived = isDerived;
}

const ClassInfo* Classes::Find(const std::string& name) {
  const auto found = All().find(name);
  return found == All().end() ? nullptr : found->second.info;
}

References::Fits Classes::FindBase(const std::string& name) {
  const auto found = All().find(name);
  return found == All().end() ? nullptr : found->second.isDerived;
}

std::vector<std::string> Classes::Names() {
  std::vector<std::string> names;
  for (const auto& [name, listing] : All()) {
    // Leaves out base classes, which have no info; the map gives the names in sorted order.
    if (listing.info) names.push_back(name);
  }
  return names;
}
