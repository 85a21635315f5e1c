#pragma once
#include <string>

#include "kit/values/path_manager.h"

// A place is empty if there is no such folder, or if the path would leave it.
UniversalPath PathsInside(const UniversalPath& folder, const std::string& relativePath);

// Base of what fetches the files that pointers name. It knows their folder on the server, in the
// cache and in the shipped content.
class ContentPlaces : public Component {
 public:
  FIELDS(Component, serverBasePath, localBasePath, streamingAssetsBasePath)
  IPathContainer serverBasePath, localBasePath, streamingAssetsBasePath;

  UniversalPath PathsOf(const std::string& relativePath) const;
};

// The folder of all that there is about points and meridians, at one of these places.
class SelectionDataFolder : public PathAsset {
 public:
  FIELDS(PathAsset, location)
  PathLocation location = PathLocation::Local;
  std::string GetPath() override;
};
