/*
 * Fills a user's record from JSON and writes it back out. One reader takes a plain record, the
 * other a server response with its list of valid columns; both end in the same merge, which
 * overwrites fields in place. Text that can't be read stops before the merge, so the record stays
 * whole. A date text taken over in the merge is parsed at once into its DateTime.
 */
#include "account/api/user_data.h"

#include <algorithm>

#include "engine/core/log.h"
#include "utilities/data/json.h"
#include "utilities/text/formats.h"

namespace {

// The reader's own message may quote a token, so the log gets only the length.
template <class T>
std::optional<T> ReadSecretJson(const std::string& json) {
  try {
    return ReadJson<T>(json);
  } catch (const std::exception&) {
    Log::Error("Error deserializing " + std::string(T::recordName) + ": " + TextOf(json.size()) +
               " bytes that can't be read");
    return {};
  }
}

// Unreadable text gives a default DateTime and a log entry, so one bad date doesn't stop the rest
// of the merge.
DateTime ReadDate(const std::string& text, const std::string& meaning) {
  const auto date = DateTimeUtilities::TryParseDate(text, Zone::Utc);
  if (!date) Log::Error("Failed to parse " + meaning + " date: " + text);
  return date.value_or(DateTime());
}

}  // namespace

std::string UserData::ToJson() const { return WriteJson(*this); }

void UserData::FromJson(const std::string& json) {
  const auto data = ReadSecretJson<UserData>(json);
  if (!data) return;
  Log::Debug("Succesfully created userdata from json");
  UpdatePropertiesBasedOnActiveFields(*data, {}, true);
}

void UserData::FromResponseJson(const std::string& json) {
  const auto response = ReadSecretJson<UserResponseData>(json);
  if (!response) return;
  UpdatePropertiesBasedOnActiveFields(response->userData, response->activeFields, false);
}

void UserData::UpdatePropertiesBasedOnActiveFields(const UserData& data,
                                                   const std::vector<std::string>& activeFields,
                                                   bool ignoreFields) {
  // Tokens pass by the column list: a new one is taken whatever the list says.
  if (!data.jwtToken.empty()) jwtToken = data.jwtToken;
  if (!data.refreshToken.empty()) refreshToken = data.refreshToken;
  // The field is a pointer to a member, so one lambda serves numbers, texts and flags. With the
  // columns {"username"} and ignoreFields false, username is copied and sessionLimit keeps its old
  // value. The result tells the date fields whether to parse anew.
  const auto take = [&](const char* column, auto field) {
    const bool isTaken = ignoreFields || std::ranges::count(activeFields, column) > 0;
    if (isTaken) this->*field = data.*field;
    return isTaken;
  };
  take("user_id", &UserData::id);
  take("username", &UserData::username);
  take("email", &UserData::email);
  if (take("registration_date", &UserData::registrationDate)) {
    registrationDateTime = ReadDate(registrationDate, "registration");
  }
  if (take("last_login_date", &UserData::lastLoginDate)) {
    lastLoginDateTime = ReadDate(lastLoginDate, "last login");
  }
  if (take("last_updated", &UserData::lastUpdated)) {
    lastUpdatedDateTime = ReadDate(lastUpdated, "last updated");
  }
  take("avatar_image_url", &UserData::avatarImageUrl);
  take("avatar_thumbnail_image_url", &UserData::avatarThumbnailImageUrl);
  take("session_limit", &UserData::sessionLimit);
  take("cloud_storage_limit", &UserData::cloudStorageLimit);
  take("subscribed_to_newsletter", &UserData::subscribedToNewsletter);
}

int UserData::tryGetSessionLimitAsInt() const { return ParseInteger(sessionLimit).value_or(0); }

void UserData::ResetFields() {
  id = 0;
  subscribedToNewsletter = false;
  email = username = avatarImageUrl = avatarThumbnailImageUrl = "";
  registrationDate = lastLoginDate = lastUpdated = "";
  // Not empty texts: in the usage of the backup list a limit without a number counts as one
  // megabyte, while "0" counts as full.
  sessionLimit = cloudStorageLimit = "0";
}

void UserData::Log() const {
  // Before the two colons the language looks only for types and namespaces, so this finds the
  // logger and not the method of the same name.
  Log::Debug("id: " + TextOf(id));
  Log::Debug("username: " + username);
  Log::Debug("avatarImageUrl: " + avatarImageUrl);
  Log::Debug("avatarThumbnailImageUrl: " + avatarThumbnailImageUrl);
  Log::Debug("registrationDate: " + registrationDate);
  Log::Debug("registrationDateTime: " + DateTimeUtilities::ToDbUtc(registrationDateTime));
  Log::Debug("sessionLimit: " + sessionLimit);
  Log::Debug("cloudLimit: " + cloudStorageLimit);
  Log::Debug("subscribedToNewsletter: " + TextOf(subscribedToNewsletter));
}
