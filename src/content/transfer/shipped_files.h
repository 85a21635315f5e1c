#pragma once
#include <string>
#include <unordered_set>
#include <vector>

#include "kit/core/singleton_asset.h"

// Knows which files came with the app: where they lie in a package, the file system can't tell. It
// comes up before anything reads shipped files.
class StreamingAssetFilesManager : public SingletonAsset<StreamingAssetFilesManager> {
 public:
  FIELDS(SingletonAsset<>, fileListPath)
  std::string fileListPath = "filelist.txt";  // in the shipped folder, written by the build

  Task<> Initialize() override;
  void DeInitialize() override;

  // Full paths in, full paths out. A file that isn't listed counts if it is there all the same.
  bool FileExists(const std::string& path) const;
  static bool IsShipped(const std::string& path);  // false without a path or a manager
  // With subfolders, in the order of the list. Only here upper and lower case are the same.
  std::vector<std::string> GetFilesInFolder(const std::string& relativeFolder,
                                            const std::string& extension) const;

  // Writes the list of what the shipped folder holds now.
  void CreateFileListFile() const;

 private:
  std::vector<std::string> fileList_;  // relative paths with a leading slash
  std::unordered_set<std::string> listed_;
};
