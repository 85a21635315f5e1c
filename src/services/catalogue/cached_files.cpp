#include "services/catalogue/cached_files.h"

#include <algorithm>
#include <filesystem>

#include "engine/system/folders.h"
#include "services/catalogue/apps_data_manager.h"
#include "utilities/text/text.h"

namespace {

// One spelling for each place, ending in a slash. Some devices ignore the case of names.
std::string Spelling(const std::string& path) {
  return ToLower(std::filesystem::path(path + "/").lexically_normal().string());
}

std::vector<std::string> UserFolders() {
  const auto& paths = PathManager::Get();
  std::vector<std::string> found{reviewDataFolder, "temp", "sharing"};
  for (const auto* folder :
       {&paths.internalDataFolder_relative, &paths.userProfileFolder_relative,
        &paths.userFavoritesFolder_relative, &paths.userNotesFolder_relative,
        &paths.userGameStatesFolder_relative, &paths.userQuizFolder_relative,
        &paths.userSelectionGroupsFolder_relative, &paths.userSettings_relative,
        &paths.userCustomPointFunctions_relative, &paths.userCustomPointIndications_relative}) {
    found.push_back(folder->relativePath);
  }
  return found;
}

}  // namespace

bool TouchesUserFiles(const std::string& path) {
  const auto place = Spelling(path);
  if (Spelling(path + "/..") == Spelling(folders.persistent)) return true;
  return std::ranges::any_of(UserFolders(), [&](const std::string& relative) {
    const auto folder = Spelling(folders.persistent + "/" + relative);
    return place.starts_with(folder) || folder.starts_with(place);
  });
}

UniversalPath SparingUserFiles(UniversalPath path) {
  if (path.GotLocalPath() && TouchesUserFiles(path.localPath)) path.localPath.clear();
  return path;
}

UniversalPath MediaOf(const AppDataCollection& entry, const std::string& relativePath) {
  if (relativePath.empty()) return {};
  const auto server = AppsDataManager::Get().GetAppServerPath(entry.appData);
  return SparingUserFiles(
      PathManager::Get().GetUniversalAppServerPath(server, entry.appData.appID, relativePath));
}
