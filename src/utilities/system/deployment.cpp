#include "utilities/system/deployment.h"

#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "utilities/data/json.h"

std::string DeploymentSetting(const std::string& name) {
  const auto path = folders.installed + "/deployment.json";
  if (!Files::Exists(path)) return "";
  const auto settings = ReadJson<std::map<std::string, std::string>>(Files::ReadText(path));
  const auto setting = settings.find(name);
  return setting == settings.end() ? "" : setting->second;
}
