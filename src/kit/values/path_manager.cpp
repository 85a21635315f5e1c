/*
 * Builds the paths and links under which an application finds its content, for one place or as a
 * UniversalPath for server, local and streaming at once. The constructor first fills deployment
 * settings into the text fields, which it reaches through VisitFields. For a selection object, a
 * pattern gets its $ placeholders replaced, and the relative result is then put below the data
 * folder by GetFullPath. An empty text stands for a path that can't be given and is handed on as
 * empty. Categories and file types are turned into names and back by their position in the
 * enumeration.
 */
#include "kit/values/path_manager.h"

#include <algorithm>

#include "engine/core/errors.h"
#include "kit/core/app_state.h"
#include "utilities/system/deployment.h"
#include "utilities/system/files.h"
#include "utilities/text/text.h"

namespace {

// By the enumeration's order.
constexpr auto extensions =
    std::to_array<const char*>({".txt", ".png,.jpg", ".mp4", ".mp3", "", ".json"});

// The name of a folder, or no folder at all.
std::string FillIn(const std::string& pattern, const std::string& name, const std::string& value) {
  // With the value "x", "a/$selectionName/b" becomes "a/x/b"; with an empty one it becomes "a/b",
  // because the slash goes too. A placeholder that may stay empty therefore needs a slash behind
  // it in the pattern.
  return value.empty() ? ReplaceAll(pattern, name + "/", "") : ReplaceAll(pattern, name, value);
}

// Takes a null part silently and leaves its folder out; the callers have already had the warning
// from CategoryOf.
std::string FillInNameAndLanguage(const std::string& pattern, const IGotContentFolder* part) {
  const auto named = FillIn(pattern, "$selectionName", part ? part->GetNameFolder() : "");
  return FillIn(named, "$languageISO", appState.languageISO);
}

std::string CategoryOf(const IGotContentFolder* part) {
  // Only a warning: the path is still built, without the category folder.
  if (!part) Log::Warning("selection object for path generation is NULL, sure??");
  return part ? part->GetCategoryFolder() : "";
}

// Nothing lies below a place that is unknown or was refused.
std::string Join(const std::string& folder, const std::string& path) {
  // The empty text also passes through each further Join, so GetFullPath needs no check of its own
  // between its steps.
  return folder.empty() ? "" : IOUtilities::CombinePaths({folder, path});
}

// Asks for the places in the order of UniversalPath's members: server, local, streaming. The
// project data folder isn't among them.
template <class PathAt>
UniversalPath AtAllPlaces(const PathAt& pathAt) {
  return {pathAt(PathLocation::server), pathAt(PathLocation::Local),
          pathAt(PathLocation::Streaming)};
}

}  // namespace

void UniversalPath::AddFilenameSuffix(const std::string& suffix) {
  for (auto* path : {&serverPath, &localPath, &streamingPath}) {
    // An empty path stays empty, so a place without a path doesn't end up with one made of the
    // suffix.
    if (!path->empty()) *path = IOUtilities::AddFilenameSuffix(*path, suffix);
  }
}

// Replaces a setting's name in braces at the start of a text: if the setting X holds "abc",
// "{X}/data" becomes "abc/data". If the setting is empty the whole text is emptied, rest included,
// so that Join later yields no path instead of one without its beginning. A brace further on in
// the text is left alone, and an opening brace needs its closing one.
PathManager::PathManager() {
  for (const auto& field : FieldsOf([this](FieldVisitor& visit) { VisitFields(visit); })) {
    // The cast below is valid only for strings, so fields of other types have to be skipped first.
    if (field.type != &fieldType<std::string>) continue;
    auto& text = *static_cast<std::string*>(field.field);
    if (!text.starts_with('{')) continue;
    const size_t end = text.find('}');
    const auto setting = DeploymentSetting(text.substr(1, end - 1));
    text = setting.empty() ? "" : setting + text.substr(end + 1);
  }
}

// Expands the PATHS list, so an entry added there is visited, and gets its setting filled in by
// the constructor, without a change here.
void PathManager::VisitFields(FieldVisitor& visit) {
  SingletonAsset::VisitFields(visit);
#define PATH(name, text) visit(#name, name);
#define FOLDER(name, path, server) visit(#name, name);
  PATHS(PATH, FOLDER)
#undef PATH
#undef FOLDER
  visit("getSelectionDataFromProjectData", getSelectionDataFromProjectData);
}

// Joins three parts: the base of the place, the folder's relative path and the file name. With the
// language "en", a folder "data/$languageISO" and the file "a.json", the result is the base
// followed by data/en/a.json. Without a folder the file lies right below the base. If the base is
// empty, so is the result.
std::string PathManager::GetFullPath(const RelativePathItem* folder, PathLocation location,
                                     const std::string& fileName) const {
  std::string base;
  switch (location) {
    case PathLocation::Local:
      base = IOUtilities::GetPathFromEnum(DefaultBasePaths::PersistantDatapath);
      break;
    case PathLocation::Streaming:
      base = IOUtilities::GetPathFromEnum(DefaultBasePaths::StreamingAssets);
      break;
    case PathLocation::server:
      // The folder decides which server is meant; without a folder it is the app's own.
      base = folder && folder->serverType == ServerType::QL ? baseServerPath : appServerPath;
      break;
    case PathLocation::projectDataFolder:
      base = Join(IOUtilities::GetPathFromEnum(DefaultBasePaths::Project), "_DATA");
      break;
  }
  if (folder) {
    // The language is read at each call, so a path built before a change of language keeps the old
    // one.
    const auto path = ReplaceAll(folder->relativePath, "$languageISO", appState.languageISO);
    base = Join(base, path);
  }
  return Join(base, fileName);
}

UniversalPath PathManager::GetFullUniversalPath(const RelativePathItem* folder,
                                                const std::string& fileName) const {
  return AtAllPlaces([&](PathLocation place) { return GetFullPath(folder, place, fileName); });
}

// The other server's path is used as it is, while the local and streaming paths get appID as a
// folder in between. With appID "7" and "a/b.png", the server path ends in a/b.png and the other
// two in 7/a/b.png.
UniversalPath PathManager::GetUniversalAppServerPath(const std::string& otherServerPath,
                                                     const std::string& appID,
                                                     const std::string& relativePath) const {
  const auto inFolder = [&](PathLocation place) {
    return Join(GetFullPath(nullptr, place, appID), relativePath);
  };
  return {Join(otherServerPath, relativePath), inFolder(PathLocation::Local),
          inFolder(PathLocation::Streaming)};
}

std::string PathManager::GetAppLink(AppLink link) const {
  // The position in this table is the number of the link, so the order has to follow AppLink.
  const std::string* links[] = {&website_full,    &termsofservice_full, &privacypolicy_full,
                                &disclaimer_full, &blog_full,           &instagram_full,
                                &facebook_full,   &tiktok_full,         &x_full,
                                &youtube_full,    &linkedin_full,       &newsletter_full};
  const auto index = static_cast<size_t>(link);
  return index < std::size(links) ? *links[index] : "";
}

std::string PathManager::GetSelectionObjectVariablePath(SelectionObjectFilesFolder folder) const {
  switch (folder) {
    case SelectionObjectFilesFolder::baseFilesFolder:
      return baseFilesFolder_relative_variablePath;
    case SelectionObjectFilesFolder::selectionCategoryFilesFolder:
      return selectionCategoryFilesFolder_relative_variablePath;
    // Other values, too, fall back to the pattern of the selection object itself.
    default:
      return selectionObjectFilesFolder_relative_variablePath;
  }
}

std::string PathManager::GetRelativeSelectionObjectPointerlistFilePath(
    const IGotContentFolder* part, const std::string& fileName) const {
  const auto& pattern = selectionObjectFolder_relative_variablePath;
  const auto path = FillIn(pattern, "$selectionCategory", CategoryOf(part));
  // The file name is added after the placeholders are filled in, so a placeholder inside it would
  // stay as written.
  return IOUtilities::CombinePaths({FillInNameAndLanguage(path, part), fileName});
}

std::string PathManager::GetRelativeSelectionObjectPointerListLinkedFilePath(
    const IGotContentFolder* part, SelectionObjectFilesFolder folder,
    std::optional<Category> category, const std::string& fileName) const {
  auto path =
      FillIn(GetSelectionObjectVariablePath(folder), "$selectionCategory", CategoryOf(part));
  path = ReplaceAll(path, "$pointerCategory", category ? GetPointerListFolderName(*category) : "");
  // GetParentFilesPath later looks for this same folder name to find where to cut a path.
  path = ReplaceAll(path, "$filesFolder", sharedFiles_foldername);
  return IOUtilities::CombinePaths({FillInNameAndLanguage(path, part), fileName});
}

std::string PathManager::GetAbsoluteSelectionObjectPathFromRelativePath(
    PathLocation location, const std::string& relativePath) const {
  // Without this check the empty text would be joined to the data folder as if it were a file
  // name.
  if (relativePath.empty()) return "";  // it was refused
  return GetFullPath(&selectionDataFolder_relative, location, relativePath);
}
std::string PathManager::GetAbsoluteSelectionObjectPointerlistFilePath(
    PathLocation location, const IGotContentFolder* part, const std::string& fileName) const {
  return GetAbsoluteSelectionObjectPathFromRelativePath(
      location, GetRelativeSelectionObjectPointerlistFilePath(part, fileName));
}
// Derives the file name from the category, so it fits what GetPointerListCategoryBasedOnName reads
// back.
std::string PathManager::GetAbsoluteSelectionObjectPointerlistFilePath(
    PathLocation location, const IGotContentFolder* part, Category category) const {
  return GetAbsoluteSelectionObjectPointerlistFilePath(location, part,
                                                       GetPointerListFileName(category));
}
std::string PathManager::GetAbsoluteSelectionObjectPointerListLinkedFilePath(
    PathLocation location, const IGotContentFolder* part, SelectionObjectFilesFolder folder,
    std::optional<Category> category, const std::string& fileName) const {
  return GetAbsoluteSelectionObjectPathFromRelativePath(
      location,
      GetRelativeSelectionObjectPointerListLinkedFilePath(part, folder, category, fileName));
}
// Builds the relative path once for the three places, so a null part is warned about once and not
// three times.
UniversalPath PathManager::GetAbsoluteSelectionObjectPointerListLinkedFilePathUniversal(
    const IGotContentFolder* part, SelectionObjectFilesFolder folder,
    std::optional<Category> category, const std::string& fileName) const {
  return GetAbsoluteSelectionObjectPathFromRelativePathUniversal(
      GetRelativeSelectionObjectPointerListLinkedFilePath(part, folder, category, fileName));
}
UniversalPath PathManager::GetAbsoluteSelectionObjectPathFromRelativePathUniversal(
    const std::string& relativePath) const {
  return AtAllPlaces([&](PathLocation place) {
    return GetAbsoluteSelectionObjectPathFromRelativePath(place, relativePath);
  });
}

std::string PathManager::GetPointerListFolderName(Category category) const {
  // The category's number is the index into the names; at() checks the range.
  return enumerators<Category>.at(static_cast<size_t>(category));
}
std::string PathManager::GetPointerListFileName(Category category) const {
  return GetPointerListFolderName(category) + pointerList_suffix + ".json";
}
// Undoes GetPointerListFileName: with the suffix "_list", "main_list.json" is cut to "main" and
// looked up. The whole remaining text has to equal a name, case included, so a path with folders
// isn't recognized. An unknown name is logged and answered with main, which a caller can't tell
// from a real match.
PathManager::Category PathManager::GetPointerListCategoryBasedOnName(
    const std::string& fileName) const {
  const auto name = ReplaceAll(ReplaceAll(fileName, pointerList_suffix, ""), ".json", "");
  const auto& names = enumerators<Category>;
  const auto found = std::ranges::find(names, name);
  if (found != names.end()) return static_cast<Category>(found - names.begin());
  Log::Error("could not get category from filename: there is no category \"" + name + "\"");
  return Category::main;
}

// Gives the part of a path before the shared files folder: with the folder name "files",
// "a/b/files/c.png" gives "a/b". Whole folder names are compared, so "myfiles" doesn't match, and
// the first match counts. Without a match the result is empty.
std::string PathManager::GetParentFilesPath(const std::string& path) const {
  auto folders = Split(ReplaceAll(path, "\\", "/"), {"/"});
  const auto files = std::ranges::find(folders, sharedFiles_foldername);
  if (files == folders.end()) return "";
  folders.erase(files, folders.end());
  return Join(folders, "/");
}

std::string PathManager::GetFileExtension(FilePointerTypes type) {
  const auto index = static_cast<size_t>(type);
  // An entry may hold several extensions, and they are returned together, as in ".png,.jpg". A
  // type whose entry is empty throws just like one beyond the table.
  if (index < extensions.size() && *extensions[index]) return extensions[index];
  const auto& names = enumerators<FilePointerTypes>;
  throw Error("not defined filetype: " +
              (index < names.size() ? names[index] : std::to_string(index)));
}

// Finds the type by the text after the last dot, whatever its case: "photo.JPG" gives ".jpg",
// which stands in the second entry, so the result is type 1. An extension that no entry holds
// throws.
FilePointerTypes PathManager::GetFilePointerType(const std::string& path) {
  const auto extension = path.substr(std::min(path.rfind('.') + 1, path.size()));
  for (size_t type = 0; type < extensions.size(); ++type) {
    for (const auto& known : Split(extensions[type], {","})) {
      if (!known.empty() && known == "." + ToLower(extension)) {
        return static_cast<FilePointerTypes>(type);
      }
    }
  }
  throw Error("not defined filetype: " + extension);
}

std::string PrefixPathDecorator::GetPath() {
  const auto prefix = prefixPathContainer ? prefixPathContainer->GetPath() : "";
  const auto path = pathContainer ? pathContainer->GetPath() : "";
  // With one side empty the other is returned unchanged, so no separator is added to it.
  if (prefix.empty() || path.empty()) return prefix + path;
  return IOUtilities::CombinePaths({prefix, path});
}
