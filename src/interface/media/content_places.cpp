#include "interface/media/content_places.h"

#include "utilities/system/files.h"

namespace {

std::string PathOf(const IPathContainer& folder) { return folder ? folder->GetPath() : ""; }

}  // namespace

UniversalPath PathsInside(const UniversalPath& folder, const std::string& relativePath) {
  const auto join = [&](const std::string& base) {
    return base.empty() ? "" : IOUtilities::CombinePaths({base, relativePath});
  };
  return {join(folder.serverPath), join(folder.localPath), join(folder.streamingPath)};
}

UniversalPath ContentPlaces::PathsOf(const std::string& relativePath) const {
  return PathsInside(
      {PathOf(serverBasePath), PathOf(localBasePath), PathOf(streamingAssetsBasePath)},
      relativePath);
}

std::string SelectionDataFolder::GetPath() {
  const PathManager& paths = PathManager::Get();
  return paths.GetFullPath(&paths.selectionDataFolder_relative, location, "");
}
