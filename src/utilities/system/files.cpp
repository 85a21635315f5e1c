/*
 * Gathers the app's work with paths and files: it takes paths apart and joins them, writes, reads,
 * lists and deletes files, opens them with the system, and supplies the key and vector for
 * encryption. The path functions work mostly on text and don't need the file to exist, while
 * access to the disk goes largely through Files. Functions that save ask MayWrite first and return
 * quietly when it refuses. Key and IV are two cuts of the same material, which comes from the
 * deployment's settings or from a file made on first use.
 */
#include "utilities/system/files.h"

#include <algorithm>
#include <array>
#include <filesystem>
#include <sys/stat.h>
#include <unistd.h>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/media/pictures.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "engine/system/preferences.h"
#include "utilities/data/cryptography.h"
#include "utilities/data/random.h"
#include "utilities/system/deployment.h"
#include "utilities/system/platform.h"
#include "utilities/text/pattern.h"
#include "utilities/text/text.h"

namespace {

// In lower case and with the dot, the form in which IsVideoPath compares.
constexpr std::array videoExtensions{".mp4", ".avi", ".mkv", ".flv", ".mov", ".wmv"};

std::string FullPath(const std::string& path) {
  // Relative paths start at the working directory. "." and ".." are resolved in the text alone, so
  // the path needn't exist and links aren't followed.
  return std::filesystem::absolute(path).lexically_normal().string();
}

// Without a slash npos + 1 is 0 and the whole text stays. After a trailing slash the name is
// empty.
std::string NameIn(const std::string& path) { return path.substr(path.find_last_of('/') + 1); }

bool StartsWithAny(const std::string& text, const std::vector<std::string>& starts) {
  const auto lower = ToLower(text);
  // Only the text is put into lower case, so the starts have to be given that way.
  return std::ranges::any_of(starts, [&](const auto& start) { return lower.starts_with(start); });
}

// Whether a file may be written there; the log tells why not.
bool MayWrite(const std::string& path, bool overwrite) {
  if (Files::FolderExists(path)) {
    Log::Error("The provided path is a directory (which exists), not a file.");
    return false;
  }
  if (!overwrite && Files::Exists(path)) {
    Log::Debug("File already exists and overwrite is set to false. create file operation aborted.");
    return false;
  }
  return true;
}

void SavePicture(const std::string& bytes, const std::string& path) {
  const auto writtenPath = IOUtilities::FixLongPath(path);
  Files::Write(writtenPath, bytes);
  Log::Debug("Texture saved: " + writtenPath);
}

std::vector<std::string> WithExtension(std::vector<std::string> files,
                                       const std::string& extension) {
  if (extension.empty()) return files;
  // The extension is given without its dot, and case counts: "txt" keeps "a.txt" but neither
  // "a.TXT" nor "atxt".
  std::erase_if(files, [&](const auto& file) { return !file.ends_with("." + extension); });
  return files;
}

constexpr size_t keySize = 32;
constexpr size_t cipherMaterialSize = keySize + 16;

// Eight bytes of the key or the vector, as hexadecimal digits in the deployment's settings.
std::string CipherPiece(const std::string& name) {
  const auto digits = DeploymentSetting(name);
  // Unset is allowed, half a piece isn't. The check also makes sure that stoi below only meets
  // hexadecimal digits.
  static const Pattern valid("^([0-9A-Fa-f]{16})?$");
  if (!valid.IsIn(digits))
    throw InvalidData("the setting " + name + " needs 16 hexadecimal digits");
  std::string bytes;
  for (size_t i = 0; i < digits.size(); i += 2) {
    // Two digits make one byte, so "0A" becomes the byte 10.
    bytes += static_cast<char>(std::stoi(digits.substr(i, 2), nullptr, 16));
  }
  return bytes;
}

// The key and the vector. An installation without settings makes its own, once.
std::string CipherMaterial() {
  std::string set;
  for (const auto* name : {"keyPart1", "keyPart2", "keyPart3", "keyPart4", "ivPart1", "ivPart2"}) {
    set += CipherPiece(name);
  }
  // Six pieces of 8 bytes make the 48 that are needed. If one is unset, only 40 or fewer are
  // there, and the settings are left aside as a whole instead of being mixed with made bytes.
  if (set.size() == cipherMaterialSize) return set;

  const auto path = Files::JoinInside(folders.persistent, "installation.key");
  if (Files::Exists(path)) {
    auto made = Files::ReadBytes(path);
    if (made.size() == cipherMaterialSize) return made;
    // A file of the wrong size can't be used, so it makes way for a new one.
    Files::SetAside(path);
  }
  auto made = CryptographyUtilities::RandomBytes(cipherMaterialSize);
  // Written before it is returned, so that later calls, such as IV after Key, get the same bytes.
  Files::Write(path, made, Files::Readers::OnlyOwner);
  return made;
}

}  // namespace

std::string IOUtilities::GetPathFromEnum(DefaultBasePaths basePath) {
  switch (basePath) {
    case DefaultBasePaths::StreamingAssets:
      return folders.shipped;
    case DefaultBasePaths::Resources:
      return folders.installed + "/Resources";
    case DefaultBasePaths::PersistantDatapath:
      return folders.persistent;
    case DefaultBasePaths::Datapath:
      return folders.installed;
    case DefaultBasePaths::Desktop:
      // Empty where there is no desktop, so callers have to expect that.
      return PlatformUtilities::IsDesktop() ? GetDesktopPath() : "";
    case DefaultBasePaths::Project:
      return GetFolderParentPath(folders.installed);
  }
  return "";
}

std::string IOUtilities::GetDesktopPath() { return folders.desktop; }

std::string IOUtilities::GenerateRandomID() { return Random::Id(); }

std::string IOUtilities::CombinePaths(const std::vector<std::string>& paths) {
  std::string combined;
  size_t rootLength = 0;
  for (const auto& path : paths) {
    auto part = ReplaceAll(path, "\\", "/");
    // Only the first part may keep a leading slash, which makes the result absolute. Later ones
    // lose theirs: "/data" and "/a" become "/data/a". A first part that starts with a backslash
    // loses it too and stays relative.
    if (&path != &paths.front() || path.starts_with('\\'))
      part.erase(0, part.find_first_not_of('/'));
    if (part.empty()) continue;
    if (combined.empty()) {
      // An absolute path or URL in front is the root that the later parts mustn't leave. Without
      // one the working directory takes that role.
      if (part.starts_with('/') || PathUtilities::IsUrl(part)) rootLength = part.size();
    } else if (!combined.ends_with('/')) {
      combined += '/';
    }
    combined += part;
  }
  const auto root = rootLength > 0 ? combined.substr(0, rootLength) : ".";
  const bool staysInside = !Files::JoinInside(root, combined.substr(rootLength)).empty();
  // "/data" with "../x" would leave the root and gives an empty text. The check covers all parts
  // together, so callers have to look for an empty result.
  return staysInside ? combined : "";
}

std::string IOUtilities::AddFilenameSuffix(const std::string& path, const std::string& suffix,
                                           const std::string& changeExtension) {
  const auto name = NameIn(path);
  // Without a dot this is the end of the name, so the suffix is simply appended and the extension
  // is empty.
  const auto dot = std::min(name.find_last_of('.'), name.size());
  const bool isUrl =
      path.find("://") != std::string::npos || path.starts_with("http") || path.starts_with("ftp");
  if (path.find('.') == std::string::npos || (isUrl && dot == name.size())) return path;
  // "a/b.png" with the suffix "_s" becomes "a/b_s.png", and "a/b_s.jpg" if the extension is to
  // change to "jpg".
  const auto extension = changeExtension.empty() ? name.substr(dot) : "." + changeExtension;
  return path.substr(0, path.size() - name.size()) + name.substr(0, dot) + suffix + extension;
}

std::string IOUtilities::FixLongPath(const std::string& path) {
  const std::string prefix = "\\\\?\\";
  const bool isComplete = path.empty() || path.starts_with(prefix);
  // Windows takes paths with this prefix beyond its usual limit of 260 characters. One that
  // already has it isn't given a second.
  return isComplete || !PlatformUtilities::IsWindows() ? path : prefix + path;
}

std::string IOUtilities::GetUrlDirectory(const std::string& url) {
  return url.substr(0, url.find_last_of('/'));
}

std::string IOUtilities::FixTrailing(const std::string& path) {
  // For a path of nothing but slashes npos + 1 is 0, so "/" becomes empty.
  const auto fixed = path.substr(0, path.find_last_not_of('/') + 1);
  // Backslashes are turned only in paths that also have a forward slash; "a\b" stays as it is.
  return fixed.find('/') == std::string::npos ? fixed : ReplaceAll(fixed, "\\", "/");
}

std::string IOUtilities::GetFolderPathFromFilePath(const std::string& filePath) {
  // A trailing slash marks the path itself as the folder: "/a/b/" gives "/a/b", but "/a/b" gives
  // "/a".
  return std::filesystem::path(FullPath(filePath)).parent_path().string();
}

std::string IOUtilities::GetFolderParentPath(const std::string& filePath) {
  // The trailing slash goes first, so that "/a/b/" and "/a/b" both give "/a".
  return GetFolderPathFromFilePath(FixTrailing(filePath));
}

std::vector<std::string> IOUtilities::GetDirectSubfolderForPath(const std::string& path) {
  if (!Files::FolderExists(path)) throw FileNotFound("there is no folder " + path);
  return Files::ListFolders(path);
}

std::string IOUtilities::GetLastFolderNameForPath(const std::string& filePath) {
  const auto last = NameIn(filePath);
  // A dot in the last part marks it as a file: "/a/b/c.txt" and "/a/b" both give "b". A folder
  // with a dot in its name is taken for a file as well.
  return last.find('.') == std::string::npos ? last : NameIn(GetFolderPathFromFilePath(filePath));
}

std::string IOUtilities::GetFileNameForFilePath(const std::string& filePath,
                                                bool includeExtension) {
  const auto name = NameIn(filePath);
  return includeExtension ? name : name.substr(0, name.find_last_of('.'));
}

std::string IOUtilities::GetFileExtension(const std::string& fileNameWithExtension) {
  const auto name = NameIn(fileNameWithExtension);
  const auto dot = name.find_last_of('.');
  // The dot is part of the result, as in ".txt". A name that ends in its dot has no extension.
  return dot == std::string::npos || dot + 1 == name.size() ? "" : name.substr(dot);
}

std::string IOUtilities::RemoveFileExtension(const std::string& fileNameWithExtension) {
  return ReplaceAll(fileNameWithExtension, GetFileExtension(fileNameWithExtension), "");
}

std::string IOUtilities::GetFileNameWihoutExtension(const std::string& fileNameWithExtension) {
  // Cuts at the first dot of the text, where GetFileNameForFilePath cuts at the last one of the
  // name: "a.tar.gz" becomes "a" here and "a.tar" there.
  return fileNameWithExtension.substr(0, fileNameWithExtension.find('.'));
}

std::string IOUtilities::CleanFilename(const std::string& filename) {
  // Has to come before the removal, which would otherwise drop capitals and spaces. "My
  // File-1.PNG" becomes "my_file1png".
  auto clean = ToLower(ReplaceAll(filename, " ", "_"));
  static const Pattern other("[^a-z0-9_]");
  return other.RemoveFrom(clean);
}

bool IOUtilities::IsVideoPath(const std::string& path) {
  return std::ranges::count(videoExtensions, ToLower(GetFileExtension(path))) > 0;
}

bool IOUtilities::IsSubdirectoryOf(const std::string& basePath,
                                   const std::string& potentialSubdirectory) {
  const auto prepare = [](const std::string& path) {
    // The added slash stops "/data/ab" from counting as below "/data/a". Case is ignored, and a
    // folder counts as below itself.
    return ToUpper(FixTrailing(FullPath(path))) + "/";
  };
  return prepare(potentialSubdirectory).starts_with(prepare(basePath));
}

bool IOUtilities::CaseSensitiveFileExists(const std::string& fullPath) {
  // Compares with the names as the folder lists them, since a file system that ignores case would
  // also find "A.txt" under "a.txt". The case of the folders isn't checked.
  const auto files = Files::ListFiles(GetFolderPathFromFilePath(fullPath));
  return std::ranges::any_of(files,
                             [&](const auto& file) { return NameIn(file) == NameIn(fullPath); });
}

void IOUtilities::CreateFileAndFolders(const std::string& path, bool overwriteIfExists) {
  if (!MayWrite(path, overwriteIfExists)) return;
  const bool isPlainName = NameIn(path).find('.') == std::string::npos;
  // A file without a dot in its name keeps its content even if overwriting is allowed; others are
  // emptied below.
  if (isPlainName && Files::Exists(path)) return;
  Files::Write(path, "");
}

void IOUtilities::CreateAllFoldersNeededForPath(const std::string& path) {
  if (path.empty()) return;
  // The last part is taken for a file: "/a/b" creates "/a", and only "/a/b/" creates "/a/b".
  const auto folder = GetFolderPathFromFilePath(path);
  if (Files::FolderExists(folder)) return;
  Log::Debug("create directory: " + path);
  Files::CreateFolders(folder);
}

void IOUtilities::SaveTextFile(const std::string& text, const std::string& path, bool overwrite) {
  if (!MayWrite(path, overwrite)) return;
  Files::Write(path, text);
  Log::Debug("File saved: " + path);
}

void IOUtilities::SaveTextureToPNGFile(const Texture& texture, const std::string& path,
                                       bool overwrite) {
  if (MayWrite(path, overwrite)) SavePicture(Pictures::ToPng(texture), path);
}

void IOUtilities::SaveTextureToJPGFile(const Texture& texture, const std::string& path, int quality,
                                       bool overwrite) {
  if (MayWrite(path, overwrite)) SavePicture(Pictures::ToJpeg(texture, quality), path);
}

std::optional<std::string> IOUtilities::ReadFile(const std::string& path) {
  if (!Files::Exists(path)) {
    Log::Debug("File does not exist, could not read: " + path);
    return std::nullopt;
  }
  try {
    return Files::ReadText(path);
  } catch (const Error& error) {
    // A file that the app has no right to read is an error for the caller. Other failures to read
    // it are logged and give no text, just like a missing file.
    if (access(path.c_str(), R_OK) != 0) throw;
    Log::Debug("Error reading file: " + path + ". Exception: " + error.what());
    return std::nullopt;
  }
}

void IOUtilities::Delete(const std::string& path) {
  if (path.empty()) return;
  if (Files::Exists(path)) {
    Files::Delete(path);
  } else if (Files::FolderExists(path)) {
    DeleteFolderIncludingSubFilesAndFolders(path);
  } else {
    // Nothing was there, so no deletion is logged.
    return;
  }
  Log::Debug("delete:" + path);
}

void IOUtilities::DeleteFolderIncludingSubFilesAndFolders(const std::string& path) {
  if (!Files::FolderExists(path)) {
    Log::Debug("The folder '" + path + "' does not exist, nothing to delete.");
    return;
  }
  Log::Debug("delete folder including content: " + path);
  Files::Delete(path);
}

void IOUtilities::DeleteAllLocallyStoredData() {
  const auto& root = folders.persistent;
  if (Files::FolderExists(root)) {
    for (const auto& file : Files::ListFiles(root)) {
      // These include installation.key, so without complete deployment settings the next call of
      // Key or IV makes new material, which can't decrypt what the old one encrypted.
      Files::Delete(file);
      Log::Info("Deleted file: " + file);
    }
    for (const auto& folder : Files::ListFolders(root)) {
      Files::Delete(folder);
      Log::Info("Deleted directory: " + folder);
    }
    Log::Info("All data deleted from persistent data path.");
  } else {
    Log::Info("Directory not found: " + root);
  }
  // Done even if the folder is missing. The install id goes too, and GetInstallUUID will make
  // another.
  Preferences::DeleteAll();
}

bool IOUtilities::IsDirectoryEmpty(const std::string& path) {
  // The subfolders are asked for first, because that call throws if the folder doesn't exist. A
  // missing folder therefore never passes for an empty one.
  return GetDirectSubfolderForPath(path).empty() && Files::ListFiles(path).empty();
}

std::vector<FileInfo> IOUtilities::GetAllFileInfoForDirectory(const std::string& path,
                                                              const std::string& withExtension) {
  std::vector<FileInfo> infos;
  for (const auto& file : GetAllFilesInFolder(path, withExtension)) {
    struct stat facts{};
    // A file may vanish between the listing and this call; it is left out then.
    if (stat(file.c_str(), &facts) != 0) continue;
    infos.push_back({NameIn(file), file, static_cast<uint64_t>(facts.st_size),
                     DateTime{int64_t{facts.st_mtime} * 1000}});
  }
  return infos;
}

std::vector<std::string> IOUtilities::GetAllFilesInFolder(const std::string& path,
                                                          const std::string& withExtension) {
  return WithExtension(Files::ListFiles(path), withExtension);
}

std::vector<std::string> IOUtilities::GetAllFilesInFolderAndSubfolders(
    const std::string& path, const std::string& withExtension) {
  return WithExtension(Files::ListFiles(path, Files::Depth::AllLevels), withExtension);
}

std::vector<std::string> IOUtilities::GetAllDirectSubFoldersInFolder(
    const std::string& folderPath) {
  return Files::ListFolders(folderPath);
}

std::vector<std::string> IOUtilities::GetAllSubFoldersInFolder(const std::string& folderPath) {
  return Files::ListFolders(folderPath, Files::Depth::AllLevels);
}

std::vector<std::string> IOUtilities::GetLastLevelDirectories(const std::string& topDirectory) {
  auto folders = GetAllSubFoldersInFolder(topDirectory);
  // Keeps the folders that have no folders in them: of "a", "a/b" and "a/c" the last two stay. The
  // top folder itself isn't in the list, even if it has none.
  std::erase_if(folders, [](const auto& folder) { return !Files::ListFolders(folder).empty(); });
  return folders;
}

// The path is taken by value, because the coroutine still uses it after it was suspended, when the
// caller's text may be gone. A refusal by the system is only logged.
Task<> IOUtilities::OpenFile(std::string filePath) {
  const auto path = FullPath(filePath);
  Log::Debug("try to open file: " + path);
  if (!co_await application.open(path)) {
    Log::Error("Error opening file:  (path: " + path + ") the system doesn't open it");
  }
}

Task<> IOUtilities::OpenFolder(std::string folderPath) {
  Log::Debug("try to open folder: " + folderPath);
  if (!co_await application.open(folderPath)) {
    // Unlike OpenFile this throws, so callers have to handle a refusal, also those of
    // OpenEnclosingFolderForFilePath.
    throw Error("the system doesn't open the folder " + folderPath);
  }
}

Task<> IOUtilities::OpenEnclosingFolderForFilePath(std::string filePath) {
  // For a missing file nothing happens, not even an entry in the log.
  if (Files::Exists(filePath)) co_await OpenFolder(GetFolderPathFromFilePath(filePath));
}

// The first 32 bytes are the key and the other 16 the vector. Each call gathers the material anew,
// so changed settings take effect at once.
std::string IOUtilities::Key() { return CipherMaterial().substr(0, keySize); }
std::string IOUtilities::IV() { return CipherMaterial().substr(keySize); }

std::string IOUtilities::Combine(const std::vector<std::string>& arrays) {
  return Join(arrays, "");
}

bool PathUtilities::IsNetworkUrl(const std::string& path) {
  return StartsWithAny(path, {"http://", "https://", "rtsp://", "rtsps://"});
}

bool PathUtilities::IsLocalFileUrl(const std::string& path) {
  // The second form points to a file inside an archive, as Android uses for data in an app's
  // package.
  return StartsWithAny(path, {"file://", "jar:file://"});
}

bool PathUtilities::IsUrl(const std::string& path) {
  // CombinePaths relies on this to take a URL in front as its root.
  return IsNetworkUrl(path) || IsLocalFileUrl(path);
}
