/*
 * Tells which files came with the app from a list of relative paths, which is read once into
 * memory. Initialize fills a vector that keeps the order of the list and a set for quick lookups,
 * both with the same entries. FileExists looks in the set and then on the disk, while
 * GetFilesInFolder knows the vector alone. CreateFileListFile writes the text that Initialize
 * reads, one path per line.
 */
#include "content/transfer/shipped_files.h"

#include <algorithm>

#include "content/transfer/request_processors.h"
#include "engine/core/errors.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "utilities/system/files.h"
#include "utilities/text/text.h"

namespace {

// The folder is cut out before the slashes are turned, because it is compared as it is spelled.
// With a shipped folder of "C:\app", "C:\app\maps\a.txt" becomes "/maps/a.txt".
std::string RelativePath(const std::string& path) {
  return ReplaceAll(ReplaceAll(path, folders.shipped, ""), "\\", "/");
}

}  // namespace

Task<> StreamingAssetFilesManager::Initialize() {
  // Entries of an earlier run would otherwise stay, even if the new list no longer has them.
  DeInitialize();
  try {
    const auto path = IOUtilities::CombinePaths({folders.shipped, fileListPath});
    const auto text = co_await GetTextFromPathProcessor("", path).ProcessRequest({});
    for (const auto& line : Split(text, {"\n"})) {
      const auto entry = Trim(line);
      // Only the first of equal lines gets into the vector, so no file is found twice.
      if (!entry.empty() && listed_.insert(entry).second) fileList_.push_back(entry);
    }
    // Not reached if the read throws; the flag then stays false and the caller sees no exception.
    IsInitialized() = true;
    Log::Debug("initialized streaming assets list: " + std::to_string(fileList_.size()));
  } catch (const std::exception& error) {
    Log::Error(std::string("failed to read streaming assets list file (problem on android for "
                           "checking if file exist)!: ") +
               error.what());
  }
}

void StreamingAssetFilesManager::DeInitialize() {
  IsInitialized() = false;
  fileList_.clear();
  listed_.clear();
}

bool StreamingAssetFilesManager::FileExists(const std::string& path) const {
  const auto relative = RelativePath(path);
  // The list itself counts as shipped whatever it contains.
  if (relative == fileListPath || relative == "/" + fileListPath) return true;
  if (listed_.contains(relative)) return true;
  if (listed_.empty()) {
    Log::Warning(
        "no file list gotten! are there really no files in streaming assets folder or failed to "
        "load? falling back to disk check.");
  }
  return Files::Exists(path);
}

bool StreamingAssetFilesManager::IsShipped(const std::string& path) {
  const auto* shippedFiles = path.empty() ? nullptr : Instance();
  return shippedFiles && shippedFiles->FileExists(path);
}

std::vector<std::string> StreamingAssetFilesManager::GetFilesInFolder(
    const std::string& relativeFolder, const std::string& extension) const {
  const auto folder = ToLower(Join(Split(relativeFolder, {"\\", "/"}), "/"));
  const auto first = std::min(folder.find_first_not_of('/'), folder.size());
  // Slashes at the ends are cut and set anew: "\Maps\Old/" gives "/maps/old/". The last one keeps
  // "/maps/older/a.txt" out.
  const auto start = "/" + folder.substr(first, folder.find_last_not_of('/') + 1 - first) + "/";
  std::vector<std::string> found;
  for (const auto& entry : fileList_) {
    const auto compared = ToLower(entry);
    if (compared.starts_with(start) && compared.ends_with(ToLower(extension))) {
      found.push_back(IOUtilities::CombinePaths({folders.shipped, entry}));
    }
  }
  return found;
}

void StreamingAssetFilesManager::CreateFileListFile() const {
  std::string list;
  for (const auto& path : Files::ListFiles(folders.shipped, Files::Depth::AllLevels)) {
    if (path.ends_with(".meta") || path.ends_with(".DS_Store")) continue;
    list += RelativePath(path) + "\n";
  }
  const auto path = IOUtilities::CombinePaths({folders.shipped, fileListPath});
  Log::Info("save fileList to: " + path);
  Log::Info("fileContents: " + list);
  Files::Write(path, list);
}
