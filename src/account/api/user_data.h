#pragma once
#include <string>
#include <vector>

#include "utilities/data/date_time.h"
#include "utilities/data/record.h"
#include "utilities/media/textures.h"

namespace account {

// A picture, or none, of which each copy of its holder has its own.
struct OwnPicture {
  OwnPicture(TexturePointer picture = nullptr) : texture(std::move(picture)) {}
  OwnPicture(const OwnPicture& other)
      : texture(other.texture ? Texture2DUtilities::Copy(*other.texture) : nullptr) {}
  OwnPicture(OwnPicture&&) = default;
  OwnPicture& operator=(OwnPicture other) {
    texture = std::move(other.texture);
    return *this;
  }

  TexturePointer texture;
};

}  // namespace account

// A user as the server tells of them. Its JSON holds the tokens, and so never reaches the log.
struct UserData {
  int id = 0;
  std::string username, email;
  std::string jwtToken, refreshToken;
  std::string sessionLimit;                             // devices at once
  std::string cloudStorageLimit;                        // megabytes
  std::string avatarImageUrl, avatarThumbnailImageUrl;  // below the folder of profiles
  std::string registrationDate, lastLoginDate, lastUpdated;
  bool subscribedToNewsletter = false;
  RECORD(UserData, id, username, email, registrationDate, jwtToken, refreshToken, sessionLimit,
         cloudStorageLimit, avatarImageUrl, avatarThumbnailImageUrl, lastLoginDate, lastUpdated,
         subscribedToNewsletter)

  DateTime registrationDateTime, lastLoginDateTime, lastUpdatedDateTime;  // the three texts, read
  account::OwnPicture avatar;  // picked by the user, for a change of the profile to send

  std::string ToJson() const;
  // JSON that can't be read leaves the record as it is.
  void FromJson(const std::string& json);
  void FromResponseJson(const std::string& json);
  // Takes the server's columns of these names, or all of them, and the tokens that aren't empty.
  void UpdatePropertiesBasedOnActiveFields(const UserData& data,
                                           const std::vector<std::string>& activeFields,
                                           bool ignoreFields);

  int tryGetSessionLimitAsInt() const;  // else 0
  void ResetFields();                   // the tokens stay
  void Log() const;
};

// What a login and a change of the profile answer.
struct UserResponseData {
  UserData userData;
  std::vector<std::string> activeFields;  // the columns that are valid in it
  RECORD(UserResponseData, userData, activeFields)
};

// One backup, as the server lists it.
struct UserCloudData {
  std::string id, fileUrl, title, date;
  std::string metadata;  // of the device that sent it
  std::string fileSize;  // bytes
  RECORD(UserCloudData, id, fileUrl, title, date, metadata, fileSize)
};
