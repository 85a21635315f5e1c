#include "engine/scene/classes.h"

#include <map>

namespace {

std::map<std::string, ClassInfo*>& All() {
  static std::map<std::string, ClassInfo*> all;
  return all;
}

}  // namespace

std::shared_ptr<DataObject> ClassInfo::Create() const {
  return std::shared_ptr<DataObject>(allocate());
}

void Classes::Add(ClassInfo& info, const std::string& name) {
  info.name = name;
  All()[name] = &info;
}

const ClassInfo* Classes::Find(const std::string& name) {
  const auto found = All().find(name);
  return found == All().end() ? nullptr : found->second;
}

std::vector<std::string> Classes::Names() {
  std::vector<std::string> names;
  for (const auto& [name, info] : All()) names.push_back(name);
  return names;
}
