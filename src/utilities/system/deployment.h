#pragma once
#include <string>

// What is set for an installation and belongs in no source code: hosts, keys, signing secrets. They
// are texts by name in "deployment.json", which lies in the user's data folder or beside the
// installed data. Unset ones are empty.
std::string DeploymentSetting(const std::string& name);

inline std::string deploymentFile;  // another one than that

// Takes the file that ACUPUNCTURE_VIEWER_DEPLOYMENT names. With a test host, which may be this
// machine itself, the app is online even without a network.
void UseDeploymentOfThisMachine();
