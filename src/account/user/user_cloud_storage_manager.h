#pragma once
#include <optional>
#include <string>
#include <vector>

#include "kit/core/app_state.h"
#include "kit/core/server_reply.h"
#include "localization/type_localizers.h"

// Backups: folders of the user's own material travel to the server as one archive, and back. Each
// operation but the listing tells its outcome; other failures are logged and thrown.
class UserCloudStorageManager : public Asset {
 public:
  void VisitFields(FieldVisitor& visit) override;
  LocalizeableStringValue ZippingLoadingMessage, OnSuccesfullyUploadedFile,
      OnFailedFileStorageLimitPopupMessage, OnFailedLimitReachedPopupMessage,
      OnFailedFileTooLargePopupMessage, OnFailedFileSyncUploadLimitPopupMessage,
      OnFailedToUploadEmptyTitlePopupMessage, OnFailedToUploadDefaultPopupMessage;
  LocalizeableStringValue editingCloudFileLoading, succesfullyEditedCloudFileMessage,
      failedToEditCloudFileDefaultMessage;
  LocalizeableStringValue deletingCloudFileLoading, succesfullyDeletedCloudFileMessage,
      failedToDeleteCloudFileDefaultMessage;
  LocalizeableStringValue downloadingCloudFileLoading, OnFailedFileSyncDownloadLimitPopupMessage,
      failedToDownloadCloudFileDefaultMessage, succesfullyDownloadedCloudFileMessage;

  inline static std::optional<std::string> dateLastDownloadedCloudData;  // of the last restore
  inline static Event<>& OnRestoredDataFromCloud = appEvents.onRestoredDataFromCloud;

  // What a backup can hold: notes, views, favourites, groups, own functions, own indications.
  static std::vector<std::string> UserFolders();

  Task<PHPRequestResult> UploadUserCloudFolder(
      std::string title, std::vector<std::string> folderPathsToCompress) const;
  Task<PHPRequestResult> EditCloudDataItem(const std::string& id, const std::string& title) const;
  Task<PHPRequestResult> DeleteCloudDataItem(const std::string& id) const;
  Task<PHPRequestResult> DownloadCloudDataList() const;
  // Replaces the files that the backup holds, and leaves all others.
  Task<PHPRequestResult> DownloadAndRestoreCloudData(std::string fileUrl) const;

 private:
  Task<PHPRequestResult> Upload(std::string title, std::vector<std::string> folders) const;
  Task<PHPRequestResult> Restore(std::string fileUrl) const;
};
