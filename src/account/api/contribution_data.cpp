/*
 * Turns contributions, comments and their content into JSON and back, and writes their fields to
 * the log. Reading goes through `TryToRead`, which logs a failure and gives nothing, so that a
 * contribution or comment stays as it was when the text is bad. Enum values and names are
 * translated by their position in `enumerators`.
 */
#include "account/api/contribution_data.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/scene/scene_object.h"
#include "utilities/data/json.h"
#include "utilities/text/formats.h"
#include "utilities/text/text.h"

namespace {

// Turns an exception of the reader into a log line and an empty result. The default complaint
// needs `T::recordName`; a type without one has to come with its own complaint.
template <class T>
std::optional<T> TryToRead(const std::string& json,
                           const std::string& complaint = "Error deserializing " +
                                                          std::string(T::recordName)) {
  try {
    return ReadJson<T>(json);
  } catch (const std::exception& error) {
    Log::Error(complaint + ": " + error.what());
    return {};
  }
}

}  // namespace

std::string NameOf(ContributionType type) {
  // The value is the index, so the list must have the order of the enum, counted from 0; at()
  // throws for a value beyond its end.
  return enumerators<ContributionType>.at(static_cast<size_t>(type));
}
std::string NameOf(ContributionReportReason reason) {
  return enumerators<ContributionReportReason>.at(static_cast<size_t>(reason));
}

std::string ContributionFeedbackData::ToJson() const { return WriteJson(*this); }

// The type is stored as its name, and `GetContributionType` turns it back. Members that aren't set
// here keep their defaults.
ContributionData::ContributionData(std::vector<std::string> points, ContributionType kind,
                                   std::string json, std::string heading, std::string language)
    : selectionIDs(std::move(points)),
      type(NameOf(kind)),
      title(std::move(heading)),
      content(std::move(json)),
      languageISO(std::move(language)) {}

std::optional<std::string> ContributionData::PrimarySelectionID() const {
  return selectionIDs.empty() ? std::nullopt : std::optional(selectionIDs.front());
}

std::string ContributionData::SelectionIDsString() const { return Join(selectionIDs, ", "); }

ContributionType ContributionData::GetContributionType() const {
  const auto& names = enumerators<ContributionType>;
  // Only the stored name is lowered, so a name in the list is found only if it is in lower case.
  // The position is the enum's value, the reverse of `NameOf`. An empty type falls back without a
  // warning.
  const auto found = std::find(names.begin(), names.end(), ToLower(type));
  if (found != names.end()) return static_cast<ContributionType>(found - names.begin());
  if (!type.empty()) Log::Warning("Unknown contribution type: " + type + ". Using default.");
  return ContributionType::clinical_experience;
}

std::string ContributionData::ToJson() const { return WriteJson(*this); }

void ContributionData::FromJson(const std::string& json) {
  auto data = TryToRead<ContributionData>(json);
  if (!data) return;
  // The whole object is replaced next, so `expanded` is carried over to outlast it.
  data->expanded = expanded;
  *this = std::move(*data);
}

void ContributionData::LogData() const {
  for (const auto& line :
       {"ID: " + TextOf(id), "UserID: " + TextOf(userID), "SelectionIDs: " + SelectionIDsString(),
        "Type: " + type, "Title: " + title, "Content: " + content, "AppID: " + appID,
        "LanguageISO: " + languageISO, "Status: " + status, "CreatedAt: " + createdAt,
        "UpdatedAt: " + updatedAt, "Is Selection Group: " + TextOf(IsSelectionGroup())}) {
    Log::Debug(line);
  }
}

std::string ContributionCommentData::IsValidComment() const {
  // The length is in UTF-16 units, in which 😀 is 2. Exactly the shortest length is valid, and
  // blanks count too.
  return Utf16Length(commentText) < DefaultContributionContentData::shortest ? "too_short"
                                                                             : "valid";
}

std::string ContributionCommentData::ToJson() const { return WriteJson(*this); }

void ContributionCommentData::FromJson(const std::string& json) {
  // Unlike a contribution, a comment carries nothing over from before.
  if (auto data = TryToRead<ContributionCommentData>(json)) *this = std::move(*data);
}

void ContributionCommentData::LogData() const {
  for (const auto& line : {"ID: " + TextOf(id), "ContributionID: " + TextOf(contributionID),
                           "UserID: " + TextOf(userID), "CommentText: " + commentText,
                           "CreatedAt: " + createdAt, "Status: " + status}) {
    Log::Debug(line);
  }
  if (const auto& author = associatedUserData) {
    Log::Debug("User: " + author->username + ", Avatar: " + author->avatarThumbnailImageUrl);
  }
}

std::string DefaultContributionContentData::ToJson() const { return WriteJson(*this); }

std::optional<DefaultContributionContentData> DefaultContributionContentData::FromJson(
    const std::string& json) {
  if (!json.empty()) return TryToRead<DefaultContributionContentData>(json);
  Log::Error("Cannot deserialize null or empty JSON string");
  return {};
}

PointGroupingContributionData::PointGroupingContributionData(std::string about,
                                                             const SelectionObjects& parts)
    : description(std::move(about)) {
  for (const auto& part : parts) {
    // Null parts are skipped; any other must have its object set. The order of the parts is kept.
    if (part) points.push_back({part->object->name, part->uniqueID});
  }
}

std::string PointGroupingContributionData::GetPointsAsString() const {
  std::vector<std::string> names;
  for (const auto& point : points) {
    // Points without a name stay in `points` and are only left out here, so that no empty places
    // appear between the commas.
    if (!point.selectionName.empty()) names.push_back(point.selectionName);
  }
  return Join(names, ", ");
}

std::string ContributionDataUtilities::GetSelectionID(const SelectionObject* part) {
  return part ? part->completeCleanName : "";
}

std::optional<DefaultContributionContentData>
ContributionDataUtilities::GetContributionContentDataFromJson(const std::string& json,
                                                              ContributionType /*type*/) {
  // Empty text means no content and isn't logged as an error, unlike in `FromJson`. The type makes
  // no difference to the reading.
  if (json.empty()) return {};
  Log::Debug("try to convert contribution json: " + json);
  return TryToRead<DefaultContributionContentData>(json, "failed to convert json");
}

bool ContributionDataUtilities::ConvertContributionContentDataToJson(
    const DefaultContributionContentData* content, std::string& json) {
  // Cleared first, as the result is judged by it: null content or a failed conversion leaves it
  // empty and gives false.
  json.clear();
  try {
    if (content) json = content->ToJson();
  } catch (const std::exception& error) {
    Log::Error(std::string("failed to convert contributinoContentData to json: ") + error.what());
  }
  return !json.empty();
}
