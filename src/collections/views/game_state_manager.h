#pragma once
#include "collections/views/game_state_pointer.h"
#include "kit/core/singleton_asset.h"
#include "localization/type_localizers.h"

// Keeps the views that the user has saved, each in a folder of its own, and the list of them by
// category. A change that can't be written returns false and changes nothing.
class GameStateManager : public SingletonAsset<GameStateManager> {
 public:
  FIELDS(SingletonAsset<>, currentVersion, stateDataFileName, stateMetdataFileName,
         loadingDifferentVersion, notAbleToLoadStateCompletely, notAbleToReadState,
         succesfullyLoadedGamestate, loadingScreenMessage, categoryOfUnlistedStates)
  std::string currentVersion = "1.0";  // of the metadata's format
  std::string stateDataFileName = "data.json", stateMetdataFileName = "metadata.json";
  LocalizeableStringValue loadingDifferentVersion, notAbleToLoadStateCompletely, notAbleToReadState;
  LocalizeableStringValue succesfullyLoadedGamestate, loadingScreenMessage;
  LocalizeableStringValue categoryOfUnlistedStates;

  std::shared_ptr<GameStatePointers> categorizedGameStatePointers;  // while it is initialized
  Event<> OnGameStateSaved, OnGameStateDeleted, OnGameStateEdited;
  Event<>& OnGameStateLoaded = ::OnGameStateLoaded;

  Task<> Initialize() override;
  void DeInitialize() override;

  static std::string GetGamestateBaseFolder();
  std::string GetAssociatedGamestateCategory(const GameStateFilePointer* pointer) const;  // or ""
  // Without texts, for the view whose files lie in this folder.
  GameStateMetaData NewMetadata(const std::string& folderName, DateTime created) const;

  bool SaveCurrentGameState(const std::string& title, const std::string& description,
                            const std::string& category, const Texture& image);
  // With the texts and the category that a form has put into a pointer.
  bool SaveCurrentGameState(const GameStateFilePointer& input, const Texture& image);
  bool EditGameState(const GameStateFilePointer* pointer, const std::string& categoryToUpdate,
                     const GameStateMetaData* gameStateMetaDataToUpdate);
  bool DeleteGameState(const GameStateFilePointer* pointer);
  // Asks first if another version of the app has saved it, and tells the user how it went.
  Task<> Load(GameStatePointer pointer);

  static void SaveImage(const Texture& image, const std::string& relativePathThumbnail);
  bool SaveCategorizedGameStateList();

 private:
  void OnLoadedFromCloud();
  Task<> LoadCategorizedGameStateFilePointerList();
  void TranslateOwnCategory();
  bool ReadList();  // false if its file is missing, blank or can't be read
  void ReadListIfUnread();
  Task<> ListTheFolders(bool removesUnfinished);
  // The entry of a view that a page shows. It is another one if the list could be read only now.
  GameStatePointer FindListed(const GameStateFilePointer& shown);
  GameStatePointer NewPointer(const std::string& folderName) const;
  // In the list and its file: takes an entry out, and puts another one in if there is one.
  void ReplaceEntry(const std::string& id, const GameStatePointer& entry = nullptr,
                    const std::string& category = "");
  Task<> Apply(GameStateData data);
};
