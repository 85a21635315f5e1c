/*
 * Carries out what the user asks of backups: a new title, a restore, a removal or an upload. The
 * first three hear the events that the rows of the list share, and get the backup as an argument;
 * the upload hears its own form. Questions and checks come before the call to the UserManager. A
 * busy flag drops a second restore, removal or upload while one is under way.
 */
#include "account/cloud/backup_actions.h"

#include <filesystem>

#include "account/cloud/backup_list.h"
#include "account/user/user_manager.h"
#include "collections/store/stored_records.h"
#include "engine/core/busy.h"
#include "interface/lists/text_forms.h"
#include "interface/popups/questions.h"
#include "localization/localizeable_keys.h"
#include "utilities/scene/interface_elements.h"

namespace {

// Not one that can't be opened: packing it tells why.
bool IsMissing(const std::string& folder) {
  // Both must hold: no such folder on disk, and no stored file listed under it. The error code
  // keeps status from throwing.
  std::error_code error;
  return std::filesystem::status(folder, error).type() == std::filesystem::file_type::not_found &&
         ListStoredFiles({folder, ""}).empty();
}

}  // namespace

void EditCloudDataItem::OnCreate() {
  ListenForLife<&EditCloudDataItem::EditCloudData>(DisplayUserCloudData::OnEdit);
}

void EditCloudDataItem::EditCloudData(UserCloudData cloudData) {
  userCloudData = std::move(cloudData);
  const auto form = StringInputPopup::Instance();
  form->Setup(LocalizeableKeys::buttons::editButton(), popupTopTitle.Value(), popupTopIcon.Get());
  // The form may answer after this component is gone, so the callback holds a Ref and tests it
  // first.
  form->Open(userCloudData.title, [self = Ref(this)](std::string title) {
    if (self) self->Callback(std::move(title)).Forget();
  });
}

Task<> EditCloudDataItem::Callback(std::string ouput) {
  // A copy, since another row's edit can replace userCloudData during the wait below; a retry
  // still opens with this backup.
  UserCloudData wanted = userCloudData;
  wanted.title = std::move(ouput);
  if (co_await UserManager::Get().EditCloudDataItem(wanted.id, wanted.title)) {
    Announce(succesEditingQuickNotification.Value());
  } else if (IsAlive() && UserManager::Get().IsUserLoggedIn()) {
    EditCloudData(std::move(wanted));  // what was typed isn't lost
  }
}

void DownloadAndSetCloudData::OnCreate() {
  ListenForLife<&DownloadAndSetCloudData::DownloadAndSet>(DisplayUserCloudData::OnLoad);
}

Task<> DownloadAndSetCloudData::DownloadAndSetAsync(UserCloudData userCloudData) {
  if (isDownloading) co_return;
  // Set before the question, so that a second tap can't open another one.
  const Busy busy(isDownloading);
  if (co_await Ask(sureWantToDonwloadWillOverwrite.Value())) {
    co_await UserManager::Get().DownloadCloudDataItem(userCloudData.fileUrl);
  }
}

void DeleteCloudDataItem::OnCreate() {
  ListenForLife<&DeleteCloudDataItem::DeleteItem>(DisplayUserCloudData::OnDelete);
}

Task<> DeleteCloudDataItem::DeleteItemAsync(UserCloudData userCloudData) {
  if (isDeletingItem) co_return;
  const Busy busy(isDeletingItem);
  if (co_await AskToDelete(sureWantToDeletePopupMessage.Value())) {
    co_await UserManager::Get().DeleteUserCloudItem(userCloudData.id);
  }
}

void UploadAppDataForUser::OnCreate() {
  ListenForLife<&UploadAppDataForUser::OpenPopup>(openPopupEvent->Notify());
  ListenForLife<&UploadAppDataForUser::UploadUserFolderToCloud>(uploadToCloudEvent->Notify());
}

Task<> UploadAppDataForUser::UploadUserFolderToCloudAsync() {
  if (!UserManager::Get().IsUserLoggedIn() || isUploading) co_return;
  const Busy busy(isUploading);
  const auto title = UILabelUtilities::GetLabelText(*titleLabel);
  if (title.empty()) co_return co_await TellAsync(noTitleChosenToUploadMessage.Value());
  auto chosen = ChosenFolders();
  if (chosen.empty()) co_return co_await TellAsync(noFolderChosenToUploadPopupMessage.Value());
  // Folders without data are dropped quietly while others remain: with notes and favorites chosen
  // and no notes stored, only favorites go up.
  std::erase_if(chosen, IsMissing);
  if (chosen.empty()) co_return co_await TellAsync(noDataFoundToUpload.Value());

  if (!co_await UserManager::Get().UploadUserFoldersToCloud(title, chosen) || !IsAlive()) co_return;
  UILabelUtilities::SetLabelText(titleLabel.Get(), "");
  ClosePopup();
}

std::vector<std::string> UploadAppDataForUser::ChosenFolders() const {
  const auto folders = UserCloudStorageManager::UserFolders();
  // The order must be that of UserFolders, as one index picks both the toggle and its folder: the
  // third toggle, favorites, stands for folders.at(2). An unset toggle counts as off, and at()
  // throws if the list of folders is too short.
  const std::array toggles{includeNotesFolder,     includeGameStatesFolder,
                           includeFavoritesFolder, includePointCombinationsFolder,
                           includeFunctionsFolder, includeIndicationsFolder};
  std::vector<std::string> chosen;
  for (size_t i = 0; i < toggles.size(); ++i) {
    if (toggles[i] && toggles[i]->IsOn()) chosen.push_back(folders.at(i));
  }
  return chosen;
}
