#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/task.h"
#include "utilities/data/date_time.h"

class Texture;

enum class DefaultBasePaths {
  StreamingAssets = 0,     // what the app brings along, read-only
  Resources = 1,           // in the installed data folder
  PersistantDatapath = 2,  // what the app writes, kept across runs and updates
  Datapath = 3,            // the installed data folder
  Desktop = 4,             // of the user; empty where there is none
  Project = 5,             // the parent of the installed data folder
};

struct FileInfo {
  std::string name;
  std::string path;
  uint64_t size = 0;
  DateTime lastWritten;
};

// Files by the app's base folders. Separators are '/' everywhere. What fails throws an Error,
// unless something else is said.
namespace IOUtilities {

std::string GetPathFromEnum(DefaultBasePaths basePath);
std::string GetDesktopPath();
std::string GenerateRandomID();

// One path of all parts. Parts that would lead out of the first one, or out of everything if that
// is relative, are refused: an error in the log and an empty path.
std::string CombinePaths(const std::vector<std::string>& paths);

std::string AddFilenameSuffix(const std::string& path, const std::string& suffix,
                              const std::string& changeExtension = "");
std::string FixLongPath(const std::string& path);
std::string GetUrlDirectory(const std::string& url);
std::string FixTrailing(const std::string& path);
std::string GetFolderPathFromFilePath(const std::string& filePath);
std::string GetFolderParentPath(const std::string& filePath);
std::vector<std::string> GetDirectSubfolderForPath(const std::string& path);
std::string GetLastFolderNameForPath(const std::string& filePath);
std::string GetFileNameForFilePath(const std::string& filePath, bool includeExtension);
std::string GetFileExtension(const std::string& fileNameWithExtension);  // ".png"
std::string RemoveFileExtension(const std::string& fileNameWithExtension);
std::string GetFileNameWihoutExtension(const std::string& fileNameWithExtension);
std::string CleanFilename(const std::string& filename);
bool IsVideoPath(const std::string& path);
bool IsSubdirectoryOf(const std::string& basePath, const std::string& potentialSubdirectory);
bool CaseSensitiveFileExists(const std::string& fullPath);

// An existing file is kept unless it may be overwritten.
void CreateFileAndFolders(const std::string& path, bool overwriteIfExists);
void CreateAllFoldersNeededForPath(const std::string& path);
void SaveTextFile(const std::string& text, const std::string& path, bool overwrite);
void SaveTextureToPNGFile(const Texture& texture, const std::string& path, bool overwrite);
void SaveTextureToJPGFile(const Texture& texture, const std::string& path, int quality,
                          bool overwrite);
std::optional<std::string> ReadFile(const std::string& path);  // nothing if there is none

void Delete(const std::string& path);
void DeleteFolderIncludingSubFilesAndFolders(const std::string& path);
void DeleteAllLocallyStoredData();

// Full paths; a missing folder has none. Extensions are given without their dot.
bool IsDirectoryEmpty(const std::string& path);
std::vector<FileInfo> GetAllFileInfoForDirectory(const std::string& path,
                                                 const std::string& withExtension = "");
std::vector<std::string> GetAllFilesInFolder(const std::string& path,
                                             const std::string& withExtension = "");
std::vector<std::string> GetAllFilesInFolderAndSubfolders(const std::string& path,
                                                          const std::string& withExtension = "");
std::vector<std::string> GetAllDirectSubFoldersInFolder(const std::string& folderPath);
std::vector<std::string> GetAllSubFoldersInFolder(const std::string& folderPath);
std::vector<std::string> GetLastLevelDirectories(const std::string& topDirectory);

Task<> OpenFile(std::string filePath);  // never throws
Task<> OpenFolder(std::string folderPath);
Task<> OpenEnclosingFolderForFilePath(std::string filePath);

// For files that are stored enciphered.
std::string Key();
std::string IV();
std::string Combine(const std::vector<std::string>& arrays);

}  // namespace IOUtilities

namespace PathUtilities {
bool IsNetworkUrl(const std::string& path);
bool IsLocalFileUrl(const std::string& path);
bool IsUrl(const std::string& path);
}  // namespace PathUtilities
