/*
 * Keeps the names of folders, files and server addresses in one table and offers methods that turn
 * them into full paths. A caller names a folder record, a place and a file and gets one string, or
 * asks for a UniversalPath that holds the server, local and streaming places of the same file
 * together. Paths around a part of the body follow templates with $ steps for language, category,
 * name and files folder. The path methods are const and return their results by value, so a result
 * does not follow later changes of the manager's fields. The small classes at the end pass a path
 * on through IPath.
 */
#pragma once
#include <string>

#include "engine/scene/component.h"
#include "kit/core/singleton_asset.h"

// FOLDER pastes these names behind ServerType::, so the third column of the folder rows in PATHS
// has to be spelled exactly like one of them.
enum class ServerType { QL = 0, App = 1 };  // the maker's server, this app's own
// The texts stand in the order of the enumerators. Keep both lists in step when a value is added.
ENUMERATORS(ServerType, "QL", "App");
// UniversalPath has a field for each of the first three. projectDataFolder has none there and can
// only be asked for through a method that takes a PathLocation.
enum class PathLocation { Local = 0, Streaming = 1, server = 2, projectDataFolder = 3 };
ENUMERATORS(PathLocation, "Local", "Streaming", "server", "projectDataFolder");
// PATHS has an address row with a matching name for each of these, from website_full to
// newsletter_full, so a new link needs an enumerator and a row.
enum class AppLink {
  Website,
  TermsOfService,
  PrivacyPolicy,
  Disclaimer,
  Blog,
  instagram,
  facebook,
  tiktok,
  x,
  youtube,
  linkedin,
  newsLetterInformation
};

// Where a file that belongs to a part of the body lies: beside the part, its category, or all.
enum class SelectionObjectFilesFolder {
  // Each value has a template of the same name in PATHS, and each step down drops one folder: the
  // first template holds the category and the name of the part, the second only the category, the
  // third neither.
  selectionObjectFilesFolder,
  selectionCategoryFilesFolder,
  baseFilesFolder
};
// main is also the answer of GetPointerListCategoryBasedOnName for a name it cannot place, so
// getting main back does not prove that the file name said so.
enum class SelectionObjectPointerListsCategories {
  main,
  introduction,
  location,
  technique,
  searching,
  primarychannel,
  luochannel,
  divergentchannel,
  sinewchannel
};
ENUMERATORS(SelectionObjectPointerListsCategories, "main", "introduction", "location", "technique",
            "searching", "primarychannel", "luochannel", "divergentchannel", "sinewchannel");
enum class FilePointerTypes { Text, Images, Video, Audio, AssetBundle, json };
ENUMERATORS(FilePointerTypes, "Text", "Images", "Video", "Audio", "AssetBundle", "json");

// What paths need to know of a part of the body.
struct IGotContentFolder : virtual Interface {
  virtual std::string GetCategoryFolder() const = 0;  // empty without a category
  // Matches the $selectionName step of the templates, which lies below $selectionCategory.
  virtual std::string GetNameFolder() const = 0;
};

// The three places of one file; each may be empty.
struct UniversalPath {
  // An empty text is the only sign that a place is lacking, so ask the Got methods below before a
  // path is used.
  std::string serverPath, localPath, streamingPath;

  // Tells that there is a path, not that a file exists at its end. The same holds for the next
  // two.
  bool GotServerPath() const { return !serverPath.empty(); }
  bool GotLocalPath() const { return !localPath.empty(); }
  bool GotStreamingPath() const { return !streamingPath.empty(); }
  // Changes this object, so copy it first if the plain paths are still needed. With
  // thumbnail_suffix, a path ending in picture.png then ends in picture_thumbnail.png.
  void AddFilenameSuffix(const std::string& suffix);  // before the extension
};

// A folder written without its root, so that one record can serve for every PathLocation. A record
// that gives only a path belongs to the app's own server.
struct RelativePathItem {
  std::string relativePath;
  ServerType serverType = ServerType::App;
  RECORD_FIELDS(relativePath, serverType)
};

// All names of folders, files and addresses. {maker}, {app} and their like are settings of the
// installation; without its setting an address is empty.
#define PATHS(PATH, FOLDER)                                                                 \
  PATH(baseServerPath, "{maker}/apps")                                                      \
  PATH(appServerPath, "{app}/app")                                                          \
  PATH(appsApi_full, "{maker}/apps/php/apps/v1/appsAPI.php")                                \
  PATH(cloudApi_full, "{maker}/apps/php/users/v2/cloudAPI.php")                             \
  PATH(contributionsApi_full, "{maker}/apps/php/users/v2/contributionsAPI.php")             \
  PATH(userApi_full, "{maker}/apps/php/users/v2/userAPI.php")                               \
  PATH(downloadCloudFile_full, "{maker}/apps/php/users/v2/pages/downloadCloudFile.php")     \
  PATH(loggingApi_full, "{maker}/apps/php/apis/v1/loggingAPI.php")                          \
  PATH(notificationApi_full, "{maker}/apps/php/apis/v1/notificationAPI.php")                \
  PATH(analyticsApi_full, "{maker}/apps/php/apis/v1/analyticsAPI.php")                      \
  PATH(website_full, "{app}")                                                               \
  PATH(termsofservice_full, "{maker}/apps/php/pages/policies/v1/termsofservice.php")        \
  PATH(privacypolicy_full, "{maker}/apps/php/pages/policies/v1/privacypolicy.php")          \
  PATH(disclaimer_full, "{maker}/apps/php/pages/policies/v1/disclaimer.php")                \
  PATH(newsletter_full, "{maker}/apps/php/pages/policies/v1/newsletter.php")                \
  PATH(blog_full, "")                                                                       \
  PATH(instagram_full, "{instagram}")                                                       \
  PATH(facebook_full, "{facebook}")                                                         \
  PATH(tiktok_full, "{tiktok}")                                                             \
  PATH(x_full, "{x}")                                                                       \
  PATH(youtube_full, "{youtube}")                                                           \
  PATH(linkedin_full, "{linkedin}")                                                         \
  FOLDER(internalDataFolder_relative, "data/internaldata/v1", App)                          \
  FOLDER(userProfileFolder_relative, "data/users/v1", QL)                                   \
  FOLDER(userFavoritesFolder_relative, "data/favorites/v1", QL)                             \
  FOLDER(userNotesFolder_relative, "data/notes/v1", QL)                                     \
  FOLDER(userGameStatesFolder_relative, "data/gamestates/v1", QL)                           \
  FOLDER(userQuizFolder_relative, "data/quiz/v1", QL)                                       \
  FOLDER(userSelectionGroupsFolder_relative, "data/selectiongroups/v1", QL)                 \
  FOLDER(userSettings_relative, "data/usersetting/v1", App)                                 \
  FOLDER(userCustomPointFunctions_relative, "data/pointfunctions/v1", QL)                   \
  FOLDER(userCustomPointIndications_relative, "data/pointindications/v1", QL)               \
  FOLDER(changelogDataFolder_relative, "data/", App)                                        \
  FOLDER(selectionDataFolder_relative, "data/selectionData/v1", App)                        \
  FOLDER(quizQuestionDataFolder_relative, "data/selectionData/v1", App)                     \
  PATH(selectionObjectFolder_relative_variablePath,                                         \
       "$languageISO/$selectionCategory/$selectionName/")                                   \
  PATH(selectionObjectFilesFolder_relative_variablePath,                                    \
       "$languageISO/$selectionCategory/$selectionName/$filesFolder/$pointerCategory")      \
  PATH(selectionCategoryFilesFolder_relative_variablePath,                                  \
       "$languageISO/$selectionCategory/$filesFolder/$pointerCategory")                     \
  PATH(baseFilesFolder_relative_variablePath, "$languageISO/$filesFolder/$pointerCategory") \
  PATH(appsData_filename, "appsData.dat")                                                   \
  PATH(userData_filename, "userData.dat")                                                   \
  PATH(tutorialsJson_filename, "tutorialItems.json")                                        \
  PATH(tagSettingsJson_filename, "tagSettings.json")                                        \
  PATH(changelogJson_filename, "changelog.json")                                            \
  PATH(changelogLastUpdated_filename, "changelog_lastupdated.txt")                          \
  PATH(favoritesJson_filename, "favorites.json")                                            \
  PATH(quizQuestionsResultJson, "questionResultDataList.json")                              \
  PATH(quizResultsJson, "allQuizResultsDataList.json")                                      \
  PATH(gamestateCategorizedListFilename, "categorized_gamestate_list.json")                 \
  PATH(selectionGroupList_filename, "selectionGroups.json")                                 \
  PATH(searchableImages_filename, "searchable_images.json")                                 \
  PATH(customPointFunctions_filename, "customfunctions.json")                               \
  PATH(customPointIndications_filename, "customIndications.json")                           \
  PATH(sharedLocationImagesIndex, "_location_images_index.txt")                             \
  PATH(sharedNeedlingImagesIndex, "_technique_images_index.txt")                            \
  PATH(sharedFiles_foldername, "_files")                                                    \
  PATH(pointerList_suffix, "_pointerlist")                                                  \
  PATH(metadata_suffix, "_metadata")                                                        \
  PATH(thumbnail_suffix, "_thumbnail")                                                      \
  PATH(preview_Suffix, "_preview")                                                          \
  PATH(file_denoter, "FILE:")

// Tells where every file lies on the device, among the shipped content and on the servers. Whoever
// needs a path asks for it anew: the servers can change while the app runs.
class PathManager : public SingletonAsset<PathManager> {
 public:
  // The default initializers made from PATHS give the fields the text of the table, with {maker}
  // and its like still in it, before the body runs.
  PathManager();
  void VisitFields(FieldVisitor& visit) override;

// Turns each row of the table into a public field: PATH(appsData_filename, "appsData.dat") becomes
// a std::string of that name holding "appsData.dat". Renaming a row therefore renames a field that
// other code may use. Both helper macros are undefined right after the expansion, so their short
// names do not reach files that include this one, while PATHS stays and can be expanded again with
// other helpers.
#define PATH(name, text) std::string name = text;
// FOLDER(userNotesFolder_relative, "data/notes/v1", QL) becomes a RelativePathItem with that path
// and ServerType::QL.
#define FOLDER(name, path, server) RelativePathItem name{path, ServerType::server};
  PATHS(PATH, FOLDER)
#undef PATH
#undef FOLDER
  bool getSelectionDataFromProjectData = false;

  // Empty if the file would lie outside its folder.
  std::string GetFullPath(const RelativePathItem* folder, PathLocation location,
                          const std::string& fileName) const;
  // Covers three places in one call where GetFullPath covers one. The folder is passed by address,
  // as in &userNotesFolder_relative. The table writes folders both with and without a slash at the
  // end, "data/" and "data/notes/v1", so code that joins them with a file name must cope with
  // both.
  UniversalPath GetFullUniversalPath(const RelativePathItem* folder,
                                     const std::string& fileName) const;
  // A file of another app of the maker.
  UniversalPath GetUniversalAppServerPath(const std::string& otherServerPath,
                                          const std::string& appID,
                                          const std::string& relativePath) const;
  // Can be empty: blog_full has no text in the table, and an address whose setting is missing
  // becomes empty, too. Check the result before opening it.
  std::string GetAppLink(AppLink link) const;

  // A part's own folder, and the folders of files that its lists point to.
  using Category = SelectionObjectPointerListsCategories;
  // Gets neither a part nor a category of lists, so the result is a template whose $ steps for
  // these are still to be filled, not a path to open.
  std::string GetSelectionObjectVariablePath(SelectionObjectFilesFolder folder) const;
  // Stops short of the root, which is why no PathLocation is asked for. The absolute variants take
  // one.
  std::string GetRelativeSelectionObjectPointerlistFilePath(const IGotContentFolder* part,
                                                            const std::string& fileName) const;
  std::string GetAbsoluteSelectionObjectPointerlistFilePath(PathLocation location,
                                                            const IGotContentFolder* part,
                                                            const std::string& fileName) const;
  // For callers that know the category of a list but not its file name. Category is a scoped enum
  // and does not turn into a string, so the two overloads cannot be mixed up.
  std::string GetAbsoluteSelectionObjectPointerlistFilePath(PathLocation location,
                                                            const IGotContentFolder* part,
                                                            Category category) const;
  // The folder decides how much of the part matters. The template of selectionCategoryFilesFolder
  // has no $selectionName, so parts of one category share their files; that of baseFilesFolder
  // lacks the category as well, so all parts share them. The category of lists belongs to the last
  // step, $pointerCategory, and std::nullopt says that there is none.
  std::string GetRelativeSelectionObjectPointerListLinkedFilePath(
      const IGotContentFolder* part, SelectionObjectFilesFolder folder,
      std::optional<Category> category, const std::string& fileName) const;
  std::string GetAbsoluteSelectionObjectPointerListLinkedFilePath(
      PathLocation location, const IGotContentFolder* part, SelectionObjectFilesFolder folder,
      std::optional<Category> category, const std::string& fileName) const;
  // For callers that may have to look in more than one place for the linked file: one call instead
  // of one for each PathLocation.
  UniversalPath GetAbsoluteSelectionObjectPointerListLinkedFilePathUniversal(
      const IGotContentFolder* part, SelectionObjectFilesFolder folder,
      std::optional<Category> category, const std::string& fileName) const;
  // For a relative path that is already at hand: only the place is still to be chosen, and neither
  // the part nor the category is needed again.
  std::string GetAbsoluteSelectionObjectPathFromRelativePath(PathLocation location,
                                                             const std::string& relativePath) const;
  UniversalPath GetAbsoluteSelectionObjectPathFromRelativePathUniversal(
      const std::string& relativePath) const;

  // Folder and file name of a list are separate questions, since the folder can hold linked files
  // of that category while the file is the list itself.
  std::string GetPointerListFolderName(Category category) const;
  std::string GetPointerListFileName(Category category) const;
  Category GetPointerListCategoryBasedOnName(const std::string& fileName) const;  // else main
  std::string GetParentFilesPath(const std::string& path) const;  // what holds its files folder
  // The two translations between types and file names do not cover every input, so callers must be
  // ready for an exception in either direction.
  static std::string GetFileExtension(FilePointerTypes type);     // throws for model bundles
  static FilePointerTypes GetFilePointerType(const std::string& path);  // throws for others

  // Nothing has to be loaded, so the task ends without waiting. The co_return is what makes this
  // body a coroutine; without it the function would end without returning its Task.
  Task<> Initialize() override { co_return; }
  void DeInitialize() override {}
};

// Lets an asset stand wherever an IPath is asked for. How the path comes about is left to the
// classes derived from it.
class PathAsset : public Asset, public virtual IPath {};

// One path behind another.
class PrefixPathDecorator : public Component, public virtual IPath {
 public:
  FIELDS(Component, prefixPathContainer, pathContainer)
  IPathContainer prefixPathContainer, pathContainer;
  std::string GetPath() override;
};

// Holds a path that others may replace while the app runs; scene data can give the first one.
// SetPath tells nobody about the change, so a reader has to call GetPath again to see it.
class SetGetPath : public Component, public virtual ISetGotPath {
 public:
  FIELDS(Component, path)
  std::string path;
  std::string GetPath() override { return path; }
  void SetPath(const std::string& newPath) override { path = newPath; }
};
