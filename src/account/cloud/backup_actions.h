/*
 * Declares the components behind the backup buttons and the upload form. The events reach plain
 * void methods, which start a coroutine or open a form and return at once. The coroutines then ask
 * or check, call the UserManager and wait for its answer.
 */
#pragma once
#include <string>
#include <vector>

#include "account/api/user_data.h"
#include "engine/ui/image.h"
#include "engine/ui/toggle.h"
#include "kit/tweens/tweenable.h"
#include "localization/type_localizers.h"

// What the user can do with backups. The first three serve all rows of the list.

class EditCloudDataItem : public Component {
 public:
  FIELDS(Component, succesEditingQuickNotification, popupTopTitle, popupTopIcon)
  LocalizeableStringValue succesEditingQuickNotification, popupTopTitle;
  Ref<Sprite> popupTopIcon;
  UserCloudData userCloudData;  // the one that gets a new title

  // Callback also uses this, to open the form again with the typed title after a failure.
  void EditCloudData(UserCloudData cloudData);
  Task<> Callback(std::string ouput);
  void OnCreate() override;
};

class DownloadAndSetCloudData : public Component {
 public:
  FIELDS(Component, sureWantToDonwloadWillOverwrite)
  LocalizeableStringValue sureWantToDonwloadWillOverwrite;
  // True from before the question until the restore ends; requests in between are dropped.
  bool isDownloading = false;

  void DownloadAndSet(UserCloudData userCloudData) {
    DownloadAndSetAsync(std::move(userCloudData)).Forget();
  }
  void OnCreate() override;

 private:
  // Takes the backup by value: the coroutine goes on after its caller has returned, and a
  // reference could dangle by the time the question is answered.
  Task<> DownloadAndSetAsync(UserCloudData userCloudData);
};

class DeleteCloudDataItem : public Component {
 public:
  FIELDS(Component, sureWantToDeletePopupMessage)
  LocalizeableStringValue sureWantToDeletePopupMessage;
  bool isDeletingItem = false;

  void DeleteItem(UserCloudData userCloudData) {
    DeleteItemAsync(std::move(userCloudData)).Forget();
  }
  void OnCreate() override;

 private:
  Task<> DeleteItemAsync(UserCloudData userCloudData);
};

// The form for a new backup: its title, and what it is to hold.
class UploadAppDataForUser : public Component {
 public:
  FIELDS(Component, openPopupEvent, uploadToCloudEvent, titleLabel, includeNotesFolder,
         includeGameStatesFolder, includeFavoritesFolder, includePointCombinationsFolder,
         includeFunctionsFolder, includeIndicationsFolder, noTitleChosenToUploadMessage,
         noFolderChosenToUploadPopupMessage, noDataFoundToUpload, tweener)
  OPERATIONS(Component, OpenPopup, ClosePopup)
  Ref<MonoEvent> openPopupEvent, uploadToCloudEvent;
  Ref<SceneObject> titleLabel;  // an input field
  // ChosenFolders pairs these with UserFolders by position, so a new toggle needs its place in
  // both.
  Ref<Toggle> includeNotesFolder, includeGameStatesFolder, includeFavoritesFolder,
      includePointCombinationsFolder, includeFunctionsFolder, includeIndicationsFolder;
  LocalizeableStringValue noTitleChosenToUploadMessage, noFolderChosenToUploadPopupMessage,
      noDataFoundToUpload;
  // Must be set: opening and closing use it without a test.
  Ref<TweenableBase> tweener;
  // Covers the checks and their messages too, not just the transfer.
  bool isUploading = false;

  void OpenPopup() { tweener->TweenInVoid(); }
  void ClosePopup() { tweener->TweenOutVoid(); }
  void UploadUserFolderToCloud() { UploadUserFolderToCloudAsync().Forget(); }
  void OnCreate() override;

 private:
  Task<> UploadUserFolderToCloudAsync();
  std::vector<std::string> ChosenFolders() const;
};
