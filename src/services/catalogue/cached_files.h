#pragma once
#include <string>

#include "kit/values/path_manager.h"
#include "services/catalogue/app_data.h"

// What a server names is cached in the folder that also holds the user's own files.

inline constexpr const char* reviewDataFolder = "reviewData";

// Whether a local path is, holds or lies in a folder of what no server can bring back. Nothing that
// a server names may be written or deleted there.
bool TouchesUserFiles(const std::string& path);
UniversalPath SparingUserFiles(UniversalPath path);  // without a local path that does

// The places of a picture or video of an app in the catalogue; none for an empty path.
UniversalPath MediaOf(const AppDataCollection& entry, const std::string& relativePath);
