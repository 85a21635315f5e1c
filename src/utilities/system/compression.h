#pragma once
#include <string>
#include <vector>

namespace CompressionUtilities {

// Packs every file below the folders; its name in the archive starts behind the root folder.
void CreateZipFromFolders(const std::vector<std::string>& foldersToInclude,
                          const std::string& outputPath, const std::string& rootFolder);

// Replaces files of the same name and skips what would lie outside the output folder, or outside
// all of the allowed ones if there are any. If the archive is damaged or one of its files can't be
// written, it throws an Error and has replaced nothing.
void DecompressZipToFolder(const std::string& zipFilePath, const std::string& outputFolder,
                           const std::vector<std::string>& allowedFolders = {});

}  // namespace CompressionUtilities
