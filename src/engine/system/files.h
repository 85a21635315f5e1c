#pragma once
#include <string>
#include <string_view>
#include <vector>

// The file system, without base folders. Bytes are held in std::string, as text is. What fails
// throws an Error that names the file; a missing one throws FileNotFound.
namespace Files {

// Joins a root folder and a relative path, and refuses what would leave the root: it then logs an
// error and returns an empty path, which no other operation accepts. A leading slash means the
// root. Every path that comes from a file, an archive or a server goes through here.
std::string JoinInside(const std::string& root, const std::string& relative);

bool Exists(const std::string& path);  // false for a folder
bool FolderExists(const std::string& path);

std::string ReadText(const std::string& path);  // UTF-8, without a byte-order mark
std::string ReadBytes(const std::string& path);

// Writes the whole content beside the file and then renames, so that a file is always either the
// old or the new one. Missing folders are created.
enum class Readers { Everyone, OnlyOwner };
void Write(const std::string& path, std::string_view content, Readers readers = Readers::Everyone);

// Removes from a folder and all below it what Write leaves behind when its process is killed.
void RemoveUnfinished(const std::string& folder);

// Gives a damaged file another name, so that nothing can replace it. Returns that name.
std::string SetAside(const std::string& path);
void Delete(const std::string& path);  // a file, or a folder with its content; missing is no error
void CreateFolders(const std::string& path);

// Full paths in the order of the file system, a folder's own entries before those of its
// subfolders. A missing folder has none.
enum class Depth { TopLevel, AllLevels };
std::vector<std::string> ListFiles(const std::string& folder, Depth depth = Depth::TopLevel);
std::vector<std::string> ListFolders(const std::string& folder, Depth depth = Depth::TopLevel);

}  // namespace Files
