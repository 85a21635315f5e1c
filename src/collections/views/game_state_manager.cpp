/*
 * Saves, lists, edits, deletes and loads views, with a folder of files for each and one list file
 * that holds their categories. Loading reads the list first and then adds the views that only
 * their folders know of. Saving and editing write the view's own files before the list, while
 * deleting takes it off the list before its files go. All three go through ReplaceEntry, which
 * keeps the new list only if its file could be written, and send their event after that. They
 * share categorizedGameStatePointers, which ReadListIfUnread may replace.
 */
#include "collections/views/game_state_manager.h"

#include <algorithm>
#include <filesystem>
#include <set>

#include "collections/store/stored_records.h"
#include "engine/system/application.h"
#include "interface/popups/loading_screens.h"
#include "interface/popups/notifications.h"
#include "interface/popups/questions.h"
#include "kit/commands/command_manager.h"
#include "kit/core/app_state.h"
#include "utilities/data/random.h"
#include "utilities/system/device_facts.h"
#include "utilities/system/files.h"
#include "utilities/text/pattern.h"
#include "utilities/text/text.h"

namespace {

std::string PathOf(const std::string& relative) {
  return Files::JoinInside(GameStateManager::GetGamestateBaseFolder(), relative);
}
std::string ListPath() { return PathOf(PathManager::Get().gamestateCategorizedListFilename); }

constexpr const char* contents = "yourViews";  // for the user

// As FreeFolderName makes them.
bool IsFolderOfView(const std::string& name) {
  static const Pattern pattern("^\\d\\d-\\d\\d-\\d{4}_\\d\\d-\\d\\d-\\d\\d$");
  return pattern.IsIn(name);
}

// Named after the present second, or after the next one that no view has taken.
std::string FreeFolderName() {
  // Counts in milliseconds, so 1000 is one second: if a folder ending in _14-07-09 is there,
  // _14-07-10 is tried next. Two views saved within the same second so get different folders.
  for (DateTime time = DateTime::Now();; time.milliseconds += 1000) {
    std::string name = FormatDate(time, "dd-MM-yyyy_HH-mm-ss");
    if (!Files::FolderExists(PathOf(name))) return name;
  }
}

// The paths come from a file, so each is looked at before anything goes.
void DeleteFiles(const GameStateFilePointer& pointer) {
  const std::string name = pointer.GetFolderName();
  try {
    // The data file goes first: if the rest then fails, ListTheFolders finds a folder without it
    // and doesn't list the deleted view again. A pointer that names the list's own file must not
    // take the list along.
    for (const std::string& path : {PathOf(pointer.filePath), PathOf(pointer.metadataFilePath)}) {
      if (Files::Exists(path) && path != ListPath()) DeleteStoredFile(path);
    }
    // An empty name would stand for the base folder with all views in it.
    if (!name.empty()) Files::Delete(PathOf(name));
  } catch (const Error& error) {
    Log::Error(std::string("files of a view stay behind: ") + error.what());
  }
}

// The texts of a key in all languages of the interface.
std::vector<std::string> TextsOf(const std::string& key) {
  const std::string path = LocalizationManager::Get().GetCurrentlyUsedLocalizationFilePath();
  // The first cell of a row is the key, the others are its texts. Without a readable file there
  // are none, and TranslateOwnCategory renames nothing.
  for (auto& row : ReadTable(IOUtilities::ReadFile(path).value_or(""))) {
    if (row.front() == key) return {row.begin() + 1, row.end()};
  }
  return {};
}

void LogListFailure(const std::exception& error) {
  Log::Error(std::string("failed converting catetegorized gamestater pointer list json: ") +
             error.what());
}

bool IsThere(const GameStateFilePointer* pointer) {
  if (!pointer) Log::Error("gamestate pointer was null, cancelled");
  return pointer;
}

}  // namespace

Task<> GameStateManager::Initialize() {
  OnLoadedFromCloud();
  // Removed before it is added, so that a second Initialize doesn't leave two subscriptions and
  // load the list twice; the same goes for the language below.
  appEvents.onRestoredDataFromCloud.Remove<&GameStateManager::OnLoadedFromCloud>(this);
  appEvents.onRestoredDataFromCloud.Add<&GameStateManager::OnLoadedFromCloud>(this);
  auto& newLanguage = LocalizationManager::Get().OnNewLanguageLoaded;
  newLanguage.Remove<&GameStateManager::TranslateOwnCategory>(this);
  newLanguage.Add<&GameStateManager::TranslateOwnCategory>(this);
  IsInitialized() = true;
  co_return;
}

void GameStateManager::DeInitialize() {
  categorizedGameStatePointers = nullptr;
  IsInitialized() = false;
}

void GameStateManager::OnLoadedFromCloud() { LoadCategorizedGameStateFilePointerList().Forget(); }

Task<> GameStateManager::LoadCategorizedGameStateFilePointerList() {
  categorizedGameStatePointers = std::make_shared<GameStatePointers>();
  try {
    const bool knowsWhatIsListed = ReadList();
    // Has to come before the folders are listed: they add views under the present name, and once
    // that is there, a category with a former name is no longer renamed and would stay beside it.
    TranslateOwnCategory();
    co_await ListTheFolders(knowsWhatIsListed);
    for (const auto& pointer : categorizedGameStatePointers->GetAllItems()) {
      co_await pointer->LoadMetadata({});
    }
  } catch (const std::exception& error) {
    LogListFailure(error);
  }
}

// The category that isn't the user's is stored by its name in the language of that day.
void GameStateManager::TranslateOwnCategory() {
  if (!categorizedGameStatePointers) return;
  auto& items = categorizedGameStatePointers->items;
  const std::string name = categoryOfUnlistedStates.Value();
  if (items.empty() || categorized::Find(items, name) != items.end()) return;
  for (const std::string& former : TextsOf(categoryOfUnlistedStates.typeLocalizer->key)) {
    const auto category = categorized::Find(items, former);
    if (category == items.end()) continue;
    category->category = name;
    // Only the list in memory is renamed here; the file gets the name when the list is next saved.
    return OnGameStateEdited();
  }
}

bool GameStateManager::ReadList() {
  try {
    // Read into a list of its own, so that a file that fails halfway leaves the shared one as it
    // was.
    auto list = std::make_shared<GameStatePointers>();
    if (!ReadStoredRecords({ListPath(), contents}, *list)) {
      Log::Info("no gamestate categorizeation file found yet");
      return false;
    }
    categorizedGameStatePointers = std::move(list);
    return true;
  } catch (const Error& error) {
    LogListFailure(error);
    return false;
  }
}

// Views can be missing in the list: it may be lost, or from a backup that is older than they are,
// or the app was killed between the two files. Only their categories are lost then: all else lies
// in their own folders. The list is written anew at once, since a backup without it would not bring
// them back; but not over one that may be readable the next time.
Task<> GameStateManager::ListTheFolders(bool removesUnfinished) {
  const auto list = categorizedGameStatePointers;
  std::set<std::string> listed;
  for (const auto& pointer : list->GetAllItems()) listed.insert(pointer->GetFolderName());
  bool hasGrown = false;
  for (const std::string& path : Files::ListFolders(GetGamestateBaseFolder())) {
    const std::string name = std::filesystem::path(path).filename();
    if (listed.contains(name)) continue;
    const auto pointer = NewPointer(name);
    // The data file is written last of a view's own files, so a folder without it is a save that
    // broke off. It is deleted only if the list could be read, since otherwise it may belong to a
    // listed view, and only if its name has the form that FreeFolderName gives.
    if (!std::ranges::count(Files::ListFiles(path), PathOf(pointer->filePath))) {
      if (removesUnfinished && IsFolderOfView(name)) Files::Delete(path);
      continue;
    }
    if (Files::Exists(PathOf(pointer->metadataFilePath))) co_await pointer->LoadMetadata({});
    // Otherwise the date stays the present time, as NewPointer has set it.
    if (pointer->metadata) pointer->sortDate = pointer->metadata->created;
    list->AddItemToCategory(categoryOfUnlistedStates.Value(), pointer, true);
    hasGrown = true;
  }
  if (hasGrown && !WaitsToBeRead(ListPath())) SaveCategorizedGameStateList();
}

void GameStateManager::ReadListIfUnread() {
  if (!WaitsToBeRead(ListPath())) return;
  const auto former = categorizedGameStatePointers;
  if (!ReadList()) return;
  auto& list = *categorizedGameStatePointers;
  std::set<std::string> listed;
  // What was added while the file was unreadable now joins the list that was read. Views are
  // matched by path, since one found by its folder got a random ID that the file doesn't know. A
  // view whose data file is gone is left out.
  for (const auto& view : list.GetAllItems()) listed.insert(view->filePath);
  for (const auto& entry : former->items) {
    for (const auto& view : entry.item) {
      if (listed.contains(view->filePath) || !Files::Exists(PathOf(view->filePath))) continue;
      list.AddItemToCategory(entry.category, view, true);
    }
  }
}

GameStatePointer GameStateManager::FindListed(const GameStateFilePointer& shown) {
  ReadListIfUnread();
  const auto views = categorizedGameStatePointers->GetAllItems();
  const auto found = std::ranges::find_if(views, [&](const auto& view) {
    return view->ID == shown.ID || view->filePath == shown.filePath;
  });
  return found == views.end() ? nullptr : *found;
}

GameStatePointer GameStateManager::NewPointer(const std::string& folderName) const {
  const auto pointer = std::make_shared<GameStateFilePointer>(
      Random::Id(), folderName + "/" + stateMetdataFileName, folderName + "/" + stateDataFileName);
  pointer->sortDate = DateTime::Now();
  return pointer;
}

std::string GameStateManager::GetGamestateBaseFolder() {
  const PathManager& paths = PathManager::Get();
  return paths.GetFullPath(&paths.userGameStatesFolder_relative, PathLocation::Local, "");
}

std::string GameStateManager::GetAssociatedGamestateCategory(
    const GameStateFilePointer* pointer) const {
  if (!IsThere(pointer)) return "";
  return categorizedGameStatePointers->GetCategoryForID(pointer->ID).value_or("");
}

GameStateMetaData GameStateManager::NewMetadata(const std::string& folderName,
                                                DateTime created) const {
  GameStateMetaData metadata(currentVersion);
  metadata.created = metadata.lastUpdated = created;
  metadata.thumbnailPath = folderName + "/images/thumbnail.jpg";
  metadata.imagePath = folderName + "/images/image.jpg";
  return metadata;
}

bool GameStateManager::SaveCurrentGameState(const GameStateFilePointer& input,
                                            const Texture& image) {
  const GameStateMetaData& texts = input.metadata.value();
  // Only the texts and the category are taken over; folder, ID and dates are made anew for each
  // attempt.
  return SaveCurrentGameState(texts.title, texts.fileDescriptionMetadata.description_long,
                              input.category.value_or(""), image);
}

bool GameStateManager::SaveCurrentGameState(const std::string& title,
                                            const std::string& description,
                                            const std::string& category, const Texture& image) {
  Log::Debug("save current gamestate: " + title);
  const std::string folder = FreeFolderName();
  const auto pointer = NewPointer(folder);
  GameStateMetaData metadata = NewMetadata(folder, pointer->sortDate);
  metadata.title = title;
  metadata.fileDescriptionMetadata.description_long = description;
  GameStateData data;
  data.GetGamestateForCurrentScene();
  try {
    // The order counts if the app ends in between: without the data file the folder is taken as
    // unfinished, and with it, but not yet in the list, ListTheFolders puts the view under
    // categoryOfUnlistedStates. So only its category is lost.
    SaveImage(image, metadata.thumbnailPath);
    ReplaceStoredFile({PathOf(pointer->metadataFilePath), contents}, metadata.ToJson(true));
    data.Save(PathOf(pointer->filePath));
    ReplaceEntry(pointer->ID, pointer, category);
  } catch (const Error& error) {
    Log::Error(std::string("failed to save state: ") + error.what());
    // The list needs no repair here: ReplaceEntry has put it back before it throws.
    DeleteFiles(*pointer);
    return false;
  }
  OnGameStateSaved();
  return true;
}

void GameStateManager::SaveImage(const Texture& image, const std::string& relativePathThumbnail) {
  constexpr int quality = 99;
  const int longestSide = DeviceUtilities::GetDeviceType() == DeviceTypeExtended::Phone ? 256 : 512;
  IOUtilities::SaveTextureToJPGFile(*Texture2DUtilities::ResizeImage(image, longestSide),
                                    PathOf(relativePathThumbnail), quality, true);
}

bool GameStateManager::SaveCategorizedGameStateList() {
  categorizedGameStatePointers->SortCategories();
  categorizedGameStatePointers->SortItems();
  try {
    ReplaceStoredFile({ListPath(), contents},
                      WriteJson(*categorizedGameStatePointers, JsonStyle::Indented));
    return true;
  } catch (const Error& error) {
    Log::Error(std::string("the list of views is not saved: ") + error.what());
    return false;
  }
}

// The change is made in a list of its own: who shows the shared one must not see it half done.
void GameStateManager::ReplaceEntry(const std::string& id, const GameStatePointer& entry,
                                    const std::string& category) {
  if (entry && category.empty()) throw Error("Cannot add item to an empty category");
  ReadListIfUnread();
  // Taken after ReadListIfUnread, which may have put another list in place; an earlier reference
  // would lead into the former one.
  auto& items = categorizedGameStatePointers->items;
  GameStatePointers other;
  other.items = items;
  other.RemoveItemWithID(id, true);
  if (entry) other.AddItemToCategory(category, entry, true);
  // This shows the new entries and leaves the former ones in other, so a second swap brings them
  // back. With A and B listed, removing A shows B alone; if the file can't be written, A and B are
  // there again.
  std::swap(items, other.items);
  if (SaveCategorizedGameStateList()) return;
  std::swap(items, other.items);
  throw Error("the list of views can't be written");
}

bool GameStateManager::EditGameState(const GameStateFilePointer* pointer,
                                     const std::string& categoryToUpdate,
                                     const GameStateMetaData* gameStateMetaDataToUpdate) {
  if (!IsThere(pointer)) return false;
  if (!gameStateMetaDataToUpdate) {
    Log::Error("gamestate metadata to update was null, cancelled");
    return false;
  }
  const GameStatePointer former = FindListed(*pointer);
  const GameStatePointer edited = pointer->Clone();
  edited->metadata = *gameStateMetaDataToUpdate;
  edited->sortDate = DateTime::Now();
  const UserFile file{PathOf(edited->metadataFilePath), contents};
  bool isReplaced = false;
  try {
    if (!former) throw Error("it is no longer in the list");
    // The page's pointer may have an ID from before the list was read again. ReplaceEntry removes
    // by ID, so with that one the former entry would stay beside the edited one.
    edited->ID = former->ID;
    ReplaceStoredFile(file, edited->metadata->ToJson(true));
    isReplaced = true;
    ReplaceEntry(edited->ID, edited, categoryToUpdate);
  } catch (const Error& error) {
    Log::Error(std::string("exception whil editing game state: ") + error.what());
    // The new metadata is on the disk already when the list fails, so the former texts are written
    // back. WriteStoredRecords keeps them for another try if that fails too, where
    // ReplaceStoredFile would throw.
    if (isReplaced && former->metadata) {
      WriteStoredRecords(file, former->metadata->ToJson(true));
    }
    return false;
  }
  OnGameStateEdited();
  return true;
}

bool GameStateManager::DeleteGameState(const GameStateFilePointer* pointer) {
  if (!IsThere(pointer)) return false;
  const GameStatePointer listed = FindListed(*pointer);
  // Holds the view beyond its removal from the list, since DeleteFiles still needs its paths.
  const GameStatePointer deleted = listed ? listed : pointer->Clone();
  try {
    // Comes before the files: if the list can't be written, the view stays listed and complete.
    ReplaceEntry(deleted->ID);
  } catch (const Error& error) {
    Log::Error(std::string("failed to delete state: ") + error.what());
    return false;
  }
  DeleteFiles(*deleted);
  OnGameStateDeleted();
  return true;
}

Task<> GameStateManager::Load(GameStatePointer pointer) {
  try {
    GameStateData data = co_await pointer->LoadFile({});
    if (data.version != application.version) {
      Log::Debug("not same version!");
      // A refusal ends the load before anything is applied, and without a message.
      if (!co_await Ask(loadingDifferentVersion.Value())) co_return;
    }
    co_await Apply(std::move(data));
  } catch (const std::exception& error) {
    Log::Error(std::string("failed to load gamesxtate: ") + error.what());
    Tell(notAbleToReadState.Value());
  }
}

Task<> GameStateManager::Apply(GameStateData data) {
  auto screen = co_await LoadingScreenManager::Cover(loadingScreenMessage.Value());
  const bool foundAll = co_await data.LoadGamestate();
  CommandManager::Get().ClearContext(false);
  co_await Milliseconds(10);
  // Listeners run while the loading screen is still held; it is let go before either message
  // opens.
  OnGameStateLoaded();
  screen.reset();
  if (!foundAll) co_return Tell(notAbleToLoadStateCompletely.Value());
  NotificationManager::Instance()->quickNotification->Open(succesfullyLoadedGamestate.Value(),
                                                           PopupButtons::Ok());
}
