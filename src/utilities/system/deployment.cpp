#include "utilities/system/deployment.h"

#include <cstdlib>

#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "engine/system/http.h"
#include "utilities/data/json.h"

std::string DeploymentSetting(const std::string& name) {
  const auto path =
      deploymentFile.empty() ? folders.installed + "/deployment.json" : deploymentFile;
  if (!Files::Exists(path)) return "";
  const auto settings = ReadJson<std::map<std::string, std::string>>(Files::ReadText(path));
  const auto setting = settings.find(name);
  return setting == settings.end() ? "" : setting->second;
}

void UseDeploymentOfThisMachine() {
  if (const char* file = std::getenv("ACUPUNCTURE_VIEWER_DEPLOYMENT")) deploymentFile = file;
  if (!DeploymentSetting("testHost").empty())
    reachability = [] { return Reachability::LocalNetwork; };
}
