#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace CompressionUtilities {

// Writes the archive of every file below the folders, in their order. Names in it start behind the
// root folder.
void CreateZipFromFolders(const std::vector<std::string>& foldersToInclude,
                          const std::string& outputPath, const std::string& rootFolder);

// What isn't on the disk yet: texts by path, and none for what is to be deleted.
using Unwritten = std::map<std::string, std::optional<std::string>>;

// The same archive in memory, which needs no room on the disk, with the files as they are once all
// has been written.
std::string PackFolders(const std::vector<std::string>& foldersToInclude,
                        const std::string& rootFolder, const Unwritten& unwritten = {});

// Replaces files of the same name and skips what would lie outside the output folder, or outside
// all of the allowed ones if there are any. If the archive is damaged or one of its files can't be
// written, it throws an Error and has replaced nothing.
void DecompressZipToFolder(const std::string& zipFilePath, const std::string& outputFolder,
                           const std::vector<std::string>& allowedFolders = {});

}  // namespace CompressionUtilities
