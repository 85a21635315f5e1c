#pragma once
#include <string>

// What is set for an installation and belongs in no source code: hosts, keys, signing secrets. They
// are texts by name in "deployment.json" in the installed data folder. Unset ones are empty.
std::string DeploymentSetting(const std::string& name);
