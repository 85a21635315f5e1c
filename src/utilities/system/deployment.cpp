/*
 * Looks up an installation's settings in a JSON file, which is read anew for each request.
 */
#include "utilities/system/deployment.h"

#include <cstdlib>

#include "engine/core/errors.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "engine/system/http.h"
#include "utilities/data/json.h"

namespace {

std::string FindDeploymentFile() {
  if (!deploymentFile.empty()) return deploymentFile;
  const auto own = folders.persistent + "/deployment.json";
  // The user's own file replaces the installed one as a whole; the two aren't merged.
  return Files::Exists(own) ? own : folders.installed + "/deployment.json";
}

}  // namespace

std::string DeploymentSetting(const std::string& name) {
  const auto path = FindDeploymentFile();
  if (!Files::Exists(path)) return "";
  try {
    // A missing name gives an empty text, because the map's operator[] adds one.
    return ReadJson<std::map<std::string, std::string>>(Files::ReadText(path))[name];
  } catch (const InvalidData& error) {
    throw InvalidData(path + ": " + error.what());
  }
}

void UseDeploymentOfThisMachine() {
  // Has to come first, since the lookup of the test host already reads this file.
  if (const char* file = std::getenv("ACUPUNCTURE_VIEWER_DEPLOYMENT")) deploymentFile = file;
  if (!DeploymentSetting("testHost").empty())
    reachability = [] { return Reachability::LocalNetwork; };
}
