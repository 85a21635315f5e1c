/*
 * Packs folders of the user into one zip, sends it to the server and restores it from there, and
 * also renames, deletes and lists the stored backups. The public calls wrap their work in
 * LogFailure, so an exception is logged and passed on, while a refusal comes back as a reply with
 * an error key. Upload and restore first finish their work behind the loading screen and then tell
 * the outcome. A restore puts its local failures into the same reply, so they are told as if the
 * server had refused. Its event comes last, and only after a success.
 */
#include "account/user/user_cloud_storage_manager.h"

#include "account/api/api_dialog.h"
#include "account/user/user_manager.h"
#include "collections/store/stored_records.h"
#include "engine/core/errors.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "services/catalogue/apps_data_manager.h"
#include "utilities/data/exceptions.h"
#include "utilities/system/compression.h"
#include "utilities/system/device_facts.h"
#include "utilities/text/formats.h"
#include "utilities/text/rich_text.h"
#include "utilities/text/translation.h"

FIELDS_OF(UserCloudStorageManager, Asset, ZippingLoadingMessage, OnSuccesfullyUploadedFile,
          OnFailedFileStorageLimitPopupMessage, OnFailedLimitReachedPopupMessage,
          OnFailedFileTooLargePopupMessage, OnFailedFileSyncUploadLimitPopupMessage,
          OnFailedToUploadEmptyTitlePopupMessage, OnFailedToUploadDefaultPopupMessage,
          editingCloudFileLoading, succesfullyEditedCloudFileMessage,
          failedToEditCloudFileDefaultMessage, deletingCloudFileLoading,
          succesfullyDeletedCloudFileMessage, failedToDeleteCloudFileDefaultMessage,
          downloadingCloudFileLoading, OnFailedFileSyncDownloadLimitPopupMessage,
          failedToDownloadCloudFileDefaultMessage, succesfullyDownloadedCloudFileMessage)

namespace {

// The access token is read while the call is built. A request that runs again after a token
// renewal therefore has to build a new call, since a kept one would still carry the old token.
ApiCall CloudCall(std::vector<HttpForm::Part> fields) {
  return {PathManager::Get().cloudApi_full, std::move(fields), UserManager::AccessToken()};
}

// Takes the prefix and the task by value because both are needed after the wait, when the caller's
// temporaries may be gone.
Task<PHPRequestResult> LogFailure(std::string prefix, Task<PHPRequestResult> operation) {
  try {
    // The wait has to be inside the try. Returning the task unawaited would let its exception pass
    // by the catch.
    co_return co_await operation;
  } catch (const std::exception& error) {
    Log::Error(prefix + error.what());
    // Rethrows the same object, so callers can still tell a refused token or NotPacked from other
    // errors by its type.
    throw;
  }
}

// A file of the user's can't be read.
class NotPacked : public Error, public ILocalizeableException {
 public:
  using Error::Error;
  // UserManager looks for this interface on a failure and shows this text in place of its general
  // message.
  std::string GetLocalizedErrorMessage() const override {
    return Format(Translate("backupNotPacked"), {AsTyped(what())});
  }
};

// The file of a backup while it is being restored. It goes however that ends.
struct DownloadedArchive {
  // Declaring the copy constructor below removes the implicit default one, so it is asked for
  // here.
  DownloadedArchive() = default;
  // A copy would delete the file at its own end, while the first object still counts on it.
  DownloadedArchive(const DownloadedArchive&) = delete;
  ~DownloadedArchive() {
    try {
      // Writing may have failed before there was a file, so its absence is normal here. An
      // exception that left a destructor would end the program, hence the catch that only logs.
      if (Files::Exists(path)) Files::Delete(path);
    } catch (const std::exception& error) {
      Log::Warning(error.what());
    }
  }

  const std::string path = folders.persistent + "/temp/cloudstorage/tempCloudData.zip";
};

// Saves before packing, so that the archive is made from the saved state. UnwrittenFiles() is
// called after that save too, and its answer belongs to the same moment.
HttpForm::Part Pack(const std::vector<std::string>& userFolders) {
  application.Save();
  const auto name =
      "clouddata" + DateTimeUtilities::GetCurrentDateTimeAsStringForFolder(false) + ".zip";
  Log::Debug(" zip file name: " + name);
  try {
    return {"fileToUpload",
            CompressionUtilities::PackFolders(userFolders, folders.persistent, UnwrittenFiles()),
            name, "application/zip"};
  } catch (const Error& error) {
    // Turns the packing error into one with a text for the user. Only Error is converted; other
    // exceptions pass unchanged.
    throw NotPacked(error.what());
  }
}

// Answers with an error key, or with none.
std::string Unpack(const std::string& bytes) {
  Log::Debug(Format("downloaded bytes: {0}", {bytes.size()}));
  // An empty download is treated as a failure before anything on the disk is touched.
  if (bytes.empty()) {
    Log::Error("Error downloading bytes: File might not exist or be accessible.");
    return "fileBytesError";
  }
  // Declared before the write, so its destructor also removes a file that was only partly written.
  // It lives to the end of the function, because the unpacking below still reads the file.
  const DownloadedArchive archive;
  try {
    Files::Write(archive.path, bytes);
  } catch (const Error& error) {
    Log::Error(std::string("ZIP file not created correctly. ") + error.what());
    // Restore lists neither this key nor "fileBytesError" among its refusals, so both lead to its
    // default failure message. They still differ in the reply.
    return "zipCreationError";
  }
  Log::Debug("succesfully downloaded and stored zip file locally");
  try {
    CompressionUtilities::DecompressZipToFolder(archive.path, folders.persistent,
                                                UserCloudStorageManager::UserFolders());
  } catch (const Error& error) {
    Log::Error(error.what());
    return "fileBytesError";
  }
  // Reached only once the unpacking went through, so a failed restore leaves the earlier date in
  // place.
  UserCloudStorageManager::dateLastDownloadedCloudData =
      DateTimeUtilities::GetCurrentDateTimeAsString(false);
  return "";
}

Task<PHPRequestResult> PackAndSend(const std::string& title,
                                   const std::vector<std::string>& userFolders, Progress progress) {
  // Made once and used twice: the text given to Signature and the text in the form have to be the
  // same.
  const auto metadata = DeviceUtilities::CreateDeviceMetadata().ToJson();
  auto call = CloudCall({{"action", "uploadFileToCloud"},
                         Signature("uploadFileToCloudSecret", {title, metadata}),
                         {"title", title},
                         {"metadata", metadata}});
  // Packing runs here at once, before a task exists, so NotPacked is thrown straight out of this
  // function. Pack gets no progress; only the sending below reports any.
  call.fields.push_back(Pack(userFolders));
  call.progress = std::move(progress);
  return CallApi(std::move(call));
}

// Works in two steps: it asks for permission, then fetches the archive with the same token. Only
// the second step reports progress.
Task<PHPRequestResult> FetchAndUnpack(std::string fileUrl, Progress progress) {
  const auto userID = TextOf(UserManager::Get().userData.id);
  const auto appID = AppsDataManager::Get().currentAppID;
  const auto permission = CloudCall({{"action", "checkDownloadPermission"},
                                     {"userID", userID},
                                     {"appID", appID},
                                     Signature("checkDownloadPermissionSecret", {userID, appID})});
  auto reply = co_await CallApi(permission);
  // The server's refusal goes back untouched, so that a key such as "syncLimitReached" reaches the
  // messages in Restore.
  if (!reply.succes) co_return reply;
  const auto bytes = co_await DownloadFromApi({.address = PathManager::Get().downloadCloudFile_full,
                                               .fields = {{"fileUrl", fileUrl}},
                                               .bearer = permission.bearer,
                                               .progress = progress});
  application.Save();  // else it would come later, and replace what is restored
  // The reply of the permission call is reused for the result of the whole restore. With
  // "zipCreationError" the key isn't empty and succes becomes false; with no key it stays true.
  reply.errorCode = Unpack(bytes);
  reply.succes = reply.errorCode.empty();
  co_return reply;
}

}  // namespace

// Built anew from PathManager on each call. An upload packs the folders its caller names, but
// Unpack passes this whole list, whatever the backup was made from.
std::vector<std::string> UserCloudStorageManager::UserFolders() {
  const auto& paths = PathManager::Get();
  std::vector<std::string> all;
  for (const auto* folder :
       {&paths.userNotesFolder_relative, &paths.userGameStatesFolder_relative,
        &paths.userFavoritesFolder_relative, &paths.userSelectionGroupsFolder_relative,
        &paths.userCustomPointFunctions_relative, &paths.userCustomPointIndications_relative}) {
    all.push_back(paths.GetFullPath(folder, PathLocation::Local, ""));
  }
  return all;
}

Task<PHPRequestResult> UserCloudStorageManager::UploadUserCloudFolder(
    std::string title, std::vector<std::string> folderPathsToCompress) const {
  Log::Debug("try to upload user folder to cloud");
  // The prefix precedes any exception of the upload, including one from the network, and not just
  // those of the packing.
  return LogFailure("failed to compress zip: ",
                    Upload(std::move(title), std::move(folderPathsToCompress)));
}

// The parameter folders hides the global of the same name, which Pack uses for the persistent
// path.
Task<PHPRequestResult> UserCloudStorageManager::Upload(std::string title,
                                                       std::vector<std::string> folders) const {
  // The lambda copies title and folders, so it doesn't depend on the variables of this coroutine.
  const auto reply = co_await BehindLoadingScreen(ZippingLoadingMessage, [=](Progress progress) {
    return PackAndSend(title, folders, std::move(progress));
  });
  // An error key in the list picks its own message: "emptyTitle" gives
  // OnFailedToUploadEmptyTitlePopupMessage. A key outside it gets the default one.
  co_await TellOutcome(reply,
                       {.success = OnSuccesfullyUploadedFile,
                        .refusals = {{"storageLimitReached", OnFailedFileStorageLimitPopupMessage},
                                     {"uploadLimitReached", OnFailedLimitReachedPopupMessage},
                                     {"FileTooLarge", OnFailedFileTooLargePopupMessage},
                                     {"syncLimitReached", OnFailedFileSyncUploadLimitPopupMessage},
                                     {"emptyTitle", OnFailedToUploadEmptyTitlePopupMessage}},
                        .otherRefusal = OnFailedToUploadDefaultPopupMessage,
                        .keys = ErrorKeys::AsReceived});
  co_return reply;
}

Task<PHPRequestResult> UserCloudStorageManager::EditCloudDataItem(const std::string& id,
                                                                  const std::string& title) const {
  // Signature takes the id first and the title second; the order is part of what is signed.
  return LogFailure("failed to edit cloud data item: ",
                    CallAndTell(CloudCall({{"action", "editCloudFile"},
                                           Signature("editCloudFileSecret", {id, title}),
                                           {"id", id},
                                           {"title", title}}),
                                {.loading = editingCloudFileLoading,
                                 .success = succesfullyEditedCloudFileMessage,
                                 .otherRefusal = failedToEditCloudFileDefaultMessage,
                                 .keys = ErrorKeys::AsReceived}));
}

Task<PHPRequestResult> UserCloudStorageManager::DeleteCloudDataItem(const std::string& id) const {
  // No refusals are listed, so a refused deletion is told with the default message whatever its
  // key.
  return LogFailure("failed to delete cloud data item: ",
                    DeleteAndTell(CloudCall({{"action", "deleteCloudFile"},
                                             Signature("deleteCloudFileSecret", {id}),
                                             {"id", id}}),
                                  {.loading = deletingCloudFileLoading,
                                   .success = succesfullyDeletedCloudFileMessage,
                                   .otherRefusal = failedToDeleteCloudFileDefaultMessage,
                                   .keys = ErrorKeys::AsReceived}));
}

// Passes no loading text and no messages. UserManager reads the items from the payload of the
// reply.
Task<PHPRequestResult> UserCloudStorageManager::DownloadCloudDataList() const {
  return LogFailure(
      "failed to get users cloud data list: ",
      CallAndTell(CloudCall({{"action", "getCloudFileList"}}), {.keys = ErrorKeys::AsReceived}));
}

Task<PHPRequestResult> UserCloudStorageManager::DownloadAndRestoreCloudData(
    std::string fileUrl) const {
  return LogFailure("Failed to download cloud data item: ", Restore(std::move(fileUrl)));
}

Task<PHPRequestResult> UserCloudStorageManager::Restore(std::string fileUrl) const {
  const auto reply = co_await BehindLoadingScreen(
      downloadingCloudFileLoading,
      [=](Progress progress) { return FetchAndUnpack(fileUrl, std::move(progress)); });
  co_await TellOutcome(
      reply, {.success = succesfullyDownloadedCloudFileMessage,
              .refusals = {{"syncLimitReached", OnFailedFileSyncDownloadLimitPopupMessage}},
              .otherRefusal = failedToDownloadCloudFileDefaultMessage,
              .keys = ErrorKeys::AsReceived});
  // Raised after the wait for the message, when the restored files are in place. A refused or
  // failed restore raises nothing.
  if (reply.succes) OnRestoredDataFromCloud();
  co_return reply;
}
