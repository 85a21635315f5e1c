#include "interface/media/content_places.h"

#include "utilities/system/files.h"

namespace {

std::string JoinTo(const IPathContainer& folder, const std::string& path) {
  const auto base = folder ? folder->GetPath() : "";
  return base.empty() ? "" : IOUtilities::CombinePaths({base, path});
}

}  // namespace

UniversalPath ContentPlaces::PathsOf(const std::string& relativePath) const {
  return {JoinTo(serverBasePath, relativePath), JoinTo(localBasePath, relativePath),
          JoinTo(streamingAssetsBasePath, relativePath)};
}

std::string SelectionDataFolder::GetPath() {
  const PathManager& paths = PathManager::Get();
  return paths.GetFullPath(&paths.selectionDataFolder_relative, location, "");
}
