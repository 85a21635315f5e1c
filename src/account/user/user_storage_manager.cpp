/*
 * Saves, loads and deletes the file of the login, and deletes the cached pictures that lie in the
 * same folder. A failed save is logged and answered with false, and a failed deletion is only
 * logged, but a failed load is thrown on. The names of the pictures come from the present user, so
 * DeleteAvatar has to run before that record is emptied.
 */
#include "account/user/user_storage_manager.h"

#include "account/user/user_manager.h"
#include "engine/system/files.h"
#include "kit/values/path_manager.h"
#include "utilities/data/cryptography.h"
#include "utilities/system/files.h"
#include "utilities/text/text.h"

namespace {

std::string InProfileFolder(const std::string& name) {
  const auto& paths = PathManager::Get();
  return paths.GetFullPath(&paths.userProfileFolder_relative, PathLocation::Local, name);
}

// A logout has to go through, whatever stays on the disk.
bool TryToDelete(const std::string& path) {
  try {
    // False covers two cases: there was no such file, or deleting it failed, which the log then
    // tells.
    if (!Files::Exists(path)) return false;
    Files::Delete(path);
    return true;
  } catch (const std::exception& error) {
    Log::Error(error.what());
    return false;
  }
}

}  // namespace

std::string UserStorageManager::GetLocalUserDataFileStoragePath() const {
  return InProfileFolder(PathManager::Get().userData_filename);
}

bool UserStorageManager::SaveuserData(const UserData& userData) const {
  try {
    // The path is worked out inside the try, so that a failure there also ends in false.
    const auto path = GetLocalUserDataFileStoragePath();
    const auto bytes = CryptographyUtilities::EncryptStringToBytes(
        userData.ToJson(), IOUtilities::Key(), IOUtilities::IV());
    Files::Write(path, bytes, Files::Readers::OnlyOwner);
    Log::Debug("->UserData saved to: " + path);
    return true;
  } catch (const std::exception& error) {
    Log::Error(std::string("Failed to save User data: ") + error.what());
    return false;
  }
}

UserData UserStorageManager::LoadUserData() const {
  UserData data;
  const auto path = GetLocalUserDataFileStoragePath();
  // No file is the ordinary case of nobody being logged in, and no error.
  if (!Files::Exists(path)) {
    Log::Debug("User data file not found at: " + path);
    return data;
  }
  try {
    Log::Debug("->try to load locally saved userData from: " + path);
    // Key and IV have to be the ones that SaveuserData used; if they change, logins saved before
    // can't be read.
    const auto json = CryptographyUtilities::DecryptStringFromBytes(
        Files::ReadBytes(path), IOUtilities::Key(), IOUtilities::IV());
    if (!json.empty()) data.FromJson(json);
    return data;
  } catch (const std::exception& error) {
    Log::Error(std::string("Failed to load User data: ") + error.what());
    // Thrown on, since an empty record would look the same as nobody being logged in.
    throw;
  }
}

void UserStorageManager::DeleteUserData() const { TryToDelete(GetLocalUserDataFileStoragePath()); }

void UserStorageManager::DeleteAvatar() const {
  Log::Info("try to deleted avatar & thumbnail for logged in user");
  const UserData& user = UserManager::Get().userData;
  for (const auto& name : {user.avatarImageUrl, user.avatarThumbnailImageUrl}) {
    const auto path = CachedAvatarPath(name);
    if (TryToDelete(path)) Log::Info("deleted avatar: " + path);
  }
}

std::string UserStorageManager::CachedAvatarPath(const std::string& name) {
  const auto lower = ToLower(name);
  // Endings are compared in lower case, but the path keeps the name as given: "Face.JPG" passes
  // and stays "Face.JPG".
  const bool isPicture =
      lower.ends_with(".jpg") || lower.ends_with(".jpeg") || lower.ends_with(".png");
  // Any ".." is refused, even in "a..b.jpg". A null character would end the path early for the
  // system: "x\0.png" ends like a picture but would open "x".
  const bool staysInside = name.find("..") == name.npos && name.find('\0') == name.npos;
  return isPicture && staysInside ? InProfileFolder(name) : "";
}
