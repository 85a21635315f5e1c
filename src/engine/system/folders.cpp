/*
 * Finds the base folders from environment variables, the place of the program and the user's list
 * of folder names. OfThisMachine and Below both take the installed data from FindInstalled, and
 * differ in where the writable folders lie.
 */
#include "engine/system/folders.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace {

constexpr const char* appFolder = "/acupuncture-viewer";

// Takes absolute paths only: an unset, empty or relative value gives the fallback.
std::string Variable(const char* name, const std::string& fallback) {
  const char* value = std::getenv(name);
  return value && *value == '/' ? value : fallback;
}

// The data lie in a folder above the program: in "data" of a build, in "lib" once it is
// installed.
std::string FindInstalled() {
  std::error_code error;
  auto folder = std::filesystem::read_symlink("/proc/self/exe", error).parent_path();
  // Climbs from the program's folder and ends before the root, or at once if the link couldn't be
  // read, since the path is then empty.
  for (; folder.has_relative_path(); folder = folder.parent_path()) {
    for (const auto& data : {folder / "data", folder / "lib" / "acupuncture-viewer"}) {
      if (std::filesystem::is_directory(data / "assets", error)) return data.string();
    }
  }
  return "";
}

// The user's own names of folders stand in a file of lines such as XDG_DESKTOP_DIR="$HOME/Desktop".
std::string UserFolder(const std::string& kind, const std::string& home, const std::string& config,
                       const std::string& fallback) {
  std::ifstream file(config + "/user-dirs.dirs");
  const std::string start = "XDG_" + kind + "_DIR=\"";
  for (std::string line; std::getline(file, line);) {
    if (!line.starts_with(start)) continue;
    // In XDG_DESKTOP_DIR="$HOME/Desk" the start has 17 characters and the last quote stands at 27,
    // so the 10 between them are taken.
    auto path = line.substr(start.size(), line.rfind('"') - start.size());
    if (path.starts_with("$HOME")) path = home + path.substr(5);
    while (path.size() > 1 && path.ends_with('/')) path.pop_back();
    // A value that isn't absolute is passed over, and the search goes on to the fallback.
    if (path.starts_with('/')) return path;
  }
  return home + fallback;
}

}  // namespace

Folders Folders::OfThisMachine() {
  const auto home = Variable("HOME", "/tmp");
  const auto config = Variable("XDG_CONFIG_HOME", home + "/.config");
  Folders found;
  found.installed = FindInstalled();
  found.shipped = found.installed + "/content";
  found.persistent = Variable("XDG_DATA_HOME", home + "/.local/share") + appFolder;
  found.preferences = config + appFolder;
  found.desktop = UserFolder("DESKTOP", home, config, "/Desktop");
  found.pictures = UserFolder("PICTURES", home, config, "/Pictures");
  return found;
}

Folders Folders::Below(const std::string& root) {
  Folders below;
  below.installed = FindInstalled();
  below.shipped = below.installed + "/content";
  below.persistent = root + "/persistent";
  below.preferences = root + "/preferences";
  below.desktop = root + "/desktop";
  below.pictures = root + "/pictures";
  return below;
}
