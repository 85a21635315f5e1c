#pragma once
#include <string>

#include "account/api/user_data.h"
#include "engine/scene/asset.h"

// Keeps the login between runs, enciphered, in a file that only its owner can read.
class UserStorageManager : public Asset {
 public:
  std::string GetLocalUserDataFileStoragePath() const;
  bool SaveuserData(const UserData& userData) const;  // false if the device can't keep it
  UserData LoadUserData() const;  // throws if it fails; an empty record without a file
  void DeleteUserData() const;
  void DeleteUserFiles() const { DeleteAvatar(); }
  void DeleteAvatar() const;  // the cached pictures of the present user

  // Where a picture of a profile is cached. The name is the server's, and the login lies in the
  // same folder: so there is no such place for what isn't named like a picture.
  static std::string CachedAvatarPath(const std::string& name);
};
